/*
 * Reads an organization's purchase orders and moves them through their life on the server.
 * Creating, sending and cancelling each answer with the order itself, and they pass no `waits`
 * label, so a failed call is not kept for later. Goods are not received here: a stock movement
 * names the order by `purchase_order_id`, and reading the order again shows the new status and
 * percentage.
 */
import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asList, asRecord } from '@/core/server/reply';

/**
 * The keys are the source of `PurchaseOrderStatus`, so a status added here widens the type as
 * well. The tests compare these keys with the statuses of the demo orders, so a new one needs a
 * demo order too.
 */
export const PO_STATUS_LABELS = {
  draft: 'Черновик',
  sent: 'Отправлен',
  partially_received: 'Частично получен',
  received: 'Получен',
  cancelled: 'Отменён',
};

export type PurchaseOrderStatus = keyof typeof PO_STATUS_LABELS;

export interface PurchaseOrderLine {
  material_id: Id;
  material_title: string;
  quantity: number;
  unit?: string | null;
  price?: Roubles | null;
  amount?: Roubles | null;
  vat_amount?: Roubles | null;
  amount_with_vat?: Roubles | null;
  received_quantity?: number | null;
}

/** An order to a supplier. The server works out its sums and what has arrived. */
export interface PurchaseOrder {
  id: Id;
  number: string;
  status: PurchaseOrderStatus;
  counterparty_id?: Id | null;
  counterparty_name?: string | null;
  order_date?: string | null;
  expected_date?: IsoDate | null;
  comment?: string | null;
  created_by_name?: string | null;
  total_amount?: Roubles | null;
  total_net?: Roubles | null;
  total_vat?: Roubles | null;
  /** Null before any receipt. */
  received_percent?: number | null;
  lines?: PurchaseOrderLine[] | null;
}

/**
 * It carries no status, number or sums, since those come back in the reply: one line of 10 at 150
 * returns as a draft with a total of 1500.
 */
export interface PurchaseOrderBody {
  counterparty_id: Id | null;
  expected_date: IsoDate | null;
  comment: string | null;
  lines: { material_id: Id; quantity: number; price: Roubles | null }[];
}

/** Whether goods may still be received against it. */
export const awaitsGoods = ({ status }: Pick<PurchaseOrder, 'status'>) =>
  status === 'sent' || status === 'partially_received';

export const getPurchaseOrders = remembered((org: Id, params: Record<string, string | number | undefined> = {}) =>
  api.get(path`organizations/${org}/purchase-orders/`, { params }).then(asList<PurchaseOrder>),
);

export const getPurchaseOrder = (org: Id, id: Id) =>
  api.get<PurchaseOrder>(path`organizations/${org}/purchase-orders/${id}`).then(asRecord);

/** Its reply opens the new order, so it never waits for a connection. */
export const createPurchaseOrder = (org: Id, body: PurchaseOrderBody) =>
  api.post<PurchaseOrder>(path`organizations/${org}/purchase-orders/`, body).then(asRecord);

/**
 * Makes a call that posts to the order's path with the step's name at its end and sends no body.
 * For 'send' and the order 7 the path ends in `purchase-orders/7/send`.
 */
const step = (name: string) => (org: Id, id: Id) =>
  api.post<PurchaseOrder>(path`organizations/${org}/purchase-orders/${id}/${name}`).then(asRecord);

export const sendPurchaseOrder = step('send');
export const cancelPurchaseOrder = step('cancel');
