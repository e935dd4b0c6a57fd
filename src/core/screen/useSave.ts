import { useState } from 'react';
import { wouldChange } from './trial';
import { useAfterReading } from './useAfterReading';

/**
 * The save of a form over a `useLoad`. It waits for `renew` where the form changes what was read, so that it undoes nobody's
 * change, else for `settle`, and then sends what the form has come to. An error in the form is told at once.
 */
export function useSave<Given extends unknown[]>(
  newest: (() => Promise<unknown>) | undefined,
  save: (...given: Given) => unknown,
) {
  const [isReading, setReading] = useState(false);
  const { waits, run } = useAfterReading(isReading, save);
  const press = (...given: Given) => {
    if (!newest) return save(...given);
    if (!wouldChange(() => save(...given))) return;
    setReading(true);
    run(...given);
    void newest().then(() => setReading(false));
  };
  return { waits, run: press };
}
