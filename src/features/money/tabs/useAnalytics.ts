/*
 * Holds the chosen dimension and loads its analytics on demand. A press changes `dimension` and
 * `presses`, which are the dependencies of the load; failures go to a toast and are not returned.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { getFinanceAnalytics } from '@/api/money/finance';
import { useToast } from '@/core/feedback/toasts';
import { useLoad } from '@/core/screen/useLoad';
import type { Dimension } from './analyticsRows';

export type Analytics = ReturnType<typeof useAnalytics>;

/** Built anew at each press on a dimension. The screen holds it, so that it outlives its tab. */
export function useAnalytics() {
  const toast = useToast();
  const [dimension, setDimension] = useState<Dimension>('object');
  // Counting presses lets a second press on the same dimension load again, and zero keeps the load
  // disabled until the first one.
  const [presses, setPresses] = useState(0);
  const { data, loading, error } = useLoad(
    [dimension, presses],
    (org) => getFinanceAnalytics(org, { dimension }),
    'Не удалось загрузить аналитику',
    { enabled: presses > 0 },
  );
  // An effect event sees the current `toast` without being a dependency, so the effect runs on a
  // change of `error` alone and does not repeat the message at other renders.
  const tell = useEffectEvent((text: string) => toast(text, 'error'));
  useEffect(() => {
    if (error) tell(error);
  }, [error]);

  const build = (next: Dimension) => {
    setDimension(next);
    setPresses(presses + 1);
  };
  return { dimension, data, loading, build };
}
