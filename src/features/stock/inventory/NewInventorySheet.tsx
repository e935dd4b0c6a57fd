import { getWarehouses } from '@/api/materials/materials';
import { createInventory } from '@/api/stock/inventory';
import { parsePlace, placeOptions } from '@/api/stock/places';
import { getWorkObjects } from '@/api/work/workObjects';
import { useForm } from '@/core/screen/useForm';
import type { Loaded } from '@/core/screen/useLoad';
import { TextField } from '@/ui/fields/fields';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';

/** The places that hold stock; what is on its way to a buyer can't be counted. */
export async function getCountedPlaces(org: string) {
  const [warehouses, objects] = await Promise.all([getWarehouses(org, false, true), getWorkObjects(org)]);
  const stores = warehouses.filter(({ is_transit }) => !is_transit);
  return placeOptions(stores, objects);
}

/** Held by the screen, so that what is entered outlives the sheet. */
export const useInventoryForm = () => useForm({ place: '', comment: '' });

interface NewInventorySheetProps {
  form: ReturnType<typeof useInventoryForm>;
  places: Loaded<Awaited<ReturnType<typeof getCountedPlaces>>>;
  onClose: () => void;
  onStarted: (id: string) => void;
}

export function NewInventorySheet({ form, places, onClose, onStarted }: NewInventorySheetProps) {
  const { run, sheet } = useSheetAction({ onClose });

  const start = () => {
    const place = places.data?.find(({ value }) => value === form.values.place);
    const where = parsePlace(place?.value);
    if (!place || !where) return form.check({ place: 'Выберите склад или объект' });
    const { type: location_type, id: location_id } = where;
    const comment = form.values.comment.trim() || null;
    return run({
      send: (org) => createInventory(org, { location_type, location_id, location_name: place.title, comment }),
      fail: 'Не удалось начать инвентаризацию',
      then: (count, lead) => {
        form.clear();
        if (count) lead.on(() => onStarted(count.id));
      },
    });
  };

  return (
    <FormSheet
      {...sheet}
      kept
      title="Новая инвентаризация"
      submit="Снять остатки"
      busyText="Снимаю остатки…"
      onSubmit={start}
    >
      <LoadedSelect
        {...form.pick('place')}
        label="Где считаем"
        required
        placeholder="склад или объект"
        list={places}
        toOption={(place) => place}
      />
      <TextField {...form.text('comment')} label="Комментарий" multiline />
    </FormSheet>
  );
}
