import { Pressable, type StyleProp, Text, type ViewStyle } from 'react-native';
import { tapsFreely } from '@/core/feedback/TapGuard';
import { useIsLocked } from '@/core/screen/locks';
import { useIsOutdated } from '@/core/screen/outdated';
import { createStyles } from '@/core/theme/theme';
import { useFormHold } from './formHold';

interface PrimaryButtonProps {
  title: string;
  onPress: () => unknown;
  /** "caution" is a secondary button with its caption in the danger colour. */
  variant?: 'primary' | 'secondary' | 'danger' | 'caution';
  /** Busy: shows `loadingText` and takes no presses. Among the fields of a `FormSheet`, the form waits for it. */
  loading?: boolean;
  loadingText?: string;
  disabled?: boolean;
  /** Changes nothing, so it works over outdated data too. */
  wayOut?: boolean;
  /** Every tap counts, however fast they follow: for a button that adds an empty line, or empties its field. */
  quick?: boolean;
  style?: StyleProp<ViewStyle>;
}

export function PrimaryButton(props: PrimaryButtonProps) {
  const { title, onPress, variant = 'primary', loading = false, loadingText = 'Секунду…', disabled = false } = props;
  const styles = useStyles();
  useFormHold(loading);
  const isLocked = useIsLocked() && !props.wayOut;
  const off = useIsOutdated(props.wayOut ? 'row' : 'steps') || isLocked || loading || disabled;
  return (
    <Pressable
      {...(props.quick && tapsFreely)}
      role="button"
      disabled={off}
      aria-busy={loading}
      onPress={() => void onPress()}
      style={[styles.button, styles[variant === 'caution' ? 'secondary' : variant], off && styles.off, props.style]}
    >
      <Text style={[styles.caption, variant === 'secondary' && styles.plain, variant === 'caution' && styles.caution]}>
        {loading ? loadingText : title}
      </Text>
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  button: {
    minHeight: sizes.buttonMinHeight,
    borderRadius: sizes.radius,
    paddingHorizontal: 20,
    alignItems: 'center',
    justifyContent: 'center',
  },
  primary: { backgroundColor: colors.button },
  danger: { backgroundColor: colors.danger },
  // On a dark sheet the button has the sheet's own colour.
  secondary: { borderWidth: 1, borderColor: colors.border, backgroundColor: colors.bgSecondary },
  off: { opacity: 0.6 },
  caption: { fontSize: fonts.md, fontWeight: '600', textAlign: 'center', color: '#ffffff' },
  plain: { color: colors.text },
  caution: { color: colors.danger },
}));
