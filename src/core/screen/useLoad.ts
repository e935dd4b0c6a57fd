import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { onDelivery } from '@/core/queue/offlineQueue';
import { detailFromError } from '@/core/server/errors';
import { useSessionStore } from '@/core/session/sessionStore';

interface State<T> {
  of: string;
  reading: boolean;
  data?: T;
  error?: string;
}

/** What a screen has of its data. */
export type Loaded<T> = Omit<ReturnType<typeof useLoad<T>>, 'set'>;

/**
 * Reads what a screen shows.
 * - `of` names what the data belongs to: when it changes, the old data goes at once and the new is read.
 * - `read` gets the organization's id, and waits until there is one.
 * - Only the newest read counts, and earlier data stays when a reload fails.
 * - `personal` data belongs to the user: it is read without waiting, since a newcomer may have no organization yet.
 */
export function useLoad<T>(
  of: readonly unknown[],
  read: (org: string) => Promise<T>,
  fallback: string,
  { personal = false } = {},
) {
  const organizationId = useSessionStore((session) => session.organizationId);
  const org = personal ? '' : organizationId;
  const key = JSON.stringify([org ?? null, ...of]);
  const [state, setState] = useState<State<T>>({ of: key, reading: true });
  const current: State<T> = state.of === key ? state : { of: key, reading: true };

  // A reload may be asked for long after the drawing that gave it, so it looks up what is wanted by then.
  const wanted = useRef({ key, org, read, fallback });
  useLayoutEffect(() => {
    wanted.current = { key, org, read, fallback };
  });

  const newest = useRef(0);
  const [reload] = useState(() => async () => {
    const { key, org, read, fallback } = wanted.current;
    if (org === undefined) return;
    newest.current += 1;
    const mine = newest.current;
    const show = (change: Partial<State<T>>) => {
      if (mine !== newest.current) return;
      setState((before) => ({ ...(before.of === key ? before : { of: key }), reading: false, ...change }));
    };
    show({ reading: true, error: undefined });
    try {
      show({ data: await read(org), error: undefined });
    } catch (failure) {
      show({ error: detailFromError(failure, fallback) });
    }
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for all that is read
  useEffect(() => {
    void reload();
    return () => {
      newest.current += 1;
    };
  }, [key, reload]);

  // What was shown with a change still waiting is out of date once that has gone out.
  useEffect(() => onDelivery(() => void reload()), [reload]);

  /** Shows a newer state that the screen got by other means, such as the reply to a change. */
  const set = (data: T) => {
    if (wanted.current.key !== key) return;
    newest.current += 1;
    setState({ of: key, reading: false, data });
  };

  const hasData = current.data !== undefined;
  return {
    data: current.data,
    /** Nothing to show yet. */
    loading: current.reading && !hasData,
    /** Being read again under what is shown. */
    refreshing: current.reading && hasData,
    error: current.error,
    /** Reads again; never fails, since the failure is shown. */
    reload,
    set,
  };
}
