import type { WorkObject } from '@/api/work/workObjects';
import { todayRu } from '@/core/text/format';
import type { FilterSpec, FilterValues } from '@/ui/filters/filterSpecs';

export const reportFilterSpecs = (objects: readonly WorkObject[]): FilterSpec[] => [
  { key: 'dateFrom', label: 'Дата с', axis: 'when', control: 'date', placeholder: 'ДД.ММ.ГГГГ' },
  { key: 'dateTo', label: 'Дата по', axis: 'when', control: 'date', placeholder: 'ДД.ММ.ГГГГ' },
  {
    key: 'object',
    label: 'Объект',
    axis: 'where',
    control: 'searchable-select',
    apiParam: 'object_id',
    placeholder: 'Все объекты',
    options: [{ value: '', label: 'Все объекты' }, ...objects.map(({ id, title }) => ({ value: id, label: title }))],
  },
];

/** This month up to today, on all objects. */
export function defaultReportFilters(): FilterValues {
  const today = todayRu();
  return { dateFrom: `01${today.slice(2)}`, dateTo: today, object: null };
}
