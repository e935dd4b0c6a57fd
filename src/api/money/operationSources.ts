import type { OperationSourceInfo } from './financeRecords';

// biome-ignore format: a table reads best with a line for each source
const SOURCES = [
  ['materials', 'Материалы', 'Материалы', 'Закупка, продажа и движения материалов (ПН, РН, М-17).'],
  ['services', 'Услуги и контрагенты', 'Услуги', 'Услуги контрагентов, счета, зачёты и оплаты продаж.'],
  ['equipment', 'Техника', 'Техника', 'ГСМ, ТО, аренда и наём техники.'],
  ['transfers', 'Переводы и лимиты', 'Переводы', 'Переводы под отчёт и выделение лимитов.'],
  ['manual', 'Вручную', 'Вручную', 'Расходы и поступления, внесённые вручную или без документа.'],
] as const;

/** Serves when the server gives no catalogue. */
export const OPERATION_SOURCE_FALLBACK: OperationSourceInfo[] = SOURCES.map(
  ([value, label, filter_label, description], index) => ({
    value,
    label,
    filter_label,
    description,
    sort_order: (index + 1) * 10,
    include_in_filter: true,
  }),
);

export const resolveSourceCatalog = (sources?: OperationSourceInfo[] | null) =>
  sources?.length ? sources : OPERATION_SOURCE_FALLBACK;

/** Empty for a source that the catalogue doesn't name. */
export const sourceLabel = (source: string | null | undefined, catalog: OperationSourceInfo[]) =>
  (source && catalog.find(({ value }) => value === source)?.label) || '';
