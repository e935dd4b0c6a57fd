/*
 * Checks the rules of a movement draft and the texts of a finished movement. One complete draft is
 * the base, and the cases change only the fields they are about. Together they cover what a type
 * requires, what is sent for it, what survives a change of type and how a route reads.
 */
import { MOVEMENT_COLUMNS, movementLine } from './movementRows';
import {
  buildMovementPayload,
  clearHiddenFields,
  type EquipmentMovementDraft,
  validateMovementDraft,
} from './movementRules';

/**
 * Has a value in every field, even those a transfer doesn't use, so that the tests can see which
 * ones a type drops. The spaces in the comment are there to be trimmed.
 */
const FULL: EquipmentMovementDraft = {
  equipment_id: 'e1',
  movement_type: 'transfer',
  movement_date: '2026-03-05T09:30:00',
  from: 'warehouse:1',
  to: 'object:2',
  counterparty_id: 'c1',
  price: 12.5,
  amount: 100,
  comment: ' трал ',
};

// Cases with two faults fix the order of the checks: machine, then date, then origin, then
// destination. A receipt whose places are equal passes, because it doesn't use the origin. An
// unknown type requires neither places, counterparty nor reason.
test.each<[Partial<EquipmentMovementDraft>, string | null]>([
  [{}, null],
  [{ equipment_id: '', movement_date: '' }, 'Выберите технику'],
  [{ movement_date: ' ', from: '' }, 'Укажите дату и время'],
  [{ from: '', to: '' }, 'Укажите «Откуда»'],
  [{ to: '' }, 'Укажите «Куда»'],
  [{ to: 'warehouse:1' }, '«Откуда» и «Куда» совпадают'],
  [{ movement_type: 'receipt', from: 'object:2' }, null],
  [{ movement_type: 'from_repair', from: '' }, null],
  [{ movement_type: 'rental_out', to: '', counterparty_id: '' }, 'Укажите: арендатор'],
  [{ movement_type: 'rental_return', from: '', counterparty_id: '' }, 'Укажите: арендатор'],
  [{ movement_type: 'sale', to: '', counterparty_id: '' }, 'Укажите: покупатель'],
  [{ movement_type: 'write_off', comment: '  ' }, 'Укажите причину движения'],
  [{ movement_type: 'unknown', from: '', to: '', counterparty_id: '', comment: '' }, null],
])('a draft with %j: %s', (change, error) => {
  expect(validateMovementDraft({ ...FULL, ...change })).toBe(error);
});

// The strict comparison also fails on keys that are present but undefined, so it proves that price
// and amount are absent for a repair. Places and the counterparty are sent as null instead.
test('only what the type uses is sent', () => {
  expect(buildMovementPayload({ ...FULL, movement_type: 'to_repair' })).toStrictEqual({
    equipment_id: 'e1',
    movement_type: 'to_repair',
    movement_date: '2026-03-05T09:30:00',
    from_location_type: 'warehouse',
    from_location_id: '1',
    to_location_type: null,
    to_location_id: null,
    counterparty_id: null,
    comment: 'трал',
  });
  // A receipt does use money, so here an empty price is sent as null and not left out.
  expect(buildMovementPayload({ ...FULL, movement_type: 'receipt', price: null })).toMatchObject({
    from_location_id: null,
    to_location_type: 'object',
    to_location_id: '2',
    price: null,
    amount: 100,
  });
});

// Both types use the origin and the counterparty, so these stay. The destination isn't used by the
// new type, and the money goes with the sale.
test('a sale that becomes a rental keeps its firm and its origin, and loses its money', () => {
  expect(clearHiddenFields({ ...FULL, movement_type: 'sale' }, 'rental_out')).toEqual({
    ...FULL,
    movement_type: 'rental_out',
    to: '',
    price: null,
    amount: null,
  });
});

// The line and the table word the same route differently: with no destination one says "из: Склад"
// and the other "из Склад".
test.each([
  ['Склад', 'Объект', 'Перемещение · из: Склад → Объект · 05.03.2026', 'Склад → Объект'],
  [null, 'Объект', 'Перемещение → Объект · 05.03.2026', '→ Объект'],
  ['Склад', null, 'Перемещение · из: Склад · 05.03.2026', 'из Склад'],
])('the way from %s to %s', (from_location_name, to_location_name, line, route) => {
  // The amount is null on purpose, so the sum column has to fall back to the price of 1500.
  const movement = { ...FULL, id: 'm1', from_location_name, to_location_name, price: 1500, amount: null };
  // Finds a column by its title, so a change in the order of the columns doesn't break the test.
  const cell = (title: string) => MOVEMENT_COLUMNS.find((column) => column.title === title)?.cell(movement, false);
  expect(movementLine(movement)).toBe(line);
  expect(cell('Маршрут')).toBe(route);
  expect(cell('Сумма')).toMatchObject({ text: '1 500,00 ₽' });
});
