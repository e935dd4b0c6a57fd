/*
 * Checks the pure rules behind the rentals screens with tables of cases: how a typed contract is
 * read, when a draft's machine lacks its rental mark, which step an act offers next, and what
 * lines the reports show. No screen or server is involved; the functions are called directly and
 * their results compared.
 */
import { isRentalAvailabilityError, lacksMark } from './availability';
import { contractTerms, emptyContract } from './rentalForms';
import { nextStep } from './rentalRows';
import { hireFigures, profitFigures } from './reportFigures';

/**
 * Readable as it stands, so a case names just the fields it changes. The short date and the
 * decimal comma are themselves under test: 1.2.2025 has to become 2025-02-01, and 1,5 has to
 * become 1.5.
 */
const TYPED = { ...emptyContract(), equipment_id: 'x', date_from: '1.2.2025', rate: '1,5' };

// Two cases are wrong in two fields at once and so fix the order of the checks: the machine before
// the rate, the rate before the start date.
test.each([
  [{}, { rate_value: 1.5, date_from: '2025-02-01', date_to: null, work_object_id: null, billing_basis: 'hour' }],
  [{ billing_basis: 'shift' }, { rate_value: 1.5, billing_basis: 'shift' }],
  [{ equipment_id: '', rate: '' }, { error: 'Выберите машину' }],
  [{ rate: ' ', date_from: '' }, { error: 'Укажите ставку' }],
  [{ rate: '1 500' }, { rate_value: 1500 }],
  [{ rate: '0' }, { error: 'Ставка должна быть больше нуля' }],
  [{ date_from: '' }, { error: 'Дата начала — в формате ДД.ММ.ГГГГ' }],
  [{ date_to: '1.3.25' }, { error: 'Дата окончания — в формате ДД.ММ.ГГГГ' }],
])('a contract typed as %j', (typed, expected) => {
  const { value, error } = contractTerms({ ...TYPED, ...typed }, 'rental');
  expect(value ?? { error }).toMatchObject(expected);
});

// The mark in the list or one set here outweighs a refusal. For a machine that isn't in the list,
// the refusal decides.
test.each([
  ['marked', [], ['c'], false],
  ['plain', [], [], true],
  ['plain', ['plain'], [], false],
  ['unknown', [], [], false],
  ['unknown', [], ['c'], true],
  ['unknown', ['unknown'], ['c'], false],
])('a draft for the machine "%s", enabled %j, refused %j, lacks the mark: %s', (machine, enabled, refused, lacks) => {
  const machines = [{ id: 'marked', rental_available: true }, { id: 'plain' }];
  const marks = { enabled: new Set(enabled), refused: new Set(refused) };
  expect(lacksMark({ id: 'c', status: 'draft', equipment_id: machine }, machines, marks)).toBe(lacks);
});

test('only the refusal for the missing mark is taken for it', () => {
  const texts = ['Машина НЕ ОТМЕЧЕНА как доступная для аренды', 'Машина недоступна для аренды', undefined];
  expect(texts.map(isRentalAvailabilityError)).toEqual([true, false, false]);
});

test.each([
  ['draft', null, 'confirm'],
  ['confirmed', null, 'post'],
  ['closed', null, 'post'],
  ['confirmed', '2025-03-05T10:00:00', undefined],
  ['canceled', null, undefined],
])('an act that is %s, posted at %s, offers %s', (status, finance_posted_at, step) => {
  expect(nextStep({ id: 'a', status, finance_posted_at })).toBe(step);
});

test('the reports bear missing figures, and a long one is cut', () => {
  const rows = Array.from({ length: 40 }, () => ({ supplier_counterparty_name: 'Кран', quantity: 0, unit: 'ч' }));
  const hire = hireFigures({ totals: [{ unit: 'смена' }], rows });
  // The slice skips the two overall lines. One total and 25 of the 40 rows remain, and a quantity
  // of 0 is still written out while a missing one becomes a dash.
  expect(hire.slice(2).map(({ label }) => label)).toEqual(['смена: —', ...Array(25).fill('Кран · 0 ч')]);
  expect(profitFigures({ rows: [{ equipment_id: 'x', margin_percent: 0 }] }).at(-1)).toEqual({
    label: 'Машина',
    hint: 'без договора · ГСМ — · ТО —',
    value: '—',
    valueHint: '0%',
  });
});
