import type { Equipment } from '@/api/equipment/equipment';
import type { Choices } from '@/core/screen/useList';
import type { SelectOption } from '@/ui/fields/options';
import { CreatableSelect, type RecordFieldProps } from '@/ui/pickers/CreatableSelect';

interface MachinePickerProps extends RecordFieldProps {
  list: Choices<Equipment>;
  /** False leaves out the row that creates one. */
  creatable?: boolean;
  /** "Title (inventory number)" unless given; null leaves the machine out. */
  toOption?: (machine: Equipment) => SelectOption | null;
}

const numberedOption = ({ id, title, inventory_number }: Equipment) => ({
  value: id,
  label: inventory_number ? `${title} (${inventory_number})` : title,
});

/** Picks a machine by its id, or creates one. */
export function MachinePicker({ creatable = true, toOption = numberedOption, ...field }: MachinePickerProps) {
  const kind = creatable ? 'equipment' : undefined;
  return <CreatableSelect label="Техника" createLabel="Создать технику" kind={kind} toOption={toOption} {...field} />;
}
