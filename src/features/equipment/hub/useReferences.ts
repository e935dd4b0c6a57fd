import { getWarehouses } from '@/api/materials/materials';
import { getCounterparties } from '@/api/people/counterparties';
import { getWorkObjects } from '@/api/work/workObjects';
import { useList } from '@/core/screen/useList';
import { placeChoices } from '@/ui/pickers/PlacePicker';

export type References = ReturnType<typeof useReferences>;

/** What the forms of the equipment screen pick from. Each list is read on its own: a user may be refused just one. */
export function useReferences() {
  const warehouses = useList([], getWarehouses, 'Не удалось загрузить склады');
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  const counterparties = useList([], getCounterparties, 'Не удалось загрузить контрагентов');
  return { places: placeChoices(warehouses, objects), objects, counterparties };
}
