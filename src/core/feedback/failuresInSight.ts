import { createContext, useContext, useLayoutEffect } from 'react';
import { create } from 'zustand';
import { useIsShown } from '@/core/screen/shown';

export const InSheet = createContext(false);

/** How many failed reads are told of, each with its retry, on the screen in sight and in its sheets. */
const useCounts = create(() => ({ screen: 0, sheet: 0 }));

/** For whatever shows a failed read. */
export function useShowsFailure(shows: boolean) {
  const isShown = useIsShown();
  const place = useContext(InSheet) ? 'sheet' : 'screen';
  useLayoutEffect(() => {
    if (!shows || !isShown) return;
    const count = (by: number) => useCounts.setState((counts) => ({ [place]: counts[place] + by }));
    count(1);
    return () => count(-1);
  }, [shows, isShown, place]);
}

export const useFailureInSight = (inSheet: boolean) =>
  useCounts(({ screen, sheet }) => (inSheet ? sheet : screen + sheet) > 0);
