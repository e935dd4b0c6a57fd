import { useEffect, useEffectEvent, useState } from 'react';

/**
 * An action that waits for a reading under way, or for another change of the same record, and then works with what that
 * has come to.
 */
export function useAfterReading<Given extends unknown[]>(isReading: boolean, act: (...given: Given) => unknown) {
  const [wanted, setWanted] = useState<Given>();
  const actNow = useEffectEvent((given: Given) => void act(...given));
  useEffect(() => {
    if (!wanted || isReading) return;
    setWanted(undefined);
    actNow(wanted);
  }, [wanted, isReading]);
  return { waits: wanted !== undefined, run: (...given: Given) => (isReading ? setWanted(given) : act(...given)) };
}
