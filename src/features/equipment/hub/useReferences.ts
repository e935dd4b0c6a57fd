import { getWarehouses } from '@/api/materials/materials';
import { getCounterparties } from '@/api/people/counterparties';
import { placeOptions } from '@/api/stock/places';
import { getWorkObjects } from '@/api/work/workObjects';
import { bothLoaded } from '@/core/screen/bothLoaded';
import { useList } from '@/core/screen/useList';
import type { Loaded } from '@/core/screen/useLoad';

export type References = ReturnType<typeof useReferences>;

type Places = Loaded<{ id: string; title: string }[]>;

/** Warehouses and objects as one list to pick from: whichever of the two was read. */
export const loadedPlaces = (warehouses: Places, objects: Places) => ({
  ...bothLoaded(warehouses, objects),
  data: warehouses.data || objects.data ? placeOptions(warehouses.data, objects.data) : undefined,
});

/** What the forms of the equipment screen pick from. Each list is read on its own: a user may be refused just one. */
export function useReferences() {
  const warehouses = useList([], getWarehouses, 'Не удалось загрузить склады');
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  const counterparties = useList([], getCounterparties, 'Не удалось загрузить контрагентов');
  return { places: loadedPlaces(warehouses, objects), objects, counterparties };
}
