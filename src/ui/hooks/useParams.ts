import { useLocalSearchParams } from 'expo-router';
import { useContext, useEffect, useEffectEvent, useRef } from 'react';
import { untilOpening } from '@/core/screen/openings';
import { RebuiltContext, useIsShown } from '@/core/screen/shown';

/** A parameter that stands twice in an address arrives as a list. */
export const firstParam = (value?: string | string[]) => (Array.isArray(value) ? value[0] : value);

/** A parameter of the screen's address, from its path or its query; undefined when it is missing or empty. */
export function useParam(name: string): string | undefined {
  return firstParam(useLocalSearchParams()[name]) || undefined;
}

type IsWanted = () => boolean;

/**
 * Acts when there is a value other than the one acted on last, as soon as the screen is shown and `ready`. Coming back
 * to the screen doesn't act again. What is asked for lapses once the user has opened something else: a sheet, a tab or
 * another screen. An `act` that waits before it opens a sheet looks at `isWanted` first.
 */
export function useOncePerValue(
  value: string | undefined,
  act: (value: string, isWanted: IsWanted) => unknown,
  ready = true,
) {
  const isShown = useIsShown();
  const isRebuilt = useContext(RebuiltContext);
  const last = useRef(isRebuilt ? value : undefined);
  const asked = useRef<{ value: string; isWanted: IsWanted }>(undefined);
  const actOn = useEffectEvent(act);
  useEffect(() => {
    if (!isShown && asked.current) {
      last.current = asked.current.value;
      asked.current = undefined;
    }
    if (!value || !isShown || value === last.current) return;
    if (asked.current?.value !== value) {
      const isUndisturbed = untilOpening();
      const wish = { value, isWanted: () => asked.current === wish && isUndisturbed() };
      asked.current = wish;
    }
    if (!ready) return;
    last.current = value;
    const { isWanted } = asked.current;
    if (isWanted()) actOn(value, isWanted);
  }, [value, ready, isShown]);
}

/** A query parameter that acts once per value, such as "?receipt=7" that opens a sheet. */
export function useParamOnce(name: string, act: (value: string, isWanted: IsWanted) => unknown, ready = true) {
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
