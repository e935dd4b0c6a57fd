/*
 * Collects the data of a new act and creates it, with an option to fill the texts from the chosen
 * object. Creation runs through the sheet's action, which gets the caller's `onClose` and
 * `onCreated`, while filling has an action of its own and changes only the form. Both report
 * errors in the same place, and the sheet counts as busy during either.
 */
import { autofillIdDocument, createIdDocument, type IdDocumentType } from '@/api/docs/idDocuments';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { readDate } from '@/core/text/read';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { DateField } from '@/ui/dates/DateField';
import { SelectField } from '@/ui/fields/SelectField';
import { TextField } from '@/ui/fields/TextField';
import { titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';

interface NewActSheetProps {
  types: Choices<IdDocumentType>;
  objects: Choices<{ id: string; title: string }>;
  /**
   * The date as text, exactly as it stands in the field. It may be incomplete while being typed
   * and is parsed only on saving.
   */
  date: string;
  onDate: (date: string) => void;
  onClose: () => void;
  onCreated: () => unknown;
}

export function NewActSheet({ types, objects, date, onDate, onClose, onCreated }: NewActSheetProps) {
  // The date is missing here on purpose: it belongs to the caller, so it stays when this form is
  // mounted again with empty fields.
  const form = useForm({ type: '', object: '', works: '', materials: '', notes: '' });
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved: onCreated });
  const autofill = useAction();
  const { type, object, works, materials, notes } = form.values;
  // Makes the sheet busy as well. The submit button then keeps its plain caption, because nothing
  // is being created yet.
  const filling = autofill.busy !== undefined;

  const fill = () =>
    autofill.run({
      send: () => autofillIdDocument({ work_object_id: object }),
      done: 'Тексты заполнены из объекта',
      fail: 'Не удалось заполнить',
      showError: setError,
      // A text that is empty or absent in the reply leaves what the field held when the button was
      // pressed. With works 'Бетон' and materials '' in the reply, the works are replaced and the
      // materials stay.
      then: (texts) => form.put({ works: texts?.works_text || works, materials: texts?.materials_text || materials }),
    });

  // The checks run one by one and stop at the first problem, so an act with neither type nor valid
  // date is first asked for its type. No request goes out until both pass.
  const save = () => {
    if (!type) return setError('Выберите тип акта');
    const day = readDate(date, 'Дата акта');
    if (day.error !== undefined) return setError(day.error);
    return run({
      // The organization comes from the action. Optional fields are sent as null when nothing is
      // in them, and texts are trimmed first, so '   ' counts as nothing.
      send: (organization_id) =>
        createIdDocument({
          organization_id,
          type_id: type,
          work_object_id: object || null,
          doc_date: day.value,
          works_text: works.trim() || null,
          materials_text: materials.trim() || null,
          notes: notes.trim() || null,
        }),
      done: 'Акт создан',
      fail: 'Не удалось создать акт',
    });
  };

  return (
    <FormSheet
      {...sheet}
      title="Новый акт"
      submit="Создать"
      onSubmit={save}
      load={types}
      busy={sheet.busy || filling}
      busyText={filling ? 'Создать' : undefined}
    >
      <SelectField label="Тип акта" required options={(types.data ?? []).map(titleOption)} {...form.pick('type')} />
      <ObjectPicker list={objects} placeholder="не указан" {...form.pick('object')} />
      <PrimaryButton
        title="Заполнить из объекта"
        variant="secondary"
        disabled={!object}
        loading={filling}
        onPress={fill}
      />
      <DateField label="Дата акта" value={date} onChangeText={onDate} />
      <TextField label="Выполненные работы" multiline {...form.text('works')} />
      <TextField label="Применённые материалы" multiline {...form.text('materials')} />
      <TextField label="Примечания" multiline {...form.text('notes')} />
    </FormSheet>
  );
}
