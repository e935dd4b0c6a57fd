import AsyncStorage from '@react-native-async-storage/async-storage';
import { useEffect, useRef, useState } from 'react';

/**
 * Screen state that the device keeps between starts, such as a list's sort order. It begins as `initial`, and the
 * stored value takes its place once it has been read; what the user chose meanwhile stays.
 */
export function usePersistedState<T>(key: string, initial: T) {
  const [value, setValue] = useState(initial);
  const awaited = useRef<string>(undefined);

  useEffect(() => {
    awaited.current = key;
    const restore = async () => {
      const text = await AsyncStorage.getItem(key);
      if (text && awaited.current === key) setValue(JSON.parse(text));
    };
    // A text that can't be read leaves the value as it is; the next choice overwrites it.
    void restore().catch(() => {});
    return () => {
      awaited.current = undefined;
    };
  }, [key]);

  const store = (next: T) => {
    awaited.current = undefined;
    setValue(next);
    void AsyncStorage.setItem(key, JSON.stringify(next)).catch(() => {});
  };
  return [value, store] as const;
}
