/*
 * Checks the rules of the sale form that show as text or numbers: reading offsets, the note about
 * objects, the notices after saving, and the badges with the retry. The cases are tables of input
 * and expected words, run without rendering anything. Two shared fixtures, SERVICES and saleWith,
 * set the numbers that the cases are built around.
 */
import { AxiosError, AxiosHeaders } from 'axios';
import type { SaleDocument } from '@/api/materials/saleDocuments';
import { savedNotice, saveFailure } from './saleFilling';
import { objectNote, readOffsetItems } from './saleOffsets';
import { canRetry, rowBadges } from './saleStates';

/**
 * The remainders bound the cases below: up to 900 can be offset from 'a' and up to 700.20 from
 * 'b'.
 */
const SERVICES = [
  { id: 'a', number: 'А-1', remaining: 900 },
  { id: 'b', number: 'А-2', remaining: 700.2 },
];

/**
 * By default an unpaid offset sale of 1000 with a posted invoice; each case overrides only the
 * fields it is about.
 */
const saleWith = (fields: Partial<SaleDocument>): SaleDocument => ({
  id: 's',
  number: 'РН-1',
  payment_mode: 'offset',
  payment_status: 'unpaid',
  total_amount: 1000,
  tryton_invoice_state: 'posted',
  tryton_invoice_number: 'СЧ-1',
  upd_ready: true,
  lines: [],
  offsets: [],
  files: [],
  missing_requisites: [],
  ...fields,
});

// 800,10 and 700.20 add up to exactly 1500.30, the highest sum still accepted, and both decimal
// signs are read. The amount under 'gone' is neither sent nor counted: with its 5 the sum would be
// 1505.30 and be refused.
test('offsets fit a sale to the kopeck, and only those of the listed services are sent', () => {
  expect(readOffsetItems(SERVICES, { a: '800,10', b: '700.20', gone: '5' }, 1500.3).value).toEqual([
    { service_id: 'a', amount: 800.1 },
    { service_id: 'b', amount: 700.2 },
  ]);
});

// Each row breaks one rule. 900 + 101 = 1001 exceeds the sale of 1000, while 701 fits the sale but
// exceeds the 700.20 left on its service. In the last row 900 − 500 = 400 would fit, yet a
// negative amount is refused and not netted.
test.each<[Record<string, string>, string]>([
  [{ a: '0', gone: '5' }, 'Для взаимозачёта укажите сумму хотя бы по одной услуге'],
  [{ a: '900', b: '101' }, 'Сумма зачёта 1001.00 ₽ больше суммы продажи 1000.00 ₽'],
  [{ b: '701' }, 'По услуге А-2 остаток 700.20 ₽, а зачитывается 701.00 ₽'],
  [{ a: '10', b: 'всё' }, 'К зачёту по услуге А-2: укажите число'],
  [{ a: '900', b: '-500' }, 'К зачёту по услуге А-2: не меньше 0'],
])('offsets %j are refused', (amounts, error) => {
  expect(readOffsetItems(SERVICES, amounts, 1000)).toEqual({ error });
});

test.each([
  [['x', 'y'], 'x', 'разных объектов'],
  [['x', null], 'y', 'не совпадает'],
  [[null], 'x', 'нет объекта'],
  [['x', 'x'], 'x', undefined],
])('services of %j in a sale of %s', (objects, chosen, text) => {
  const services = objects.map((work_object_id, id) => ({ id: String(id), work_object_id }));
  // When no note is expected, text is undefined and so is the whole expectation, which matches a
  // missing note.
  expect(objectNote(services, chosen)?.text).toEqual(text && expect.stringContaining(text));
});

// The first sale is paid in full, so nothing is left to pay. The second has no offset and stays
// unpaid. In the third the failed posting wins over the offset of 5.
test.each<[Partial<SaleDocument>, unknown]>([
  [{ offset_amount: 1000, paid_amount: 1000 }, 'Продажа закрыта взаимозачётом на 1000.00 ₽'],
  [{}, 'Документ создан: оплата в долг'],
  [
    { finance_status: 'failed', offset_amount: 5 },
    { text: 'Документ создан, но проводка не завершена: повторите позже', kind: 'error' },
  ],
])('a saved sale with %j is told of', (fields, notice) => {
  expect(savedNotice(saleWith(fields))).toEqual(notice);
});

test('a refusal names the missing requisites', () => {
  const data = { detail: { message: 'Нельзя', missing_requisites: ['ИНН', 'КПП'] } };
  // AxiosError takes the response as its fifth argument, and saveFailure reads the requisites from
  // there. The message 'Нельзя' in the same body must not show, since the list takes precedence.
  const reply = { data, status: 422, statusText: '', headers: {}, config: { headers: new AxiosHeaders() } };
  expect(saveFailure(new AxiosError('', '', undefined, undefined, reply))).toBe('Не хватает реквизитов: ИНН КПП');
});

// The second row can be retried although its invoice is posted, because finance failed. The states
// 'none' and 'skipped' share a badge, but only 'skipped' allows a retry.
test.each<[Partial<SaleDocument>, string, boolean]>([
  [{ offset_amount: 1234.5 }, 'Зачёт 1 234,50 ₽ / Счёт создан', false],
  [{ finance_status: 'failed', payment_mode: 'credit' }, 'В долг / Tryton: ошибка', true],
  [{ tryton_invoice_state: 'none', tryton_invoice_number: null }, 'Не оплачено / Счёт не отправлен', false],
  [{ tryton_invoice_state: 'skipped', tryton_invoice_number: null }, 'Не оплачено / Счёт не отправлен', true],
])('the badges and the retry of %j', (fields, badges, retry) => {
  const sale = saleWith(fields);
  const labels = rowBadges(sale).map(({ label }) => label);
  expect([labels.join(' / '), canRetry(sale)]).toEqual([badges, retry]);
});
