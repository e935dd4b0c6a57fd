import { useEffect, useState } from 'react';

// Until its animation ends, react-native-web leaves Escape and the typing to the layer below.
export const layerAnimation = () => 'none';

export function useFocusBack() {
  const [before] = useState(() => document.activeElement);
  useEffect(
    () => () => {
      // react-native-web moves the focus as the layer goes, so this comes after it.
      setTimeout(() => {
        const top = [...document.querySelectorAll('[role=dialog]')].at(-1) ?? document;
        if (before instanceof HTMLElement && top.contains(before)) before.focus();
      });
    },
    [before],
  );
}
