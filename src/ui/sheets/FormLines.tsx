import { memo, type PropsWithChildren, type ReactNode, use, useEffect, useRef, useState } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { useTheme } from '@/core/theme/theme';
import { KeptChoices } from '@/ui/fields/keptChoices';
import { lineWindow } from './lineWindow';
import { SheetScroll } from './sheetScroll';

/** Up to so many lines are all drawn. */
const SHORT = 12;
/** How far beyond the window lines are drawn, and in which steps they follow the scrolling. */
const AHEAD = 900;
const STEP = 200;
/** The height of a line until one is measured. */
const GUESS = 250;

type Key = string | number;

interface FormLinesProps<Line> {
  lines: readonly Line[];
  keyOf: (line: Line, index: number) => Key;
  /** While it reads nothing that a keystroke changes, the keystroke draws no line but its own. */
  draw: (line: Line, index: number) => ReactNode;
}

/**
 * The lines of a document in a sheet. Of a long one only those near the window exist, so what is typed into a line
 * belongs in the form's state.
 */
export function FormLines<Line>({ lines, keyOf, draw }: FormLinesProps<Line>) {
  const { gap } = useTheme().sizes;
  const window = useWindowDimensions();
  const scroll = use(SheetScroll);
  const frame = useRef<View>(null);
  const [passed, setPassed] = useState(0);
  const [heights, setHeights] = useState<Record<Key, number>>({});
  const [focused, setFocused] = useState<Key>();
  const [usual, setUsual] = useState(GUESS);
  // A kept choice is checked by its picker, which has to exist for that.
  const isKept = use(KeptChoices);
  const isLong = scroll !== undefined && !isKept && lines.length > SHORT;

  // The guess stands while lines above the window may rest on it: on a phone their change would shift what is in view.
  const least = Math.min(...Object.values(heights));
  if (passed <= AHEAD && Number.isFinite(least) && least !== usual) setUsual(least);

  useEffect(() => {
    if (!scroll) return;
    const follow = (offset: number) => {
      const content = scroll.content.current;
      if (content)
        frame.current?.measureLayout(content, (_, top) => setPassed(Math.round((offset - top) / STEP) * STEP));
    };
    scroll.listeners.add(follow);
    return () => void scroll.listeners.delete(follow);
  }, [scroll]);

  const measured = (key: Key, height: number) =>
    setHeights((before) => (height > 0 && before[key] !== height ? { ...before, [key]: height } : before));

  if (lines.length === 0) return null;
  const keys = lines.map(keyOf);
  const reach = isLong ? AHEAD : Number.POSITIVE_INFINITY;
  const stretches = lineWindow(
    keys.map((key) => heights[key] ?? usual),
    { from: passed - reach, to: passed + window.height + reach, focused: keys.indexOf(focused ?? Number.NaN), gap },
  );
  return (
    <View ref={frame} style={{ gap }}>
      {stretches.map(({ index, room }) => {
        const [line, key] = [lines[index], keys[index]];
        // Named after its first line: a browser would scroll along with a room that stays while its top moves.
        if (room !== undefined || line === undefined || key === undefined) {
          return <View key={`room ${key}`} style={{ height: room }} />;
        }
        return (
          <Row key={key} id={key} madeOf={[line, index, draw]} onHeight={measured} onFocus={setFocused}>
            {draw(line, index)}
          </Row>
        );
      })}
    </View>
  );
}

interface RowProps extends PropsWithChildren {
  id: Key;
  /** All that the children come from. The compiler keeps nothing that is made in a loop. */
  madeOf: unknown[];
  onHeight: (key: Key, height: number) => void;
  onFocus: (key: Key) => void;
}

const Row = memo(
  ({ id, onHeight, onFocus, children }: RowProps) => (
    <View onLayout={({ nativeEvent }) => onHeight(id, nativeEvent.layout.height)} onFocus={() => onFocus(id)}>
      {children}
    </View>
  ),
  (before, now) => before.madeOf.every((part, at) => part === now.madeOf[at]),
);
