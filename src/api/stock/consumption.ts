import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asRecord } from '@/core/server/reply';

interface ConsumptionQuery {
  work_object_id?: Id;
  date_from?: IsoDate;
  date_to?: IsoDate;
  group_by?: 'material' | 'object' | 'order';
}

export interface ConsumptionGroup {
  key: string;
  title: string;
  amount: Roubles;
  issue_quantity: number;
  write_off_quantity: number;
  reversal_amount: Roubles;
  /** Movements without a price, left out of the amount. */
  without_cost_count: number;
}

/** What work objects used up: issued to people on them, or written off there. */
export interface ConsumptionReport {
  date_from: IsoDate;
  date_to: IsoDate;
  totals: {
    amount: Roubles;
    issue_quantity: number;
    write_off_quantity: number;
    /** Of what still lies there, which is not used up. */
    stock_amount: Roubles;
    without_cost_count: number;
  };
  groups: ConsumptionGroup[];
  stock: { material_id: Id; quantity: number; cost?: Roubles | null }[];
}

export const getConsumption = (org: Id, params: ConsumptionQuery = {}) =>
  api.get<ConsumptionReport>(path`organizations/${org}/materials/consumption/`, { params }).then(asRecord);

/** Where the same report can be downloaded as a spreadsheet. */
export function consumptionExcelPath(org: Id, params: ConsumptionQuery = {}) {
  const query = Object.entries(params)
    .filter(([, value]) => value)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&');
  return path`organizations/${org}/materials/consumption/excel` + (query && `?${query}`);
}
