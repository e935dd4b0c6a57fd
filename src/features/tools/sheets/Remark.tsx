import { Text } from 'react-native';
import { createStyles } from '@/core/theme/theme';

/** A small grey line between the fields of a sheet. */
export function Remark({ text }: { text: string }) {
  return <Text style={useStyles().text}>{text}</Text>;
}

const useStyles = createStyles(({ colors, fonts }) => ({
  text: { fontSize: fonts.sm, color: colors.textSecondary },
}));
