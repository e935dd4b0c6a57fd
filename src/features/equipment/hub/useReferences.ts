import { getWarehouses } from '@/api/materials/materials';
import { getCounterparties } from '@/api/people/counterparties';
import { placeOptions } from '@/api/stock/places';
import { getWorkObjects } from '@/api/work/workObjects';
import { useLoad } from '@/core/screen/useLoad';

export type References = ReturnType<typeof useReferences>;

/** What the forms of the equipment screen pick from. Each list is read on its own: a user may be refused just one. */
export function useReferences() {
  const warehouses = useLoad([], getWarehouses, 'Не удалось загрузить склады');
  const objects = useLoad([], getWorkObjects, 'Не удалось загрузить объекты');
  const counterparties = useLoad([], getCounterparties, 'Не удалось загрузить контрагентов');
  const places = {
    data: warehouses.data || objects.data ? placeOptions(warehouses.data, objects.data) : undefined,
    loading: warehouses.loading || objects.loading,
    error: warehouses.error ?? objects.error,
    reload: async () => {
      await Promise.all([warehouses.reload(), objects.reload()]);
    },
  };
  return { places, objects, counterparties };
}
