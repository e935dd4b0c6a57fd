import { useEffect, useRef } from 'react';
import { useIsShown } from './shown';

/** Takes a step only while the user is still on this screen: a late reply must not lead them away from another. */
export function useWhileShown() {
  const isShown = useIsShown();
  const isHere = useRef(isShown);
  useEffect(() => {
    isHere.current = isShown;
    return () => {
      isHere.current = false;
    };
  }, [isShown]);
  return (step: () => unknown) => {
    if (isHere.current) step();
  };
}
