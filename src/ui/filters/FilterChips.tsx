import { useEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { tapsFreely } from '@/core/feedback/TapGuard';
import { noteOpening } from '@/core/screen/openings';
import { createStyles } from '@/core/theme/theme';
import { chosenState } from '@/ui/controls/chosenState';
import { type SelectOption, uniqueOptions } from '@/ui/fields/options';

interface FilterChipsProps<Value extends string> {
  options: readonly (SelectOption<Value> & { accessibilityLabel?: string })[];
  value: string;
  onChange: (value: Value) => void;
  /** One row that scrolls sideways in place of a wrapping one. */
  scrollable?: boolean;
  /** The spacing of a screen; without it the row fills its place in a form. */
  padded?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** How much of a scrolling row stays in sight before its chosen chip. */
const BEFORE_CHOSEN = 140;

export function FilterChips<Value extends string>(props: FilterChipsProps<Value>) {
  const { options, value, onChange, scrollable = false, padded = true, style } = props;
  const styles = useStyles();
  const scroller = useRef<ScrollView>(null);
  const [starts, setStarts] = useState<Record<string, number>>({});
  const start = starts[value];
  // A chip that was chosen by a link may stand beyond the edge.
  useEffect(() => {
    if (start !== undefined) scroller.current?.scrollTo({ x: Math.max(start - BEFORE_CHOSEN, 0) });
  }, [start]);
  const measure = (chip: string, x: number) => setStarts((before) => ({ ...before, [chip]: x }));

  const choose = (chosen: Value) => {
    // The chips may be a screen's tabs.
    noteOpening();
    onChange(chosen);
  };

  const chips = uniqueOptions(options).map((option) => {
    const isChosen = option.value === value;
    return (
      <Pressable
        key={option.value}
        role="button"
        accessibilityLabel={option.accessibilityLabel}
        {...chosenState(isChosen)}
        {...tapsFreely}
        style={[styles.chip, isChosen && styles.selected]}
        onPress={() => choose(option.value)}
        onLayout={scrollable ? ({ nativeEvent }) => measure(option.value, nativeEvent.layout.x) : undefined}
      >
        <Text style={[styles.text, isChosen && styles.selectedText]}>{option.label}</Text>
      </Pressable>
    );
  });
  if (!scrollable) return <View style={[styles.row, styles.wrapping, padded && styles.padded, style]}>{chips}</View>;
  return (
    <ScrollView
      ref={scroller}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.scroller}
      contentContainerStyle={[styles.row, padded && styles.padded, style]}
    >
      {chips}
    </ScrollView>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { flexDirection: 'row', gap: 8 },
  padded: { paddingHorizontal: 16, paddingBottom: 8 },
  wrapping: { flexWrap: 'wrap' },
  scroller: { flexGrow: 0, flexShrink: 0 },
  chip: {
    minHeight: sizes.touchTarget,
    maxWidth: '100%',
    justifyContent: 'center',
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 10,
    borderWidth: 1,
    // On a dark sheet the chip has the sheet's own colour.
    borderColor: colors.border,
    backgroundColor: colors.bgSecondary,
  },
  selected: { borderColor: colors.button, backgroundColor: colors.button },
  text: { fontSize: fonts.sm, fontWeight: '600', color: colors.text },
  selectedText: { color: colors.buttonText },
}));
