import type { OperationFilters } from '@/api/money/finance';
import { kindInfo, statusLabel } from '@/api/money/operationKinds';
import { sourceLabel } from '@/api/money/operationSources';
import { NONE } from '@/core/text/format';
import type { Catalogs } from './operationTexts';

/** As the controls hold them: the object by its id, the article by its title, the period as it is typed. */
export const NO_FILTERS = { kind: 'all', source: 'all', status: 'all', from: '', to: '', object: '', article: '' };

export type LedgerFilters = typeof NO_FILTERS;

export const FILTER_STATUSES = ['waiting', 'accepted', 'rejected'] as const;

/** Whatever has the shape of a date is sent: the server says so when there is no such day. */
function isoFromRu(text: string) {
  const [, day = '', month = '', year] = /^(\d{1,2})[./-](\d{1,2})[./-](\d{4})$/.exec(text.trim()) ?? [];
  return year && `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
}

const chosen = (code: string) => (code === 'all' ? undefined : code);

export const operationsQuery = (filters: LedgerFilters, search: string): OperationFilters => ({
  limit: 1000,
  operation_kind: chosen(filters.kind),
  transaction_status: FILTER_STATUSES.find((status) => status === filters.status),
  source: chosen(filters.source),
  work_object_id: filters.object || undefined,
  category: filters.article || undefined,
  start_date: isoFromRu(filters.from),
  end_date: isoFromRu(filters.to),
  q: search.trim() || undefined,
});

/** The filters that are set, each with the values that take it off. */
export function filterChips(filters: LedgerFilters, { kinds, sources }: Catalogs, objectTitle = NONE) {
  const { kind, source, status, from, to, article } = filters;
  const chips: [names: (keyof LedgerFilters)[], label: string][] = [
    [['kind'], kindInfo(kind, kinds)?.filter_label ?? kind],
    [['source'], `Источник: ${sourceLabel(source, sources) || source}`],
    [['status'], `Статус: ${statusLabel(status)}`],
    [['from', 'to'], `Период: ${from || '…'} — ${to || '…'}`],
    [['object'], `Объект: ${objectTitle}`],
    [['article'], `Статья: ${article}`],
  ];
  return chips
    .filter(([names]) => names.some((name) => filters[name] !== NO_FILTERS[name]))
    .map(([names, label]) => ({
      key: names.join(),
      label,
      off: Object.fromEntries(names.map((name) => [name, NO_FILTERS[name]])),
    }));
}

export const isFiltered = (filters: LedgerFilters) => JSON.stringify(filters) !== JSON.stringify(NO_FILTERS);
