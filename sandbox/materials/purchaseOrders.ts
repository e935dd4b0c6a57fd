/*
 * Keeps purchase orders and works out on each reading how much of them has arrived. An order
 * stores only the state that people set; partial and full receipt are derived from posted stock
 * movements that name the order. The steps check this derived status and not the stored one, so an
 * order closes to cancelling as soon as goods are in.
 */
import type { Hono } from 'hono';
import type { PurchaseOrderBody, PurchaseOrderStatus } from '@/api/materials/purchaseOrders';
import { todayIso } from '@/core/text/format';
import { roundKopecks, sumOf } from '@/core/text/numbers';
import { find, newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { roundThousandths } from '../kit/numbers';
import { taxed } from '../kit/vat';
import { reversalOf } from '../stock/movements';
import type { Subject } from '../subject';
import { makePurchaseOrders, type Order } from './demo/purchaseOrders';

const BASE = '/organizations/:org/purchase-orders';

function linesOf(db: Db, order: Order) {
  // Counts posted arrivals only, and leaves out both a reversal and the movement it reversed, so
  // cancelled goods no longer fill the order.
  const arrived = db.movements
    .filter((row) => row.purchase_order_id === order.id && row.movement_type === 'receipt')
    .filter((row) => row.posted && !row.reversal_of_id && !reversalOf(db, row));
  const quantityOf = (rows: { material_id: string; quantity: number }[], id: string) =>
    sumOf(rows, ({ material_id, quantity }) => (material_id === id ? quantity : 0));
  // Sums treat a missing price as zero, but `price` is written again after them so that it still
  // reads as not given.
  return order.lines.map(({ material_id, quantity, price }, index) => {
    // Lines of the same material fill up in their order.
    const left = quantityOf(arrived, material_id) - quantityOf(order.lines.slice(0, index), material_id);
    const material = db.materials.find(({ id }) => id === material_id);
    return {
      material_id,
      material_title: material?.title,
      unit: material?.unit,
      quantity,
      ...taxed(quantity, price ?? 0, order.vat_rate),
      price,
      received_quantity: roundThousandths(Math.min(quantity, Math.max(0, left))),
    };
  });
}

function show(db: Db, order: Order) {
  const { state, vat_rate, ...head } = order;
  const lines = linesOf(db, order);
  const total = (field: 'amount' | 'vat_amount' | 'amount_with_vat' | 'quantity' | 'received_quantity') =>
    sumOf(lines, (line) => line[field]);
  // Quantities are added across materials whatever their units. As each line is capped at what was
  // ordered, a surplus of one material cannot hide a shortage of another.
  const share = total('received_quantity') / total('quantity');
  let status: PurchaseOrderStatus = state;
  // Only a sent order moves on by itself: 12 of 15 gives a share of 0.8, so 'partially_received'
  // and 80 percent. Drafts and cancelled orders keep their state.
  if (state === 'sent' && share > 0) status = share < 1 ? 'partially_received' : 'received';
  return {
    ...head,
    status,
    lines,
    counterparty_name: titleOf(db.counterparties, order.counterparty_id),
    total_amount: roundKopecks(total('amount_with_vat')),
    total_net: roundKopecks(total('amount')),
    total_vat: roundKopecks(total('vat_amount')),
    received_percent: share ? Math.round(share * 1000) / 10 : null,
  };
}

/** Orders to suppliers. */
function addPurchaseOrders(api: Hono, db: Db) {
  api.get(`${BASE}/`, (c) => c.json(db.purchaseOrders.map((order) => show(db, order))));
  api.get(`${BASE}/:id`, (c) => c.json(show(db, find(db.purchaseOrders, c.req.param('id')))));
  api.post(`${BASE}/`, async (c) => {
    const body = await c.req.json<PurchaseOrderBody>();
    if (!body.lines?.length) throw invalid('Добавьте хотя бы одну позицию');
    // All lines are checked before the order is stored. The comparison is negated so that a
    // missing quantity is refused along with zero and negative ones.
    for (const { material_id, quantity } of body.lines) {
      find(db.materials, material_id);
      if (!(quantity > 0)) throw invalid('Количество больше нуля');
    }
    // The body is spread first, so the id, number, state and date set here win over fields of the
    // same name in the request.
    const order: Order = {
      ...body,
      id: newId('purchase-order'),
      number: `ЗП-${db.purchaseOrders.length + 1}`,
      state: 'draft',
      order_date: todayIso(),
      created_by_name: 'Воронцов Андрей',
      vat_rate: null,
    };
    // Put in front, so the list shows the newest order first.
    db.purchaseOrders.unshift(order);
    return c.json(show(db, order), 201);
  });

  // Registers one route that moves an order to `state`, provided its shown status is among `from`;
  // otherwise it answers 409 and changes nothing.
  const step = (name: string, from: PurchaseOrderStatus[], state: Order['state'], refusal: string) =>
    api.post(`${BASE}/:id/${name}`, (c) => {
      const order = find(db.purchaseOrders, c.req.param('id'));
      if (!from.includes(show(db, order).status)) throw new Refusal(409, refusal);
      order.state = state;
      return c.json(show(db, order));
    });
  step('send', ['draft'], 'sent', 'Отправить можно только черновик');
  // A partly received order is still 'sent' in the store, but its shown status is not in this
  // list, so it is refused.
  step('cancel', ['draft', 'sent'], 'cancelled', 'Отменить можно только заказ без поступлений');
}

declare module '../kit/db' {
  interface Db {
    purchaseOrders: Order[];
  }
}

export const purchaseOrdersSubject: Subject = {
  records: (db) => ({ purchaseOrders: makePurchaseOrders(db) }),
  routes: addPurchaseOrders,
};
