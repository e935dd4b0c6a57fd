import { useEffect, useRef } from 'react';

/**
 * Gives every run of a long task, such as a recognition, a signal of its own. It ends when the view that started the
 * run goes, or when the next run starts: what the old one still brings is then nobody's.
 */
export function useRunSignal() {
  const run = useRef<AbortController>(undefined);
  useEffect(() => () => run.current?.abort(), []);
  return () => {
    run.current?.abort();
    run.current = new AbortController();
    return run.current.signal;
  };
}
