import { download } from '@/api/common/download';
import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asNothing, asRecord } from '@/core/server/reply';
import type { EquipmentQuery } from './equipment';

/** Of contracts and acts, rented out and hired alike. */
export const RENTAL_STATUS_LABELS = {
  draft: 'Черновик',
  confirmed: 'Подтверждён',
  posted: 'Проведён',
  canceled: 'Отменён',
  closed: 'Закрыт',
  active: 'Активен',
};

export const BILLING_BASIS_LABELS: Record<string, string> = {
  hour: 'за час',
  shift: 'за смену',
  day: 'за день',
  month: 'за месяц',
  volume: 'за объём',
};

/** What a rental and a hire contract agree on. */
export interface MachineTerms {
  equipment_id: Id;
  work_object_id: Id | null;
  date_from: IsoDate;
  /** Null runs on until it is closed. */
  date_to: IsoDate | null;
  billing_basis: 'hour' | 'shift';
  /** For an hour or for a shift. */
  rate_value: Roubles;
}

interface RentalContractBody extends MachineTerms {
  customer_counterparty_id: Id | null;
}

/** An own machine that a customer rents. */
export interface RentalContract {
  id: Id;
  number?: string | null;
  /** "draft", "active", "closed" or "canceled". */
  status: string;
  equipment_id?: Id | null;
  equipment_title?: string | null;
  customer_counterparty_id?: Id | null;
  customer_counterparty_name?: string | null;
  work_object_id?: Id | null;
  work_object_title?: string | null;
  date_from?: IsoDate | null;
  date_to?: IsoDate | null;
  /** "hour" or "shift"; contracts made elsewhere also run by the day, the month or the volume. */
  billing_basis?: string | null;
  rate_value?: Roubles | null;
  min_shift_hours?: number | null;
  is_with_operator?: boolean;
  /** "none", "included" or "on_top". */
  vat_mode?: string | null;
  comment?: string | null;
}

/** The work under a contract in a period, to be built into an act. */
export interface ActBody {
  contract_id: Id;
  period_from: IsoDate;
  period_to: IsoDate;
}

export interface RentalActLine {
  line_date: IsoDate;
  billable_hours: number;
  amount: Roubles;
  relocation_amount?: Roubles | null;
  /** "work_report", "manual" or "relocation". */
  source: string;
}

export interface RentalAct {
  id: Id;
  number?: string | null;
  /** "draft", "confirmed", "posted" or "canceled". */
  status: string;
  contract_id?: Id | null;
  contract_number?: string | null;
  equipment_title?: string | null;
  customer_counterparty_name?: string | null;
  period_from?: IsoDate | null;
  period_to?: IsoDate | null;
  total_hours?: number | null;
  total_billable_hours?: number | null;
  /** Without VAT. */
  amount?: Roubles | null;
  vat_amount?: Roubles | null;
  /** Set once the act is income in the ledger. */
  finance_posted_at?: string | null;
  lines?: RentalActLine[];
}

export interface RentalProfitability {
  total_income?: Roubles;
  total_costs?: Roubles;
  total_margin?: Roubles;
  rows?: {
    equipment_id: Id;
    equipment_title?: string | null;
    contract_numbers?: string[];
    fuel_amount?: Roubles;
    maintenance_amount?: Roubles;
    margin?: Roubles;
    margin_percent?: number | null;
  }[];
}

export interface RentalReceivables {
  total_debt?: Roubles;
  /** Accrued by acts, posted as income, and still owed. */
  rows?: { contract_id: Id; accrued: Roubles; posted: Roubles; debt: Roubles }[];
}

interface ContractQuery extends EquipmentQuery {
  status?: string;
}

interface ActQuery extends EquipmentQuery {
  contract_id?: Id;
}

interface ProfitabilityQuery {
  date_from: IsoDate;
  date_to: IsoDate;
  equipment_id?: Id;
}

export const getRentalContracts = (org: Id, params: ContractQuery = {}) =>
  api.get(path`organizations/${org}/equipment/rental-contracts`, { params }).then(asList<RentalContract>);

export const createRentalContract = (org: Id, body: RentalContractBody) =>
  api.post(path`organizations/${org}/equipment/rental-contracts`, body, { waits: 'Договор аренды' }).then(asNothing);

export const getRentalContract = (org: Id, id: Id) =>
  api.get<RentalContract>(path`organizations/${org}/equipment/rental-contracts/${id}`).then(asRecord);

/** Its machine must be one that may be rented out. */
export const activateRentalContract = (org: Id, id: Id) =>
  api
    .post(path`organizations/${org}/equipment/rental-contracts/${id}/activate`, {}, { after: [{ what: ['Техника'] }] })
    .then(asNothing);

/** The work of a contract is reported before the contract ends. */
const AFTER_REPORTS = { after: [{ what: ['Рапорт о работе техники'] }] };

export const closeRentalContract = (org: Id, id: Id) =>
  api.post(path`organizations/${org}/equipment/rental-contracts/${id}/close`, {}, AFTER_REPORTS).then(asNothing);

export const cancelRentalContract = (org: Id, id: Id, reason: string) =>
  api
    .post(path`organizations/${org}/equipment/rental-contracts/${id}/cancel`, { reason }, AFTER_REPORTS)
    .then(asNothing);

export const downloadRentalContractPdf = (org: Id, id: Id) =>
  download(path`organizations/${org}/equipment/rental-contracts/${id}/pdf`);

export const getRentalActs = (org: Id, params: ActQuery = {}) =>
  api.get(path`organizations/${org}/equipment/rental-acts`, { params }).then(asList<RentalAct>);

/** The new act is still empty: `buildRentalAct` fills it, so it is made now or not at all. */
export const createRentalAct = (org: Id, body: ActBody) =>
  api.post<RentalAct>(path`organizations/${org}/equipment/rental-acts`, body).then(asRecord);

/** Makes the act's lines from the confirmed work reports of its period, and tells how many. */
export const buildRentalAct = (org: Id, id: Id) =>
  api
    .post<{ act?: RentalAct; created: number }>(path`organizations/${org}/equipment/rental-acts/${id}/build`, {})
    .then(asRecord);

export const getRentalAct = (org: Id, id: Id) =>
  api.get<RentalAct>(path`organizations/${org}/equipment/rental-acts/${id}`).then(asRecord);

export const confirmRentalAct = (org: Id, id: Id) =>
  api.post(path`organizations/${org}/equipment/rental-acts/${id}/confirm`, {}).then(asNothing);

export const postRentalActToFinance = (org: Id, id: Id) =>
  api.post(path`organizations/${org}/equipment/rental-acts/${id}/post-to-finance`, {}).then(asNothing);

export const cancelRentalAct = (org: Id, id: Id, reason: string) =>
  api.post(path`organizations/${org}/equipment/rental-acts/${id}/cancel`, { reason }).then(asNothing);

export const downloadRentalActPdf = (org: Id, id: Id) =>
  download(path`organizations/${org}/equipment/rental-acts/${id}/pdf`);

export const getRentalProfitability = (org: Id, params: ProfitabilityQuery) =>
  api.get<RentalProfitability>(path`organizations/${org}/equipment/rental-profitability`, { params }).then(asRecord);

export const getRentalReceivables = (org: Id, params: { equipment_id?: Id } = {}) =>
  api.get<RentalReceivables>(path`organizations/${org}/equipment/rental-receivables`, { params }).then(asRecord);
