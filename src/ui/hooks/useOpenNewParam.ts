import { useLocalSearchParams } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';

/** Opens the create form of a list screen that was opened with "?new=<kind>", once for as long as it is shown. */
export function useOpenNewParam(kind: string, open: () => void) {
  const { new: asked } = useLocalSearchParams();
  const opened = useRef<string>(undefined);
  const openForm = useEffectEvent(open);
  useEffect(() => {
    if (asked !== kind || opened.current === kind) return;
    opened.current = kind;
    openForm();
  }, [asked, kind]);
}
