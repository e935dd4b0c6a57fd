import { useState } from 'react';
import { wouldChange } from './trial';
import { useAfterReading } from './useAfterReading';

/**
 * The save of a form over a `useLoad`. It waits for `renew` where the form changes what was read, so that it undoes nobody's
 * change, else for `settle`, and then sends what the form has come to. An error in the form is told at once.
 */
export function useSave(newest: (() => Promise<unknown>) | undefined, save: () => unknown) {
  const [isReading, setReading] = useState(false);
  const { waits, run } = useAfterReading(isReading, save);
  const press = () => {
    if (!newest) return save();
    if (!wouldChange(save)) return;
    setReading(true);
    run();
    void newest().then(() => setReading(false));
  };
  return { waits, run: press };
}
