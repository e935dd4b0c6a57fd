import type { Id } from '@/api/common/types';
import type { Equipment } from '@/api/equipment/equipment';
import type { WorkObject } from '@/api/work/workObjects';
import type { Choices } from '@/core/screen/useList';

/** What the equipment screen gives to its tabs; each picks what it needs. */
export interface EquipmentTabProps {
  organizationId: Id;
  /** All machines in use, whatever the list is narrowed by. */
  equipment: Choices<Equipment>;
  objects: Choices<WorkObject>;
  /** The one machine whose records are shown. */
  equipmentFilterId: Id | null;
  onClearEquipmentFilter: () => void;
  /** The address asks for this tab's form, for the machine of the filter. */
  autoOpenCreate: boolean;
  /** Changes a machine in `equipment` without reading the list again. */
  onEquipmentUpdated: (id: Id, changes: Partial<Equipment>) => void;
}

export type MachineFilterProps = Pick<EquipmentTabProps, 'equipment' | 'equipmentFilterId' | 'onClearEquipmentFilter'>;
