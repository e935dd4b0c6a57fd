import { useEffect, useEffectEvent, useRef, useState } from 'react';

/** How long a save waits to learn what others have changed. On a bad line it then goes on with what is held. */
const PATIENCE_MS = 4000;

/**
 * An action that waits for a reading under way, or for another change of the same record, and then works with what that
 * has come to. One that saves a stored record gets the way to `renew` it: each press reads it once more, so that the save
 * undoes nobody's change.
 */
export function useAfterReading<Given extends unknown[]>(
  isReading: boolean,
  act: (...given: Given) => unknown,
  renew?: () => unknown,
) {
  const wanted = useRef<Given>(undefined);
  const [waits, setWaits] = useState(false);
  const renews = renew !== undefined;
  const actNow = useEffectEvent(() => {
    const given = wanted.current;
    if (!given) return;
    wanted.current = undefined;
    setWaits(false);
    act(...given);
  });
  useEffect(() => {
    if (!waits) return;
    if (!isReading) return actNow();
    if (!renews) return;
    const timer = setTimeout(() => actNow(), PATIENCE_MS);
    return () => clearTimeout(timer);
  }, [waits, isReading, renews]);
  // Whoever leaves the page has pressed all the same.
  useEffect(() => () => actNow(), []);
  const run = (...given: Given) => {
    if (!isReading) renew?.();
    if (!isReading && !renews) return act(...given);
    wanted.current = given;
    setWaits(true);
  };
  return { waits, run };
}
