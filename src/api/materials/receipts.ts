import type { Id, IsoDate, LocalDateTime, PlaceType, Roubles } from '@/api/common/types';
import type { VatMode } from '@/api/stock/movements';
import { SAME_STOCK } from '@/api/stock/stock';
import { api, type CallOptions } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asArray, asList, asRecord } from '@/core/server/reply';
import { splitRef } from '@/core/text/text';

/** Of receipts and of returns alike. */
export type DocumentStatus = 'draft' | 'waiting' | 'confirmed' | 'cancelled';

/** Confirming, cancelling and posting money may take the server this long. */
export const POSTING_TIMEOUT_MS = 60_000;

interface LineAmounts {
  quantity: number;
  /** Per unit, without VAT. */
  price?: Roubles | null;
  amount?: Roubles | null;
  vat_amount?: Roubles | null;
  amount_with_vat?: Roubles | null;
}

export interface ReceiptMaterialLine extends LineAmounts {
  /** That of the line's stock movement. */
  id: Id;
  material_id: Id;
  material_title: string;
  unit?: string | null;
}

export interface ReceiptToolLine extends LineAmounts {
  line_index: number;
  title: string;
  article?: string | null;
  inventory_numbers?: string[] | null;
  /** The tools registered from it. */
  tool_ids?: Id[] | null;
}

export interface ReceiptServiceLine extends Omit<LineAmounts, 'quantity'> {
  line_index?: number | null;
  title: string;
  quantity?: number | null;
  unit?: string | null;
  vat_rate?: number | null;
  category?: string | null;
}

/** A document of received goods. */
export interface MaterialReceipt {
  id: Id;
  number: string;
  /** Missing means waiting. */
  status?: DocumentStatus | null;
  receipt_date?: LocalDateTime | null;
  supplier_doc_number?: string | null;
  document_type?: string | null;
  comment?: string | null;
  counterparty_id?: Id | null;
  counterparty_name?: string | null;
  to_location_type?: PlaceType | null;
  to_location_id?: Id | null;
  to_location_name?: string | null;
  tool_warehouse_id?: Id | null;
  /** What the expense is charged to. */
  work_object_id?: Id | null;
  expense_category?: string | null;
  payment_method?: string | null;
  settlement_mode?: string | null;
  vat_mode?: VatMode | null;
  vat_rate?: number | null;
  total_net?: Roubles | null;
  total_vat?: Roubles | null;
  document_total?: Roubles | null;
  /** The ledger entry; missing while no money was posted. */
  finance_transaction_id?: Id | null;
  /** Only the goods were taken in; the money follows later or never. */
  finance_deferred?: boolean | null;
  /** The fiscal receipt that it was made from. */
  source_receipt_id?: Id | null;
  /** Lists give the number of lines, a single document the lines themselves. */
  items_count?: number | null;
  items?: ReceiptMaterialLine[] | null;
  tool_items?: ReceiptToolLine[] | null;
  service_lines?: ReceiptServiceLine[] | null;
  files?: { id: Id; url: string; file_name?: string | null; file_type?: string | null }[] | null;
}

interface ReceiptQuery {
  number?: string;
  start_date?: IsoDate;
  end_date?: IsoDate;
  counterparty_id?: Id;
  status?: DocumentStatus;
  limit?: number;
  offset?: number;
}

export interface ReceiptHeader {
  receipt_date: LocalDateTime;
  document_type: string;
  comment: string | null;
  vat_mode: VatMode;
  vat_rate: number | null;
  tool_warehouse_id?: Id;
  work_object_id?: Id;
}

/** A line as it is added or changed. */
export type ReceiptLineBody = { quantity: number; price?: Roubles | null } & (
  | { item_type: 'material'; material_id: Id }
  | { item_type: 'service'; title: string; unit: string }
  | { item_type: 'tool'; title: string; article?: string | null; inventory_numbers: string[] }
);

/** Names a line: a material line by its id, the others by their `line_index`. */
export type ReceiptLineRef = `${'material' | 'tool' | 'service'}:${string | number}`;

/** The events in the history of a receipt or a return. */
export const HISTORY_ACTION_LABELS = {
  created: 'Создан',
  submitted: 'Отправлен на согласование',
  recalled: 'Отозван на доработку',
  header_updated: 'Изменена шапка',
  line_added: 'Добавлена строка',
  line_updated: 'Изменена строка',
  line_removed: 'Удалена строка',
  line_reclassified: 'Изменён тип строки',
  confirmed: 'Подтверждён',
  finance_posted: 'Деньги проведены',
  finance_failed: 'Ошибка проводки',
  finance_reversed: 'Деньги сторнированы',
  cancelled: 'Отменён (сторно)',
  correction_created: 'Создана исправляющая ПН',
};

export interface ReceiptHistoryEntry {
  id: Id;
  action: string;
  created_at?: string | null;
  actor_name?: string | null;
  from_status?: string | null;
  to_status?: string | null;
  reason?: string | null;
  /** By field: [old, new], or one plain value. */
  changes?: Record<string, unknown> | null;
}

/** The document's own step succeeded even when its money did not. */
interface PostingReply {
  transaction_id: Id | null;
  finance_error: string | null;
}

type PostingAnswer = Partial<PostingReply> & { receipt?: MaterialReceipt };

const asPosting = ({ data }: { data: PostingAnswer | null }): PostingReply => ({
  transaction_id: data?.transaction_id ?? null,
  finance_error: data?.finance_error ?? null,
});

export const getReceipts = (org: Id, params: ReceiptQuery = {}) =>
  api.get(path`organizations/${org}/materials/receipts`, { params }).then(asList<MaterialReceipt>);

export const getReceipt = (org: Id, id: Id) =>
  api.get<MaterialReceipt>(path`organizations/${org}/materials/receipts/${id}`).then(asRecord);

// The editor shows the draft that the server answers with, and the steps after it build on it, so a change of a draft
// is made now or not at all.
export const updateReceipt = (org: Id, id: Id, header: ReceiptHeader) =>
  api.patch<MaterialReceipt>(path`organizations/${org}/materials/receipts/${id}`, header).then(asRecord);

export const addReceiptLine = (org: Id, id: Id, line: ReceiptLineBody) =>
  api.post<MaterialReceipt>(path`organizations/${org}/materials/receipts/${id}/lines`, line).then(asRecord);

/** The server takes the colon of a reference as it is; its halves are encoded. */
function linePath(org: Id, id: Id, ref: ReceiptLineRef) {
  const [kind, key] = splitRef(ref);
  return path`organizations/${org}/materials/receipts/${id}/lines/${kind}:${key}`;
}

export const updateReceiptLine = (org: Id, id: Id, ref: ReceiptLineRef, line: ReceiptLineBody) =>
  api.patch<MaterialReceipt>(linePath(org, id, ref), line).then(asRecord);

export const removeReceiptLine = (org: Id, id: Id, ref: ReceiptLineRef) =>
  api.delete<MaterialReceipt>(linePath(org, id, ref)).then(asRecord);

/** A step of a document's life takes effect at that moment, so it never waits for a connection. */
const step = <T>(org: Id, id: Id, name: string, body?: { reason: string }, options?: CallOptions) =>
  api.post<T>(path`organizations/${org}/materials/receipts/${id}/${name}`, body, options);

/** Sends a draft to approval. */
export const submitReceipt = (org: Id, id: Id) => step<MaterialReceipt>(org, id, 'submit').then(asRecord);

/** Takes it back from approval to be changed. */
export const recallReceipt = (org: Id, id: Id, reason: string) =>
  step<MaterialReceipt>(org, id, 'recall', { reason }).then(asRecord);

export const confirmReceipt = (org: Id, id: Id) =>
  step<PostingAnswer | null>(org, id, 'confirm', undefined, { timeout: POSTING_TIMEOUT_MS }).then((reply) => ({
    receipt: reply.data?.receipt,
    ...asPosting(reply),
  }));

/** Ends a draft or a waiting document, and takes a confirmed one back with its goods and money. */
export const cancelReceipt = (org: Id, id: Id, reason: string) =>
  step<MaterialReceipt>(org, id, 'cancel', { reason }, { timeout: POSTING_TIMEOUT_MS, after: SAME_STOCK }).then(
    asRecord,
  );

export const postReceiptFinance = (org: Id, id: Id) =>
  step<PostingAnswer | null>(org, id, 'post-finance', undefined, { timeout: POSTING_TIMEOUT_MS }).then(asPosting);

export const getReceiptHistory = (org: Id, id: Id) =>
  api.get(path`organizations/${org}/materials/receipts/${id}/history`).then(asArray<ReceiptHistoryEntry>);
