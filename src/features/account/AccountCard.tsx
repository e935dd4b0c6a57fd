/*
 * Draws the theme's card frame around its children, with a heading above them if a title is given.
 * Without a title, or with an empty one, no heading element is made, so no gap is left above the
 * children.
 */
import type { PropsWithChildren } from 'react';
import { Text, View } from 'react-native';
import { createStyles } from '@/core/theme/theme';

/** A titled block of the account screen. */
export function AccountCard({ title, children }: PropsWithChildren<{ title?: string }>) {
  const styles = useStyles();
  return (
    <View style={styles.card}>
      {title ? (
        <Text style={styles.title} role="heading">
          {title}
        </Text>
      ) : null}
      {children}
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  card: { ...frames.card, gap: sizes.gap, padding: 16 },
  title: { fontSize: fonts.lg, fontWeight: '700', color: colors.text },
}));
