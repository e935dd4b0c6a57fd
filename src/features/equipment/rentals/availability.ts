import type { Id } from '@/api/common/types';
import type { Equipment } from '@/api/equipment/equipment';
import type { RentalContract } from '@/api/equipment/rentals';

type Machine = Pick<Equipment, 'id'> & { rental_available?: boolean };

/** What the tab has learnt beyond the list of machines. */
export interface Marks {
  /** Machines that were marked for renting out here. */
  enabled: ReadonlySet<Id>;
  /** Contracts that the server wouldn't activate for the missing mark. */
  refused: ReadonlySet<Id>;
}

export const filterRentalAvailable = <T extends Machine>(machines: T[], enabled: ReadonlySet<Id> = new Set()) =>
  machines.filter(({ id, rental_available }) => rental_available === true || enabled.has(id));

export const needsRentalApproval = (machine?: Machine) => machine !== undefined && machine.rental_available !== true;

/** The server has no code for this refusal, only its wording. */
export const isRentalAvailabilityError = (text?: string | null) =>
  ['доступн', 'аренд', 'не отмеч'].every((stem) => (text ?? '').toLowerCase().includes(stem));

/** Whether a draft waits for its machine's mark. Of a machine outside the list only the server's refusal tells. */
export function lacksMark({ id, equipment_id }: RentalContract, machines: Machine[], { enabled, refused }: Marks) {
  if (equipment_id && enabled.has(equipment_id)) return false;
  const machine = machines.find((one) => one.id === equipment_id);
  return machine ? needsRentalApproval(machine) : refused.has(id);
}
