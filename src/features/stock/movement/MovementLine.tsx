import { Text } from 'react-native';
import { unbroken } from '@/core/text/format';
import { createStyles } from '@/core/theme/theme';

interface MovementLineProps {
  text?: string | null | false;
  danger?: boolean;
  /** How many lines it may take; as many as it needs unless given. */
  lines?: number;
}

/** A small line of text in a movement's row; nothing without a text. */
export function MovementLine({ text, danger = false, lines }: MovementLineProps) {
  const styles = useStyles();
  if (!text) return null;
  return (
    <Text style={[styles.line, danger && styles.danger]} numberOfLines={lines}>
      {unbroken(text)}
    </Text>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  line: { flexShrink: 1, fontSize: fonts.sm, color: colors.textSecondary },
  danger: { color: colors.danger },
}));
