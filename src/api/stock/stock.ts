/*
 * Reads an organization's material balances, shortages, reservations and lots, and writes the last
 * two. Reads end in `asList`; writes resolve to nothing except `createReservation`, which hands
 * back the new record. Writes that pass `waits` may be queued while offline under that label, and
 * `after` names the queued labels a write must stay behind. The ordering rules are built from one
 * list of labels and exported for other stock writes to share.
 */
import type { Id, IsoDate, PlaceType, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asNothing, asRecord } from '@/core/server/reply';

/** Materials lie in warehouses and on work objects. */

/** One material at one place. */
export interface StockBalance {
  material_id: Id;
  material_title: string;
  unit?: string | null;
  location_type: PlaceType;
  location_id: Id;
  location_name?: string | null;
  is_transit?: boolean;
  quantity: number;
  reserved?: number | null;
  available?: number | null;
  /** Per unit; null when no price is known at that place. */
  avg_price?: Roubles | null;
}

export interface BalanceQuery {
  q?: string;
  location_type?: PlaceType;
  warehouse_id?: Id;
  object_id?: Id;
}

export interface LowStockItem {
  material_id: Id;
  material_title: string;
  balance: number;
  min_quantity: number;
  unit?: string | null;
}

export interface ReservationFields {
  material_id: Id;
  quantity: number;
  location_type: PlaceType;
  location_id: Id | null;
  /** What the quantity is kept for. */
  work_object_id?: Id | null;
  comment?: string | null;
}

export interface MaterialReservation extends ReservationFields {
  id: Id;
  material_title?: string | null;
  location_name?: string | null;
  created_by_name?: string | null;
}

export interface LotFields {
  material_id: Id;
  number: string;
  expiry_date: IsoDate | null;
  serials: string[];
}

/**
 * `serials` is taken out and declared again because an interface cannot loosen an inherited
 * property: a lot that was read may have null or no serials, while a body being sent must carry an
 * array.
 */
export interface MaterialLot extends Omit<LotFields, 'serials'> {
  id: Id;
  serials?: string[] | null;
  material_title?: string | null;
  balance?: number | null;
  unit?: string | null;
  expiry_status?: 'expired' | 'soon' | 'ok' | null;
  supplier_name?: string | null;
}

/**
 * Undefined is allowed so that a caller can pass an unset filter as it is.
 */
type Query = Record<string, string | number | boolean | undefined>;

/**
 * Matched by text against the `waits` labels of queued writes, so each must be spelled exactly as
 * the call that queues it spells it. 'Резерв материала' is the one used below.
 */
const CHANGES_STOCK = ['Движение материала', 'Продажа', 'Резерв материала', 'Заправка'];

/** What takes goods, or keeps them, must not go past what waits for the same material at the same place. */
export const SAME_STOCK = [{ what: CHANGES_STOCK, same: ['material_id', 'location_id'] }];

/** For what counts all goods of a place. */
export const SAME_PLACE = [{ what: CHANGES_STOCK, same: ['location_id'] }];

export const getBalances = (org: Id, params: BalanceQuery = {}) =>
  api.get(path`organizations/${org}/materials/balances`, { params }).then(asList<StockBalance>);

export const getLowStock = (org: Id) =>
  api.get(path`organizations/${org}/materials/low-stock`).then(asList<LowStockItem>);

export const getReservations = (org: Id, params: Query = {}) =>
  api.get(path`organizations/${org}/materials/reservations/`, { params }).then(asList<MaterialReservation>);

/**
 * Stays behind queued stock changes with the same `material_id` and `location_id`: a waiting sale
 * of material A at place P holds back a reservation of A at P, but not one of B at P.
 */
export const createReservation = (org: Id, body: ReservationFields) =>
  api
    .post<MaterialReservation>(path`organizations/${org}/materials/reservations/`, body, {
      waits: 'Резерв материала',
      after: SAME_STOCK,
    })
    .then(asRecord);

/** Frees the quantity. */
export const closeReservation = (org: Id, id: Id) =>
  api.post(path`organizations/${org}/materials/reservations/${id}/close`).then(asNothing);

/**
 * Can wait offline, unlike `closeReservation`, which passes no `waits`.
 */
export const deleteReservation = (org: Id, id: Id) =>
  api.delete(path`organizations/${org}/materials/reservations/${id}`, { waits: 'Резерв материала' }).then(asNothing);

export const getMaterialLots = (org: Id, params: Query = {}) =>
  api.get(path`organizations/${org}/materials/lots/`, { params }).then(asList<MaterialLot>);

export const createMaterialLot = (org: Id, body: LotFields) =>
  api.post(path`organizations/${org}/materials/lots/`, body, { waits: 'Партия материала' }).then(asNothing);

/**
 * `LotFields` makes all four fields required even for this PATCH, so a form filled from a
 * `MaterialLot` has to turn missing serials into an array first.
 */
export const updateMaterialLot = (org: Id, id: Id, body: LotFields) =>
  api.patch(path`organizations/${org}/materials/lots/${id}`, body, { waits: 'Партия материала' }).then(asNothing);

export const deleteMaterialLot = (org: Id, id: Id) =>
  api.delete(path`organizations/${org}/materials/lots/${id}`, { waits: 'Партия материала' }).then(asNothing);
