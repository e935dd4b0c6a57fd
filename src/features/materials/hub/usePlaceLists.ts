import { getTransitLocation, getWarehouses, getWarehousesWithTransit } from '@/api/materials/materials';
import { getWorkObjects } from '@/api/work/workObjects';
import { useChoices, useList } from '@/core/screen/useList';
import { type LoadOptions, useLoad } from '@/core/screen/useLoad';
import { placeChoices } from '@/ui/pickers/PlacePicker';

async function readWithTransit(org: string) {
  // The server opens the transit warehouse when it is first asked for.
  await getTransitLocation(org).catch(() => {});
  return getWarehousesWithTransit(org);
}

/** Warehouses, objects and both as places: what one picker creates, the others offer too. */
export function usePlaceLists({ transit = false, enabled }: { transit?: boolean } & Pick<LoadOptions, 'enabled'>) {
  const read = transit ? readWithTransit : getWarehouses;
  const known = transit ? [getWarehousesWithTransit, getWarehouses] : [getWarehouses];
  const warehouses = useChoices(useLoad([], read, 'Не удалось загрузить склады', { enabled }), ...known);
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты', { enabled });
  return { warehouses, objects, places: placeChoices(warehouses, objects) };
}

export type PlaceLists = ReturnType<typeof usePlaceLists>;
