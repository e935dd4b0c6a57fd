/*
 * Lays out a list of figures as wrapping cards: a muted name, a bold amount formatted by `kopecks`
 * and, where the figure has one, a note. The caller decides what is marked or in danger; the
 * component only maps these flags to styles. Each label doubles as the React key, so two figures
 * with the same label in one list would clash.
 */
import { Text, View } from 'react-native';
import { kopecks } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import type { Figure } from './figures';

/** Amounts under their names, as cards that wrap. */
export function FigureCards({ figures, small = false }: { figures: Figure[]; small?: boolean }) {
  const styles = useStyles();
  return (
    <View style={styles.cards}>
      {figures.map(({ label, amount, note, marked, danger }) => (
        <View key={label} style={[styles.card, small && styles.small, marked && styles.marked, danger && styles.wrong]}>
          <TextLine text={label} kind="muted" />
          <Text style={[styles.amount, small && styles.smallAmount, danger && styles.danger]}>{kopecks(amount)}</Text>
          {note ? <Text style={styles.note}>{note}</Text> : null}
        </View>
      ))}
    </View>
  );
}

/**
 * Order in the card's style array matters, since later entries override earlier ones. A card that
 * is both marked and in danger keeps the 2-wide border of `marked` but takes its colour from
 * `wrong`.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  cards: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  card: {
    flexGrow: 1,
    flexBasis: 260,
    gap: 2,
    padding: sizes.gap,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: sizes.radius,
    backgroundColor: colors.card,
  },
  small: { flexBasis: 150, paddingVertical: 8 },
  marked: { borderWidth: 2, borderColor: colors.primary },
  wrong: { borderColor: colors.danger },
  amount: { fontSize: fonts.xl, fontWeight: '700', color: colors.text },
  smallAmount: { fontSize: fonts.md },
  danger: { color: colors.danger },
  note: { fontSize: fonts.xs, color: colors.textSecondary },
}));
