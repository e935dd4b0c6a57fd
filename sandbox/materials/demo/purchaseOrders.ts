import type { PurchaseOrder, PurchaseOrderBody } from '@/api/materials/purchaseOrders';
import type { Db } from '../../kit/db';
import { day } from '../../kit/random';
import { priceOf } from '../../stock/demo/materials';

/** What has arrived is never kept: it follows from the receipts in the journal, so a reversal takes it back. */
export type Order = Pick<PurchaseOrder, 'id' | 'number' | 'order_date' | 'created_by_name'> &
  Pick<PurchaseOrderBody, keyof PurchaseOrderBody> & { state: 'draft' | 'sent' | 'cancelled'; vat_rate: number | null };

const order = (number: number, age: number, fields: Pick<Order, 'state' | 'counterparty_id' | 'lines'>): Order => ({
  id: `purchase-order-${number}`,
  number: `ЗП-${number}`,
  order_date: day(-age),
  expected_date: fields.state === 'sent' ? day(10 - age) : null,
  comment: fields.state === 'cancelled' ? 'Поставщик поднял цену' : null,
  created_by_name: 'Кравцов Илья',
  vat_rate: 22,
  ...fields,
});

/** An order that a demo receipt came against; `times` as much was ordered as that brought. */
function deliveredBy(db: Db, receipt: string, number: number, age: number, times: number) {
  const goods = db.movements.filter((row) => row.receipt_document_id === receipt && row.movement_type === 'receipt');
  const made = order(number, age, {
    state: 'sent',
    counterparty_id: goods[0]?.counterparty_id ?? null,
    lines: goods.map(({ material_id, quantity, price = null }) => ({ material_id, quantity: quantity * times, price })),
  });
  for (const entry of goods) entry.purchase_order_id = made.id;
  return made;
}

const linesOf = (...lines: [material: number, quantity: number][]) =>
  lines.map(([material, quantity]) => {
    const material_id = `material-${material}`;
    return { material_id, quantity, price: priceOf(material_id) };
  });

/** One in every status, the newest first. */
export const makePurchaseOrders = (db: Db): Order[] => [
  order(5, 1, {
    state: 'draft',
    counterparty_id: null,
    lines: [...linesOf([16, 40]), { material_id: 'material-17', quantity: 12, price: null }],
  }),
  order(4, 3, { state: 'sent', counterparty_id: 'counterparty-3', lines: linesOf([1, 4], [2, 6]) }),
  order(3, 9, { state: 'cancelled', counterparty_id: 'counterparty-5', lines: linesOf([37, 100]) }),
  deliveredBy(db, 'receipt-29', 2, 16, 2),
  deliveredBy(db, 'receipt-26', 1, 27, 1),
];
