import { type PlaceOption, placeOption, placeOptions } from '@/api/stock/places';
import type { Choices } from '@/core/screen/useList';
import { CreatableSelect, type RecordFieldProps } from './CreatableSelect';

type Titled = Choices<{ id: string; title: string }>;

/** Warehouses and objects as one list to pick from: whichever of the two was read. */
export const placeChoices = (warehouses: Titled, objects: Titled): Choices<PlaceOption> => ({
  data: warehouses.data || objects.data ? placeOptions(warehouses.data, objects.data) : undefined,
  isOld: warehouses.isOld || objects.isOld,
  loading: warehouses.loading || objects.loading,
  // Without one of the two, a place that is missing may well exist.
  refreshing: !warehouses.data || !objects.data || warehouses.refreshing || objects.refreshing,
  searching: [warehouses, objects].some(({ loading, searching }) => loading || searching),
  error: warehouses.error ?? objects.error,
  reload: async () => {
    await Promise.all([warehouses.reload(), objects.reload()]);
  },
});

interface PlacePickerProps extends RecordFieldProps {
  list: Choices<PlaceOption>;
  /** False leaves out the row that creates one. */
  creatable?: boolean;
}

/** Picks a warehouse or a work object as a `PlaceRef`, or creates one. */
export function PlacePicker({ creatable = true, ...field }: PlacePickerProps) {
  return (
    <CreatableSelect
      placeholder="Склад или объект"
      createLabel="Создать склад или объект"
      kind={creatable ? 'place' : undefined}
      toOption={(place) => place}
      toCreatedOption={(place) => placeOption(place.entity ?? 'warehouse', place)}
      {...field}
    />
  );
}
