import { act, configure, render } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { ConfirmProvider } from '@/core/feedback/confirm';
import { ToastProvider } from '@/core/feedback/toasts';
import { ThemeProvider } from '@/core/theme/theme';
import { withEnds } from './withEnds';

// On a busy machine a screen may take seconds.
configure({ asyncUtilTimeout: 10_000 });

const metrics = { frame: { x: 0, y: 0, width: 390, height: 844 }, insets: { top: 0, right: 0, bottom: 0, left: 0 } };

/** Draws a view inside the providers that every screen has. */
export const draw = (view: ReactElement) =>
  render(view, {
    wrapper: ({ children }) => (
      <SafeAreaProvider initialMetrics={metrics}>
        <ThemeProvider>
          <ToastProvider>
            <ConfirmProvider>{children}</ConfirmProvider>
          </ToastProvider>
        </ThemeProvider>
      </SafeAreaProvider>
    ),
  });

/** Lets everything run that waits for a promise, not for a timer: the sandbox's replies too, unless held. */
export const settle = (start: () => unknown = () => {}) =>
  act(async () => {
    start();
    for (let turn = 0; turn < 20; turn += 1) await null;
  });

/** A promise with its ends in the test's hands. */
export function promised<T>() {
  const { promise, resolve, reject } = withEnds<T>();
  return {
    promise,
    resolve: (value: T) => settle(() => resolve(value)),
    reject: (reason: unknown) => settle(() => reject(reason)),
  };
}
