import { ErrorState, Loading } from '@/core/StateViews';
import type { Loaded } from '@/core/useLoad';
import { SearchableSelectField } from '@/ui/fields';
import type { SelectOption } from '@/ui/options';
import type { PickerProps } from '@/ui/PickerBox';

interface LoadedSelectProps<Item> extends Omit<PickerProps, 'options'> {
  list: Loaded<Item[]>;
  toOption: (item: Item) => SelectOption;
}

/** Picks one of a list that has to be loaded first; a list that can't be loaded never looks like an empty one. */
export function LoadedSelect<Item>({ list, toOption, ...field }: LoadedSelectProps<Item>) {
  if (list.data) return <SearchableSelectField {...field} options={list.data.map(toOption)} />;
  return list.error ? <ErrorState text={list.error} onRetry={list.reload} /> : <Loading label={field.label} />;
}
