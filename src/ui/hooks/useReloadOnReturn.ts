import { useEffect, useEffectEvent, useRef } from 'react';
import { useIsShown } from '@/core/screen/shown';

/** Reads a list again when the user comes back to it from another screen. */
export function useReloadOnReturn(reload: () => unknown) {
  const isShown = useIsShown();
  const wasShown = useRef(isShown);
  const onReturn = useEffectEvent(reload);
  useEffect(() => {
    if (isShown && !wasShown.current) onReturn();
    wasShown.current = isShown;
  }, [isShown]);
}
