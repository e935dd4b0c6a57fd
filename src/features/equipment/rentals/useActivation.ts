import { useState } from 'react';
import type { Id } from '@/api/common/types';
import { updateEquipment } from '@/api/equipment/equipment';
import { activateRentalContract, type RentalContract } from '@/api/equipment/rentals';
import { useAction } from '@/core/screen/useAction';
import { detailFromError } from '@/core/server/errors';
import type { EquipmentTabProps } from '@/features/equipment/hub/tabProps';
import { filterRentalAvailable, isRentalAvailabilityError, lacksMark, type Marks } from './availability';
import type { RentalLists } from './useRentalLists';

export type Activation = ReturnType<typeof useActivation>;

/** Activating a draft rental contract, and the mark that its machine needs for that. */
export function useActivation(
  { equipment, onEquipmentUpdated }: Pick<EquipmentTabProps, 'equipment' | 'onEquipmentUpdated'>,
  lists: RentalLists,
) {
  const action = useAction();
  const [marks, setMarks] = useState<Marks>({ enabled: new Set(), refused: new Set() });
  const machines = equipment.data ?? [];
  const note = (kind: keyof Marks, id: Id) =>
    setMarks((before) => ({ ...before, [kind]: new Set(before[kind]).add(id) }));

  const activate = ({ id }: RentalContract) =>
    action.run({
      key: id,
      send: (org) => activateRentalContract(org, id),
      done: 'Договор активирован',
      fail: (failure) => {
        const text = detailFromError(failure, 'Не удалось активировать');
        if (!isRentalAvailabilityError(text)) return text;
        note('refused', id);
        return 'Сначала разрешите аренду для этой машины';
      },
      then: () => lists.reach('contracts', id, { status: 'active' }),
    });

  const enableRental = ({ id, equipment_id }: RentalContract) => {
    if (!equipment_id) return;
    const mark = { rental_available: true };
    return action.run({
      key: id,
      send: (org) => updateEquipment(org, equipment_id, mark),
      done: 'Машина разрешена для сдачи в аренду',
      fail: 'Не удалось разрешить аренду',
      then: () => {
        note('enabled', equipment_id);
        onEquipmentUpdated(equipment_id, mark);
      },
    });
  };

  return {
    activate,
    enableRental,
    /** The id of the contract that is being worked on. */
    busy: action.busy,
    available: filterRentalAvailable(machines, marks.enabled),
    lacksMark: (contract: RentalContract) => lacksMark(contract, machines, marks),
  };
}
