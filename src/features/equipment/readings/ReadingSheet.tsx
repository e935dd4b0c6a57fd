/*
 * The form for entering one meter reading of a machine. Its fields live in the sheet's own form,
 * except the moment, which the parent holds and passes in together with its setter. Saving checks
 * the fields one after another, shows the first fault in the sheet, and only then posts the
 * reading.
 */
import { METER_LABELS, postMeterReading } from '@/api/equipment/equipment';
import { useForm } from '@/core/screen/useForm';
import { parseNumber } from '@/core/text/parse';
import { MachinePicker } from '@/features/equipment/hub/MachinePicker';
import type { EventSheetProps } from '@/features/equipment/hub/sheetProps';
import { DateTimeField, NumberField, SelectField, TextField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';

const METERS = labelOptions(METER_LABELS);

export function ReadingSheet({ equipment, machineId, moment, onMoment, onClose, onSaved }: EventSheetProps) {
  // A machine chosen beforehand is filled in, and the empty text means none. The value is kept as
  // typed and becomes a number only on saving.
  const form = useForm({ equipment_id: machineId ?? '', meter_type: 'hours', value: '', comment: '' });
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });

  const save = () => {
    const { equipment_id, meter_type, comment } = form.values;
    const value = parseNumber(form.values.value);
    if (!equipment_id) return setError('Выберите технику');
    // Compared with undefined rather than tested for truth, so that a reading of 0 is accepted.
    if (value === undefined) return setError('Укажите значение счётчика');
    if (!moment.trim()) return setError('Укажите дату и время');
    // The date comes from the prop, not from form.values. A comment of nothing but spaces is sent
    // as null.
    const body = { equipment_id, meter_type, value, reading_date: moment, comment: comment.trim() || null };
    return run({
      send: (org) => postMeterReading(org, body),
      done: 'Показание внесено',
      fail: 'Не удалось внести показание',
    });
  };

  return (
    <FormSheet {...sheet} title="Внести показание" submit="Внести" onSubmit={save}>
      <MachinePicker {...form.pick('equipment_id')} list={equipment} required />
      <SelectField {...form.pick('meter_type')} label="Счётчик" options={METERS} />
      <NumberField {...form.text('value')} label="Значение" required />
      <DateTimeField value={moment} onChangeText={onMoment} />
      <TextField {...form.text('comment')} label="Комментарий" multiline />
    </FormSheet>
  );
}
