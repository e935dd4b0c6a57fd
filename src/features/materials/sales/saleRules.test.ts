/*
 * Checks the pure rules of the sale form without drawing a screen: totals, delivery money, the
 * first fault of a draft, the body that is sent, the key and the labels. Most cases build their
 * input with `line` and `delivery`, which start from a valid draft and let a case spoil one part
 * of it.
 */
import { buildDeliveryPayload, type DeliveryDraft, EMPTY_DELIVERY } from '@/features/stock/rules/deliveryDraft';
import {
  buildSaleDocumentPayload,
  makeSaleDocumentKey,
  newSaleLine,
  type SaleLineDraft,
  type SaleValues,
  validateSaleDraft,
} from './saleDraft';
import { paymentLabel, trytonLabel } from './saleLabels';
import { computeDocumentTotals } from './saleTotals';

/**
 * Quantity and price are text, as typed in the form, so the cases also cover the decimal comma and
 * the space between thousands. `more` is spread last and can replace what comes before it, such as
 * the material.
 */
const line = (quantity: string, price: string, more?: Partial<SaleLineDraft>) => ({
  ...newSaleLine(),
  materialId: 'm',
  quantity,
  price,
  ...more,
});
/**
 * The draft goes through the real payload builder, so the totals receive the same shape that a
 * save would send.
 */
const delivery = (typed?: Partial<DeliveryDraft>) =>
  buildDeliveryPayload({ ...EMPTY_DELIVERY, enabled: true, price: '100', ...typed });

test('the totals take each line at its own rate, and skip unfinished ones', () => {
  const lines = [
    line('2,5', '100'),
    line('1 000', '0,1', { materialId: null, vatRate: 10 }),
    line('0', '9'),
    line('-1', '-5'),
    line('3', ''),
  ];
  // 2.5 × 100 is 250 with 55 of VAT at 22%, and 1000 × 0.1 is 100 with 10 at 10%, which gives 350
  // + 65 = 415 for the goods. The second line counts although it has no material. Delivery adds
  // 100 + 22, and its cost of 70 stays out of what the buyer owes.
  expect(computeDocumentTotals(lines, 'exclusive', delivery({ cost: '70' }), 22)).toEqual({
    goodsExVat: 350,
    goodsVat: 65,
    goodsTotal: 415,
    deliveryExVat: 100,
    deliveryVat: 22,
    deliveryTotal: 122,
    subtotalExVat: 450,
    vatAmount: 87,
    totalAmount: 537,
  });
});

// In inclusive mode the 100 already holds the tax: 100 / 1.22 is 81.97, which leaves 18.03 of VAT.
// A delivery included in the price, a negative price and a pickup each add nothing.
test.each<[Partial<DeliveryDraft>, number[]]>([
  [{}, [81.97, 18.03, 100]],
  [{ includeInPrice: true }, [0, 0, 0]],
  [{ price: '-5' }, [0, 0, 0]],
  [{ mode: 'pickup' }, [0, 0, 0]],
])('what a delivery %j adds to inclusive prices', (typed, [subtotalExVat, vatAmount, totalAmount]) =>
  expect(computeDocumentTotals([], 'inclusive', delivery(typed), 22)).toMatchObject({
    subtotalExVat,
    vatAmount,
    totalAmount,
  }),
);

// Lines are checked one after another: when the first has a zero quantity and the second has no
// material, the quantity is named.
test.each<[string | null, string | null, SaleLineDraft[], string | null]>([
  [null, null, [], 'Выберите покупателя'],
  ['c', null, [], 'Укажите, откуда отгружается материал'],
  ['c', 'object:1', [], 'Добавьте хотя бы одну строку'],
  ['c', 'object:1', [line('1', '1'), newSaleLine()], 'В каждой строке выберите материал'],
  ['c', 'object:1', [line('0', ''), newSaleLine()], 'Количество в строке должно быть больше нуля'],
  ['c', 'object:1', [line('1', 'сто')], 'Цена в строке должна быть больше нуля'],
  ['c', 'object:1', [line('1 000', '0,5')], null],
])('the first fault is named: %#', (buyer, from, lines, error) =>
  expect(validateSaleDraft(buyer, from, lines)).toBe(error),
);

/**
 * The location id holds a colon itself, so only the first colon of `from` may split the type from
 * the id.
 */
const sale: SaleValues = {
  counterpartyId: 'c',
  from: 'warehouse:w:1',
  workObjectId: null,
  saleDate: '2025-03-05T10:00:00',
  vatMode: 'exclusive',
  paymentMode: 'credit',
  paymentMethod: 'bank',
  comment: ' ',
  idempotencyKey: 'key',
  lines: [
    line('2,5', '', { vatRate: 0 }),
    line('0', '5'),
    line('1', '5', { materialId: null }),
    line('1', '5', { vatRate: null }),
  ],
  delivery: delivery(),
  deliveryVatRate: 10,
  offsetComment: ' зачёт ',
};

test('the body holds the finished lines, and the offset only of an offset sale', () => {
  const body = buildSaleDocumentPayload(sale);
  expect(body).toMatchObject({
    from_location_type: 'warehouse',
    from_location_id: 'w:1',
    comment: null,
    idempotency_key: 'key',
    delivery: { price_amount: 100, vat_rate: 10 },
  });
  // An empty price is sent as 0 and its line stays, while a zero quantity or a missing material
  // drops the line. A rate of 0 and a rate of null must stay distinct.
  expect(body.lines).toEqual([
    { material_id: 'm', quantity: 2.5, price: 0, vat_rate: 0 },
    { material_id: 'm', quantity: 1, price: 5, vat_rate: null },
  ]);
  expect(Object.keys(body).filter((name) => name.startsWith('offset'))).toEqual([]);
  // The offset comment goes out with its spaces, and an offset sale without items sends an empty
  // list.
  expect(buildSaleDocumentPayload({ ...sale, paymentMode: 'offset' })).toMatchObject({
    offset_items: [],
    offset_comment: ' зачёт ',
  });
});

test('two forms never share a key', () => {
  expect(makeSaleDocumentKey()).toMatch(/^sale-doc-[0-9a-z]{8,}-[0-9a-z]{0,8}-[0-9a-z]{0,8}$/);
  expect(makeSaleDocumentKey()).not.toBe(makeSaleDocumentKey());
});

// The total and the paid amount are fixed at 5000 and 3500 below, hence the 1500.00 to pay in the
// third row.
test.each([
  ['paid', 'offset', 3000, 'Оплачено (частично зачётом)'],
  ['paid', 'credit', 0, 'Оплачено'],
  ['unpaid', 'offset', 3000, 'Зачтено 3000.00 ₽ · к оплате 1500.00 ₽'],
  ['unpaid', 'offset', 0, 'Взаимозачёт — ожидает оплаты'],
  ['unpaid', 'credit', null, 'В долг — ожидает оплаты'],
  ['unpaid', 'paid', null, 'Не оплачено'],
] as const)('a sale that is %s by %s with an offset of %s', (payment_status, payment_mode, offset_amount, text) =>
  expect(paymentLabel({ payment_status, payment_mode, offset_amount, total_amount: 5000, paid_amount: 3500 })).toBe(
    text,
  ),
);

test.each([
  ['posted', 'pending', 'счёт создан · оплата отправляется'],
  ['skipped', 'none', 'без счёта'],
  [null, 'skipped', ''],
] as const)('an invoice %s with a payment %s', (tryton_invoice_state, tryton_payment_state, text) =>
  expect(trytonLabel({ tryton_invoice_state, tryton_payment_state })).toBe(text),
);
