import { useEffect, useEffectEvent, useRef, useState } from 'react';

/**
 * An action that waits for a reading under way, or for another change of the same record, and then works with what that
 * has come to.
 */
export function useAfterReading<Given extends unknown[]>(isReading: boolean, act: (...given: Given) => unknown) {
  const wanted = useRef<Given>(undefined);
  const [waits, setWaits] = useState(false);
  const actNow = useEffectEvent(() => {
    const given = wanted.current;
    if (!given) return;
    wanted.current = undefined;
    setWaits(false);
    act(...given);
  });
  useEffect(() => {
    if (waits && !isReading) actNow();
  }, [waits, isReading]);
  // Whoever leaves the screen has pressed all the same.
  useEffect(() => () => actNow(), []);
  const run = (...given: Given) => {
    wanted.current = given;
    setWaits(true);
  };
  return { waits, run };
}
