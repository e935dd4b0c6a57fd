/*
 * Draws a few labelled figures and a note in a bordered box, in one of two layouts. On a phone the
 * figures and the note run on in one wrapping row, with dots between the figures; otherwise each
 * figure is a block with its label above the value, and the note stands below them. The figures
 * are built once, before the layout is chosen, and the theme gives the colours.
 */
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useIsPhone } from '@/core/theme/layout';
import { createStyles, useTheme } from '@/core/theme/theme';

/** One figure, already in the form in which it is shown. */
export interface SummaryItem {
  /** Unique within the bar. */
  key: string;
  label: string;
  value: string;
  tone?: 'income' | 'expense' | 'warning' | 'primary';
  /** How many lines a value that is a text may take; one unless given. */
  lines?: number;
}

interface SummaryBarProps {
  items: readonly SummaryItem[];
  note?: string;
  /** It stands on a `CardPage`, as wide as the card below it. */
  overCard?: boolean;
  /**
   * Comes last in the style list, so it wins over the box and `overCard`.
   */
  style?: StyleProp<ViewStyle>;
}

/** The key figures above a list or a card. */
export function SummaryBar({ items, note, overCard, style }: SummaryBarProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const wide = !useIsPhone();
  // Stands after the hooks, since React needs the same hooks to run on each draw.
  if (items.length === 0 && !note) return null;
  // The tone `primary` takes the link colour; the other tones are theme colours of the same name.
  const tones = { ...colors, primary: colors.link };

  // The dot belongs to the figure after it, so three figures get two dots and a dot wraps along
  // with its figure. With `lines` above 1 the shrinking is turned round: the label keeps its width
  // and the value wraps.
  const figures = items.map(({ key, label, value, tone, lines = 1 }, index) => (
    <View key={key} style={wide ? styles.block : styles.pair}>
      {!wide && index > 0 && <Text style={styles.dot}>·</Text>}
      <Text style={[styles.label, lines > 1 && styles.whole]}>{label}</Text>
      <Text
        numberOfLines={lines}
        style={[
          styles.value,
          wide && styles.large,
          lines > 1 && styles.wrapping,
          { color: tone ? tones[tone] : colors.text },
        ]}
      >
        {value}
      </Text>
    </View>
  ));
  if (!wide) {
    return (
      <View style={[styles.box, styles.line, overCard && styles.overCard, style]}>
        {figures}
        {note ? (
          <Text numberOfLines={1} style={styles.shortNote}>
            {note}
          </Text>
        ) : null}
      </View>
    );
  }
  // Without figures their row is left out, or the panel's gap of 8 would still stand above the
  // note.
  return (
    <View style={[styles.box, styles.panel, overCard && styles.overCard, style]}>
      {items.length > 0 && <View style={styles.blocks}>{figures}</View>}
      {note ? <Text style={styles.label}>{note}</Text> : null}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes }) => ({
  box: {
    marginHorizontal: sizes.screenPadding,
    marginBottom: 8,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: colors.border,
    backgroundColor: colors.bgSecondary,
  },
  overCard: { width: '100%', maxWidth: sizes.sheetMaxWidth, alignSelf: 'center', marginHorizontal: 0, marginBottom: 0 },
  line: {
    minHeight: sizes.touchTarget,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    columnGap: 6,
    rowGap: 2,
    paddingVertical: 6,
    borderRadius: 10,
  },
  pair: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 6 },
  panel: { gap: 8, paddingVertical: 10, borderRadius: sizes.radius },
  blocks: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, rowGap: 8 },
  block: { minWidth: 110, maxWidth: '100%' },
  dot: { fontSize: 13, color: colors.border },
  // The figure stays whole; its name wraps.
  label: { flexShrink: 1, fontSize: 12, color: colors.textSecondary },
  value: { flexShrink: 0, maxWidth: '100%', fontSize: 13, fontWeight: '700' },
  whole: { flexShrink: 0 },
  wrapping: { flexShrink: 1 },
  large: { fontSize: 16 },
  shortNote: { flexShrink: 1, fontSize: 11, color: colors.textSecondary },
}));
