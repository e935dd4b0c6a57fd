import { getPlaceOptions, type PlaceOption, placeOption } from '@/api/stock/places';
import { CreatableSelect, type LoadedRows, type RecordFieldProps, RecordSelect } from './CreatableSelect';
import type { QuickCreatedEntity } from './quickCreateKinds';

interface PlacePickerProps extends RecordFieldProps {
  /** The places, where the screen holds them anyway; without it the picker reads them. */
  list?: LoadedRows<PlaceOption>;
  /** Reads the transit warehouse too. */
  transit?: boolean;
  /** False leaves out the row that creates one. */
  creatable?: boolean;
}

/** Picks a warehouse or a work object as a `PlaceRef`, or creates one. */
export function PlacePicker({ list, transit = false, creatable = true, ...field }: PlacePickerProps) {
  const select = {
    placeholder: 'Склад или объект',
    createLabel: 'Создать склад или объект',
    kind: creatable ? 'place' : undefined,
    toOption: (place: PlaceOption) => place,
    toCreatedOption: (place: QuickCreatedEntity) => placeOption(place.entity ?? 'warehouse', place),
    ...field,
  } as const;
  if (list) return <CreatableSelect {...select} list={list} />;
  const read = (org: string) => getPlaceOptions(org, transit);
  return <RecordSelect {...select} of={[transit]} read={read} fail="Не удалось загрузить склады и объекты" />;
}
