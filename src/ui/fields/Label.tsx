/*
 * Draws the caption above a field, starred when the field is required.
 */
import { Text } from 'react-native';
import { createStyles } from '@/core/theme/theme';

export interface LabelProps {
  label?: string;
  /** Adds the star; nothing is checked. */
  required?: boolean;
}

export function Label({ label, required = false }: LabelProps) {
  const styles = useStyles();
  // An empty text counts as none, so its margin goes too.
  if (!label) return null;
  return <Text style={styles.label}>{required ? `${label} *` : label}</Text>;
}

const useStyles = createStyles(({ colors, fonts }) => ({
  label: { marginBottom: 6, fontSize: fonts.sm, fontWeight: '600', color: colors.text, opacity: 0.8 },
}));
