import { type Counterparty, type CounterpartyBody, innText, readInn } from '@/api/people/counterparties';
import type { TimesheetWorker, WorkerBody } from '@/api/people/workers';
import { normalizePhone } from '@/core/text/parse';
import { type Reading, readNumber } from '@/core/text/read';

const orNull = (text: string) => text.trim() || null;

export const workerTexts = (worker?: TimesheetWorker) => ({
  name: worker?.name ?? '',
  surname: worker?.surname ?? '',
  patronymic: worker?.patronymic ?? '',
  phone: worker?.phone_number ?? '',
  email: worker?.email ?? '',
  payment_type: worker?.payment_type || 'per_shift',
  rate: String(worker?.hourly_rate || ''),
});

export function readWorker(
  texts: ReturnType<typeof workerTexts>,
  isNew: boolean,
): Reading<Omit<WorkerBody, 'organization_id'>> {
  const name = texts.name.trim();
  if (!name) return { error: 'Укажите имя' };
  const phone = normalizePhone(texts.phone);
  // Only an emptied field takes a stored phone away.
  if (!phone && (isNew || texts.phone.trim())) return { error: 'Укажите телефон' };
  const rate = readNumber(texts.rate, 'Ставка');
  if (rate.error !== undefined) return { error: rate.error };
  return {
    value: {
      name,
      surname: orNull(texts.surname),
      patronymic: orNull(texts.patronymic),
      phone_number: phone || null,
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

type CounterpartyTexts = Record<string, string> & {
  title: string;
  inn: string;
  entity_type: NonNullable<Counterparty['entity_type']>;
};

export const counterpartyTexts = (counterparty?: Counterparty): CounterpartyTexts => ({
  ...Object.fromEntries(REQUISITES.map(({ name }) => [name, counterparty?.[name] ?? ''])),
  title: counterparty?.title ?? '',
  inn: innText(counterparty?.INN),
  entity_type: counterparty?.entity_type || 'legal',
});

export function readCounterparty(texts: CounterpartyTexts): Reading<CounterpartyBody> {
  const title = texts.title.trim();
  if (!title) return { error: 'Укажите название' };
  const INN = readInn(texts.inn);
  if (INN === undefined) return { error: 'ИНН: укажите только цифры' };
  const requisites = Object.fromEntries(REQUISITES.map(({ name }) => [name, orNull(texts[name] ?? '')]));
  return { value: { title, INN, entity_type: texts.entity_type, ...requisites } };
}
