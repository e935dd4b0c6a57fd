/*
 * Draws the main button of a sign-in form, with a spinner in place of the caption while work is
 * under way. It keeps no state: the owner starts the work in `onPress` and reports its progress
 * through `busy`.
 */
import { ActivityIndicator, Pressable, Text } from 'react-native';
import { createStyles } from '@/core/theme/theme';

interface SignInButtonProps {
  title: string;
  busy: boolean;
  /**
   * The returned promise is not awaited here, so pressing doesn't itself make the button busy; the
   * owner has to raise `busy`.
   */
  onPress: () => Promise<void>;
}

export function SignInButton({ title, busy, onPress }: SignInButtonProps) {
  const styles = useStyles();
  // `busy` also disables the press. The label is given separately because the spinner removes the
  // visible caption, and a screen reader still needs a name for the button.
  return (
    <Pressable
      role="button"
      accessibilityLabel={title}
      aria-busy={busy}
      disabled={busy}
      style={[styles.button, busy && styles.busy]}
      onPress={() => void onPress()}
    >
      {busy ? <ActivityIndicator color="#ffffff" /> : <Text style={styles.caption}>{title}</Text>}
    </Pressable>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  button: {
    minHeight: sizes.buttonMinHeight,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: sizes.radius,
    backgroundColor: colors.button,
  },
  busy: { opacity: 0.75 },
  caption: { fontSize: fonts.md, fontWeight: '600', color: colors.buttonText },
}));
