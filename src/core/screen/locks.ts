import { create } from 'zustand';
import { useSessionStore } from '@/core/session/sessionStore';

/** The `lock`s of the changes that run, whichever tab or screen began them. */
export const useLocks = create<Record<string, true>>(() => ({}));

useSessionStore.subscribe((session, before) => {
  if (session.userId !== before.userId) useLocks.setState({}, true);
});

/** Runs a change unless one with the same lock still runs. */
export async function underLock(lock: string, change: () => Promise<unknown>) {
  if (useLocks.getState()[lock]) return;
  useLocks.setState({ [lock]: true });
  await change().finally(() => useLocks.setState(({ [lock]: _, ...others }) => others, true));
}
