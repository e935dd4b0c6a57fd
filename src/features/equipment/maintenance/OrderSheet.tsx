/*
 * Collects and sends a new maintenance or repair order. The form's state is made by a hook that
 * the parent calls, and the sheet only draws and saves it. Saving checks the machine first, then
 * reads the date and the amount from text, and sends only when these have passed. Money is typed
 * in roubles and sent in kopecks.
 */
import { useState } from 'react';
import { createMaintenanceOrder } from '@/api/equipment/equipmentMaintenance';
import { useForm } from '@/core/screen/useForm';
import { todayRu } from '@/core/text/format';
import { inKopecks } from '@/core/text/numbers';
import { readAll, readDate, readNumber } from '@/core/text/read';
import { MachinePicker } from '@/features/equipment/hub/MachinePicker';
import type { EquipmentTabProps } from '@/features/equipment/hub/tabProps';
import { DateField, NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { titleOption } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { ORDER_TYPE_LABELS } from './maintenanceRows';

const ORDER_TYPE_OPTIONS = labelOptions(ORDER_TYPE_LABELS);

/** The tab holds the form: what was typed outlasts a closed sheet. */
export function useOrderForm() {
  // todayRu is passed as a function, so it runs on the first draw only. The default date therefore
  // stays the same through later draws, even past midnight.
  const [date] = useState(todayRu);
  return useForm({ equipment_id: '', order_type: 'maintenance', date, work_object_id: '', amount: '', comment: '' });
}

interface OrderSheetProps extends Pick<EquipmentTabProps, 'equipment' | 'objects'> {
  /**
   * Comes from the parent's call of useOrderForm. Calling the hook inside the sheet would lose the
   * typed values on each closing.
   */
  form: ReturnType<typeof useOrderForm>;
  onClose: () => void;
  onSaved: () => unknown;
}

export function OrderSheet({ form, equipment, objects, onClose, onSaved }: OrderSheetProps) {
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });

  // Stops at the first problem and shows it in the sheet, with nothing sent.
  const save = () => {
    const { equipment_id, order_type, date, work_object_id, amount, comment } = form.values;
    if (!equipment_id) return setError('Выберите технику');
    // Both fields are read together. When either can't be read there is no value, only an error to
    // show.
    const { value: typed, error } = readAll({
      date: readDate(date, 'Плановая дата'),
      amount: readNumber(amount, 'Плановая сумма'),
    });
    if (!typed) return setError(error);
    return run({
      // A type other than 'repair' goes as 'maintenance', which narrows the form's plain text to
      // the two accepted values. An empty place or comment is sent as null. An amount that is
      // missing or 0 skips the conversion and goes as it is; 125 400,55 goes as 12540055.
      send: (org) =>
        createMaintenanceOrder(org, {
          equipment_id,
          order_type: order_type === 'repair' ? 'repair' : 'maintenance',
          work_object_id: work_object_id || null,
          planned_date: typed.date,
          plan_amount: typed.amount && inKopecks(typed.amount),
          comment: comment.trim() || null,
        }),
      done: 'Наряд создан',
      fail: 'Не удалось создать наряд',
      // Machine, type, date and place stay for the next order; only what belongs to this one is
      // emptied.
      then: () => form.put({ amount: '', comment: '' }),
    });
  };

  return (
    <FormSheet {...sheet} kept title="Наряд на ТО или ремонт" submit="Создать наряд" onSubmit={save}>
      <MachinePicker {...form.pick('equipment_id')} list={equipment} toOption={titleOption} required />
      <SelectField {...form.pick('order_type')} label="Вид" options={ORDER_TYPE_OPTIONS} />
      <DateField {...form.text('date')} label="Плановая дата" />
      <ObjectPicker {...form.pick('work_object_id')} list={objects} none="не указан" />
      <NumberField {...form.text('amount')} label="Плановая сумма, ₽" />
      <TextField {...form.text('comment')} label="Комментарий" multiline />
    </FormSheet>
  );
}
