/*
 * Describes the filters of the receipt list and turns their values into query parameters. A spec
 * with `apiParam` is sent under that name by `toQuery`. The two dates carry none, so
 * `receiptQuery` converts them itself and sends them as `start_date` and `end_date`.
 */
import type { Id } from '@/api/common/types';
import { isoDate } from '@/core/text/text';
import { labelOptions } from '@/ui/fields/options';
import { type FilterSpec, type FilterValues, toQuery } from '@/ui/filters/filterSpecs';

/**
 * `as const` keeps the literal types; without it `axis` and `control` would widen to plain
 * strings.
 */
const DATE = { axis: 'when', control: 'date', placeholder: 'ДД.ММ.ГГГГ' } as const;

type Suppliers = readonly { id: Id; title: string }[];

/** What receipts and returns are both narrowed by. */
export const periodAndSupplierSpecs = (counterparties: Suppliers): FilterSpec[] => [
  { key: 'dateFrom', label: 'Дата с', ...DATE },
  { key: 'dateTo', label: 'Дата по', ...DATE },
  {
    key: 'counterparty',
    label: 'Поставщик',
    axis: 'who',
    control: 'searchable-select',
    apiParam: 'counterparty_id',
    options: [
      { value: '', label: 'Все поставщики' },
      ...counterparties.map(({ id, title }) => ({ value: id, label: title })),
    ],
    placeholder: 'Все поставщики',
  },
];

/**
 * The status keys are those of `STATUS_LABELS`, but the captions here are plural, so a new status
 * needs an entry in both places.
 */
export const receiptFilterSpecs = (counterparties: Suppliers): FilterSpec[] => [
  ...periodAndSupplierSpecs(counterparties),
  {
    key: 'number',
    label: '№ документа',
    axis: 'doc',
    control: 'text',
    apiParam: 'number',
    placeholder: 'ПН-12 или номер входящего',
    hint: 'Ищем и наш ПН-N, и номер входящего документа поставщика',
  },
  {
    key: 'status',
    label: 'Статус',
    axis: 'status',
    control: 'chips',
    apiParam: 'status',
    options: labelOptions({
      '': 'Все',
      draft: 'Черновики',
      waiting: 'На согласовании',
      confirmed: 'Подтверждены',
      cancelled: 'Отменены',
    }),
    placeholder: 'Все статусы',
  },
];

/** A date that doesn't read, as while it is typed, narrows nothing. */
export const receiptQuery = (values: FilterValues, specs: readonly FilterSpec[]) => ({
  ...toQuery(values, specs),
  start_date: isoDate(values.dateFrom ?? ''),
  end_date: isoDate(values.dateTo ?? ''),
});
