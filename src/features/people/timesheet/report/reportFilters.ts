/*
 * Describes the report's filters, two dates and an object, and derives their starting values from
 * the same description.
 */
import type { WorkObject } from '@/api/work/workObjects';
import { todayRu } from '@/core/text/format';
import { type FilterSpec, initialFilterValues } from '@/ui/filters/filterSpecs';

const DAY = { axis: 'when', control: 'date', placeholder: 'ДД.ММ.ГГГГ' } as const;

/**
 * `today` must be in the form ДД.ММ.ГГГГ: its first two characters are replaced, so 17.05.2025
 * gives a start of 01.05.2025. The defaults don't depend on `objects`, which may still be empty.
 */
export const reportFilterSpecs = (objects: readonly WorkObject[], today = todayRu()): FilterSpec[] => [
  { ...DAY, key: 'dateFrom', label: 'Дата с', defaultValue: `01${today.slice(2)}` },
  { ...DAY, key: 'dateTo', label: 'Дата по', defaultValue: today },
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
export const defaultReportFilters = () => initialFilterValues(reportFilterSpecs([]));
