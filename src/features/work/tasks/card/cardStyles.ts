import { createStyles } from '@/core/theme/theme';

/** What the blocks of a task's card have in common. */
export const useCardStyles = createStyles(({ colors, sizes, fonts }) => ({
  section: { gap: 8 },
  heading: { fontSize: fonts.lg, fontWeight: '700', color: colors.text },
  box: {
    paddingHorizontal: sizes.gap,
    borderWidth: 1,
    borderRadius: sizes.radius,
    borderColor: colors.border,
    backgroundColor: colors.card,
  },
  row: { minHeight: sizes.touchTarget, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, fontSize: fonts.md, color: colors.text },
  small: { fontSize: fonts.sm, color: colors.textSecondary },
  off: { opacity: 0.6 },
}));
