/*
 * Turns stored workers and counterparties into the texts of their forms and reads those texts back
 * into request bodies. The two directions are pairs: a field added to one has to be added to the
 * other, or it is shown and not saved. A reader returns either a value or the first error it
 * meets. The stored record is passed along when there is one, so that an odd phone or INN already
 * kept does not block other changes.
 */
import { type Counterparty, type CounterpartyBody, innText, readInn } from '@/api/people/counterparties';
import type { TimesheetWorker, WorkerBody } from '@/api/people/workers';
import { type Reading, readNumber, readPhone } from '@/core/text/read';

/**
 * Clears a field in the record when its text is blank: ' ' gives null, and ' 8 999 ' gives '8
 * 999'.
 */
const orNull = (text: string) => text.trim() || null;

/**
 * Missing values become empty texts, so the fields always hold a string. The rate uses ?? and
 * keeps a real 0 as '0'; the payment type uses || so that an empty string falls back to
 * 'per_shift' as well.
 */
export const workerTexts = (worker?: TimesheetWorker) => ({
  name: worker?.name ?? '',
  surname: worker?.surname ?? '',
  patronymic: worker?.patronymic ?? '',
  phone: worker?.phone_number ?? '',
  email: worker?.email ?? '',
  payment_type: worker?.payment_type || 'per_shift',
  rate: String(worker?.hourly_rate ?? ''),
});

/**
 * Checks the name, then the phone, then the rate, and stops at the first error, so only one
 * message is shown at a time.
 */
export function readWorker(
  texts: ReturnType<typeof workerTexts>,
  stored?: TimesheetWorker,
): Reading<Omit<WorkerBody, 'organization_id'>> {
  const name = texts.name.trim();
  if (!name) return { error: 'Укажите имя' };
  // A new worker must have a phone; for a stored one an empty text is read as null. A stored
  // number with an extension stays as it is if left unchanged.
  const phone = readPhone(texts.phone, { required: !stored, stored: stored?.phone_number });
  if (phone.error !== undefined) return { error: phone.error };
  // A decimal comma is accepted: '450,5' is read as 450.5.
  const rate = readNumber(texts.rate, 'Ставка');
  if (rate.error !== undefined) return { error: rate.error };
  return {
    value: {
      name,
      surname: orNull(texts.surname),
      patronymic: orNull(texts.patronymic),
      phone_number: phone.value,
      email: orNull(texts.email),
      payment_type: texts.payment_type,
      hourly_rate: rate.value,
    },
  };
}

/** The plain texts of a counterparty, in the order of its form. */
export const REQUISITES = [
  { name: 'kpp', label: 'КПП' },
  { name: 'ogrn', label: 'ОГРН / ОГРНИП' },
  { name: 'legal_address', label: 'Юридический адрес', multiline: true },
  { name: 'bank_name', label: 'Банк' },
  { name: 'bank_bik', label: 'БИК' },
  { name: 'bank_account', label: 'Расчётный счёт' },
  { name: 'corr_account', label: 'Корр. счёт' },
  { name: 'signatory_name', label: 'Подписант' },
  { name: 'signatory_position', label: 'Должность подписанта' },
  { name: 'signatory_basis', label: 'Основание подписи' },
  { name: 'phone', label: 'Телефон', keyboardType: 'phone-pad' },
  { name: 'comment', label: 'Комментарий', multiline: true },
] as const;

/**
 * The index signature covers the names from REQUISITES; the three fields listed here get checks or
 * types of their own.
 */
type CounterpartyTexts = Record<string, string> & {
  title: string;
  inn: string;
  entity_type: NonNullable<Counterparty['entity_type']>;
};

/**
 * Goes through REQUISITES, so a new plain field needs just an entry there to be filled here and
 * read back below.
 */
export const counterpartyTexts = (counterparty?: Counterparty): CounterpartyTexts => ({
  ...Object.fromEntries(REQUISITES.map(({ name }) => [name, counterparty?.[name] ?? ''])),
  title: counterparty?.title ?? '',
  inn: innText(counterparty?.INN),
  entity_type: counterparty?.entity_type || 'legal',
});

export function readCounterparty(texts: CounterpartyTexts, stored?: Counterparty): Reading<CounterpartyBody> {
  const title = texts.title.trim();
  if (!title) return { error: 'Укажите название' };
  // The stored INN lets a number of the wrong length through when it has not been changed:
  // 12345678 stays, while the same length typed anew is refused.
  const inn = readInn(texts.inn, stored?.INN);
  if (inn.error !== undefined) return { error: inn.error };
  // These texts are only trimmed, the phone included; it is not brought to the +7 form as a
  // worker's phone is.
  const requisites = Object.fromEntries(REQUISITES.map(({ name }) => [name, orNull(texts[name] ?? '')]));
  return { value: { title, INN: inn.value, entity_type: texts.entity_type, ...requisites } };
}
