/*
 * Draws a failure text with a button that runs `onRetry`. `RetryLine` also reports through
 * `useShowsFailure` whether it has a text, while `RetryRow` only draws.
 */
import { Pressable, Text, View } from 'react-native';
import { useShowsFailure } from '@/core/feedback/failuresInSight';
import { tapsOnce } from '@/core/feedback/TapGuard';
import { createStyles } from '@/core/theme/theme';

interface RetryLineProps {
  text?: string;
  onRetry: () => unknown;
  /** The side spacing of a screen. */
  padded?: boolean;
}

/** Says above what is shown that it couldn't be read anew; nothing without a text. */
export function RetryLine(props: RetryLineProps) {
  // Called before the check for a text, since a hook must run on every render; without a text it
  // reports false.
  useShowsFailure(Boolean(props.text));
  return props.text ? <RetryRow {...props} /> : null;
}

/**
 * `OutdatedLine` uses this directly, so its own line isn't reported as a failure. `padded` is on
 * unless turned off, as in a sheet.
 */
export function RetryRow({ text, onRetry, padded = true }: RetryLineProps) {
  const styles = useStyles();
  return (
    <View style={[styles.line, padded && styles.padded]} role="alert">
      <Text style={styles.text}>{text}</Text>
      <Pressable {...tapsOnce} role="button" style={styles.retry} onPress={() => void onRetry()}>
        <Text style={styles.retryText}>Повторить</Text>
      </Pressable>
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  padded: { paddingHorizontal: sizes.screenPadding },
  text: { flex: 1, fontSize: fonts.sm, color: colors.danger },
  retry: { minHeight: sizes.touchTarget, justifyContent: 'center', paddingHorizontal: 8 },
  retryText: { fontSize: fonts.sm, fontWeight: '600', color: colors.link },
}));
