import { Text } from 'react-native';
import { createStyles } from '@/core/theme/theme';

/** The red line under a field; nothing without a text. */
export function FieldError({ text }: { text?: string }) {
  const styles = useStyles();
  if (!text) return null;
  return (
    <Text style={styles.error} role="alert">
      {text}
    </Text>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  error: { marginTop: 4, fontSize: fonts.sm, color: colors.danger },
}));
