import { addNetworkStateListener, getNetworkStateAsync } from 'expo-network';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { getPendingCount, onDelivery, onQueueChange } from '@/core/queue/offlineQueue';
import { withWaiting } from '@/core/queue/waitingRecords';
import { detailFromError } from '@/core/server/errors';
import { gotNoReply } from '@/core/server/transport';
import { onWrite } from '@/core/server/writes';
import { useSessionStore } from '@/core/session/sessionStore';
import { holdsRecord, idsLeftBehind, isAboutRecord, withWritten } from './changedRecords';
import { onLateChange, useTellOutdated } from './outdated';
import { useIsShown } from './shown';

export interface LoadOptions {
  /**
   * What narrows the data, such as a search text. When it changes, the old rows stay until the new ones are there; when
   * those can't be read, the error takes their place.
   */
  filter?: readonly unknown[];
  /** The screen applies the `filter` of texts itself too: without a connection, rows read with none of them stay. */
  sifted?: boolean;
  /** When this changes the same data is read again, as by `reload`. */
  version?: string | number;
  /** While false nothing is read and nothing is `loading`; it is read each time this turns true. */
  enabled?: boolean;
  /** A failure shows the fallback, whatever the server said. */
  fixedError?: boolean;
  /** The user's own data, read without waiting for an organization: a newcomer may have none yet. */
  personal?: boolean;
}

/** A write that the held data doesn't know of. */
interface Missed {
  ids: string[];
  /** A screen that doesn't ask for a read by then knows that its own write left this data as it was. */
  until?: number;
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
  /** A read has failed since the data was read. */
  hasFailed?: boolean;
  /** The writes that the last read was to catch up with, until one has. */
  behind?: Missed[];
}

const FOLLOWS_WITHIN_MS = 3000;
const NO_IDS: readonly string[] = [];

const toCatchUp = (missed: Missed[]) =>
  missed.filter(({ until }) => !until || until > Date.now()).map((write) => ({ ...write, until: undefined }));

const changeData = <T>(state: State<T>, change: (data: T) => T) =>
  state.data === undefined ? state : { ...state, data: change(state.data) };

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
 * - `of` names what the data belongs to: when it changes, the old data goes at once and the new is read. A bare id in
 *   it says that the screen is about that record; a list that is only narrowed to one gives its query instead.
 * - `read` gets the organization's id, and waits until there is one.
 * - Only the newest read counts, and earlier data stays when a reload fails; without a connection, with no error.
 * - The held records take up the user's changes of them that wait offline.
 * - A read that got no reply is repeated when the network is back.
 * - A covered screen reads nothing: it is read once when it shows again, if that came due or a write went out meanwhile.
 * - It is read again after a write that may have arrived, and after one whose own screen or tab the user has left.
 * - A held record takes up its saved state at once. What else a write changed is `outdated` from the start of the next
 *   read until one succeeds: the shared controls are off for it, and a failure is shown even without a connection.
 */
export function useLoad<T>(
  of: readonly unknown[],
  read: (org: string) => Promise<T>,
  fallback: string | ((failure: unknown) => string),
  options: LoadOptions = {},
) {
  const { enabled = true, fixedError = false, personal = false, version } = options;
  const organizationId = useSessionStore((session) => session.organizationId);
  const isShown = useIsShown();
  const org = personal ? '' : organizationId;
  const key = JSON.stringify([org ?? null, ...of]);
  const filter = JSON.stringify(options.filter ?? []);
  const [state, setState] = useState<State<T>>({ of: key, reading: true });

  const current: State<T> = state.of === key ? state : { of: key, reading: true };

  // A reload may be asked for long after the drawing that gave it, so it looks up what is wanted by then.
  const wanted = useRef({ key, filter, org, read, fallback, fixedError, enabled, isShown, data: current.data });
  useLayoutEffect(() => {
    wanted.current = { key, filter, org, read, fallback, fixedError, enabled, isShown, data: current.data };
  });

  const newest = useRef(0);
  const isDue = useRef(false);
  const isGone = useRef(false);
  useLayoutEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);
  const awaitsNetwork = useRef(false);
  const missed = useRef<Missed[]>([]);
  /** Whether a write has ended since the newest read began. */
  const isOvertaken = useRef(false);
  /** The updates made since the read under way began: its reply may be older than they are. */
  const updates = useRef<((data: T) => T)[]>(undefined);

  const [reload] = useState(() => async () => {
    const { key, filter, org, read, fallback, fixedError, enabled, isShown } = wanted.current;
    if (org === undefined || !enabled || isGone.current) return;
    missed.current = toCatchUp(missed.current);
    isDue.current = !isShown;
    if (!isShown) return;
    newest.current += 1;
    const mine = newest.current;
    const meanwhile: ((data: T) => T)[] = [];
    updates.current = meanwhile;
    awaitsNetwork.current = false;
    isOvertaken.current = false;
    const behind = missed.current;
    const show = (change: Partial<State<T>>) =>
      setState((before) => ({ ...(before.of === key ? before : { of: key }), reading: false, ...change }));

    show({ asked: filter, reading: true, error: undefined, behind });
    const outcome = await attempt(() => read(org));
    if (mine !== newest.current) return;
    updates.current = undefined;
    if ('data' in outcome) {
      missed.current = missed.current.slice(behind.length);
      const data = meanwhile.reduce((data, change) => change(data), outcome.data);
      show({ answered: filter, data, hasFailed: false, behind: undefined });
    } else {
      awaitsNetwork.current = gotNoReply(outcome.failure);
      const text = typeof fallback === 'function' ? fallback(outcome.failure) : fallback;
      const error = fixedError ? text : detailFromError(outcome.failure, text);
      show({ error, offline: outcome.offline, hasFailed: true });
    }
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key and the filter stand for all that is read
  useEffect(() => {
    void reload();
    return () => {
      newest.current += 1;
    };
  }, [key, filter, version, enabled, reload]);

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

  useEffect(
    () =>
      onQueueChange(() =>
        setState((before) => {
          const data = withWaiting(before.data);
          return data === before.data ? before : { ...before, data };
        }),
      ),
    [],
  );

  useEffect(() => {
    const stopWrites = onWrite((write) => {
      const { data, isShown, enabled } = wanted.current;
      const { isDoubtful } = write;
      const ids = idsLeftBehind(data, write);
      const until = isShown && enabled && !isDoubtful ? Date.now() + FOLLOWS_WITHIN_MS : undefined;
      if (ids) missed.current = [...missed.current, { ids, until }];
      isOvertaken.current = true;
      const takeUp = (held: T) => withWritten(held, write);
      updates.current?.push(takeUp);
      if (data !== undefined && takeUp(data) !== data) setState((before) => changeData(before, takeUp));
      if (isDoubtful || !isShown) void reload();
    });
    const stopLate = onLateChange((read) => {
      if (!isOvertaken.current) return;
      if (read === 'now') return void reload();
      missed.current = toCatchUp(missed.current);
      isDue.current = true;
    });
    return () => {
      stopWrites();
      stopLate();
    };
  }, [reload]);

  const set = (data: T) => {
    if (wanted.current.key !== key || wanted.current.filter !== filter) return;
    newest.current += 1;
    missed.current = [];
    setState({ of: key, asked: filter, answered: filter, reading: false, data });
  };

  const update = (change: (data: T) => T) => {
    if (wanted.current.key !== key) return;
    updates.current?.push(change);
    // The screen has put in what its last write came to.
    const last = missed.current.at(-1);
    if (last?.until) missed.current = missed.current.slice(0, -1);
    setState((before) => (before.of === key ? changeData(before, change) : before));
  };

  // Rows of another filter are no answer, with a connection or without.
  const holdsAll =
    options.sifted && current.offline && current.answered === JSON.stringify(options.filter?.map(() => ''));
  const data = current.hasFailed && current.answered !== filter && !holdsAll ? undefined : current.data;
  const hasData = data !== undefined;
  const reading = enabled && (current.reading || current.asked !== filter);

  const behind = (enabled && hasData && current.behind) || [];
  const ids = behind.flatMap((write) => write.ids);
  const stops = isAboutRecord(of, data, ids) ? 'steps' : holdsRecord(data, ids) ? 'cards' : undefined;
  const isOutdated = behind.length > 0;
  const isExcused = current.offline && hasData && !isOutdated;
  const error = reading || isExcused ? undefined : current.error;
  // A reading without a text for its failure is one that the screen does without.
  useTellOutdated(isShown && isOutdated && fallback !== '', { stops, failed: error !== undefined, reload });

  return {
    data,
    /** Nothing to show yet. */
    loading: reading && !hasData,
    /** Being read again under what is shown. */
    refreshing: reading && hasData,
    error,
    /** The ids of the records that the user has changed since they were read; see `useIsOutdated`. */
    outdated: isOutdated ? ids : NO_IDS,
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
