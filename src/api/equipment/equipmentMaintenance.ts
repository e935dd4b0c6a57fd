import type { Id, IsoDate, Kopecks, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asNothing, asRecord } from '@/core/server/reply';
import type { EquipmentQuery } from './equipment';

export const MAINTENANCE_STATUS_LABELS = {
  draft: 'Черновик',
  in_progress: 'В работе',
  done: 'Закрыт',
  canceled: 'Отменён',
};

export interface MaintenanceOrderPayload {
  equipment_id: Id;
  order_type: 'maintenance' | 'repair';
  work_object_id: Id | null;
  planned_date: IsoDate | null;
  /** In kopecks both ways, unlike the other amounts of machines. */
  plan_amount: Kopecks | null;
  comment: string | null;
}

export interface MaintenanceOrder {
  id: Id;
  number?: string | null;
  order_type: string;
  /** A key of MAINTENANCE_STATUS_LABELS. */
  status: string;
  equipment_title?: string | null;
  planned_date?: IsoDate | null;
  plan_amount?: Kopecks | null;
  comment?: string | null;
}

/** How near a machine is to a service; known by its machine and its rule together. */
export interface MaintenancePlanRow {
  equipment_id: Id;
  equipment_title?: string | null;
  inventory_number?: string | null;
  rule_id: Id;
  rule_title?: string | null;
  /** "overdue", "soon", "ok" or "no_data". */
  status: string;
  /** The used share of the time between two services: 1 is all of it. */
  progress?: number | null;
  next_at_reading?: number | null;
  /** "odometer" for kilometres, else engine hours. */
  meter_type?: string | null;
  next_at_date?: IsoDate | null;
}

export interface CostSummaryRow {
  equipment_id: Id;
  equipment_title?: string | null;
  inventory_number?: string | null;
  worked_hours?: number | null;
  total_fact?: Roubles | null;
  cost_per_hour_fact?: Roubles | null;
}

/** The machines that a month's depreciation was charged to. */
export interface DepreciationRunResult {
  period: string;
  created: number;
  updated: number;
  skipped: number;
  total_amount: Roubles;
}

interface DepreciationCharge {
  equipment_id: Id;
  equipment_title?: string | null;
  period: string;
  amount: Roubles;
}

export const getMaintenanceOrders = (org: Id, params: EquipmentQuery = {}) =>
  api.get(path`organizations/${org}/equipment/maintenance-orders`, { params }).then(asList<MaintenanceOrder>);

export const createMaintenanceOrder = (org: Id, body: MaintenanceOrderPayload) =>
  api
    .post(path`organizations/${org}/equipment/maintenance-orders`, body, { waits: 'Обслуживание техники' })
    .then(asNothing);

export const closeMaintenanceOrder = (org: Id, id: Id, body: object = {}) =>
  api.post(path`organizations/${org}/equipment/maintenance-orders/${id}/close`, body).then(asNothing);

export const getCostSummary = (org: Id, params: EquipmentQuery = {}) =>
  api.get(path`organizations/${org}/equipment/cost-summary`, { params }).then(asList<CostSummaryRow>);

export const getMaintenancePlan = (org: Id, params: EquipmentQuery = {}) =>
  api
    .get<{ rows?: MaintenancePlanRow[] } | null>(path`organizations/${org}/equipment/maintenance-plan`, { params })
    .then(({ data }) => data?.rows ?? []);

/** Without a period the server takes the month that it is now, so this can't be sent later. */
export const runDepreciation = (org: Id, period?: string) =>
  api
    .post<DepreciationRunResult>(path`organizations/${org}/equipment/depreciation/run`, undefined, {
      params: { period },
      after: [{ what: ['Техника', 'Движение техники'], same: [] }],
    })
    .then(asRecord);

export const getDepreciationCharges = (org: Id, period?: string) =>
  api.get(path`organizations/${org}/equipment/depreciation`, { params: { period } }).then(asList<DepreciationCharge>);
