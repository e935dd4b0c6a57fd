/*
 * Loads the operations together with the server's totals and hooks up their reload on return to
 * the screen. One query, built from the filters and the search, goes to both requests, so rows and
 * totals answer the same question. The reply also carries the text it was asked for, which lets a
 * caller tell whether the rows are up to date with the search.
 */
import { getFinanceOperations, getFinanceOperationsSummary, type OperationFilters } from '@/api/money/finance';
import { type Loaded, useLoad } from '@/core/screen/useLoad';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';
import { type LedgerFilters, operationsQuery } from './operationFilters';

/**
 * The requests run side by side, and if either fails the whole read fails. A reply without a
 * summary leaves totals undefined.
 */
async function readOperations(org: string, query: OperationFilters) {
  const [rows, summary] = await Promise.all([
    getFinanceOperations(org, query),
    getFinanceOperationsSummary(org, query),
  ]);
  return { rows, totals: summary?.totals, searched: query.q ?? '' };
}

export type LoadedOperations = Loaded<Awaited<ReturnType<typeof readOperations>>>;

/** The operations that pass the filters, the server's totals where it gives them, and the text that it searched for. */
export function useOperations(filters: LedgerFilters, search: string, enabled: boolean): LoadedOperations {
  const read = (org: string) => readOperations(org, operationsQuery(filters, search));
  // The filter key is built with an empty search, so a change of text shows only in typed and
  // isn't taken for a change of filters.
  const operations = useLoad([], read, 'Не удалось загрузить данные', {
    filter: [operationsQuery(filters, '')],
    typed: search.trim(),
    pause: 300,
    sifted: 'typed',
    enabled,
  });
  useReloadOnReturn(operations.reload);
  return operations;
}
