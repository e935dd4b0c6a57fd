/*
 * Draws what stands in place of content while a read is under way, has brought nothing or has
 * failed. The views keep no state of their own: the caller picks one and passes its text and
 * callbacks. Only the failure view reaches beyond its own drawing, since it also counts itself for
 * whoever asks whether a failure is in sight.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, Pressable, Text, View } from 'react-native';
import { createStyles, useTheme } from '@/core/theme/theme';
import { useShowsFailure } from './failuresInSight';
import { tapsOnce } from './TapGuard';

export function Loading({ label }: { label?: string }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.centred}>
      <ActivityIndicator color={colors.link} accessibilityLabel={label ?? 'Загрузка'} />
      {label ? <Text style={[styles.text, styles.below]}>{label}</Text> : null}
    </View>
  );
}

/** In place of a whole screen, whose frame isn't known until its record is read. */
export function LoadingScreen() {
  const styles = useStyles();
  return (
    <View style={styles.screen}>
      <Loading />
    </View>
  );
}

export function EmptyState({ text, hint, action }: { text: string; hint?: string; action?: ReactNode }) {
  const styles = useStyles();
  return (
    <View style={styles.centred}>
      <Text style={styles.text}>{text}</Text>
      {hint ? <Text style={styles.hint}>{hint}</Text> : null}
      {action ? <View style={styles.below}>{action}</View> : null}
    </View>
  );
}

export function ErrorState({ text, onRetry }: { text: string; onRetry?: () => unknown }) {
  // Counted only if there is a retry, and only while the screen is shown; the count goes down
  // again on unmount. A hook has to run on each render, so the condition is passed in as an
  // argument.
  useShowsFailure(onRetry !== undefined);
  const styles = useStyles();
  return (
    <View style={styles.centred}>
      <Text style={styles.error} role="alert">
        {text}
      </Text>
      {onRetry ? (
        <Pressable {...tapsOnce} style={styles.retry} role="button" onPress={() => void onRetry()}>
          <Text style={styles.retryText}>Повторить</Text>
        </Pressable>
      ) : null}
    </View>
  );
}

/**
 * Each bar is fainter than the one above: row 0 gets 7 / 10 = 0.7, row 3 gets 0.4, and from row 7
 * on the opacity stays at 0, though such bars still take up their height. The index will do as a
 * key, since the bars never change places.
 */
export function Skeleton({ rows = 4 }: { rows?: number }) {
  const styles = useStyles();
  return (
    <View style={styles.skeleton} accessibilityLabel="Загрузка" aria-busy>
      {Array.from({ length: rows }, (_, row) => row).map((row) => (
        <View key={row} style={[styles.bar, { opacity: Math.max(0, 7 - row) / 10 }]} />
      ))}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  screen: { flex: 1, justifyContent: 'center', backgroundColor: colors.bgPrimary },
  centred: { alignItems: 'center', margin: 32 },
  text: { fontSize: fonts.md, color: colors.textSecondary, textAlign: 'center' },
  hint: { marginTop: 6, fontSize: fonts.sm, color: colors.textSecondary, textAlign: 'center' },
  below: { marginTop: 12 },
  error: { fontSize: fonts.md, color: colors.danger, textAlign: 'center' },
  retry: {
    marginTop: 12,
    minHeight: sizes.touchTarget,
    paddingHorizontal: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: colors.button,
  },
  retryText: { color: '#ffffff', fontWeight: '600', fontSize: fonts.md },
  skeleton: { gap: 10, margin: 16 },
  bar: { height: 64, borderRadius: 12, backgroundColor: colors.bgSecondary },
}));
