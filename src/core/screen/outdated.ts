import { createContext, useContext, useEffect, useId } from 'react';
import { create } from 'zustand';

/** A reading in sight that is older than the user's own change, while it is read again or after that failed. */
interface OutdatedReading {
  /** What the change makes unsafe: all steps where the screen is about the changed record, else those of cards. */
  stops?: 'steps' | 'cards';
  failed: boolean;
  reload: () => Promise<void>;
}

const useReadings = create<Record<string, OutdatedReading>>(() => ({}));

const forget = (id: string) => useReadings.setState(({ [id]: _, ...others }) => others, true);

/** For `useLoad`. */
export function useTellOutdated(isOutdated: boolean, { stops, failed, reload }: OutdatedReading) {
  const id = useId();
  useEffect(() => {
    if (!isOutdated) return;
    useReadings.setState({ [id]: { stops, failed, reload } });
    return () => forget(id);
  }, [id, isOutdated, stops, failed, reload]);
}

/** A list tells each row whether its record is older than the user's own change of it. */
export const OutdatedRow = createContext(false);

/** Whether a control here would act on a state that the user has changed since, and must be off. */
export function useIsOutdated(control: 'row' | 'steps' | 'cards' = 'steps') {
  const isStopped = useReadings(
    (all) => control !== 'row' && Object.values(all).some(({ stops }) => stops === 'steps' || stops === control),
  );
  return useContext(OutdatedRow) || isStopped;
}

export const useRereadFailed = () => useReadings((all) => Object.values(all).some(({ failed }) => failed));

export const rereadOutdated = () => Promise.all(Object.values(useReadings.getState()).map(({ reload }) => reload()));

type LateListener = (read: 'now' | 'onReturn') => void;

const lateListeners = new Set<LateListener>();

export function onLateChange(listener: LateListener) {
  lateListeners.add(listener);
  return () => {
    lateListeners.delete(listener);
  };
}

/**
 * A change has ended after the user left its screen or tab, whose own reload doesn't reach what is in sight now. Or it
 * leads on to another screen, and what that covers is read on the return.
 */
export const tellLateChange: LateListener = (read) => {
  for (const listener of [...lateListeners]) listener(read);
};
