import { createContext, useContext } from 'react';
import { create } from 'zustand';
import { useSessionStore } from '@/core/session/sessionStore';

/** What changes are at work on by now, whichever tab or screen began them. */
export const useLocks = create<Record<string, true>>(() => ({}));

useSessionStore.subscribe((session, before) => {
  if (session.userId !== before.userId) useLocks.setState({}, true);
});

export const isLocked = (lock: string) => lock in useLocks.getState();

/** Runs a change unless one of the same thing still runs. */
export async function underLock<T>(lock: string, change: () => Promise<T>) {
  if (isLocked(lock)) return;
  useLocks.setState({ [lock]: true });
  return change().finally(() => useLocks.setState(({ [lock]: _, ...others }) => others, true));
}

/** Tells controls which record they belong to, where a screen shows several: a list does so for each of its rows. */
export const OwnRecord = createContext<{ id: string; isOutdated?: boolean } | undefined>(undefined);

/** Whether a change of the controls' own record is on its way: its steps are off, while other records' go on. */
export function useIsLocked() {
  const own = useContext(OwnRecord);
  return useLocks((locks) => own !== undefined && own.id in locks);
}
