/*
 * Shows the sheet that moves a tool to a warehouse or an object. It starts from the copy that was
 * pressed and reads the tool again, so what it shows may change while it is open. Only the fresh
 * record may refuse the move; the old copy serves for display and defaults. A submit checks the
 * destination, then the price, and sends the move.
 */
import { useState } from 'react';
import type { PlaceType } from '@/api/common/types';
import { getTool, moveTool, type Tool } from '@/api/tools/tools';
import { useForm } from '@/core/screen/useForm';
import { useRecord } from '@/core/screen/useRecord';
import { readNumber } from '@/core/text/read';
import {
  currentPlaceName,
  moveBlockedReason,
  moveFormDefaults,
  moveValidationError,
  placeId,
} from '@/features/tools/rules/toolPlaces';
import { TextLine } from '@/ui/cards/TextLine';
import { NumberField, TextField } from '@/ui/fields/fields';
import { FilterChips } from '@/ui/filters/FilterChips';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { type ChangeSheetProps, useSheetAction } from '@/ui/sheets/useSheetAction';
import { ToolHint } from './ToolHint';
import { ToolPlaceSelect } from './ToolPlaceSelect';

const TYPES = [
  { value: 'warehouse', label: 'Склад' },
  { value: 'object', label: 'Объект' },
] as const;

/** What isn't known refuses nothing: the server decides. */
const UNREAD = { status: '' };

/**
 * `pressed` is the copy from the list and may be out of date.
 */
export function MoveSheet({ tool: pressed, ...props }: ChangeSheetProps & { tool: Tool }) {
  const { run, setError, sheet, onOpenChange } = useSheetAction(props);
  const stored = useRecord(pressed, ({ id }, org) => getTool(org, id));
  const tool = stored.data ?? pressed;
  const [chosenType, setType] = useState<PlaceType>();
  // An issued tool is tied to objects whatever chip was chosen before. Otherwise the user's choice
  // wins, and without one the tool's own place decides: a tool in a warehouse starts with
  // warehouses.
  const type = (tool.status !== 'issued' && chosenType) || moveFormDefaults(tool).type;
  const form = useForm({ warehouse: '', object: '', price: '', comment: '' });
  // Stays empty until the fresh record is there, so an old copy that says issued cannot disable
  // the sheet.
  const blocked = stored.fresh && moveBlockedReason(stored.fresh);

  const choose = (place: string) => {
    // The tool's own place may still turn out to be another, and would take the sheet to the other list.
    setType(type);
    // Each type has its own field, so switching the chips back and forth keeps both choices.
    form.put({ [type]: place });
  };

  const save = () => {
    const destination = form.values[type];
    const fault = moveValidationError(stored.fresh ?? UNREAD, type, destination);
    if (fault) return setError(fault);
    const price = readNumber(form.values.price, 'Цена');
    if (price.error !== undefined) return setError(price.error);
    // The main warehouse's select value becomes null here, and only the place of the type in view
    // is sent.
    const body = {
      to_location_type: type,
      to_location_id: placeId(destination),
      comment: form.values.comment.trim() || null,
      price: price.value,
    };
    return run({
      send: (org) => moveTool(org, tool.id, body),
      done: 'Инструмент перемещён',
      fail: 'Не удалось переместить',
    });
  };

  return (
    <FormSheet
      {...sheet}
      title={`Переместить: ${tool.title}`}
      submit="Переместить"
      onSubmit={save}
      error={blocked || sheet.error}
      disabled={Boolean(blocked)}
      load={stored}
    >
      <ToolHint tool={tool} />
      <TextLine text={`Сейчас: ${currentPlaceName(tool)}`} kind="muted" />
      {tool.status === 'issued' ? (
        <TextLine
          text="Выданный инструмент перемещается только между объектами; на склад — после возврата."
          kind="muted"
        />
      ) : (
        <FilterChips options={TYPES} value={type} onChange={setType} padded={false} />
      )}
      <ToolPlaceSelect
        {...form.pick(type)}
        onChange={choose}
        type={type}
        leaving={tool}
        onOpenChange={onOpenChange}
        label={type === 'object' ? 'Куда (объект)' : 'Куда (склад)'}
      />
      <NumberField {...form.text('price')} label="Цена, ₽ (необязательно)" placeholder="например: 12000" />
      <TextField {...form.text('comment')} label="Комментарий" placeholder="например: на объект «Северный»" multiline />
    </FormSheet>
  );
}
