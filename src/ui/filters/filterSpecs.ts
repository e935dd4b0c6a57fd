import type { SelectOption } from '@/ui/fields/options';

/** What a filter is about, in the order in which filters are offered. */
export const AXIS_LABELS = {
  what: 'Что',
  who: 'Кто',
  where: 'Где',
  when: 'Когда',
  doc: 'Документ',
  status: 'Статус',
  type: 'Тип',
  amount: 'Сумма',
};

/** One filter that a list supports. */
export interface FilterSpec {
  /** Names its value; unique within the list. */
  key: string;
  label: string;
  axis: keyof typeof AXIS_LABELS;
  control: 'text' | 'date' | 'select' | 'searchable-select' | 'chips';
  /** The server's query parameter. */
  apiParam?: string;
  /** An option with the empty value stands for no filter. */
  options?: readonly SelectOption[];
  placeholder?: string;
  /** A small line under the control. */
  hint?: string;
  defaultValue?: string;
}

/** What each filter is set to, by its key. */
export type FilterValues = Readonly<Record<string, string | null | undefined>>;

/** The filters that narrow the list; blanks don't. */
export const activeFilterEntries = (values: FilterValues, specs: readonly FilterSpec[]) =>
  specs.flatMap((spec) => {
    const value = values[spec.key];
    return value?.trim() ? [{ spec, value }] : [];
  });

export function filterChipLabel({ label, options }: FilterSpec, value: string | null | undefined): string | null {
  if (!value?.trim()) return null;
  return `${label}: ${options?.find((option) => option.value === value)?.label ?? value}`;
}

export const initialFilterValues = (specs: readonly FilterSpec[]): FilterValues =>
  Object.fromEntries(specs.map(({ key, defaultValue }) => [key, defaultValue ?? null]));

/** The query parameters of the active filters. */
export const toQuery = (values: FilterValues, specs: readonly FilterSpec[]): Record<string, string> =>
  Object.fromEntries(
    activeFilterEntries(values, specs).flatMap(({ spec: { apiParam }, value }) =>
      apiParam ? [[apiParam, value.trim()]] : [],
    ),
  );
