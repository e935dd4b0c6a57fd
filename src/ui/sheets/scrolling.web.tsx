import { flushSync } from 'react-dom';
import { ScrollView, type ScrollViewProps } from 'react-native';

/**
 * While a page scrolls, a browser puts off React's work behind its own, and a fling outruns the rows by whole screens.
 * So the rows are drawn within the scroll event itself.
 */
const Scroller = ({ onScroll, ...props }: ScrollViewProps) => (
  <ScrollView {...props} onScroll={(event) => flushSync(() => onScroll?.(event))} />
);

export const scrolling = { drawDistance: 2000, renderScrollComponent: Scroller };
