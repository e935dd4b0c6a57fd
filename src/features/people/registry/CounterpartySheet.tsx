/*
 * Creates a counterparty or changes an existing one in a form sheet. For a change, `useRecord`
 * reads the record through `getCounterparty`, and its data fills the form. On submit,
 * `readCounterparty` turns the form's texts into a request body or an error, and `useSheetAction`
 * sends the body and runs the sheet.
 */
import {
  type Counterparty,
  createCounterparty,
  ENTITY_TYPE_LABELS,
  getCounterparty,
  updateCounterparty,
} from '@/api/people/counterparties';
import { useForm } from '@/core/screen/useForm';
import { useRecord } from '@/core/screen/useRecord';
import { useSessionStore } from '@/core/session/sessionStore';
import { NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { counterpartyTexts, REQUISITES, readCounterparty } from './peopleForms';

const ENTITY_TYPES = labelOptions(ENTITY_TYPE_LABELS);

interface CounterpartySheetProps {
  /** The one to change; a new one without it. */
  counterparty?: Counterparty;
  onClose: () => void;
  onSaved: () => unknown;
}

export function CounterpartySheet({ counterparty, onClose, onSaved }: CounterpartySheetProps) {
  // Without an organization this is empty, which disables the submit button, so no counterparty is
  // created without an owner.
  const organization_id = useSessionStore((session) => session.organizationId) ?? '';
  // For a new counterparty there is nothing to read, and the form starts from missing data.
  const stored = useRecord(counterparty, ({ id }) => getCounterparty(id));
  const form = useForm(counterpartyTexts(stored.data));
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });

  const save = () => {
    // Takes the stored record besides the form's values, so both must belong to the same
    // counterparty.
    const { value: body, error: wrong } = readCounterparty(form.values, stored.data);
    // Without a body nothing is sent: the sheet stays open with the message.
    if (!body) return setError(wrong);
    // The presence of the `counterparty` prop decides between update and create, as it does for
    // the title and button texts. The organization goes along only when creating.
    return run<unknown>({
      send: () =>
        counterparty ? updateCounterparty(counterparty.id, body) : createCounterparty({ organization_id, ...body }),
      done: counterparty ? 'Контрагент обновлён' : 'Контрагент заведён',
      fail: 'Не удалось сохранить',
    });
  };

  return (
    <FormSheet
      {...sheet}
      title={counterparty ? 'Контрагент: правка' : 'Новый контрагент'}
      submit={counterparty ? 'Сохранить' : 'Создать'}
      onSubmit={save}
      disabled={!organization_id}
      load={stored}
    >
      <TextField {...form.text('title')} label="Название" required />
      <NumberField {...form.text('inn')} label="ИНН" />
      <SelectField {...form.pick('entity_type')} label="Тип покупателя" options={ENTITY_TYPES} />
      {REQUISITES.map(({ name, ...field }) => (
        <TextField key={name} {...form.text(name)} {...field} />
      ))}
    </FormSheet>
  );
}
