import { useFocusEffect } from 'expo-router';
import { useCallback, useRef } from 'react';

/** Reads a list again when the user comes back to it from another screen. */
export function useReloadOnReturn(reload: () => Promise<void>) {
  const wasLeft = useRef(false);
  useFocusEffect(
    // The router takes a new function for a new focus, so it must stay the same.
    useCallback(() => {
      if (wasLeft.current) void reload();
      return () => {
        wasLeft.current = true;
      };
    }, [reload]),
  );
}
