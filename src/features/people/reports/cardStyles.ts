import { createStyles } from '@/core/theme/theme';

/** The plain cards of a report and of the worker's page. */
export const useCardStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  stack: { gap: sizes.gap },
  card: { ...frames.card, gap: 6, padding: sizes.gap },
  filled: { borderColor: colors.primary },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  apart: { flexWrap: 'wrap', justifyContent: 'space-between' },
  grow: { flex: 1, gap: 2 },
  heading: { fontSize: fonts.lg, fontWeight: '700', color: colors.text },
  title: { fontSize: fonts.md, fontWeight: '600', color: colors.text },
  text: { fontSize: fonts.md, color: colors.text },
  line: { fontSize: fonts.sm, color: colors.textSecondary },
  done: { color: colors.income },
}));
