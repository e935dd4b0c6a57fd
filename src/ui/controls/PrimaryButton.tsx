import { Pressable, type StyleProp, Text, type ViewStyle } from 'react-native';
import { createStyles } from '@/core/theme/theme';

interface PrimaryButtonProps {
  title: string;
  onPress: () => unknown;
  /** "caution" is a secondary button with its caption in the danger colour. */
  variant?: 'primary' | 'secondary' | 'danger' | 'caution';
  /** Busy: shows `loadingText` and takes no presses. */
  loading?: boolean;
  loadingText?: string;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

export function PrimaryButton(props: PrimaryButtonProps) {
  const { title, onPress, variant = 'primary', loading = false, loadingText = 'Секунду…', disabled = false } = props;
  const styles = useStyles();
  const off = loading || disabled;
  return (
    <Pressable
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
