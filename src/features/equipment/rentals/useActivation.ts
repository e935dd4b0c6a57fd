/*
 * Activates draft rental contracts and, when the server refuses because the machine isn't marked
 * for rental, lets that mark be set. What was learned this way is kept in two local sets laid over
 * the equipment list, and both the available machines and lacksMark are worked out from the list
 * and the sets together. Setting the mark doesn't activate the contract; that takes another call
 * of activate.
 */
import { useState } from 'react';
import { updateEquipment } from '@/api/equipment/equipment';
import { activateRentalContract, getRentalContract, type RentalContract } from '@/api/equipment/rentals';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import { detailFromError } from '@/core/server/errors';
import type { EquipmentTabProps } from '@/features/equipment/hub/tabProps';
import { filterRentalAvailable, isRentalAvailabilityError, lacksMark, type Marks } from './availability';
import { contractRow } from './rentalRows';
import type { RentalLists } from './useRentalLists';

export type Activation = ReturnType<typeof useActivation>;

/** Activating a draft rental contract, and the mark that its machine needs for that. */
export function useActivation(
  { equipment, onEquipmentUpdated }: Pick<EquipmentTabProps, 'equipment' | 'onEquipmentUpdated'>,
  lists: RentalLists,
) {
  const action = useAction();
  // The two sets hold different ids: enabled those of machines, refused those of contracts.
  const [marks, setMarks] = useState<Marks>({ enabled: new Set(), refused: new Set() });
  const machines = equipment.data ?? [];

  // A reading brings both sides, but a contract to activate is found among the rental ones.
  const list = { reread: async () => (await lists.load.reread())?.rental.contracts };
  const seen = (contract: RentalContract) => contractRow(contract, 'rental');

  const activate = (row: RentalContract) => {
    const { id, equipment_id } = row;
    return action.run({
      record: id,
      send: (org) => rowAsShown(org, { row, seen, list, read: getRentalContract }, activateRentalContract),
      done: 'Договор активирован',
      // Other failures just return their text and leave the marks alone. After a refusal of
      // contract c on machine m, m leaves enabled and c joins refused. Both sets are built anew
      // because React compares state by reference.
      fail: (failure) => {
        const text = detailFromError(failure, 'Не удалось активировать');
        if (!isRentalAvailabilityError(text)) return text;
        // Whoever marked the machine, the mark is gone by now.
        setMarks(({ enabled, refused }) => ({
          enabled: new Set([...enabled].filter((marked) => marked !== equipment_id)),
          refused: new Set(refused).add(id),
        }));
        return 'Сначала разрешите аренду для этой машины';
      },
      // The reach function changes rows of the side that the lists were opened for, so the rental
      // side has to be the current one here.
      then: () => lists.reach('contracts', id, { status: 'active' }),
    });
  };

  // A contract without a machine has nothing to mark, and no request goes out.
  const enableRental = ({ id, equipment_id }: RentalContract) => {
    if (!equipment_id) return;
    const mark = { rental_available: true };
    return action.run({
      record: id,
      send: (org) => updateEquipment(org, equipment_id, mark),
      done: 'Машина разрешена для сдачи в аренду',
      fail: 'Не удалось разрешить аренду',
      then: () => {
        // The contract may stay in refused, since a machine in enabled outweighs it.
        setMarks(({ enabled, refused }) => ({ enabled: new Set(enabled).add(equipment_id), refused }));
        onEquipmentUpdated(equipment_id, mark);
      },
    });
  };

  return {
    activate,
    enableRental,
    available: filterRentalAvailable(machines, marks.enabled),
    // By an old list a machine would miss a mark that it has.
    lacksMark: (contract: RentalContract) => lacksMark(contract, equipment.isOld ? [] : machines, marks),
  };
}
