/*
 * Checks the rules that turn form entries into request bodies, without drawing a form. The
 * movement tests start from one draft with all fields filled and change a few, so a field that
 * leaks into the wrong type shows up in the result. The lot tests do the same from a small lot of
 * their own.
 */
import { EMPTY_LOT, lotLine, readLot } from './lotRules';
import { EMPTY_MOVEMENT, type MovementDraft, readMovement, transitReceipt, withWorkOrder } from './movementDraft';

/** Every field is filled, as after a walk through all the types. */
const FULL: MovementDraft = {
  ...EMPTY_MOVEMENT,
  materialId: 'm',
  quantity: '3',
  price: '0,335',
  moment: '2026-03-05T09:30:00',
  from: 'warehouse:w',
  to: 'object:o',
  recipient: 'worker:p',
  supplier: 'counterparty:c',
  issueObjectId: 'issued',
  expenseObjectId: 'spent',
  workOrderId: 'job',
  purchaseOrderId: 'po',
  comment: ' бой ',
};
/**
 * The unit is passed apart from the draft, as the form takes it from the chosen material.
 */
const read = (changes: Partial<MovementDraft>) => readMovement({ ...FULL, ...changes }, 'т');

/**
 * What all six types send. The comment has lost the spaces it has in FULL.
 */
const ALWAYS = { material_id: 'm', quantity: 3, unit: 'т', comment: 'бой', movement_date: FULL.moment };
const FROM = { from_location_type: 'warehouse', from_location_id: 'w' };
/**
 * The amount is the price times the quantity, rounded to kopecks: 0.335 × 3 = 1.005, which becomes
 * 1.01. The price itself isn't rounded.
 */
const TO = { to_location_type: 'object', to_location_id: 'o', price: 0.335, amount: 1.01 };
const JOB = { work_order_id: 'job' };
const BOUGHT = { vat_mode: 'exclusive', vat_rate: 22, counterparty_id: 'c', purchase_order_id: 'po' };

// The work object has two sources: a receipt takes expenseObjectId, an issue takes issueObjectId.
// A write-off drops the work order even though FULL has one.
test.each([
  ['receipt', { ...TO, ...JOB, ...BOUGHT, work_object_id: 'spent' }],
  ['transfer', { ...FROM, ...TO, ...JOB }],
  ['issue', { ...FROM, ...JOB, recipient_type: 'worker', recipient_id: 'p', work_object_id: 'issued' }],
  ['write_off', FROM],
  ['sale', { ...FROM, ...JOB }],
  ['return_to_supplier', { ...FROM, ...JOB }],
] as const)('a movement of type %s sends its own fields only', (type, fields) => {
  // The strict comparison also fails on a key that is present but undefined, so fields of other
  // types must be absent altogether.
  expect(read({ type }).value).toStrictEqual({ movement_type: type, ...ALWAYS, ...fields });
});

// The quantity has a space between thousands and a decimal comma. A blank price reads as null,
// which drops price and amount together, while the tax fields don't depend on it.
test('a receipt without a price still names its tax', () => {
  const { value } = read({ quantity: '1 000,5', price: ' ', vatRate: 'none' });
  expect(value).toMatchObject({ quantity: 1000.5, vat_mode: 'exclusive', vat_rate: null });
  expect(value).not.toHaveProperty('price');
  expect(value).not.toHaveProperty('amount');
});

// Rows with two faults fix the order of the checks: material comes before quantity, the time
// before the places, "from" before "to", and the recipient before the object. The issue with an
// unreadable price passes, because a price is read only for types that bring goods in.
test.each<[Partial<MovementDraft>, string | undefined]>([
  [{ materialId: '', quantity: '' }, 'Выберите материал'],
  [{ quantity: '0' }, 'Количество больше нуля'],
  [{ quantity: '-2' }, 'Количество больше нуля'],
  [{ price: '35о' }, 'Цена: укажите число'],
  [{ price: '-350' }, 'Цена: не меньше 0'],
  [{ type: 'issue', price: '35о' }, undefined],
  [{ moment: '', to: '' }, 'Укажите дату и время'],
  [{ to: '' }, 'Укажите «куда» — склад или объект'],
  [{ type: 'transfer', from: '', to: '' }, 'Укажите «откуда»'],
  [{ type: 'transfer', to: '' }, 'Укажите «куда»'],
  [{ type: 'issue', recipient: null, issueObjectId: '' }, 'Выберите, кому выдаётся'],
  [{ type: 'issue', issueObjectId: '' }, 'Укажите объект выдачи'],
  [{ type: 'write_off', comment: ' ' }, 'Укажите причину списания'],
  [{ type: 'sale', comment: '' }, undefined],
])('%j is stopped by: %s', (changes, error) => expect(read(changes).error).toBe(error));

// Without an object on the order, or for a type that doesn't take it, the result has no object
// key, so merging it into a draft leaves the object picked earlier alone.
test.each([
  ['issue', 'o', { issueObjectId: 'o' }],
  ['receipt', 'o', { expenseObjectId: 'o' }],
  ['receipt', null, {}],
  ['transfer', 'o', {}],
] as const)('a %s takes the object %s of its work order as %j', (type, object_id, taken) => {
  expect(withWorkOrder(type, { id: 'job', object_id })).toEqual({ workOrderId: 'job', ...taken });
});

// The draft starts as an issue with a price and a supplier, to show that both are cleared and the
// type is replaced.
test('goods for a sale are received in transit, without the last price and supplier', () => {
  const purchase = { materialId: 'sand', quantity: '7', workObjectId: 'site' };
  const { value } = readMovement(transitReceipt({ ...FULL, type: 'issue' }, purchase, 'transit'));
  expect(value).toMatchObject({
    movement_type: 'receipt',
    material_id: 'sand',
    quantity: 7,
    to_location_id: 'transit',
    work_object_id: 'site',
    comment: 'Закупка для продажи',
  });
  expect(value).not.toHaveProperty('price');
  expect(value).not.toHaveProperty('counterparty_id');
  // With no transit warehouse known the destination is left empty for the user to pick.
  expect(transitReceipt(FULL, purchase).to).toBe('');
});

// Dates are typed with the day first: "5/3/2027" is 5 March. The form that is sent, year first,
// isn't accepted as input.
test('a lot needs a number and a date that reads', () => {
  const lot = { ...EMPTY_LOT, materialId: 'm', number: ' A-1 ' };
  expect(readLot({ ...lot, expiry: '5/3/2027', serials: 'SN-1, ,SN-2' }).value).toEqual({
    material_id: 'm',
    number: 'A-1',
    expiry_date: '2027-03-05',
    serials: ['SN-1', 'SN-2'],
  });
  expect(readLot({ ...lot, number: ' ' }).error).toBe('Выберите материал и укажите номер партии');
  expect(readLot({ ...lot, expiry: '2027-03-05' }).error).toMatch(/^Срок годности/);
});

// The first lot has only a balance, the second has all but a supplier.
test('a lot tells what there is of it', () => {
  const lot = { id: '1', material_id: 'm', number: 'A', balance: 0, expiry_date: null };
  expect(lotLine(lot)).toBe('остаток 0');
  expect(lotLine({ ...lot, unit: 'т', expiry_date: '2027-03-05', expiry_status: 'soon', serials: ['a', 'b'] })).toBe(
    'остаток 0 т · годен до 2027-03-05 (скоро) · серийники: a, b',
  );
});
