import type { Id } from '@/api/common/types';
import { useOncePerValue } from '@/ui/hooks/useParams';
import type { EquipmentTabProps, MachineFilterProps } from './tabProps';

/** What a tab takes whose form a link can open. */
export type FormTabProps = MachineFilterProps & Pick<EquipmentTabProps, 'objects' | 'autoOpenCreate'>;

/** Opens a tab's form for the machine of the link, once for each machine while the tab shows. */
export function useLinkedForm({ autoOpenCreate, equipmentFilterId }: FormTabProps, open: (machineId: Id) => void) {
  useOncePerValue(equipmentFilterId ?? undefined, open, autoOpenCreate);
}
