/*
 * Takes goods of a receipt back to their supplier, from choosing the lines to settling the money.
 * `getReturnable` tells what may still go back, and its movement ids and quantities feed the body
 * of `createReturn`. The steps after that work by the id of the return and answer with its new
 * state. Creating a return may wait for a connection; the later steps pass no `waits` label.
 */
import type { Id, IsoDate, LocalDateTime, PlaceType, Roubles } from '@/api/common/types';
import { SAME_STOCK } from '@/api/stock/stock';
import { learnRecord } from '@/core/queue/knownNames';
import { api, type CallOptions } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asRecord } from '@/core/server/reply';
import { type DocumentStatus, POSTING_TIMEOUT_MS, type ReceiptHistoryEntry } from './receipts';

/** Goods of a confirmed receipt that go back to their supplier. */
export interface MaterialReturn {
  id: Id;
  number: string;
  status: DocumentStatus;
  receipt_id?: Id | null;
  receipt_number?: string | null;
  return_date?: LocalDateTime | null;
  reason?: string | null;
  comment?: string | null;
  counterparty_name?: string | null;
  lines_count?: number | null;
  total_net?: Roubles | null;
  total_vat?: Roubles | null;
  total_gross?: Roubles | null;
  /** "failed": the goods went back, but the expense was not taken back. */
  finance_status?: string | null;
  finance_error?: string | null;
  /** Lists leave out the lines and the history. */
  lines?: ReturnLine[];
  history?: ReceiptHistoryEntry[];
}

export interface ReturnLine {
  id: Id;
  material_id: Id;
  material_title?: string | null;
  quantity: number;
  unit?: string | null;
  amount?: Roubles | null;
  amount_with_vat?: Roubles | null;
  source_location_type?: PlaceType | null;
  source_location_name?: string | null;
  work_object_id?: Id | null;
}

/** What of a receipt may still go back. */
export interface ReturnableReceipt {
  number?: string | null;
  counterparty_name?: string | null;
  lines: ReturnableLine[];
}

export interface ReturnableLine {
  /** The movement that brought the goods; it names the line. */
  original_movement_id: Id;
  material_title: string;
  unit?: string | null;
  received_quantity: number;
  returned_quantity: number;
  /**
   * The server's own figure, not computed here; it is the one to hold a new quantity against.
   */
  remaining_quantity: number;
  price?: Roubles | null;
  amount?: Roubles | null;
  amount_with_vat?: Roubles | null;
  source_location_type?: PlaceType | null;
  /**
   * The place may be missing here, yet `ReturnBody` requires its type and id, so a caller has to
   * settle on a place before creating the return.
   */
  source_location_id?: Id | null;
}

/**
 * Each line points to the movement that brought the goods and not to a material, so two deliveries
 * of the same material stay separate lines.
 */
export interface ReturnBody {
  receipt_id: Id;
  reason: string;
  comment?: string;
  lines: {
    original_movement_id: Id;
    quantity: number;
    source_location_type: PlaceType;
    source_location_id: Id;
    source_location_name?: string;
  }[];
}

interface ReturnQuery {
  status?: DocumentStatus;
  counterparty_id?: Id;
  start_date?: IsoDate;
  end_date?: IsoDate;
  limit?: number;
  offset?: number;
}

/** A return names its goods by these lines alone, and must be known again when it waited and was refused. */
function learnLines(receipt: ReturnableReceipt) {
  // The fallback lets a reply without `lines` through, although the type promises them. Each line
  // is filed under its movement id, the same id that a return's body carries, and as a shallow
  // copy.
  for (const line of receipt.lines ?? []) learnRecord(line.original_movement_id, 'movements', { ...line });
  // Handed back unchanged so that the function can stand in a promise chain.
  return receipt;
}

/**
 * Lines are learned on each successful load, after the reply is checked; a failed request teaches
 * nothing. A return should therefore be built from lines loaded through here.
 */
export const getReturnable = (org: Id, receiptId: Id) =>
  api
    .get<ReturnableReceipt>(path`organizations/${org}/materials/returns/receipts/${receiptId}/returnable`)
    .then(asRecord)
    .then(learnLines);

export const getReturns = (org: Id, params: ReturnQuery = {}) =>
  api.get(path`organizations/${org}/materials/returns/`, { params }).then(asList<MaterialReturn>);

export const getReturn = (org: Id, id: Id) =>
  api.get<MaterialReturn>(path`organizations/${org}/materials/returns/${id}`).then(asRecord);

/**
 * The `waits` label lets the request stay in the queue. Rules under `after` refer to waiting
 * requests by such labels, so its wording is more than display text.
 */
export const createReturn = (org: Id, body: ReturnBody) =>
  api
    .post<MaterialReturn>(path`organizations/${org}/materials/returns/`, body, { waits: 'Возврат поставщику' })
    .then(asRecord);

/**
 * All steps share one path shape and answer with the return, so the reply is unwrapped here once.
 */
const step = (org: Id, id: Id, name: string, body?: { reason: string }, options?: CallOptions) =>
  api.post<MaterialReturn>(path`organizations/${org}/materials/returns/${id}/${name}`, body, options).then(asRecord);

export const submitReturn = (org: Id, id: Id) => step(org, id, 'submit');

/**
 * The reason travels in the body, whereas submitting sends none.
 */
export const recallReturn = (org: Id, id: Id, reason: string) => step(org, id, 'recall', { reason });

/**
 * Confirming touches stock, hence the tie to waiting stock changes. The `undefined` stands in for
 * the absent body, so that the options land in their own parameter.
 */
export const confirmReturn = (org: Id, id: Id) =>
  step(org, id, 'confirm', undefined, { timeout: POSTING_TIMEOUT_MS, after: SAME_STOCK });

/**
 * Posts the money alone, for a return whose goods part is already done. It gets the same limit of
 * 60,000 ms, one minute, as confirming.
 */
export const postReturnFinance = (org: Id, id: Id) =>
  step(org, id, 'post-finance', undefined, { timeout: POSTING_TIMEOUT_MS });

export const cancelReturn = (org: Id, id: Id, reason: string) =>
  step(org, id, 'cancel', { reason }, { timeout: POSTING_TIMEOUT_MS });
