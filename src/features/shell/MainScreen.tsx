/*
 * Shows the signed-in user's name and a button that signs out, taking both the name and the action
 * from stores.
 */
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAuthStore } from '@/core/auth';
import { useSessionStore } from '@/core/sessionStore';
import { createStyles } from '@/core/theme';
import { PrimaryButton } from '@/ui/PrimaryButton';

export function MainScreen() {
  const styles = useStyles();
  // Added to the fixed 24, so with an inset of 47 the name starts 71 below the top edge. This
  // paddingTop overrides the general padding on that side alone.
  const { top } = useSafeAreaInsets();
  const name = useSessionStore((session) => session.fullName);
  const signOut = useAuthStore((auth) => auth.signOut);
  return (
    <View style={[styles.screen, { paddingTop: top + 24 }]}>
      <Text style={styles.name}>{name}</Text>
      <PrimaryButton title="Выйти" variant="secondary" onPress={signOut} />
    </View>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  screen: { flex: 1, padding: sizes.screenPadding, gap: sizes.gap, alignItems: 'flex-start' },
  name: { fontSize: fonts.xl, fontWeight: '700', color: colors.text },
}));
