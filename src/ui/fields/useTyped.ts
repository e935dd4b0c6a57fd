import { useState } from 'react';

/**
 * What a field shows when that isn't the very value it hands up: a half-typed time, a date without its time.
 * It stays as typed until the caller changes the value, and is then read from the value again.
 */
export function useTyped<Shown>(value: string, read: (value: string) => Shown) {
  const [typed, setTyped] = useState<{ shown: Shown; handed: string }>();
  const [seen, setSeen] = useState(value);
  if (value !== seen) {
    setSeen(value);
    if (typed?.handed !== value) setTyped(undefined);
  }
  const show = (shown: Shown, handed: string) => setTyped({ shown, handed });
  return [typed ? typed.shown : read(value), show] as const;
}
