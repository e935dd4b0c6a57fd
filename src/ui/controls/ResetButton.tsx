/*
 * Draws a text button in a compact or a large form. It doesn't know the filters: the caller clears
 * them in `onPress` and says through `disabled` when there is nothing to press for.
 */
import { Pressable, Text } from 'react-native';
import { createStyles } from '@/core/theme/theme';

interface ResetButtonProps {
  onPress: () => unknown;
  disabled: boolean;
  /** The form that stands beside a main button. */
  large?: boolean;
}

/** Takes all filters off at once. */
export function ResetButton({ onPress, disabled, large = false }: ResetButtonProps) {
  const styles = useStyles();
  return (
    <Pressable
      role="button"
      accessibilityLabel={large ? undefined : 'Сбросить фильтры'}
      disabled={disabled}
      style={[styles.button, large && styles.large, disabled && styles.off]}
      onPress={() => void onPress()}
    >
      <Text style={[styles.text, large && styles.largeText]}>Сбросить</Text>
    </Pressable>
  );
}

/**
 * The compact form sets its text against the right edge, and `large` centres it. `large` must
 * follow `button` in the style array to override its sizes and alignment.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  button: { minWidth: 88, minHeight: sizes.touchTarget, alignItems: 'flex-end', justifyContent: 'center' },
  large: { minWidth: 96, minHeight: sizes.buttonMinHeight, alignItems: 'center' },
  off: { opacity: 0.4 },
  text: { fontSize: fonts.sm, color: colors.textSecondary },
  largeText: { fontSize: fonts.md },
}));
