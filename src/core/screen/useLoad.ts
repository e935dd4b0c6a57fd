import { useEffect, useLayoutEffect, useState } from 'react';
import { detailFromError } from '@/core/server/errors';
import { useSessionStore } from '@/core/session/sessionStore';
import { holdsRecord } from './changedRecords';
import { useNeedsOrganization } from './organization';
import { useTellOutdated } from './outdated';
import { Reader, type Reading } from './reader';
import { useIsShown } from './shown';

export interface LoadOptions {
  /**
   * The id of the record that the screen is about, which also names the data. After a change of it all steps of the screen
   * wait until it has been read again.
   */
  about?: string;
  /**
   * What narrows the data, such as a search text. When it changes, the old rows stay until the new ones are there; when
   * those can't be read, the error takes their place.
   */
  filter?: readonly unknown[];
  /** The text in the search field, which narrows the data too: it is read with once it has rested for `pause` ms. */
  typed?: string;
  pause?: number;
  /**
   * What the screen applies itself too: the typed text, or `all`, which takes a `filter` of texts. Without a connection it
   * goes through the rows that were last read without that.
   */
  sifted?: 'typed' | 'all';
  /** When this changes the same data is read again, as by `reload`. */
  version?: string | number;
  /** While false nothing is read and nothing is `loading`; it is read each time this turns true. */
  enabled?: boolean;
  /** A failure shows the fallback, whatever the server said. */
  fixedError?: boolean;
  /** The user's own data, read without waiting for an organization: a newcomer may have none yet. */
  personal?: boolean;
}

const NO_IDS: readonly string[] = [];
const NO_FILTER: readonly unknown[] = [];

/** What a screen has of its data. */
export type Loaded<T> = Omit<ReturnType<typeof useLoad<T>>, 'set' | 'update'>;

/**
 * Reads what a screen shows.
 * - `of` names what the data belongs to: when it changes, the old data goes at once and the new is read.
 * - `read` gets the organization's id, and waits until there is one. A user who has none is told so.
 * - Only the newest read counts, and earlier data stays when a reload fails; without a connection, with no error.
 * - The held records take up the user's changes of them that wait offline.
 * - A read that got no reply is repeated when the network is back.
 * - A covered screen reads nothing: it is read once when it shows again, if that came due, a write went out meanwhile, or
 *   its last read had failed.
 * - It is read again after a write that failed or may have arrived, and after one whose own screen or tab the user
 *   has left.
 * - A held record takes up its saved state at once. What else a write changed is `outdated` from the start of the next
 *   read until one succeeds: the shared controls are off for it, and a failure is shown even without a connection.
 */
export function useLoad<T>(
  of: readonly unknown[],
  read: (org: string) => Promise<T>,
  fallback: string | ((failure: unknown) => string),
  options: LoadOptions = {},
) {
  const { about, enabled = true, fixedError = false, personal = false, version } = options;
  const { filter: narrowed = NO_FILTER, typed, pause = 400, sifted } = options;
  const organizationId = useSessionStore((session) => session.organizationId);
  const isShown = useIsShown();
  const org = personal ? '' : organizationId;
  const key = JSON.stringify([org ?? null, about, ...of]);
  const chosen = JSON.stringify(narrowed);
  const filter = JSON.stringify([narrowed, typed]);
  const wide = JSON.stringify([sifted === 'all' ? narrowed.map(() => '') : narrowed, typed && '']);
  const [drawn, draw] = useState<Reading<T>>({ of: key, isUnderWay: true });
  const [reader] = useState(() => new Reader<T>(draw));

  const errorText = (failure: unknown) => {
    const text = typeof fallback === 'function' ? fallback(failure) : fallback;
    return fixedError ? text : detailFromError(failure, text);
  };
  useLayoutEffect(() => reader.want({ key, filter, wide, org, read, errorText, enabled, isShown }));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key and the filter stand for all that is read
  useEffect(() => {
    void reader.reload();
    return reader.drop;
  }, [key, chosen, version, enabled, reader]);
  useEffect(() => {
    if (typed === undefined) return;
    const timer = setTimeout(reader.search, pause);
    return () => clearTimeout(timer);
  }, [typed, pause, reader]);
  useEffect(() => {
    // After the screen's own effects, which may ask for the same read on its return.
    if (isShown) void Promise.resolve().then(reader.reloadIfDue);
  }, [isShown, reader]);
  useEffect(() => reader.follow(), [reader]);

  const reading: Reading<T> = drawn.of === key ? drawn : { of: key, isUnderWay: true };
  const { asked, answered, failure } = reading;
  const isAnswer = answered === filter;
  const held = failure?.isOffline && (sifted || filter === wide) && reading.wide?.filter === wide && reading.wide;
  // Rows of another filter are no answer, with a connection or without.
  const data = isAnswer || !failure ? reading.data : held ? held.data : undefined;
  const hasData = data !== undefined;
  const isReading = enabled && (reading.isUnderWay || asked !== filter);

  const behind = (enabled && hasData && reading.behind) || [];
  const ids = behind.flatMap((write) => write.ids);
  const stops = about !== undefined && ids.includes(about) ? 'steps' : holdsRecord(data, ids) ? 'cards' : undefined;
  const isOutdated = behind.length > 0;
  const isExcused = failure?.isOffline && hasData && !isOutdated;
  const error = isReading || reading.isUnderWay || isExcused ? undefined : failure?.text;
  const { reload, reread, settle, renew } = reader;
  // A reading without a text for its failure is one that the screen does without.
  useNeedsOrganization(enabled && !personal && fallback !== '');
  useTellOutdated(isShown && isOutdated && fallback !== '', { stops, failed: error !== undefined, reload });

  return {
    data,
    /** Nothing to show yet. */
    loading: isReading && !hasData,
    /** Being read again under what is shown. */
    refreshing: isReading && hasData,
    /** The data answers another filter than is wanted now: that it lacks a record says nothing. */
    searching: isReading && hasData && !isAnswer,
    error,
    /** The ids of the records that the user has changed since they were read; see `useIsOutdated`. */
    outdated: isOutdated ? ids : NO_IDS,
    /** Reads again; never fails, since the failure is shown. */
    reload,
    /** The same for `asShown`: gives what was read, or is held where the server refuses. Fails when no answer came. */
    reread,
    /** For `useSave`: ends with the read under way, within a few seconds, and at once without a network. Never fails. */
    settle: (): Promise<unknown> => settle(),
    /** The same after one more read, which it gives if that came in time. */
    renew,
    /** Shows a newer state that the screen got by other means, such as the reply to a change. Ends a read under way. */
    set: (data: T) => reader.set(key, filter, data),
    /**
     * Changes the held data, as a live frame does. A read under way goes on and its reply gets the same change, so the
     * change must do no harm to data that has it already.
     */
    update: (change: (data: T) => T) => reader.update(key, change),
  };
}
