import { createStyles } from '@/core/theme/theme';

/** The texts and boxes of the sheets around a receipt document. */
export const useDocumentStyles = createStyles(({ colors, sizes, fonts }) => ({
  heading: { fontSize: fonts.md, fontWeight: '700', color: colors.text },
  text: { fontSize: fonts.md, color: colors.text },
  note: { fontSize: fonts.sm, color: colors.textSecondary },
  danger: { color: colors.danger },
  box: {
    gap: 4,
    padding: 12,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: sizes.radius,
    backgroundColor: colors.bgSecondary,
  },
  rows: { gap: 8 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  button: { flexGrow: 1, flexBasis: 150 },
  wholeRow: { flexBasis: '100%' },
}));
