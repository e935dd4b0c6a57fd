/*
 * Lists the fuel consumption norms and adds new ones through a sheet. The form's values live in a
 * hook apart from the sheet, so that they outlast it and the next norm starts from the last one's
 * choices. Saving checks the typed text, sends the norm, and has the shared fuel lists read again.
 */
import { useState } from 'react';
import { createFuelNorm, type FuelNorm } from '@/api/equipment/equipmentFuel';
import { useForm } from '@/core/screen/useForm';
import { dayRu, todayRu } from '@/core/text/format';
import { readAll, readDate, readNumber } from '@/core/text/read';
import { joinParts, labelOf } from '@/core/text/text';
import { MachinePicker } from '@/features/equipment/hub/MachinePicker';
import { DateField, NumberField, SelectField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { titleOption } from '@/ui/pickers/CreatableSelect';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import type { FuelLists } from './useFuelLists';

/**
 * The keys are the values sent and received as the norm's type; the list and the select field
 * share these labels.
 */
const NORM_TYPE_LABELS = { per_hour: 'На моточас, л', per_100km: 'На 100 км, л' };
const FUEL_NORM_TYPE_OPTIONS = labelOptions(NORM_TYPE_LABELS);

export function NormList({ lists: { norms, equipment } }: { lists: FuelLists }) {
  // A norm without a machine applies to the whole fleet. For a machine that is not among the
  // loaded ones the title is undefined, so the norm is not passed off as one for the whole fleet.
  const row = ({ norm_type, value, date_from, date_to, equipment_id }: FuelNorm) => (
    <RecordRow
      title={`${labelOf(NORM_TYPE_LABELS, norm_type)}: ${value}`}
      texts={[
        joinParts([
          date_from && `с ${dayRu(date_from)}`,
          date_to && `по ${dayRu(date_to)}`,
          equipment_id ? equipment.data?.find(({ id }) => id === equipment_id)?.title : 'на всю технику',
        ]),
      ]}
    />
  );
  return (
    <LoadedList
      load={norms}
      data={norms.data ?? []}
      keyExtractor={({ id }) => id}
      renderItem={row}
      emptyText="Норм расхода нет — добавьте норму, чтобы считался пережог."
      expandable={false}
    />
  );
}

/** The tab holds the form: the next norm starts from the type, the day and the machine of the last. */
export function useNormForm() {
  // The day is taken once, when the component that calls the hook mounts, and does not move on by
  // itself while that stays mounted.
  const [date] = useState(todayRu);
  return useForm({ norm_type: 'per_hour', value: '', date, equipment_id: '' });
}

interface NormSheetProps {
  form: ReturnType<typeof useNormForm>;
  lists: FuelLists;
  onClose: () => void;
}

export function NormSheet({ form, lists, onClose }: NormSheetProps) {
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved: lists.reload });

  const saveNorm = () => {
    const { norm_type, value, date, equipment_id } = form.values;
    // Reading gives either the typed values or an error. "1,5" becomes 1.5, while 0 is refused.
    // The keys are spread straight into the request, so they must keep the names that it expects.
    const { value: typed, error } = readAll({
      value: readNumber(value, '', { required: true, positive: true, error: 'Укажите норму больше нуля' }),
      date_from: readDate(date, '', { required: true, error: 'Дата начала — в формате ДД.ММ.ГГГГ' }),
    });
    // Stops before anything is sent and leaves the form as it was typed.
    if (!typed) return setError(error);
    // An empty machine id goes out as null, meaning the whole fleet, and a type other than
    // per_100km is sent as per_hour.
    return run({
      send: (org) =>
        createFuelNorm(org, {
          norm_type: norm_type === 'per_100km' ? 'per_100km' : 'per_hour',
          ...typed,
          equipment_id: equipment_id || null,
        }),
      done: 'Норма добавлена',
      fail: 'Не удалось добавить норму',
      // Clears the value alone; the type, the day and the machine remain for the next norm.
      then: () => form.put({ value: '' }),
    });
  };

  return (
    <FormSheet {...sheet} kept title="Норма расхода топлива" submit="Добавить" onSubmit={saveNorm}>
      <SelectField {...form.pick('norm_type')} label="Тип нормы" options={FUEL_NORM_TYPE_OPTIONS} />
      <NumberField {...form.text('value')} label="Значение" required />
      <DateField {...form.text('date')} label="Действует с" />
      <MachinePicker
        {...form.pick('equipment_id')}
        list={lists.equipment}
        toOption={titleOption}
        none="На всю технику"
        placeholder="На всю технику"
      />
    </FormSheet>
  );
}
