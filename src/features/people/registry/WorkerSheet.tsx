/*
 * Creates a worker or changes an existing one with a single form; the presence of the worker prop
 * decides which. The record is read again on opening, its fields become the form's texts, and on
 * saving readWorker turns those texts back into a request body. An input error goes to the sheet
 * through setError and nothing is sent. Closing and reporting the save are left to useSheetAction,
 * which is given both callbacks.
 */
import { getTimesheetWorker } from '@/api/people/timesheet';
import {
  createWorker,
  PAYMENT_TYPE_LABELS,
  PAYMENT_TYPE_OPTIONS,
  type TimesheetWorker,
  updateWorker,
} from '@/api/people/workers';
import { useForm } from '@/core/screen/useForm';
import { useRecord } from '@/core/screen/useRecord';
import { useSessionStore } from '@/core/session/sessionStore';
import { labelOf } from '@/core/text/text';
import { NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { readWorker, workerTexts } from './peopleForms';

/**
 * Without a worker the phone field is marked as required, which agrees with the check that
 * readWorker makes when it gets no stored record.
 */
interface WorkerSheetProps {
  /** The one to change; a new one without it. */
  worker?: TimesheetWorker;
  onClose: () => void;
  onSaved: () => unknown;
}

export function WorkerSheet({ worker, onClose, onSaved }: WorkerSheetProps) {
  // With no organization in the session this is an empty string, which disables the submit button.
  const organization_id = useSessionStore((session) => session.organizationId) ?? '';
  // The row from the list is what the form starts from; the fresh copy read by id may differ if
  // somebody else has changed the record since.
  const stored = useRecord(worker, ({ id }) => getTimesheetWorker(id));
  const form = useForm(workerTexts(stored.data));
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });

  const save = () => {
    // The stored record goes in too, because readWorker compares the phone with it and lets an
    // existing worker go without one.
    const { value, error: wrong } = readWorker(form.values, stored.data);
    if (!value) return setError(wrong);
    const body = { organization_id, ...value };
    return run<unknown>({
      // An update is addressed by the id of the prop, not of the reread record, so it needs no
      // finished reading.
      send: () => (worker ? updateWorker(worker.id, body) : createWorker(body)),
      done: worker ? 'Данные работника обновлены' : 'Работник заведён',
      fail: 'Не удалось сохранить',
    });
  };

  return (
    <FormSheet
      {...sheet}
      title={worker ? 'Работник: правка' : 'Новый работник'}
      submit={worker ? 'Сохранить' : 'Создать'}
      onSubmit={save}
      disabled={!organization_id}
      load={stored}
    >
      <TextField {...form.text('name')} label="Имя" required />
      <TextField {...form.text('surname')} label="Фамилия" />
      <TextField {...form.text('patronymic')} label="Отчество" />
      <TextField
        {...form.text('phone')}
        label="Телефон"
        required={!worker}
        keyboardType="phone-pad"
        placeholder="+7 999 000-00-00"
      />
      <TextField {...form.text('email')} label="E-mail" keyboardType="email-address" autoCapitalize="none" />
      <SelectField
        {...form.pick('payment_type')}
        label="Режим оплаты"
        options={PAYMENT_TYPE_OPTIONS}
        unlisted={labelOf(PAYMENT_TYPE_LABELS, form.values.payment_type)}
      />
      <NumberField {...form.text('rate')} label="Ставка, ₽" />
    </FormSheet>
  );
}
