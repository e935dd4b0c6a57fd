/*
 * Sets up the app's root: the providers, the sign-in state and the stack of screens. The stored
 * sign-in is looked up once, and until it is decided a spinner stands in place of the stack. After
 * that the same flag picks the group of screens that may be opened, and drives the pushes, the
 * sending of queued work and the record of visited paths. Sign-in has three states, and undefined,
 * not decided yet, must not be treated as signed out.
 */
import { Stack, usePathname } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useRef } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { SafeAreaProvider, useSafeAreaInsets } from 'react-native-safe-area-context';
import { ConfirmProvider } from '@/core/feedback/confirm';
import { TapGuard } from '@/core/feedback/TapGuard';
import { ToastProvider } from '@/core/feedback/toasts';
import { useLostPhoto } from '@/core/files/useLostPhoto';
import { onDelivery } from '@/core/queue/offlineQueue';
import { useDeliveryToasts } from '@/core/queue/useDeliveryToasts';
import { useSending } from '@/core/queue/useSending';
import { recordPathname, resetProvenance } from '@/core/screen/history';
import { KeyboardProvider } from '@/core/screen/keyboard';
import { useAuthStore } from '@/core/session/auth';
import { loadSession } from '@/core/session/session';
import { useSessionStore } from '@/core/session/sessionStore';
import { createStyles, ThemeProvider, useTheme } from '@/core/theme/theme';
import { CallProvider } from '@/features/comms/calls/CallProvider';
import { HeldUpStep } from '@/features/shell/HeldUpStep';
import { setNotificationDisplay, useNotificationTaps, usePushes } from './notifications';
import { ScreenGuard } from './ScreenGuard';

/**
 * The pause between two requests for the session while the user's rights are still unknown.
 */
const SESSION_RETRY_MS = 10_000;

// Runs when the module loads, before anything is drawn, so the display rules are in place before
// the first notification the app handles.
setNotificationDisplay();

/**
 * The order of nesting matters: the stack reads the theme and the safe area, so it has to stand
 * inside both of their providers.
 */
export function RootLayout() {
  return (
    <SafeAreaProvider>
      <KeyboardProvider>
        <ThemeProvider>
          <TapGuard>
            <ToastProvider>
              <ConfirmProvider>
                <CallProvider>
                  <RootStack />
                </CallProvider>
              </ConfirmProvider>
            </ToastProvider>
          </TapGuard>
        </ThemeProvider>
      </KeyboardProvider>
    </SafeAreaProvider>
  );
}

function RootStack() {
  const { colors, mode } = useTheme();
  const styles = useStyles();
  const isAuthenticated = useAuthStore((auth) => auth.isAuthenticated);

  // The empty list of dependencies makes this run once, on mount; the answer comes back through
  // the store and redraws this component.
  useEffect(() => {
    void useAuthStore.getState().bootstrap();
  }, []);
  // Gets the flag with all its three states, since a plain false here takes the device off the
  // pushes.
  usePushes(isAuthenticated);
  // Here undecided does count as not signed in: nothing is sent or asked until the answer is a
  // clear yes.
  useSignedInSteps(isAuthenticated === true);
  useDeliveryToasts();

  // Must stay below the hooks, which have to run in the same order on each draw. Drawing the stack
  // this early would show the login screens to somebody who is signed in.
  if (isAuthenticated === undefined) {
    return (
      <View style={styles.starting}>
        <ActivityIndicator color={colors.link} accessibilityLabel="Загрузка" />
      </View>
    );
  }
  return (
    <>
      <StatusBar style={mode === 'dark' ? 'light' : 'dark'} />
      <Screens isAuthenticated={isAuthenticated} />
      {isAuthenticated && <HeldUpStep />}
    </>
  );
}

/**
 * Mounted once sign-in is decided, so the hooks in here start with a plain yes or no and with a
 * stack to navigate in.
 */
function Screens({ isAuthenticated }: { isAuthenticated: boolean }) {
  const { colors } = useTheme();
  // Turned sideways, a phone has its system bar or its camera at a side: every screen keeps clear of them.
  const { left, right } = useSafeAreaInsets();
  const contentStyle = { paddingLeft: left, paddingRight: right, backgroundColor: colors.bgPrimary };
  // In this order: the screen of a tap that started the app is the first one visited.
  useVisitedPaths(isAuthenticated);
  useNotificationTaps();
  useLostPhoto();
  return (
    <Stack
      screenOptions={{ headerShown: false, contentStyle }}
      screenLayout={({ children }) => <ScreenGuard>{children}</ScreenGuard>}
    >
      <Stack.Protected guard={isAuthenticated}>
        <Stack.Screen name="(app)" />
      </Stack.Protected>
      <Stack.Protected guard={!isAuthenticated}>
        <Stack.Screen name="(entry)/login" />
        <Stack.Screen name="(entry)/register" />
        <Stack.Screen name="(entry)/recovery" />
        <Stack.Screen name="(entry)/recover-username" />
        <Stack.Screen name="(entry)/oauth-callback" />
      </Stack.Protected>
    </Stack>
  );
}

/**
 * Keeps the history of paths to one sign-in, so that "back" can't lead into what was visited
 * before it.
 */
function useVisitedPaths(isAuthenticated: boolean) {
  const pathname = usePathname();
  // Starts as undefined, which equals neither answer, so the first run resets the history as well.
  const last = useRef<boolean>(undefined);
  useEffect(() => {
    // The reset has to come before the recording, or it would wipe the path just written. When a
    // user signs in, the old record goes and the current path becomes the first; a later change of
    // path alone skips the reset.
    if (isAuthenticated !== last.current) resetProvenance();
    last.current = isAuthenticated;
    if (isAuthenticated) recordPathname(pathname);
  }, [isAuthenticated, pathname]);
}

/**
 * Sends what waits as soon as it is known whose it is, and keeps asking who signed in, and with which rights, until the
 * server has said so.
 */
function useSignedInSteps(signedIn: boolean) {
  // Queued work belongs to a user, so being signed in is not enough: sending waits for the id too.
  const isKnown = useSessionStore((session) => session.userId !== undefined);
  const hasRights = useSessionStore((session) => session.hasRights);
  useSending(signedIn && isKnown);
  useEffect(() => {
    if (!signedIn) return;
    // A change of the profile may be among those that went out.
    if (hasRights) return onDelivery(() => void loadSession());
    // The first request goes out after ten seconds, not at once. When the rights arrive the effect
    // runs again, its cleanup stops the timer, and from then on the session is read after
    // deliveries instead.
    const retry = setInterval(() => void loadSession(), SESSION_RETRY_MS);
    return () => clearInterval(retry);
  }, [signedIn, hasRights]);
}

const useStyles = createStyles(({ colors }) => ({
  starting: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.bgPrimary },
}));
