import type { Id, LocalDateTime } from '@/api/common/types';
import type { EquipmentTabProps } from './tabProps';

/** What the equipment screen gives to the sheets that write down an event of a machine. */
export interface EventSheetProps extends Pick<EquipmentTabProps, 'equipment'> {
  /** The machine that the form starts with. */
  machineId: Id | null;
  /** When it happened; the empty text while what is typed doesn't read. */
  moment: LocalDateTime;
  onMoment: (moment: LocalDateTime) => void;
  onClose: () => void;
  onSaved: () => unknown;
}
