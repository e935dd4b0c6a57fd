import { useWindowDimensions } from 'react-native';

/** From these window widths on, screens have room for a sidebar, and for the full menu beside the content. */
const MEDIUM = 768;
const WIDE = 1024;

export const useIsPhone = () => useWindowDimensions().width < MEDIUM;
export const useIsWide = () => useWindowDimensions().width >= WIDE;
