import { createStyles } from '@/core/theme/theme';

/** The small print of the expense sheet. */
export const useNoteStyles = createStyles(({ colors, fonts }) => ({
  hint: { fontSize: fonts.sm, color: colors.textSecondary },
  strong: { fontSize: fonts.sm, fontWeight: '600', color: colors.text },
  warning: { fontSize: fonts.sm, color: colors.warning },
  danger: { fontSize: fonts.sm, color: colors.danger },
}));
