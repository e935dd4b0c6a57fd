/*
 * Sells materials to a counterparty and looks after what surrounds a sale: its payment, repeated
 * postings, attached files, the seller's requisites and the printed forms. Requests that may wait
 * for a connection carry a `waits` label, and the `after` rules name those labels to tie a request
 * to the waiting ones it depends on. A new sale depends on the most: stock, the buyer's services
 * and the requisites. The calls that change a sale answer with the whole document, so a caller can
 * show the reply without loading it again.
 */
import type { Id, LocalDateTime, PlaceType, Roubles } from '@/api/common/types';
import { upload } from '@/api/common/upload';
import { type CounterpartyOffset, SAME_SERVICES } from '@/api/money/counterpartyServices';
import type { Delivery, DeliveryPayload, FinanceStatus } from '@/api/stock/delivery';
import type { VatMode } from '@/api/stock/movements';
import { SAME_STOCK } from '@/api/stock/stock';
import { downloadSaleForm, type LocalFile } from '@/core/files/files';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asArray, asNothing, asRecord } from '@/core/server/reply';

/**
 * Passed on from the file helpers, so that callers find it beside `saleFormUrl`.
 */
export { downloadSaleForm };

/**
 * How the sale is to be settled, which is separate from `payment_status`, whether it has been. An
 * 'offset' sale is paid for with the buyer's own services.
 */
export type PaymentMode = 'paid' | 'credit' | 'offset';
export type PaymentMethod = 'cash' | 'bank';

export interface SaleLine {
  id: Id;
  position: number;
  material_title: string;
  quantity: number;
  unit?: string | null;
  price: Roubles;
  vat_rate?: number | null;
  amount_with_vat: Roubles;
  cost_amount?: Roubles | null;
  margin_amount?: Roubles | null;
}

/** A sale of materials to a counterparty. */
export interface SaleDocument {
  id: Id;
  number: string;
  sale_date?: LocalDateTime | null;
  comment?: string | null;
  counterparty_id?: Id | null;
  counterparty_name?: string | null;
  work_object_id?: Id | null;
  work_object_title?: string | null;
  from_location_type?: PlaceType | null;
  from_location_id?: Id | null;
  from_location_name?: string | null;
  payment_mode: PaymentMode;
  payment_method?: PaymentMethod | null;
  /**
   * There is no value for a part payment; how much is covered shows in `paid_amount`.
   */
  payment_status: 'paid' | 'unpaid';
  total_amount: Roubles;
  subtotal_ex_vat?: Roubles | null;
  vat_amount?: Roubles | null;
  delivery_total?: Roubles | null;
  /** With what offsets have covered. */
  paid_amount?: Roubles | null;
  /**
   * Already counted in `paid_amount`, so the two must not be added: 1000 paid with 400 offset
   * means that 600 came in other ways.
   */
  offset_amount?: Roubles | null;
  margin_amount?: Roubles | null;
  delivery?: Delivery | null;
  lines: SaleLine[];
  offsets: CounterpartyOffset[];
  files: { id: Id; kind: string; file_name?: string | null; file_path: string; created_by_name?: string | null }[];
  /** Whether the printed forms can be made, and what they still lack. */
  upd_ready: boolean;
  missing_requisites: string[];
  /**
   * The state of the money posting, kept apart from the `tryton_` states below: one can fail while
   * the other succeeds.
   */
  finance_status?: FinanceStatus | null;
  finance_error?: string | null;
  /** The invoice and its payment in the outside accounting system. */
  tryton_invoice_state?: 'none' | 'pending' | 'posted' | 'paid' | 'failed' | 'skipped' | null;
  tryton_invoice_number?: string | null;
  tryton_invoice_error?: string | null;
  tryton_payment_state?: 'none' | 'pending' | 'paid' | 'failed' | 'skipped' | null;
  tryton_payment_error?: string | null;
}

/**
 * `payment_method` is required in every mode, credit and offset included. A sale without delivery
 * sends null for `delivery`.
 */
export interface SaleDocumentPayload {
  counterparty_id: Id;
  from_location_type: PlaceType;
  from_location_id: Id;
  work_object_id: Id | null;
  sale_date: LocalDateTime;
  vat_mode: VatMode;
  payment_mode: PaymentMode;
  payment_method: PaymentMethod;
  comment: string | null;
  /** The server makes one document of all that carry the same key. */
  idempotency_key: string;
  /**
   * Each line has its own rate beside the document's `vat_mode`, and so does the delivery.
   */
  lines: { material_id: Id; quantity: number; price: Roubles; vat_rate: number | null }[];
  delivery: (DeliveryPayload & { vat_rate: number | null }) | null;
  /** Of an offset sale only: the buyer's services that pay for it. */
  offset_items?: { service_id: Id; amount: Roubles }[];
  offset_comment?: string | null;
}

/**
 * `payment_status` and `tryton_state` each accept a single value: they narrow the list to unpaid
 * sales or failed invoices, and are left out otherwise.
 */
export interface SaleQuery {
  q?: string;
  payment_status?: 'unpaid';
  payment_mode?: PaymentMode;
  tryton_state?: 'failed';
  counterparty_id?: Id;
  limit?: number;
}

/** What the printed forms say of the seller, besides its name and INN. */
export type SellerRequisites = Record<
  | 'kpp'
  | 'ogrn'
  | 'legal_address'
  | 'bank_name'
  | 'bank_bik'
  | 'bank_account'
  | 'corr_account'
  | 'director_name'
  | 'chief_accountant_name'
  | 'signatory_position',
  string | null
>;

export const listSaleDocuments = (org: Id, params: SaleQuery = {}) =>
  api.get(path`organizations/${org}/materials/sale-documents/`, { params }).then(asArray<SaleDocument>);

export const getSaleDocument = (org: Id, id: Id) =>
  api.get<SaleDocument>(path`organizations/${org}/materials/sale-documents/${id}`).then(asRecord);

/** The server copies the requisites of that moment into a document. */
const AFTER_REQUISITES = [
  { what: ['Реквизиты'], same: [] },
  { what: ['Контрагент'], same: ['counterparty_id'] },
];

/**
 * The caller makes `idempotency_key` once per sale and keeps it for repeats; a new key for the
 * same sale would make a second document. The three rule lists cover what the sale draws on: the
 * goods, the services that an offset spends, and the requisites copied into it.
 */
export const createSaleDocument = (org: Id, body: SaleDocumentPayload) =>
  api
    .post<SaleDocument>(path`organizations/${org}/materials/sale-documents/`, body, {
      waits: 'Продажа',
      after: [...SAME_STOCK, ...SAME_SERVICES, ...AFTER_REQUISITES],
    })
    .then(asRecord);

/**
 * An offset still waiting to be sent may cover part of this sale and so change what is left to
 * pay. The rule has no `same` fields, so it doesn't narrow the match to one sale.
 */
export const markSalePaid = (org: Id, id: Id, payment_method: PaymentMethod = 'cash') =>
  api
    .post<SaleDocument>(
      path`organizations/${org}/materials/sale-documents/${id}/mark-paid`,
      { payment_method },
      { after: [{ what: ['Взаимозачёт'] }] },
    )
    .then(asRecord);

/** Repeats the postings that did not finish. */
export const retrySaleDocument = (org: Id, id: Id) =>
  api.post<SaleDocument>(path`organizations/${org}/materials/sale-documents/${id}/retry`).then(asRecord);

/** Copies the requisites of today into the document again. */
export const refreshSaleDocumentSnapshots = (org: Id, id: Id) =>
  api
    .post<SaleDocument>(path`organizations/${org}/materials/sale-documents/${id}/refresh-snapshots`, undefined, {
      after: AFTER_REQUISITES,
    })
    .then(asRecord);

/**
 * A PUT sends the full set: the type demands all ten keys, with null for an empty one. The label
 * has to match the one in `AFTER_REQUISITES`, or sales would no longer be tied to a waiting change
 * of requisites.
 */
export const updateSellerRequisites = (org: Id, requisites: SellerRequisites) =>
  api
    .put<unknown>(path`organizations/${org}/materials/sale-documents/requisites`, requisites, { waits: 'Реквизиты' })
    .then(asRecord);

/**
 * `kind` goes into the query, next to the file and not inside it. Unlike deleting, uploading is
 * given no `waits` label here.
 */
export const uploadSaleDocumentFile = (org: Id, id: Id, file: LocalFile, kind = 'other') =>
  upload<unknown>(path`organizations/${org}/materials/sale-documents/${id}/files`, file, { params: { kind } }).then(
    asRecord,
  );

/**
 * Needs both ids, since a file is addressed under its document. The caller gets no record back, so
 * the list of files has to be updated separately.
 */
export const deleteSaleDocumentFile = (org: Id, id: Id, fileId: Id) =>
  api
    .delete(path`organizations/${org}/materials/sale-documents/${id}/files/${fileId}`, { waits: 'Файл' })
    .then(asNothing);

/** The path of a printed form: "upd" or "torg12", as "docx" or "pdf". */
export const saleFormUrl = (org: Id, id: Id, form: string, ext: string) =>
  path`organizations/${org}/materials/sale-documents/${id}/${form}.${ext}`;
