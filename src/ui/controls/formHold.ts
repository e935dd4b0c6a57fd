import { createContext, use, useLayoutEffect } from 'react';

/** Counts what a form's main button waits for: told 1 when such a thing begins and -1 when it ends. */
export const FormHold = createContext<((step: number) => void) | undefined>(undefined);

/** The form around can't be sent while this is true: it would go without what is being read or uploaded for it. */
export function useFormHold(isRunning: boolean) {
  const count = use(FormHold);
  useLayoutEffect(() => {
    if (!isRunning || !count) return;
    count(1);
    return () => count(-1);
  }, [isRunning, count]);
}
