import { useEffect, useRef } from 'react';
import type { RunSignal } from '@/api/recognition/recognition';
import { useIsShown } from '@/core/screen/shown';

/**
 * Gives every run of a long task, such as a recognition, a signal of its own. It ends when the view that started the
 * run goes, or when the next run starts: what the old one still brings is then nobody's. While the view is covered,
 * the run's polls rest.
 */
export function useRunSignal() {
  const run = useRef<AbortController>(undefined);
  const shown = useRef(Promise.resolve());
  const isShown = useIsShown();
  useEffect(() => () => run.current?.abort(), []);
  useEffect(() => {
    if (isShown) return;
    let wake = () => {};
    shown.current = new Promise((resolve) => {
      wake = resolve;
    });
    return wake;
  }, [isShown]);
  return (): RunSignal => {
    run.current?.abort();
    run.current = new AbortController();
    return Object.assign(run.current.signal, { whenShown: () => shown.current });
  };
}
