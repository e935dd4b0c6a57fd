import { addNetworkStateListener, getNetworkStateAsync } from 'expo-network';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { getPendingCount, onDelivery } from '@/core/queue/offlineQueue';
import { detailFromError } from '@/core/server/errors';
import { gotNoReply } from '@/core/server/transport';
import { useSessionStore } from '@/core/session/sessionStore';
import { useIsShown } from './shown';

export interface LoadOptions {
  /** What narrows the data, such as a search text. When it changes, the old rows stay until the new ones are there. */
  filter?: readonly unknown[];
  /** While false nothing is read and nothing is `loading`; it is read each time this turns true. */
  enabled?: boolean;
  /** A failure shows the fallback, whatever the server said. */
  fixedError?: boolean;
  /** The user's own data, read without waiting for an organization: a newcomer may have none yet. */
  personal?: boolean;
}

interface State<T> {
  of: string;
  /** The filter that was asked for last, and the one that the data was read with. */
  asked?: string;
  answered?: string;
  reading: boolean;
  data?: T;
  error?: string;
  /** The read failed while the offline banner says why. */
  offline?: boolean;
}

/** What a screen has of its data. */
export type Loaded<T> = Omit<ReturnType<typeof useLoad<T>>, 'set' | 'update'>;

/** A device may call itself connected while nothing gets through: changes that wait show it. */
const hasNoConnection = async () =>
  getPendingCount() > 0 || (await getNetworkStateAsync().catch(() => undefined))?.isConnected === false;

async function attempt<T>(read: () => Promise<T>): Promise<{ data: T } | { failure: unknown; offline: boolean }> {
  try {
    return { data: await read() };
  } catch (failure) {
    return { failure, offline: gotNoReply(failure) && (await hasNoConnection()) };
  }
}

/**
 * Reads what a screen shows.
 * - `of` names what the data belongs to: when it changes, the old data goes at once and the new is read.
 * - `read` gets the organization's id, and waits until there is one.
 * - Only the newest read counts, and earlier data stays when a reload fails; without a connection, with no error.
 * - A read that got no reply is repeated when the network is back.
 * - A covered screen reads nothing: what came due meanwhile is read once, when it shows again.
 */
export function useLoad<T>(
  of: readonly unknown[],
  read: (org: string) => Promise<T>,
  fallback: string | ((failure: unknown) => string),
  options: LoadOptions = {},
) {
  const { enabled = true, fixedError = false, personal = false } = options;
  const organizationId = useSessionStore((session) => session.organizationId);
  const isShown = useIsShown();
  const org = personal ? '' : organizationId;
  const key = JSON.stringify([org ?? null, ...of]);
  const filter = JSON.stringify(options.filter ?? []);
  const [state, setState] = useState<State<T>>({ of: key, reading: true });

  // A reload may be asked for long after the drawing that gave it, so it looks up what is wanted by then.
  const wanted = useRef({ key, filter, org, read, fallback, fixedError, enabled, isShown });
  useLayoutEffect(() => {
    wanted.current = { key, filter, org, read, fallback, fixedError, enabled, isShown };
  });

  const newest = useRef(0);
  const isDue = useRef(false);
  const awaitsNetwork = useRef(false);
  /** The updates made since the read under way began: its reply may be older than they are. */
  const updates = useRef<((data: T) => T)[]>(undefined);

  const [reload] = useState(() => async () => {
    const { key, filter, org, read, fallback, fixedError, enabled, isShown } = wanted.current;
    if (org === undefined || !enabled) return;
    isDue.current = !isShown;
    if (!isShown) return;
    newest.current += 1;
    const mine = newest.current;
    const meanwhile: ((data: T) => T)[] = [];
    updates.current = meanwhile;
    awaitsNetwork.current = false;
    const show = (change: Partial<State<T>>) =>
      setState((before) => ({ ...(before.of === key ? before : { of: key }), reading: false, ...change }));

    show({ asked: filter, reading: true, error: undefined });
    const outcome = await attempt(() => read(org));
    if (mine !== newest.current) return;
    updates.current = undefined;
    if ('data' in outcome) {
      show({ answered: filter, data: meanwhile.reduce((data, change) => change(data), outcome.data) });
    } else {
      awaitsNetwork.current = gotNoReply(outcome.failure);
      const text = typeof fallback === 'function' ? fallback(outcome.failure) : fallback;
      show({ error: fixedError ? text : detailFromError(outcome.failure, text), offline: outcome.offline });
    }
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key and the filter stand for all that is read
  useEffect(() => {
    void reload();
    return () => {
      newest.current += 1;
    };
  }, [key, filter, enabled, reload]);

  useEffect(() => {
    // After the screen's own effects, which may ask for the same read on its return.
    if (isShown) void Promise.resolve().then(() => (isDue.current ? reload() : undefined));
  }, [isShown, reload]);

  useEffect(() => {
    // What was shown with a change still waiting is out of date once that has gone out.
    const stopListening = onDelivery(() => void reload());
    const network = addNetworkStateListener(({ isConnected }) => {
      if (isConnected !== false && awaitsNetwork.current) void reload();
    });
    return () => {
      stopListening();
      network.remove();
    };
  }, [reload]);

  const set = (data: T) => {
    if (wanted.current.key !== key || wanted.current.filter !== filter) return;
    newest.current += 1;
    setState({ of: key, asked: filter, answered: filter, reading: false, data });
  };

  const update = (change: (data: T) => T) => {
    if (wanted.current.key !== key) return;
    updates.current?.push(change);
    setState((before) =>
      before.of === key && before.data !== undefined ? { ...before, data: change(before.data) } : before,
    );
  };

  const current: State<T> = state.of === key ? state : { of: key, reading: true };
  const hasData = current.data !== undefined;
  const reading = enabled && (current.reading || current.asked !== filter);
  // Rows of another filter are no answer, with a connection or without.
  const isExcused = current.offline && current.answered === filter;
  return {
    data: current.data,
    /** Nothing to show yet. */
    loading: reading && !hasData,
    /** Being read again under what is shown. */
    refreshing: reading && hasData,
    error: reading || isExcused ? undefined : current.error,
    /** Reads again; never fails, since the failure is shown. */
    reload,
    /** Shows a newer state that the screen got by other means, such as the reply to a change. Ends a read under way. */
    set,
    /**
     * Changes the held data, as a live frame does. A read under way goes on and its reply gets the same change, so the
     * change must do no harm to data that has it already.
     */
    update,
  };
}
