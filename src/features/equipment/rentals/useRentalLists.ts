import type { Id } from '@/api/common/types';
import { getHireActs, getHireContracts } from '@/api/equipment/hires';
import { getRentalActs, getRentalContracts } from '@/api/equipment/rentals';
import { useLoad } from '@/core/screen/useLoad';
import type { Act, Contract, Side } from './sides';

type Lists = Record<Side, { contracts: Contract[]; acts: Act[] }>;
export type RentalLists = ReturnType<typeof useRentalLists>;

async function readLists(org: Id, equipment_id?: Id): Promise<Lists> {
  const query = { equipment_id };
  const [contracts, acts, hires, hireActs] = await Promise.all([
    getRentalContracts(org, query),
    getRentalActs(org, query),
    getHireContracts(org, query),
    getHireActs(org, query),
  ]);
  return { rental: { contracts, acts }, hire: { contracts: hires, acts: hireActs } };
}

/** The contracts and acts of the shown side. Both sides are read together, so that switching takes no request. */
export function useRentalLists(side: Side, machineId: Id | null) {
  const load = useLoad(
    [{ machineId }],
    (org) => readLists(org, machineId ?? undefined),
    'Не удалось загрузить аренду и наём',
  );

  /** A row takes its new state by itself, so that a failed reading doesn't offer its step again. */
  const reach = (kind: 'contracts' | 'acts', id: Id, state: Pick<Act, 'status' | 'finance_posted_at'>) => {
    load.update((lists) => {
      const rows = lists[side][kind].map((row) => (row.id === id ? { ...row, ...state } : row));
      return { ...lists, [side]: { ...lists[side], [kind]: rows } };
    });
    return load.reload();
  };

  return { side, load, reach, ...(load.data?.[side] ?? { contracts: [], acts: [] }) };
}
