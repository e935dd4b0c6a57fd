/*
 * Holds the sheet that starts an inventory count, along with the hooks for its places and its
 * form. The screen calls both hooks and passes their results in; on submit the sheet turns the
 * chosen option into a location type and id, creates the count and reports the new id back.
 */
import { getWarehousesWithTransit } from '@/api/materials/materials';
import { createInventory } from '@/api/stock/inventory';
import { parsePlace } from '@/api/stock/places';
import { getWorkObjects } from '@/api/work/workObjects';
import { useForm } from '@/core/screen/useForm';
import { useList } from '@/core/screen/useList';
import { TextField } from '@/ui/fields/fields';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { placeChoices } from '@/ui/pickers/PlacePicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';

/** The places that hold stock; what is on its way to a buyer can't be counted. */
export function useCountedPlaces() {
  const warehouses = useList([], getWarehousesWithTransit, 'Не удалось загрузить склады');
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  // Only `data` is replaced, so the rest of the load's state passes through. While nothing is
  // loaded, `data` stays undefined instead of turning into an empty list.
  const stores = { ...warehouses, data: warehouses.data?.filter(({ is_transit }) => !is_transit) };
  return placeChoices(stores, objects);
}

/** Held by the screen, so that what is entered outlives the sheet. */
export const useInventoryForm = () => useForm({ place: '', comment: '' });

interface NewInventorySheetProps {
  form: ReturnType<typeof useInventoryForm>;
  places: ReturnType<typeof useCountedPlaces>;
  onClose: () => void;
  onStarted: (id: string) => void;
}

export function NewInventorySheet({ form, places, onClose, onStarted }: NewInventorySheetProps) {
  const { run, sheet } = useSheetAction({ onClose });

  const start = () => {
    // The form keeps only the option's value, so the option is looked up again for its title. A
    // value that is not in the current list counts as no choice.
    const place = places.data?.find(({ value }) => value === form.values.place);
    const where = parsePlace(place?.value);
    if (!place || !where) return form.check({ place: 'Выберите склад или объект' });
    const { type: location_type, id: location_id } = where;
    // A comment of spaces alone is sent as null.
    const comment = form.values.comment.trim() || null;
    return run({
      send: (org) => createInventory(org, { location_type, location_id, location_name: place.title, comment }),
      fail: 'Не удалось начать инвентаризацию',
      // The form is cleared here and not on closing, so a failed request leaves the entries in
      // place. Without a count in the reply there is no id to open, and the navigation is skipped.
      then: (count, lead) => {
        form.clear();
        if (count) lead.on(() => onStarted(count.id));
      },
    });
  };

  return (
    <FormSheet {...sheet} kept title="Новая инвентаризация" submit="Снять остатки" onSubmit={start}>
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
