import { getTransitLocation, getWarehouses } from '@/api/materials/materials';
import { placeOptions } from '@/api/stock/places';
import { getWorkObjects } from '@/api/work/workObjects';
import { type LoadOptions, useLoad } from '@/core/screen/useLoad';

async function readPlaces(org: string, transit: boolean) {
  // The server opens the transit warehouse when it is first asked for.
  if (transit) await getTransitLocation(org).catch(() => {});
  const [warehouses, objects] = await Promise.all([getWarehouses(org, false, transit), getWorkObjects(org)]);
  return { warehouses, objects, options: placeOptions(warehouses, objects) };
}

/** Warehouses, objects and both as places, in one reading: what one picker creates, the others offer too. */
export function usePlaceLists({ transit = false, enabled }: { transit?: boolean } & Pick<LoadOptions, 'enabled'>) {
  const read = (org: string) => readPlaces(org, transit);
  const { data, error, loading, reload } = useLoad([], read, 'Не удалось загрузить склады и объекты', { enabled });
  return {
    warehouses: { data: data?.warehouses, error, loading, reload },
    objects: { data: data?.objects, error, loading, reload },
    places: { data: data?.options, error, loading, reload },
  };
}

export type PlaceLists = ReturnType<typeof usePlaceLists>;
