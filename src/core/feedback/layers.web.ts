import { useEffect, useState } from 'react';
import { closeLayersByBack } from './browserBack';

closeLayersByBack();

export const layerName = (label: string) => ({ 'aria-label': label });

// A layer stands outside its screen here, and stays in sight when that is covered.
export const useIsLayerSeen = () => true;

// Until its animation ends, react-native-web leaves Escape and the typing to the layer below.
export const layerAnimation = () => 'none';

/** Where the focus goes once the layer that took the place of a closed one closes as well. */
let owed: Element | null = null;

export function useFocusBack() {
  const [before] = useState(() => document.activeElement);
  useEffect(
    () => () => {
      // react-native-web moves the focus as the layer goes, so this comes after it.
      setTimeout(() => {
        const top = [...document.querySelectorAll('[role=dialog]')].at(-1) ?? document;
        const back = [before, owed].find((element) => top.contains(element));
        owed = back ? null : before;
        if (back instanceof HTMLElement) back.focus();
      });
    },
    [before],
  );
}
