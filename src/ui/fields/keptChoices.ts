import { createContext, use, useEffect, useEffectEvent, useState } from 'react';

/** Whether the choices of the form around were made at an earlier opening, rather than stored in a record. */
export const KeptChoices = createContext(false);

/** Takes back a kept choice that its list no longer offers: its field shows nothing, so nothing may be sent. */
export function useDropsKeptChoice(value: string | null | undefined, isGone: boolean, drop: () => void) {
  // What is chosen since its field opened, by the user or by the form for them, wasn't kept.
  const [kept, setKept] = useState(value);
  if (kept && kept !== value) setKept(null);
  const isDue = use(KeptChoices) && isGone && kept === value;
  const dropNow = useEffectEvent(drop);
  useEffect(() => {
    if (isDue) dropNow();
  }, [isDue]);
}
