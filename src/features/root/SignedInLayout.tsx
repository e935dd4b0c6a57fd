import { Stack } from 'expo-router';
import { useTheme } from '@/core/theme/theme';

/** Every screen of the signed-in group stands inside this stack, so a new one is closed to strangers by itself. */
export function SignedInLayout() {
  const { colors } = useTheme();
  return <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.bgPrimary } }} />;
}
