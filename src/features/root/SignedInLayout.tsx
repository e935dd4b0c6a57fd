import { Stack, useIsFocused } from 'expo-router';
import { createContext, type PropsWithChildren, useContext, useState } from 'react';
import { RebuiltContext, ShownContext } from '@/core/screen/shown';
import { useTheme } from '@/core/theme/theme';
import { OrganizationGuard } from './OrganizationGuard';
import { ScreenGuard } from './ScreenGuard';

/** As deep as somebody goes from card to card and still expects to find each screen as it was left. */
const MOST_LIVING = 10;

/** The stack's newest entries, whose screens stay mounted: also a list under a card that led to the same list again. */
const LivingContext = createContext<readonly string[]>([]);

/** Every screen of the signed-in group stands inside this stack, so a new one is closed to strangers by itself. */
export function SignedInLayout() {
  const { colors } = useTheme();
  return (
    <Stack
      screenOptions={{ headerShown: false, contentStyle: { backgroundColor: colors.bgPrimary } }}
      layout={({ state, children }) => (
        <LivingContext value={state.routes.slice(-MOST_LIVING).map(({ key }) => key)}>{children}</LivingContext>
      )}
      screenLayout={({ route, children }) => <StackPlace entry={route.key}>{children}</StackPlace>}
    />
  );
}

/**
 * Lets a screen go once it lies too deep, and builds it anew if the user comes back that far. Its empty place stays: the
 * router keeps a browser's history by the stack's length, and "back" would skip a step without it.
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
        <ScreenGuard>
          <OrganizationGuard>{children}</OrganizationGuard>
        </ScreenGuard>
      </RebuiltContext>
    </ShownContext>
  );
}
