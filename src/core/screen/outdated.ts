import { useContext, useEffect, useId } from 'react';
import { create } from 'zustand';
import { OwnRecord } from './locks';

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

/**
 * Whether a control here would act on a state that the user has changed since, and must be off. One that belongs to a
 * record among several is judged by that record alone.
 */
export function useIsOutdated(control: 'row' | 'steps' | 'cards' = 'steps') {
  const own = useContext(OwnRecord);
  const isStopped = useReadings(
    (all) => control !== 'row' && Object.values(all).some(({ stops }) => stops === 'steps' || stops === control),
  );
  return own ? Boolean(own.isOutdated) : isStopped;
}

/** Whether such a reading couldn't be repeated. A sheet has only to do with what stops its steps. */
export const useRereadFailed = (inSheet: boolean) =>
  useReadings((all) => Object.values(all).some(({ failed, stops }) => failed && (!inSheet || stops === 'steps')));

export const rereadOutdated = () => Promise.all(Object.values(useReadings.getState()).map(({ reload }) => reload()));

type LateListener = (read: 'now' | 'onReturn' | 'always') => void;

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

/** Reads again what is in sight, and the rest on its return: the user is about to look whether a change has arrived. */
export const lookAgain = () => tellLateChange('always');
