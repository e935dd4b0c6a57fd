import { createContext, use, useEffect, useEffectEvent } from 'react';

/** Whether the choices of the form around were made at an earlier opening, rather than stored in a record. */
export const KeptChoices = createContext(false);

/** Takes back a kept choice that its list no longer offers: its field shows nothing, so nothing may be sent. */
export function useDropsKeptChoice(isGone: boolean, drop: () => void) {
  const isDue = use(KeptChoices) && isGone;
  const dropNow = useEffectEvent(drop);
  useEffect(() => {
    if (isDue) dropNow();
  }, [isDue]);
}
