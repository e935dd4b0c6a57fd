/*
 * Follows a sale's delivery from the typed draft to the payload, the reasons that stop it, the
 * money preview and the one-line summary. Cases name just the fields that differ from an empty
 * delivery that is switched on; `sent` builds the payload that the preview and summary tests take
 * as input.
 */
import type { Delivery } from '@/api/stock/delivery';
import { buildDeliveryPayload, type DeliveryDraft, EMPTY_DELIVERY, validateDelivery } from './deliveryDraft';
import { deliveryFinanceLabel, deliverySummary } from './deliveryTexts';
import { computeSalePreview, computeSalePreviewFromTotals } from './salePreview';

type Typed = Partial<DeliveryDraft>;

/**
 * `typed` is spread last, so a case can still switch the delivery off.
 */
const draft = (typed: Typed) => ({ ...EMPTY_DELIVERY, enabled: true, ...typed });
const sent = (typed: Typed) => buildDeliveryPayload(draft(typed));

test('a delivery that is off is not sent', () => expect(sent({ enabled: false, price: '5' })).toBeNull());

test.each<[Typed, object]>([
  [
    { price: '1 500,50', includeInPrice: true, routeText: ' ' },
    { price_amount: 1500.5, route_text: null },
  ],
  [
    { mode: 'pickup', price: '5', cost: '5', distanceKm: '12' },
    { price_amount: null, cost_amount: null, distance_km: 12 },
  ],
  [
    { carrierId: 'c', rentalContractId: 'r' },
    { carrier_counterparty_id: null, rental_contract_id: null },
  ],
  [
    { mode: 'hired', carrierId: 'c', cost: '800' },
    { carrier_counterparty_id: 'c', cost_amount: 800 },
  ],
  [{ mode: 'rental', rentalContractId: 'r' }, { rental_contract_id: 'r' }],
  [
    { driverRecipient: 'user:7', driverExternal: 'Иван' },
    { driver_type: 'user', driver_id: '7', driver_name: null },
  ],
  [{ driverExternal: ' Иван ' }, { driver_type: 'external', driver_id: null, driver_name: 'Иван' }],
  [{ driverExternal: '  ' }, { driver_type: null, driver_name: null }],
])('%j is sent', (typed, fields) => expect(sent(typed)).toMatchObject(fields));

// The first reason wins, so the order of the checks is part of what is tested: a rental with a
// price but no contract is asked for the contract. '5оо' ends in letters, not zeros; it is refused
// for own transport, yet passes when the price is included in the goods or the mode is pickup.
test.each<[Typed, string | null]>([
  [{ enabled: false, mode: 'hired' }, null],
  [{}, null],
  [{ mode: 'hired' }, 'Наёмный транспорт: выберите перевозчика'],
  [{ mode: 'rental', price: '5' }, 'Аренда: выберите действующий договор покупателя'],
  [{ mode: 'pickup', price: '5', includeInPrice: true }, 'Самовывоз: стоимость доставки не заполняется'],
  [
    { mode: 'rental', rentalContractId: 'r', cost: '5' },
    'Аренда: суммы начисляются актами аренды, поля должны быть пустыми',
  ],
  [
    { mode: 'pickup', price: '0', includeInPrice: true },
    'Для самовывоза и аренды доставка не включается в цену товара',
  ],
  [{ price: '5оо' }, 'Стоимость доставки покупателю: укажите число'],
  [{ mode: 'hired', carrierId: 'c', cost: 'много' }, 'Оплата перевозчику: укажите число'],
  [{ price: '-500' }, 'Стоимость доставки покупателю: не меньше 0'],
  [{ distanceKm: '12 км' }, 'Км: укажите число'],
  [{ price: '5оо', includeInPrice: true }, null],
  [{ mode: 'pickup', price: '5оо', distanceKm: '12 км' }, null],
])('%j is checked', (typed, error) => expect(validateDelivery(draft(typed))).toBe(error));

// The base is a hired delivery with price 1000 and cost 800. Alone it gives 5000 + 1000 = 6000 to
// pay and a margin of 5000 - 4000 + 1000 - 800 = 1200. Included in the price it charges nothing
// but still costs 800, a replacing price of 0 does replace, and a pickup drops both sums.
test.each<[Typed, cost: number | null, replacing: number | undefined, total: number, margin: number | null]>([
  [{}, 4000, undefined, 6000, 1200],
  [{ includeInPrice: true }, 4000, 1220, 5000, 200],
  [{}, 0, 1220, 6220, 5420],
  [{}, 4500, 0, 5000, -300],
  [{}, null, undefined, 6000, null],
  [{ mode: 'pickup' }, 4000, 1220, 5000, 1000],
])('the preview of goods for 5000 with %j, cost %s, price %s', (typed, cost, price, totalToCustomer, marginAmount) => {
  const delivery = sent({ mode: 'hired', price: '1000', cost: '800', ...typed });
  expect(computeSalePreviewFromTotals(5000, cost, delivery, price)).toMatchObject({ totalToCustomer, marginAmount });
});

// 3 × 10.333 = 30.999 becomes 31 and 3 × 0.004 = 0.012 becomes 0.01; rounding the unit values
// first would give 30.99 and 0.
test('the preview of one material multiplies before it rounds', () =>
  expect(computeSalePreview(3, 10.333, 0.004, null)).toMatchObject({
    goodsAmount: 31,
    costAmount: 0.01,
    marginAmount: 30.99,
  }));

test.each<[Typed, Partial<Delivery>, string]>([
  [
    { mode: 'hired', includeInPrice: true, price: '1500,50', cost: '800' },
    { carrier_counterparty_name: 'Везём', rental_contract_number: 'А-1' },
    'наёмный транспорт · включена в цену · Везём · услуга 1500.5 ₽ · затраты 800 ₽',
  ],
  [
    { mode: 'rental', equipmentTitle: 'КамАЗ' },
    { rental_contract_number: 'А-1' },
    'аренда техники · КамАЗ · договор А-1',
  ],
  [{ price: '0' }, {}, 'свой транспорт'],
])('%j in one line', (typed, stored, text) => {
  const delivery = sent(typed);
  // The carrier's name and the contract number are not in the built payload, so `stored` adds them
  // as a read delivery would carry them.
  expect(deliverySummary(delivery && { ...delivery, ...stored })).toBe(text);
});

test('only a posting that was tried has a text', () =>
  expect(['failed', 'none', undefined].map(deliveryFinanceLabel)).toEqual(['Доставка не проведена', null, null]));
