/*
 * Loads the finance summary on demand: a counter both enables the load and serves as its version,
 * so each `read` asks anew. The load's `reload` is also handed to `useReloadOnReturn`.
 */
import { useState } from 'react';
import { getFinanceSummary } from '@/api/money/finance';
import { useLoad } from '@/core/screen/useLoad';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';

export type SummaryOnDemand = ReturnType<typeof useFinanceSummary>;

/** The organization's money position. Nothing is read until somebody calls `read`. */
export function useFinanceSummary() {
  const [asked, setAsked] = useState(0);
  const { data, error, reload } = useLoad([], getFinanceSummary, 'Не удалось загрузить данные', {
    enabled: asked > 0,
    version: asked,
  });
  useReloadOnReturn(reload);
  return {
    data,
    error,
    // The updater form counts correctly even when called through an older `read`.
    read: () => setAsked((times) => times + 1),
  };
}
