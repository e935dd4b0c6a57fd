import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, Pressable, ScrollView, Text, View } from 'react-native';
import { tapsFreely } from '@/core/feedback/TapGuard';
import { two } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { chosenState } from '@/ui/controls/chosenState';

const ROW = 44;
/** Rows seen above the chosen one, and as many below it. */
const BESIDE = 2;

interface DrumProps {
  label: string;
  values: readonly number[];
  value: number;
  onChange: (value: number) => void;
  /** With each new `start` the drum jumps to `startAt`. */
  start: object;
  startAt: number;
}

/** A column of numbers that is turned until the wanted one stands in the middle. */
export function Drum({ label, values, value, onChange, start, startAt }: DrumProps) {
  const styles = useStyles();
  const list = useRef<ScrollView>(null);
  const [isLaidOut, setLaidOut] = useState(false);
  /** While the list rolls to a tapped row: which, and how far it still is. */
  const roll = useRef<{ to: number; left: number }>(undefined);
  const pickedAt = useRef(0);

  const turnTo = (wanted: number, animated: boolean) =>
    list.current?.scrollTo({ y: Math.max(0, values.indexOf(wanted)) * ROW, animated });
  const jump = useEffectEvent(() => {
    roll.current = undefined;
    // A late report of a drum that still turned may have chosen another number by now.
    onChange(startAt);
    turnTo(startAt, false);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new start is a jump
  useEffect(() => {
    if (!isLaidOut) return;
    const timer = setTimeout(() => jump());
    return () => clearTimeout(timer);
  }, [isLaidOut, start]);

  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const place = nativeEvent.contentOffset.y / ROW;
    if (roll.current) {
      const left = Math.abs(place - roll.current.to);
      const passesBy = left >= 0.5 && left <= roll.current.left;
      roll.current = passesBy ? { ...roll.current, left } : undefined;
      if (passesBy) return;
    }
    const reached = values[Math.min(Math.max(Math.round(place), 0), values.length - 1)];
    if (reached !== undefined && reached !== value) onChange(reached);
  };
  const pick = (wanted: number) => {
    // A drum is turned tap by tap at one place, as fast as it rolls: until then no row stands still under the finger.
    if (Date.now() - pickedAt.current < 300) return;
    pickedAt.current = Date.now();
    roll.current = wanted === value ? undefined : { to: values.indexOf(wanted), left: values.length };
    onChange(wanted);
    turnTo(wanted, true);
  };

  return (
    <View style={styles.drum}>
      <Text style={styles.label}>{label}</Text>
      <View style={styles.window}>
        <ScrollView
          ref={list}
          // A browser stops at the start of each child; a phone at each multiple of a row.
          pagingEnabled
          snapToInterval={ROW}
          decelerationRate="fast"
          nestedScrollEnabled
          showsVerticalScrollIndicator={false}
          scrollEventThrottle={16}
          onScroll={follow}
          onTouchStart={() => {
            roll.current = undefined;
          }}
          onContentSizeChange={() => setLaidOut(true)}
          contentContainerStyle={styles.rows}
          // From the keyboard the drum is one stop, turned by the arrow keys.
          tabIndex={0}
          role="group"
          aria-label={label}
        >
          <View style={styles.row} />
          <View style={styles.row} />
          {values.map((number) => (
            <DrumRow key={number} label={label} value={number} isChosen={number === value} onPick={pick} />
          ))}
        </ScrollView>
        <View style={styles.band} />
      </View>
    </View>
  );
}

interface DrumRowProps {
  label: string;
  value: number;
  isChosen: boolean;
  onPick: (value: number) => void;
}

function DrumRow({ label, value, isChosen, onPick }: DrumRowProps) {
  const styles = useStyles();
  return (
    <Pressable
      role="button"
      accessibilityLabel={`${label} ${two(value)}`}
      {...chosenState(isChosen)}
      {...tapsFreely}
      tabIndex={-1}
      style={styles.row}
      onPress={() => onPick(value)}
    >
      <Text style={[styles.number, isChosen && styles.chosen]}>{two(value)}</Text>
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  drum: { flex: 1, maxWidth: 120 },
  label: { marginBottom: 4, fontSize: fonts.sm, fontWeight: '600', textAlign: 'center', color: colors.textSecondary },
  window: { height: (2 * BESIDE + 1) * ROW, overflow: 'hidden' },
  rows: { paddingBottom: BESIDE * ROW },
  row: { height: ROW, alignItems: 'center', justifyContent: 'center' },
  band: {
    position: 'absolute',
    top: BESIDE * ROW,
    left: 4,
    right: 4,
    height: ROW,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderRadius: 8,
    borderColor: colors.link,
    pointerEvents: 'none',
  },
  number: { fontSize: 18, color: colors.text, opacity: 0.55 },
  chosen: { fontSize: 22, fontWeight: '700', color: colors.link, opacity: 1 },
}));
