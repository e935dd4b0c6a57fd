import { createStyles } from '@/core/theme/theme';

/** The look that all fields share. */
export const useFieldStyles = createStyles(({ colors, sizes, fonts }) => ({
  input: {
    minHeight: sizes.inputHeight,
    borderWidth: 1,
    borderRadius: 10,
    paddingHorizontal: 12,
    fontSize: fonts.lg,
    backgroundColor: colors.inputBg,
    borderColor: colors.inputBorder,
    color: colors.text,
  },
  wrong: { borderColor: colors.danger },
}));
