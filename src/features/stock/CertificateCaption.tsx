/*
 * Shows the caption that the certificate rules give for a date, in the danger colour once the
 * state is 'expired'.
 */
import { Text } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { certificateCaption, certificateState } from '@/features/stock/rules/certificates';

/** How long a material's certificate holds; nothing without a date. */
export function CertificateCaption({ validUntil }: { validUntil?: string | null }) {
  const styles = useStyles();
  const caption = certificateCaption(validUntil);
  if (!caption) return null;
  // `expired` comes last in the array, so its colour wins over that of `text`; the size stays.
  return <Text style={[styles.text, certificateState(validUntil) === 'expired' && styles.expired]}>{caption}</Text>;
}

const useStyles = createStyles(({ colors, fonts }) => ({
  text: { fontSize: fonts.sm, color: colors.textSecondary },
  expired: { color: colors.danger },
}));
