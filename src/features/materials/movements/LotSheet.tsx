/*
 * Asks for the details of a new material lot and saves it. The form's values pass through the lot
 * rules, which give either a request body or a fault to show, and only a body goes on to the
 * shared sheet action that sends it. The caller supplies the materials and learns of the outcome
 * through its callbacks.
 */
import type { Material } from '@/api/materials/materials';
import { createMaterialLot } from '@/api/stock/stock';
import { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { DateField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { EMPTY_LOT, readLot } from './lotRules';
import { MaterialPicker } from './MaterialPicker';

interface LotSheetProps {
  materials: Choices<Material>;
  onClose: () => void;
  onSaved: () => unknown;
}

export function LotSheet({ materials, onClose, onSaved }: LotSheetProps) {
  const form = useForm(EMPTY_LOT);
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });

  const save = () => {
    // The values are read anew at each press, so a corrected field is checked again. A fault ends
    // the save here, before any request is made.
    const { value: body, error: fault } = readLot(form.values);
    if (!body) return setError(fault);
    return run({
      // The action hands over the organization, so the sheet needn't know it.
      send: (org) => createMaterialLot(org, body),
      done: 'Партия добавлена',
      fail: 'Не удалось сохранить партию',
    });
  };

  return (
    <FormSheet {...sheet} title="Партия материала" submit="Сохранить партию" onSubmit={save}>
      <MaterialPicker {...form.pick('materialId')} list={materials} />
      <TextField {...form.text('number')} label="Номер партии" required placeholder="заводской или внутренний" />
      <DateField {...form.text('expiry')} label="Срок годности" />
      <TextField {...form.text('serials')} label="Серийники (через запятую)" placeholder="SN-1, SN-2" />
    </FormSheet>
  );
}
