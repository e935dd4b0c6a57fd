/*
 * Keeps the route's parameters in a small store, so that a screen which reads them is drawn again
 * when a test or `setParams` changes them. The other moves of `router` are only recorded: nothing
 * is opened or left.
 */
import { type PropsWithChildren, type ReactNode, useEffect } from 'react';
import { Text } from 'react-native';
import { create } from 'zustand';
import { useIsShown } from '@/core/screen/shown';
import { OutdatedLine } from '@/ui/controls/OutdatedLine';

// What stands in for expo-router and for the page's frame in the tests of a screen; `screen.tsx` puts it in place.

export type Params = Record<string, string>;

export const useTestRoute = create<{ params: Params; shown: boolean }>(() => ({ params: {}, shown: true }));

/**
 * `setParams` merges: `{ a: '1' }` with `{ b: '2' }` gives both, and `shown` stays as it was.
 */
export const router = {
  push: jest.fn(),
  replace: jest.fn(),
  back: jest.fn(),
  canGoBack: jest.fn(() => true),
  setParams: jest.fn((some: Params) => useTestRoute.setState(({ params }) => ({ params: { ...params, ...some } }))),
};

export const useLocalSearchParams = () => useTestRoute((route) => route.params);
export const usePathname = () => '/';
export const useIsFocused = useIsShown;

/**
 * The effect is run again whenever its identity changes, so callers have to memoise it, as with
 * the real hook.
 */
export function useFocusEffect(effect: () => undefined | (() => void)) {
  const isShown = useIsShown();
  useEffect(() => (isShown ? effect() : undefined), [isShown, effect]);
}

export function Redirect({ href }: { href: string }) {
  // `void` drops the result, since an effect may return only a clean-up function or nothing.
  useEffect(() => void router.replace(href), [href]);
  return null;
}

export function PageShell({
  title,
  headerRight,
  children,
}: PropsWithChildren<{ title?: string; headerRight?: ReactNode }>) {
  return (
    <>
      {title ? <Text role="heading">{title}</Text> : null}
      {headerRight}
      <OutdatedLine />
      {children}
    </>
  );
}
