import { download } from '@/api/common/download';
import type { Id, IsoDate, Kopecks, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';

/** The whole fleet over a period. Every part is missing when the server has nothing to tell. */
export interface EquipmentAnalyticsOverview {
  fleet?: { total?: number; own?: number; hired?: number; by_status?: { title: string; count: number }[] };
  workload?: {
    worked_hours?: number;
    planned_hours?: number;
    utilization_percent?: number | null;
    machines_with_hours?: number;
  };
  expenses?: { maintenance?: Kopecks; fuel?: Kopecks; hire?: Kopecks; driver?: Kopecks; total?: Kopecks };
  income?: { rental?: Kopecks; total?: Kopecks };
  cost?: { cost_per_hour_fact?: Kopecks | null; cost_per_hour_plan?: Kopecks | null; total_fact?: Kopecks };
  downtime?: {
    total_hours?: number;
    payable_hours?: number;
    by_fault_party?: { title: string; hours: number; payable_hours: number }[];
  };
  objects?: { work_object_id: Id; title: string; worked_hours: number; expenses?: Kopecks }[];
  notes?: string[];
}

export interface FleetShare {
  kind: 'own' | 'hired';
  title: string;
  machines_count?: number;
  worked_hours?: number;
  utilization_percent?: number | null;
  expenses?: Kopecks;
  cost_per_hour?: Kopecks | null;
  /** Amounts by article. */
  expenses_breakdown?: Record<string, Kopecks>;
}

export interface OwnVsHired {
  own?: FleetShare;
  hired?: FleetShare;
  cheaper?: 'own' | 'hired' | null;
  delta_expenses?: Kopecks | null;
  delta_cost_per_hour?: Kopecks | null;
  hire_logs?: number;
  hire_acts?: number;
  notes?: string[];
}

interface PnlExpenseArticle {
  title: string;
  amount: Roubles;
  per_hour?: Roubles | null;
  plan_per_hour?: Roubles | null;
}

/** Profit and loss of one machine: in roubles, unlike the figures of the fleet. */
export interface EquipmentPnl {
  equipment_id?: Id;
  equipment_title?: string;
  date_from?: IsoDate;
  date_to?: IsoDate;
  /** From renting the machine out, by so many acts. */
  income?: Roubles;
  income_acts?: number;
  total_expenses?: Roubles;
  /** The part of the expenses that hiring the machine cost. */
  hire_amount?: Roubles;
  margin?: Roubles;
  margin_percent?: number | null;
  worked_hours?: number;
  cost_per_hour?: Roubles | null;
  cost_per_hour_plan?: Roubles | null;
  expenses?: PnlExpenseArticle[];
  /** "none" while no plan rates are set. */
  plan_source?: string;
  notes?: string[];
}

/** The figures of a machine and the articles of its expenses, by the keys that the server sends them under. */
export const EQUIPMENT_FIGURE_LABELS = {
  date_from: 'Период с',
  date_to: 'Период по',
  income: 'Доход аренды',
  income_acts: 'Актов',
  total_expenses: 'Расходы (МДС + наём)',
  hire_amount: 'в т.ч. наём',
  margin: 'Маржа',
  margin_percent: 'Маржа, %',
  worked_hours: 'Отработано, ч',
  cost_per_hour: 'Себестоимость, ₽/маш-ч',
  cost_per_hour_plan: 'Маш-час план',
  plan_source: 'Плановые ставки',
  expenses: 'Расходы',
  maintenance: 'ТО и ремонты',
  fuel: 'ГСМ',
  hire: 'Наёмная техника',
  driver: 'Водители',
  total: 'Итого',
};

/** Without dates the server takes a period of its own. */
export interface PeriodQuery {
  date_from?: IsoDate;
  date_to?: IsoDate;
}

export const getEquipmentAnalyticsOverview = (org: Id, params: PeriodQuery = {}) =>
  api
    .get<EquipmentAnalyticsOverview>(path`organizations/${org}/equipment/analytics/overview`, { params })
    .then(({ data }): EquipmentAnalyticsOverview => data || {});

export const getEquipmentPnl = (org: Id, equipment_id: Id, params: PeriodQuery = {}) =>
  api
    .get<EquipmentPnl>(path`organizations/${org}/equipment/analytics/equipment-pnl`, {
      params: { equipment_id, ...params },
    })
    .then(({ data }): EquipmentPnl => data || {});

export const getOwnVsHired = (org: Id, params: PeriodQuery = {}) =>
  api
    .get<OwnVsHired>(path`organizations/${org}/equipment/analytics/own-vs-hired`, { params })
    .then(({ data }): OwnVsHired => data || {});

export const downloadEquipmentAnalyticsXlsx = (org: Id, params: PeriodQuery = {}) =>
  download(path`organizations/${org}/equipment/analytics/export`, { params });
