import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { POSTING_TIMEOUT_MS } from '@/api/materials/receipts';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asNothing, asRecord } from '@/core/server/reply';

export interface SettlementEntry {
  id: Id;
  date?: string | null;
  type_label: string;
  document_number?: string | null;
  material_title?: string | null;
  quantity?: number | null;
  unit?: string | null;
  comment?: string | null;
  /** Below zero where it lessens the debt. */
  amount: Roubles;
  /** After this entry. */
  balance: Roubles;
}

/** What was accrued to one supplier, paid and got back in a period. */
export interface SupplierSettlement {
  opening_balance?: Roubles;
  /** Zero or more: the organization owes the supplier. */
  closing_balance?: Roubles;
  /** What is to be paid to the supplier now, whatever the period. */
  payable?: Roubles;
  /** What the supplier has to give back now. */
  receivable?: Roubles;
  totals: { accrued?: Roubles; paid?: Roubles; returned?: Roubles };
  entries?: SettlementEntry[];
  by_document: { document_type: string; document_id: Id; document_number?: string | null; amount: Roubles }[];
  by_material: { material_id: Id; material_title?: string | null; quantity: number; amount: Roubles }[];
}

interface SettlementPeriod {
  date_from?: IsoDate;
  date_to?: IsoDate;
}

export interface SupplierPayment {
  /** As typed: the server rounds. */
  amount: Roubles;
  payment_method: 'cash' | 'card';
  comment?: string;
}

const settlement = (org: Id, counterparty: Id) => path`organizations/${org}/counterparties/${counterparty}/settlement`;

/** Money moves now or not at all. */
const POSTING = { timeout: POSTING_TIMEOUT_MS };

export const getSettlement = (org: Id, counterparty: Id, params: SettlementPeriod = {}) =>
  api.get<SupplierSettlement>(settlement(org, counterparty), { params }).then(asRecord);

export const paySupplier = (org: Id, counterparty: Id, body: SupplierPayment) =>
  api.post(`${settlement(org, counterparty)}/payments`, body, POSTING).then(asNothing);

export const refundSupplier = (org: Id, counterparty: Id, body: SupplierPayment) =>
  api.post(`${settlement(org, counterparty)}/refunds`, body, POSTING).then(asNothing);

export function settlementExcelPath(org: Id, counterparty: Id, filters: SettlementPeriod = {}): string {
  const query = Object.entries(filters)
    .flatMap(([name, value]) => (value ? [`${name}=${encodeURIComponent(value)}`] : []))
    .join('&');
  return `${settlement(org, counterparty)}/excel${query && `?${query}`}`;
}
