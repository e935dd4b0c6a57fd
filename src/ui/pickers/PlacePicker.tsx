import { type PlaceOption, placeOption } from '@/api/stock/places';
import { CreatableSelect, type LoadedRows, type RecordFieldProps } from './CreatableSelect';

interface PlacePickerProps extends RecordFieldProps {
  list: LoadedRows<PlaceOption>;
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
