/*
 * Offers the two title orders as chips and sorts rows by a title that the caller reads from them.
 * The chosen order lives with the caller, who passes it to the sort.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { compareRu } from '@/core/text/order';
import { FilterChips } from '@/ui/filters/FilterChips';

const TITLE_SORTS = [
  { value: 'title_asc', label: 'А–Я' },
  { value: 'title_desc', label: 'Я–А' },
] as const;

export type TitleSort = (typeof TITLE_SORTS)[number]['value'];

interface TitleSortChipsProps {
  value: TitleSort;
  onChange: (value: TitleSort) => void;
  padded?: boolean;
  style?: StyleProp<ViewStyle>;
}

export const TitleSortChips = (props: TitleSortChipsProps) => (
  <FilterChips {...props} options={TITLE_SORTS} scrollable />
);

/** In Russian alphabetical order, whatever the case; any order but "title_desc" is ascending. */
export function sortByTitle<T>(items: readonly T[], titleOf: (item: T) => string, order: string): T[] {
  const direction = order === 'title_desc' ? -1 : 1;
  // The copy keeps the caller's array as it was, since `sort` works in place; equal titles keep
  // their order either way.
  return [...items].sort((a, b) => direction * compareRu(titleOf(a), titleOf(b)));
}
