import type { Id, PlaceType } from '@/api/common/types';
import type { BalanceQuery, StockBalance } from '@/api/stock/stock';
import type { SelectOption } from '@/ui/fields/options';
import { sortByTitle } from '@/ui/lists/titleSort';

export const TRANSIT_LABEL = 'В пути (транзит)';

interface PlaceFilter {
  placeType: PlaceType | 'all';
  /** Null stands for every place of the type. */
  placeId: Id | null;
}

export const EVERYWHERE: PlaceFilter = { placeType: 'all', placeId: null };

export const PLACE_WORDS = {
  warehouse: { one: 'Склад', many: 'Склады', any: 'Все склады' },
  object: { one: 'Объект', many: 'Объекты', any: 'Все объекты' },
};

/** The place that a link asks for; an object goes before a warehouse. */
export function presetPlace(objectId?: Id, warehouseId?: Id): PlaceFilter | undefined {
  if (objectId) return { placeType: 'object', placeId: objectId };
  return warehouseId ? { placeType: 'warehouse', placeId: warehouseId } : undefined;
}

export function buildBalanceQuery({ query, placeType, placeId }: PlaceFilter & { query: string }): BalanceQuery {
  const q = query.trim();
  return {
    ...(q && { q }),
    ...(placeType !== 'all' && { location_type: placeType }),
    ...(placeType === 'object' && placeId && { object_id: placeId }),
    ...(placeType === 'warehouse' && placeId && { warehouse_id: placeId }),
  };
}

/** `options` are the places of that type, which may not be read yet. */
export function placeChipLabel(type: PlaceType, id: Id | null, options: readonly SelectOption[]) {
  const { one, many } = PLACE_WORDS[type];
  return id ? `${one}: ${options.find(({ value }) => value === id)?.label ?? '…'}` : many;
}

/** By material, and within one material by place. */
export function sortBalances(rows: readonly StockBalance[]) {
  const byPlace = sortByTitle(rows, ({ location_name }) => location_name ?? '', 'title_asc');
  return sortByTitle(byPlace, ({ material_title }) => material_title, 'title_asc');
}
