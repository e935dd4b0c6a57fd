import type { Id, IsoDate, PlaceType } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asNothing, asRecord } from '@/core/server/reply';
import { SAME_PLACE } from './stock';

export const INVENTORY_STATUS_LABELS = {
  draft: 'Черновик',
  posted: 'Проведена',
  cancelled: 'Отменена',
};

export interface InventoryCountLine {
  id: Id;
  material_title?: string | null;
  /** By the books, when the count began. */
  book_quantity: number;
  /** What was counted; null until it is saved. */
  fact_quantity?: number | null;
  delta?: number | null;
}

/** A count of what really lies at one place. */
export interface InventoryCount {
  id: Id;
  number: string;
  count_date?: IsoDate | null;
  status: keyof typeof INVENTORY_STATUS_LABELS;
  location_type: PlaceType;
  location_id: Id;
  location_name?: string | null;
  comment?: string | null;
  created_by_name?: string | null;
  lines_total?: number;
  with_fact?: number;
  shortage_total?: number | null;
  surplus_total?: number | null;
  /** Lists leave them out. */
  lines?: InventoryCountLine[];
}

export const getInventories = (org: Id, params: Record<string, string> = {}) =>
  api.get(path`organizations/${org}/inventory/`, { params }).then(asList<InventoryCount>);

export const getInventory = (org: Id, id: Id) =>
  api.get<InventoryCount>(path`organizations/${org}/inventory/${id}`).then(asRecord);

/** Takes down what the books say at this moment, so it is made now or not at all. */
export const createInventory = (
  org: Id,
  body: Pick<InventoryCount, 'location_type' | 'location_id'> & {
    location_name: string | null;
    comment: string | null;
  },
) => api.post<InventoryCount>(path`organizations/${org}/inventory/`, body, { after: SAME_PLACE }).then(asRecord);

// Facts and postings change the stock as it is now, so none of them waits for a connection.

export const setInventoryFact = (org: Id, id: Id, lines: { id: Id; fact_quantity: number }[]) =>
  api.patch<InventoryCount>(path`organizations/${org}/inventory/${id}/fact`, { lines }).then(asRecord);

/** Makes the stock follow the count. */
export const postInventory = (org: Id, id: Id) =>
  api
    .post<InventoryCount>(path`organizations/${org}/inventory/${id}/post`, undefined, { after: SAME_PLACE })
    .then(asRecord);

export const cancelInventory = (org: Id, id: Id) =>
  api.post(path`organizations/${org}/inventory/${id}/cancel`).then(asNothing);
