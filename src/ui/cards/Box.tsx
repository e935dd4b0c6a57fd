import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { createStyles } from '@/core/theme/theme';

interface BoxProps extends PropsWithChildren {
  /** It holds fields, which want more room between them than lines of text. */
  fields?: boolean;
  danger?: boolean;
}

/** A frame around what belongs together in a sheet: a line of a document, its totals, a warning. */
export function Box({ fields = false, danger = false, children }: BoxProps) {
  const styles = useStyles();
  return <View style={[styles.box, fields && styles.fields, danger && styles.danger]}>{children}</View>;
}

const useStyles = createStyles(({ colors, sizes }) => ({
  box: { gap: 4, padding: 12, borderWidth: 1, borderColor: colors.inputBorder, borderRadius: sizes.radius },
  fields: { gap: sizes.gap },
  danger: { borderColor: colors.danger },
}));
