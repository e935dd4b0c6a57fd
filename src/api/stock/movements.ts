import type { Id, IsoDate, Kopecks, LocalDateTime, PlaceType, RecipientType, Roubles } from '@/api/common/types';
import type { MaterialFields } from '@/api/materials/materials';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asCreated, asList, asRecord } from '@/core/server/reply';
import type { Delivery, FinanceStatus } from './delivery';
import { SAME_STOCK } from './stock';

export const MOVEMENT_LABELS = {
  receipt: 'Поступление',
  transfer: 'Перемещение',
  issue: 'Выдача',
  write_off: 'Списание',
  sale: 'Продажа',
  return_to_supplier: 'Возврат поставщику',
};

export type MovementType = keyof typeof MOVEMENT_LABELS;

/** Whether typed prices contain the tax or get it on top. */
export type VatMode = 'exclusive' | 'inclusive';

/** One movement as it is posted; which fields it holds depends on its type. */
export interface MaterialMovementPayload {
  movement_type: MovementType;
  material_id: Id;
  quantity: number;
  unit?: string;
  /** Of a write-off: its reason. */
  comment: string | null;
  movement_date: LocalDateTime;
  price?: Roubles;
  amount?: Roubles;
  vat_mode?: VatMode;
  vat_rate?: number | null;
  to_location_type?: PlaceType;
  to_location_id?: Id;
  from_location_type?: PlaceType;
  from_location_id?: Id;
  counterparty_id?: Id;
  recipient_type?: RecipientType;
  recipient_id?: Id;
  work_object_id?: Id;
  work_order_id?: Id;
  purchase_order_id?: Id;
}

/** An entry of the stock journal. */
export interface MaterialMovement {
  id: Id;
  movement_type: MovementType;
  material_id: Id;
  material_title: string;
  quantity: number;
  unit?: string | null;
  price?: Roubles | null;
  amount?: Roubles | null;
  vat_mode?: VatMode | null;
  vat_rate?: number | null;
  vat_amount?: Roubles | null;
  amount_with_vat?: Roubles | null;
  /** What the goods that left had cost, and how the server knows it. */
  cost_amount?: Roubles | null;
  cost_source?: string | null;
  margin_amount?: Roubles | null;
  movement_date?: LocalDateTime | null;
  created_at?: string | null;
  comment?: string | null;
  created_by_name?: string | null;
  from_location_type?: PlaceType | null;
  from_location_id?: Id | null;
  from_location_name?: string | null;
  to_location_type?: PlaceType | null;
  to_location_id?: Id | null;
  to_location_name?: string | null;
  recipient_type?: RecipientType | null;
  recipient_id?: Id | null;
  recipient_name?: string | null;
  counterparty_id?: Id | null;
  counterparty_name?: string | null;
  work_object_id?: Id | null;
  work_object_title?: string | null;
  work_order_id?: Id | null;
  purchase_order_id?: Id | null;
  receipt_number?: string | null;
  receipt_document_id?: Id | null;
  supplier_doc_number?: string | null;
  purchase_finance_error?: string | null;
  sale_document_id?: Id | null;
  sale_number?: string | null;
  sale_finance_status?: FinanceStatus | null;
  sale_finance_error?: string | null;
  delivery?: Delivery | null;
  /** Set on an entry that takes another one back. */
  reversal_of_id?: Id | null;
  reversal_reason?: string | null;
  /** An entry of the same list takes this one back. The app finds that out itself. */
  is_reversed?: boolean;
}

/** The other half of a reversal. */
export interface ReversalLink {
  movement_id: Id;
  movement_type: MovementType;
  reason?: string | null;
}

export interface MovementDetail {
  movement: MaterialMovement;
  document?: {
    id: Id;
    /** "material_sale_doc" is a sale; every other kind brought goods in. */
    kind: string;
    number?: string | null;
    title?: string | null;
    supplier_doc_number?: string | null;
  } | null;
  reversal_of?: ReversalLink | null;
  reversal?: ReversalLink | null;
  /** What was posted to the money ledger for it. */
  finance_transactions?: {
    id: Id;
    amount?: Kopecks | null;
    comment?: string | null;
    category?: string | null;
    transaction_status?: string | null;
    link_broken?: boolean;
  }[];
  /** "reverse_movement" allows the reversal. */
  available_actions?: string[];
  reverse_blocked_reason?: string | null;
  link_broken?: boolean;
}

/** The stock card of one material: its movements, each with what was left after it. */
export interface MaterialStockCard extends Partial<MaterialFields> {
  movements?: (MaterialMovement & { running_balance?: number | null })[];
}

export interface MovementQuery {
  material_id?: Id;
  movement_type?: MovementType;
  location_type?: PlaceType;
  location_id?: Id;
  start_date?: IsoDate;
  end_date?: IsoDate;
  /** The receipt's own number or the supplier's. */
  receipt_number?: string;
  counterparty_id?: Id;
  work_object_id?: Id;
  q?: string;
  receipt_document_id?: Id;
  sale_document_id?: Id;
  limit?: number;
  offset?: number;
}

export const getMovements = (org: Id, params: MovementQuery = {}) =>
  api.get(path`organizations/${org}/materials/movements`, { params }).then(asList<MaterialMovement>);

export const getMovement = (org: Id, id: Id) =>
  api.get<MovementDetail>(path`organizations/${org}/materials/movements/${id}`).then(asRecord);

export const getMaterialCard = (org: Id, materialId: Id) =>
  api.get<MaterialStockCard>(path`organizations/${org}/materials/${materialId}/movements`).then(asRecord);

export const postMovement = (org: Id, body: MaterialMovementPayload) =>
  api
    .post<MaterialMovement>(path`organizations/${org}/materials/movements`, body, {
      waits: 'Движение материала',
      after: body.movement_type === 'receipt' ? [] : SAME_STOCK,
    })
    .then(asCreated);

/** Posts the opposite movement. A `finance_warning` tells that the money of it did not follow. */
export const reverseMovement = (org: Id, id: Id, reason: string) =>
  api
    .post<{ finance_warning?: string | null }>(
      path`organizations/${org}/materials/movements/${id}/reverse`,
      { reason },
      { after: SAME_STOCK },
    )
    .then(asRecord);

export const postSale = (org: Id, body: object) =>
  api
    .post<object>(path`organizations/${org}/materials/sales`, body, { waits: 'Продажа', after: SAME_STOCK })
    .then(asRecord);

/** Posts the money of a sale movement again; the id is the movement's. */
export const retrySaleFinance = (org: Id, saleId: Id) =>
  api
    .post<Pick<MaterialMovement, 'sale_finance_status' | 'sale_finance_error'>>(
      path`organizations/${org}/materials/sales/${saleId}/post-finance`,
    )
    .then(asRecord);
