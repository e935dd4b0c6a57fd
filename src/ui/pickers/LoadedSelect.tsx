import type { ComponentProps } from 'react';
import { View } from 'react-native';
import type { Choices } from '@/core/screen/useList';
import { RetryLine } from '@/ui/controls/RetryLine';
import { useDropsKeptChoice } from '@/ui/fields/keptChoices';
import type { SelectOption } from '@/ui/fields/options';
import { SearchableSelectField } from '@/ui/fields/SearchableSelectField';

interface LoadedSelectProps<Item> extends Omit<ComponentProps<typeof SearchableSelectField>, 'options'> {
  list: Choices<Item>;
  toOption: (item: Item) => SelectOption;
  /** The label of a first option that stands for no record; its value is the empty text. */
  none?: string;
}

/** Picks one of a list that has to be loaded first: neither a slow nor a failed load looks like an empty list. */
export function LoadedSelect<Item>({ list, toOption, none, style, ...field }: LoadedSelectProps<Item>) {
  const state = list.loading ? 'Загрузка…' : 'Не загружено';
  const unfound = list.searching ? 'Загрузка…' : list.isOld && 'Среди загруженного раньше не найдено';
  const missing = list.data ? unfound && { emptyText: unfound } : { placeholder: state, emptyText: state };
  const first = none && list.data ? [{ value: '', label: none }] : [];
  const options = [...first, ...(list.data ?? []).map(toOption)];
  const isCurrent = list.data !== undefined && !list.refreshing;
  const isOffered = !field.value || options.some(({ value }) => value === field.value);
  useDropsKeptChoice(field.value, isCurrent && !isOffered, () => field.onChange(''));
  return (
    <View style={style}>
      <RetryLine text={list.error} onRetry={list.reload} padded={false} />
      <SearchableSelectField {...field} {...missing} options={options} />
    </View>
  );
}
