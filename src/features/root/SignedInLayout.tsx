import { Stack, useIsFocused } from 'expo-router';
import { createContext, type PropsWithChildren, useContext, useState } from 'react';
import { RebuiltContext, ShownContext } from '@/core/screen/shown';
import { useTheme } from '@/core/theme/theme';
import { livingScreens } from './livingScreens';
import { ScreenGuard } from './ScreenGuard';

const LivingContext = createContext<readonly string[]>([]);

/** Every screen of the signed-in group stands inside this stack, so a new one is closed to strangers by itself. */
export function SignedInLayout() {
  const { colors } = useTheme();
  return (
    <Stack
      screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.bgPrimary } }}
      layout={({ state, children }) => <LivingContext value={livingScreens(state.routes)}>{children}</LivingContext>}
      screenLayout={({ route, children }) => <StackPlace entry={route.key}>{children}</StackPlace>}
    />
  );
}

/**
 * Lets a screen go once a newer copy stands above it, and builds it anew if the user comes back that far. Its empty
 * place stays: the router keeps a browser's history by the stack's length, and "back" would skip a step without it.
 */
function StackPlace({ entry, children }: PropsWithChildren<{ entry: string }>) {
  const isShown = useIsFocused();
  const isLiving = useContext(LivingContext).includes(entry);
  const [life, setLife] = useState<'first' | 'gone' | 'rebuilt'>('first');
  if (life !== 'gone' && !isLiving && !isShown) setLife('gone');
  if (life === 'gone' && isShown) setLife('rebuilt');
  if (life === 'gone') return null;
  return (
    <ShownContext value={isShown}>
      <RebuiltContext value={life === 'rebuilt'}>
        <ScreenGuard>{children}</ScreenGuard>
      </RebuiltContext>
    </ShownContext>
  );
}
