/*
 * The sheet that creates a tool or changes one, depending on whether a tool is passed. Text fields
 * live in one form, the "no number" tick in a second and the starting place in its own state;
 * toolDraft checks them and builds the request body. A new tool is created first and its queued
 * files are uploaded under the new id. An existing one can't be moved here: the sheet shows where
 * it is and hands over to onMove.
 */
import { useState } from 'react';
import type { CardRecognitionResult } from '@/api/recognition/cardRecognition';
import { createTool, getTool, type Tool, updateTool } from '@/api/tools/tools';
import { useForm } from '@/core/screen/useForm';
import { useRecord } from '@/core/screen/useRecord';
import { useSessionStore } from '@/core/session/sessionStore';
import { currentPlaceName, moveBlockedReason } from '@/features/tools/rules/toolPlaces';
import { TextLine } from '@/ui/cards/TextLine';
import { TickBox } from '@/ui/controls/TickBox';
import { DateField, NumberField, PrimaryButton, TextField } from '@/ui/fields/fields';
import { useDocuments } from '@/ui/files/useDocuments';
import { FillFromPhotoButton } from '@/ui/recognition/FillFromPhoto';
import { useRecognizedFields } from '@/ui/recognition/useRecognizedFields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { type ChangeSheetProps, useSheetAction } from '@/ui/sheets/useSheetAction';
import { PlacementFields } from './PlacementFields';
import { TOOL_DOCUMENT_CALLS, ToolDocuments } from './ToolDocuments';
import { editedToolBody, NO_PLACEMENT, newToolBody, passportTexts } from './toolDraft';

/**
 * The keys name both the recognized fields and the form fields they fill, so they must match the
 * names used by form.text below.
 */
const RECOGNIZED = {
  title: 'название',
  article: 'артикул',
  description: 'описание',
  inventory_number: 'инвентарный номер',
};

interface ToolFormSheetProps extends ChangeSheetProps {
  /** The one to change; a new one without it. */
  tool?: Tool;
  /** Opens the move sheet in place of this one. */
  onMove?: () => void;
}

export function ToolFormSheet({ tool, onMove, ...props }: ToolFormSheetProps) {
  const organizationId = useSessionStore((session) => session.organizationId) ?? '';
  const stored = useRecord(tool, ({ id }, org) => getTool(org, id));
  const { run, setError, sheet, onOpenChange } = useSheetAction(props);
  const form = useForm(passportTexts(stored.data));
  // The box starts ticked only for a stored tool that has no number. A new tool starts unticked,
  // so its number is required until the user says otherwise.
  const numbering = useForm({ noNumber: stored.data !== undefined && !stored.data.inventory_number });
  const [placement, setPlacement] = useState(NO_PLACEMENT);
  // A new tool has no id yet, so its files can only wait in a queue until create has made the
  // tool.
  const documents = useDocuments(TOOL_DOCUMENT_CALLS, tool?.id, { showError: setError, onChanged: props.onSaved });
  const fillIn = useRecognizedFields();
  // Joins the two forms into the one passport that both body builders take.
  const passport = { ...form.values, ...numbering.values };
  // Only stored.fresh is asked for a reason against moving; when there is one, its text takes the
  // place of the move button.
  const blocked = stored.fresh && moveBlockedReason(stored.fresh);

  const typeNumber = (inventory_number: string) => {
    form.put({ inventory_number });
    // While the box is ticked, as it starts for a tool without one, no number is sent.
    if (inventory_number.trim()) numbering.put({ noNumber: false });
  };
  // The tick must go when a number is already typed or has just been recognized, otherwise the
  // field would look empty and the number wouldn't be sent. The value is turned into a string
  // first because a recognized field may be missing or not be text.
  const applyRecognizedTool = ({ fields }: CardRecognitionResult) => {
    if (form.values.inventory_number.trim() || String(fields.inventory_number ?? '').trim()) {
      numbering.put({ noNumber: false });
    }
    return fillIn(form, fields, RECOGNIZED);
  };

  const create = () => {
    const { value: body, error } = newToolBody(passport, placement);
    // A body that fails the check stops here: the error is shown, nothing is sent and the queued
    // files stay as they are.
    if (!body) return setError(error);
    return run({
      // The order matters: an upload needs made.id. Both steps are in one send, so the action
      // isn't finished until the queue has been worked through.
      send: async (org) => {
        const made = await createTool(org, body);
        if (made) await documents.uploadQueued(org, made.id);
        return made;
      },
      done: 'Инструмент заведён',
      fail: 'Не удалось сохранить',
      // A created tool is passed on as it is; only an empty result makes the queued files be given
      // up.
      then: (made) => made || documents.giveUpQueued(),
    });
  };

  // The body is built from the passport alone. The placement isn't read, so saving an edit never
  // changes where the tool is.
  const update = ({ id }: Tool) => {
    const { value: body, error } = editedToolBody(passport);
    if (!body) return setError(error);
    return run({ send: (org) => updateTool(org, id, body), done: 'Инструмент обновлён', fail: 'Не удалось сохранить' });
  };

  // In the number field, value and onChangeText come after the spread and so replace what
  // form.text gives. With the box ticked the field looks empty, but the typed number stays in the
  // form and returns when the box is unticked.
  return (
    <FormSheet
      {...sheet}
      title={tool ? 'Инструмент: правка' : 'Новый инструмент'}
      submit={tool ? 'Сохранить' : 'Создать'}
      onSubmit={() => (tool ? update(tool) : create())}
      load={stored}
    >
      <FillFromPhotoButton organizationId={organizationId} kind="tool" allowDocument onResult={applyRecognizedTool} />
      <TextField {...form.text('title')} label="Название" required placeholder="например: Перфоратор Makita" />
      <TextField {...form.text('article')} label="Артикул / модель" placeholder="например: HR2470" />
      <TextField
        {...form.text('inventory_number')}
        value={passport.noNumber ? '' : passport.inventory_number}
        onChangeText={typeNumber}
        label="Инвентарный номер"
        required={!passport.noNumber}
        placeholder="например: INV-000123"
      />
      <TickBox {...numbering.tick('noNumber')} label="Номер пока не присвоен" />
      {stored.data ? (
        <>
          <TextLine text={`Где сейчас: ${currentPlaceName(stored.data)}`} kind="muted" />
          {blocked ? (
            <TextLine text={blocked} kind="muted" />
          ) : (
            <PrimaryButton title="Переместить на другой склад/объект" variant="secondary" onPress={() => onMove?.()} />
          )}
        </>
      ) : (
        <PlacementFields
          organizationId={organizationId}
          placement={placement}
          onOpenChange={onOpenChange}
          onChange={(some) => setPlacement((before) => ({ ...before, ...some }))}
        />
      )}
      <NumberField {...form.text('price')} label="Цена, ₽" placeholder="например: 12000" />
      <NumberField
        {...form.text('life')}
        label="Срок службы, мес"
        placeholder="например: 36 — для остаточной стоимости"
      />
      <DateField {...form.text('commissioned')} label="Дата ввода в эксплуатацию" />
      <TextField
        {...form.text('description')}
        label="Описание"
        placeholder="характеристики, комплектность, особенности"
        multiline
      />
      <TextField {...form.text('condition')} label="Состояние (от кого получен, дефекты)" multiline />
      <ToolDocuments documents={documents} />
    </FormSheet>
  );
}
