/*
 * Gathers the data of the fuel tab: refills, norms and three lists to pick from are read here,
 * while machines and objects come in through the props and are passed on. Each read keeps its own
 * state and error text.
 */
import type { Id } from '@/api/common/types';
import { getFuelNorms, getFuelRefills } from '@/api/equipment/equipmentFuel';
import { getMaterials, getWarehouses } from '@/api/materials/materials';
import { getCounterparties } from '@/api/people/counterparties';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import type { FormTabProps } from '@/features/equipment/hub/useLinkedForm';

const FAILED = 'Не удалось загрузить данные ГСМ';

export type FuelLists = ReturnType<typeof useFuelLists>;

/** All that the fuel tab shows and picks from. Each list is read on its own: a user may be refused just one. */
export function useFuelLists({ equipment, objects, equipmentFilterId }: FormTabProps) {
  // The filter is null when no machine is chosen, and the query then goes without one.
  const readRefills = (org: Id) => getFuelRefills(org, { equipment_id: equipmentFilterId ?? undefined });
  const refills = useLoad([{ equipmentFilterId }], readRefills, FAILED);
  const norms = useLoad([], getFuelNorms, FAILED);
  const materials = useList([], getMaterials, 'Не удалось загрузить материалы');
  const warehouses = useList([], getWarehouses, 'Не удалось загрузить склады');
  const counterparties = useList([], getCounterparties, 'Не удалось загрузить контрагентов');
  // Rereads the five lists owned here and settles when all have; the machines and objects are left
  // to their owner.
  const reload = () => Promise.all([refills, norms, materials, warehouses, counterparties].map((one) => one.reload()));
  return { equipment, objects, refills, norms, materials, warehouses, counterparties, reload };
}
