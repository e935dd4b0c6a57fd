import { download } from '@/api/common/download';
import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asNothing } from '@/core/server/reply';
import type { EquipmentQuery } from './equipment';
import type { PeriodQuery } from './equipmentAnalytics';
import type { ActBody, MachineTerms } from './rentals';

interface HireContractBody extends MachineTerms {
  supplier_counterparty_id: Id | null;
  /** How the supplier calls the machine. */
  hire_equipment_title: string | null;
}

/** A machine that the organization hires from a supplier. */
export interface HireContract {
  id: Id;
  number?: string | null;
  status: string;
  equipment_id?: Id | null;
  equipment_title?: string | null;
  hire_equipment_title?: string | null;
  supplier_counterparty_id?: Id | null;
  supplier_counterparty_name?: string | null;
  date_from?: IsoDate | null;
  billing_basis?: string | null;
  rate_value?: Roubles | null;
}

export interface HireAct {
  id: Id;
  number?: string | null;
  status: string;
  contract_id?: Id | null;
  contract_number?: string | null;
  equipment_title?: string | null;
  hire_equipment_title?: string | null;
  supplier_counterparty_name?: string | null;
  period_from?: IsoDate | null;
  period_to?: IsoDate | null;
  total_quantity?: number | null;
  total_amount?: Roubles | null;
  /** Set once the act is an expense in the ledger. */
  finance_posted_at?: string | null;
}

/** One day's work of a hired machine. */
interface HireWorkLogBody {
  contract_id: Id;
  work_date: IsoDate;
  quantity: number;
  unit: string;
}

interface HireWorkLog extends HireWorkLogBody {
  id: Id;
  /** "draft" or "accepted". */
  status: string;
  amount: Roubles;
}

export interface HireReport {
  total_amount?: Roubles;
  /** How many days of work the sums hold. */
  total_logs?: number;
  totals?: { unit: string; quantity?: number | null; amount?: Roubles | null }[];
  rows?: {
    supplier_counterparty_id?: Id | null;
    supplier_counterparty_name?: string | null;
    work_object_title?: string | null;
    quantity?: number | null;
    unit?: string | null;
    amount?: Roubles | null;
  }[];
}

export const getHireContracts = (org: Id, params: EquipmentQuery = {}) =>
  api.get(path`organizations/${org}/equipment/hire-contracts`, { params }).then(asList<HireContract>);

export const createHireContract = (org: Id, body: HireContractBody) =>
  api
    .post(path`organizations/${org}/equipment/hire-contracts`, body, { waits: 'Договор найма техники' })
    .then(asNothing);

export const getHireActs = (org: Id, params: EquipmentQuery = {}) =>
  api.get(path`organizations/${org}/equipment/hire-acts`, { params }).then(asList<HireAct>);

/** Makes an act from the accepted work of the period. */
export const buildHireAct = (org: Id, body: ActBody) =>
  api.post(path`organizations/${org}/equipment/hire-acts`, body).then(asNothing);

export const confirmHireAct = (org: Id, id: Id) =>
  api.post(path`organizations/${org}/equipment/hire-acts/${id}/confirm`, {}).then(asNothing);

export const postHireActToFinance = (org: Id, id: Id) =>
  api.post(path`organizations/${org}/equipment/hire-acts/${id}/post-to-finance`, {}).then(asNothing);

export const downloadHireActPdf = (org: Id, id: Id) =>
  download(path`organizations/${org}/equipment/hire-acts/${id}/pdf`);

export const getHireWorkLogs = (org: Id, params: EquipmentQuery = {}) =>
  api.get(path`organizations/${org}/equipment/hire-work-logs`, { params }).then(asList<HireWorkLog>);

export const createHireWorkLog = (org: Id, body: HireWorkLogBody) =>
  api
    .post(path`organizations/${org}/equipment/hire-work-logs`, body, { waits: 'Работа наёмной техники' })
    .then(asNothing);

export const acceptHireWorkLog = (org: Id, id: Id) =>
  api.post(path`organizations/${org}/equipment/hire-work-logs/${id}/accept`, {}).then(asNothing);

export const getHireReport = (org: Id, params: PeriodQuery = {}) =>
  api
    .get<HireReport>(path`organizations/${org}/equipment/hire-report`, { params })
    .then(({ data }): HireReport => data || {});
