import { getTransitLocation, getWarehouses } from '@/api/materials/materials';
import { placeOptions } from '@/api/stock/places';
import { getWorkObjects } from '@/api/work/workObjects';
import { bothLoaded } from '@/core/screen/bothLoaded';
import { useList } from '@/core/screen/useList';
import type { LoadOptions } from '@/core/screen/useLoad';
import { remembered } from '@/core/server/lastLists';

const readWithTransit = remembered(async (org) => {
  // The server opens the transit warehouse when it is first asked for.
  await getTransitLocation(org).catch(() => {});
  return getWarehouses(org, false, true);
});

/** Warehouses, objects and both as places: what one picker creates, the others offer too. */
export function usePlaceLists({ transit = false, enabled }: { transit?: boolean } & Pick<LoadOptions, 'enabled'>) {
  const read = transit ? readWithTransit : getWarehouses;
  const warehouses = useList([], read, 'Не удалось загрузить склады', { enabled });
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты', { enabled });
  const both = bothLoaded(warehouses, objects);
  return { warehouses, objects, places: { ...both, data: both.data && placeOptions(...both.data) } };
}

export type PlaceLists = ReturnType<typeof usePlaceLists>;
