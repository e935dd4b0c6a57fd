import { useState } from 'react';
import type { PeriodQuery } from '@/api/equipment/equipmentAnalytics';
import { useLoad } from '@/core/screen/useLoad';
import { readDate } from '@/core/text/read';
import type { PeriodForm } from './ReportPage';

interface ReportOptions<Query> {
  /** What is asked for at once; without it nothing is read until `build`. */
  first?: Query;
  /** What the report belongs to, as for `useLoad`. */
  of?: readonly unknown[];
}

/** A report that is read when it is asked for. The last one stays until the next has come, or has failed. */
export function useReport<Query, Reply>(
  read: (org: string, query: Query) => Promise<Reply>,
  fallback: string,
  { first, of = [] }: ReportOptions<Query> = {},
) {
  // Counted, so that the same query is built anew too.
  const [{ query, count }, setAsked] = useState({ query: first, count: 0 });
  const { data, error, loading, refreshing } = useLoad(
    of,
    async (org) => (query === undefined ? undefined : read(org, query)),
    fallback,
    { filter: [query], version: count, enabled: query !== undefined },
  );
  return {
    data,
    error,
    busy: loading || refreshing,
    build: (next: Query) => setAsked((before) => ({ query: next, count: before.count + 1 })),
  };
}

/** The typed period, whose ends may be left to the server; nothing when a date doesn't read, and its field says so. */
export function readOpenPeriod({ values, read }: PeriodForm): PeriodQuery | undefined {
  const days = read({ from: readDate(values.from, 'С даты'), to: readDate(values.to, 'По дату') });
  return days && { date_from: days.from ?? undefined, date_to: days.to ?? undefined };
}
