import { useState } from 'react';
import type { Material } from '@/api/materials/materials';
import { createMaterialLot } from '@/api/stock/stock';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { DateField, TextField } from '@/ui/fields/fields';
import type { LoadedRows } from '@/ui/pickers/CreatableSelect';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { EMPTY_LOT, readLot } from './lotRules';
import { MaterialPicker } from './MaterialPicker';

interface LotSheetProps {
  materials: LoadedRows<Material>;
  onClose: () => void;
  onSaved: () => unknown;
}

export function LotSheet({ materials, onClose, onSaved }: LotSheetProps) {
  const form = useForm(EMPTY_LOT);
  const action = useAction();
  const [error, setError] = useState<string>();

  const save = () => {
    const { value: body, error: fault } = readLot(form.values);
    if (!body) return setError(fault);
    return action.run({
      send: (org) => createMaterialLot(org, body),
      done: 'Партия добавлена',
      fail: 'Не удалось сохранить партию',
      showError: setError,
      then: () => {
        onClose();
        return onSaved();
      },
    });
  };

  return (
    <FormSheet
      title="Партия материала"
      submit="Сохранить партию"
      onSubmit={save}
      onClose={onClose}
      busy={action.busy !== undefined}
      error={error}
    >
      <MaterialPicker {...form.pick('materialId')} list={materials} />
      <TextField {...form.text('number')} label="Номер партии" required placeholder="заводской или внутренний" />
      <DateField {...form.text('expiry')} label="Срок годности" />
      <TextField {...form.text('serials')} label="Серийники (через запятую)" placeholder="SN-1, SN-2" />
    </FormSheet>
  );
}
