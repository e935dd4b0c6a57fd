import { download } from '@/api/common/download';
import type { Id, IsoDate, Kopecks, Roubles } from '@/api/common/types';
import { SAME_STOCK } from '@/api/stock/stock';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asNothing, asRecord } from '@/core/server/reply';
import type { EquipmentQuery } from './equipment';
import type { PeriodQuery } from './equipmentAnalytics';

export interface FuelRefillBody {
  equipment_id: Id;
  /** The fuel. */
  material_id: Id;
  /** Litres. */
  quantity: number;
  refill_date: IsoDate;
  /** Bought at a station, or taken from stock: then no price, seller or document. */
  funding: 'direct' | 'warehouse';
  /** For a litre. */
  price: Roubles | null;
  amount: Roubles | null;
  work_object_id: Id | null;
  counterparty_id: Id | null;
  supplier_doc_number: string | null;
  document_type: string | null;
  receipt_photo_url: string | null;
  /** The driver's own money, the company's card or its cash. */
  payment_source: 'accountable' | 'card' | 'cash';
  from_location_type: string | null;
  from_location_id: Id | null;
  comment: string | null;
}

export interface FuelRefill extends Partial<FuelRefillBody> {
  id: Id;
  equipment_title?: string | null;
  material_title?: string | null;
  unit?: string | null;
  work_object_title?: string | null;
  counterparty_name?: string | null;
  /** "waiting", "accepted" or "rejected", once it was sent to approval. */
  finance_status?: string | null;
  finance_transaction_id?: Id | null;
  /** The driver, who is paid back. */
  created_by_id?: Id | null;
  reimbursed_at?: string | null;
}

export interface RefillPosting {
  payment_method: 'card' | 'cash';
  comment: string | null;
  force_approval: true;
}

interface WithdrawalBody {
  /** A user, who confirms that the money came. */
  recipient_id: Id;
  amount: Kopecks;
  comment: string;
  fuel_refill_id: Id;
}

interface FuelNormBody {
  /** Litres for an engine hour, or for 100 km. */
  norm_type: 'per_hour' | 'per_100km';
  value: number;
  date_from: IsoDate;
  /** Null is the whole fleet. */
  equipment_id: Id | null;
}

export interface FuelNorm extends FuelNormBody {
  id: Id;
  date_to?: IsoDate | null;
}

/** One machine's fuel over a period, or the whole fleet's. */
export interface FuelReport {
  equipment_title?: string | null;
  reports_count?: number;
  refills_count?: number;
  worked_hours?: number | null;
  distance_km?: number | null;
  refilled_litres?: number | null;
  refilled_amount?: Roubles | null;
  /** Litres burnt; the second one stands in for the first where that is missing. */
  fuel_actual?: number | null;
  fuel_actual_report?: number | null;
  fuel_norm?: number | null;
  fuel_variance_litres?: number | null;
  fuel_variance_amount?: Roubles | null;
  litres_per_hour?: number | null;
}

interface FuelReportQuery extends PeriodQuery {
  equipment_id?: Id;
}

export const getFuelRefills = (org: Id, params: EquipmentQuery = {}) =>
  api.get(path`organizations/${org}/equipment/fuel-refills`, { params }).then(asList<FuelRefill>);

/** A purchase with an object never waits for a connection: its approval needs the reply. */
export function createFuelRefill(org: Id, body: FuelRefillBody) {
  const isBought = body.funding === 'direct';
  const options = {
    waits: isBought && body.work_object_id ? undefined : 'Заправка',
    after: isBought ? [] : SAME_STOCK,
  };
  return api.post<FuelRefill>(path`organizations/${org}/equipment/fuel-refills`, body, options).then(asRecord);
}

export const postFuelRefillToFinance = (org: Id, id: Id, body: Partial<RefillPosting> = {}) =>
  api.post<FuelRefill>(path`organizations/${org}/equipment/fuel-refills/${id}/post-to-finance`, body).then(asRecord);

/** Pays a driver back. It never waits for a connection: by then somebody may have paid already. */
export const withdrawFundsToUser = (org: Id, body: WithdrawalBody) =>
  api.post(path`organizations/${org}/withdraw_funds`, body).then(asNothing);

export const getFuelReport = (org: Id, params: FuelReportQuery) =>
  api
    .get<FuelReport>(path`organizations/${org}/equipment/fuel-report`, { params })
    .then(({ data }): FuelReport => data || {});

export const downloadFuelReportCsv = (org: Id, params: FuelReportQuery) =>
  download(path`organizations/${org}/equipment/fuel-report/export`, { params });

export const getFuelNorms = (org: Id, params: EquipmentQuery = {}) =>
  api.get(path`organizations/${org}/equipment/fuel-norms`, { params }).then(asList<FuelNorm>);

export const createFuelNorm = (org: Id, body: FuelNormBody) =>
  api
    .post(path`organizations/${org}/equipment/fuel-norms`, body, {
      waits: body.equipment_id ? 'Норма топлива' : 'Норма топлива для всего парка',
    })
    .then(asNothing);

/** For what the server judges by the norms of that moment. */
export const AFTER_NORMS = [
  { what: ['Норма топлива'], same: ['equipment_id'] },
  { what: ['Норма топлива для всего парка'], same: [] },
];
