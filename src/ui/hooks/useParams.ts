import { useLocalSearchParams } from 'expo-router';
import { useContext, useEffect, useEffectEvent, useRef } from 'react';
import { RebuiltContext, useIsShown } from '@/core/screen/shown';

/** A parameter that stands twice in an address arrives as a list. */
export const firstParam = (value?: string | string[]) => (Array.isArray(value) ? value[0] : value);

/** A parameter of the screen's address, from its path or its query; undefined when it is missing or empty. */
export function useParam(name: string): string | undefined {
  return firstParam(useLocalSearchParams()[name]) || undefined;
}

/**
 * Acts when there is a value other than the one acted on last, as soon as the screen is shown and `ready`. Coming back
 * to the screen doesn't act again.
 */
export function useOncePerValue(value: string | undefined, act: (value: string) => unknown, ready = true) {
  const isShown = useIsShown();
  const isRebuilt = useContext(RebuiltContext);
  const last = useRef(isRebuilt ? value : undefined);
  const actOn = useEffectEvent(act);
  useEffect(() => {
    if (!value || !ready || !isShown || value === last.current) return;
    last.current = value;
    actOn(value);
  }, [value, ready, isShown]);
}

/** A query parameter that acts once per value, such as "?receipt=7" that opens a sheet. */
export function useParamOnce(name: string, act: (value: string) => unknown, ready = true) {
  useOncePerValue(useParam(name), act, ready);
}

/** Query parameters that act together, whenever one of them changes; `act` gets those that are there. */
export function useParamsOnce<Name extends string>(
  names: readonly Name[],
  act: (values: { [name in Name]?: string }) => unknown,
  ready = true,
) {
  const params = useLocalSearchParams();
  const present = names.map((name) => [name, firstParam(params[name])]).filter(([, value]) => value);
  useOncePerValue(present.length ? JSON.stringify(present) : undefined, () => act(Object.fromEntries(present)), ready);
}
