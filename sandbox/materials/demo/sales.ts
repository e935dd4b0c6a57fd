/*
 * Makes demo sales out of goods that the demo deliveries brought in. Each row takes a part of
 * every line of one delivery, and `soldGoods` turns the sale head and the priced lines into goods
 * entries. Payment, delivery and failure states are spread over the rows by index, so inserting or
 * reordering rows moves them to other sales. Each sale has to be younger than the delivery it
 * draws on.
 */
import type { PaymentMode } from '@/api/materials/saleDocuments';
import { roundKopecks } from '@/core/text/numbers';
import { moment } from '../../kit/random';
import { taxed } from '../../kit/vat';
import { priceOf } from '../../stock/demo/materials';
import type { Movement } from '../../stock/movements';
import { type Sale, soldGoods } from '../sales';

/** Who bought what part of which delivery, and how many days ago. The first three were paid by services. */
const SALES: [buyer: number, age: number, mode: PaymentMode, delivery: number, part: number][] = [
  [12, 20, 'offset', 4, 0.5],
  [15, 41, 'offset', 8, 0.5],
  [12, 66, 'offset', 6, 0.5],
  [11, 3, 'paid', 25, 0.2],
  [16, 8, 'credit', 10, 0.2],
  [13, 14, 'paid', 12, 0.1],
  [14, 27, 'paid', 11, 0.05],
  [11, 33, 'credit', 7, 0.2],
  [16, 48, 'credit', 5, 0.2],
  [13, 55, 'paid', 9, 0.1],
  [11, 74, 'paid', 1, 0.1],
];
const VAT = 22;
const DELIVERY_PRICE = 8500;

/**
 * Delivered sales hold this same object rather than copies, so a change made to it in place would
 * show in each of them.
 */
const delivery = {
  mode: 'own',
  include_in_price: false,
  equipment_id: null,
  equipment_title: 'Манипулятор 5 т',
  driver_type: 'worker',
  driver_id: 'worker-4',
  driver_name: null,
  carrier_counterparty_id: null,
  route_text: 'Склад — участок покупателя',
  distance_km: 34,
  worked_hours: 3,
  cost_amount: 5200,
  price_amount: DELIVERY_PRICE,
  rental_contract_id: null,
  document_number: null,
  comment: null,
  vat_rate: VAT,
} as const;

export const makeSales = (deliveries: { goods: Movement[] }[]) =>
  SALES.map(([buyer, age, payment_mode, from, part], index) => {
    // Deliveries are counted from one in the table. A delivery that is not there gives a sale with
    // no place and no lines.
    const brought = deliveries[from - 1]?.goods ?? [];
    // Sole traders and persons have left no bank account.
    const missing_requisites = [13, 14].includes(buyer) ? ['расчётный счёт покупателя'] : [];
    // True for indexes 3 and 7, so two of the eleven sales carry the transport charge.
    const isDelivered = index % 4 === 3;
    const hasFailed = index === 4;
    // The sale at index 8 was made on credit and has since been paid, so it counts as paid while
    // its mode stays 'credit'. Offset sales stay unpaid here.
    const isPaid = payment_mode === 'paid' || index === 8;
    // The number is the sale's rank by date, not its place in the table: the one 74 days old has
    // none older and gets РН-1, the one 3 days old has ten older and gets РН-11. Two rows of equal
    // age would share a number.
    const sale: Sale = {
      id: `sale-${index + 1}`,
      number: `РН-${1 + SALES.filter(([, other]) => other > age).length}`,
      sale_date: moment(-age, 15),
      comment: null,
      counterparty_id: `counterparty-${buyer}`,
      from_location_type: brought[0]?.to_location_type,
      from_location_id: brought[0]?.to_location_id,
      work_object_id: null,
      payment_mode,
      payment_method: buyer === 14 ? 'cash' : 'bank',
      payment_status: isPaid ? 'paid' : 'unpaid',
      delivery: isDelivered ? delivery : null,
      delivery_net: isDelivered ? DELIVERY_PRICE : 0,
      delivery_total: isDelivered ? taxed(1, DELIVERY_PRICE, VAT).amount_with_vat : 0,
      missing_requisites,
      upd_ready: !missing_requisites.length,
      finance_status: hasFailed ? 'failed' : 'posted',
      finance_error: hasFailed ? 'Не выбрана касса организации' : null,
      tryton_invoice_state: hasFailed ? 'failed' : isPaid ? 'paid' : 'posted',
      tryton_invoice_number: hasFailed ? null : `СЧ-${620 + index}`,
      tryton_invoice_error: hasFailed ? 'Не найден договор покупателя' : null,
      tryton_payment_state: isPaid ? 'paid' : 'none',
      files: [],
    };
    // Takes the rounded part of each delivered quantity, at least one, at 18% above the catalogue
    // price: a tenth of 500 is 50, and a price of 400 becomes 472.
    const lines = brought.map(({ material_id, quantity }) => ({
      material_id,
      quantity: Math.max(1, Math.round(quantity * part)),
      price: roundKopecks(priceOf(material_id) * 1.18),
      vat_rate: VAT,
    }));
    return { age, sale, goods: soldGoods(sale, { vat_mode: 'exclusive', lines }) };
  });
