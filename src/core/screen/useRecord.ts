import { idOf } from '@/core/queue/writeSubjects';
import { gotNoReply } from '@/core/server/transport';
import { type Loaded, useLoad } from './useLoad';

/** What the server won't give is judged as it is held; without a reply nothing is known. */
function asHeld(failure: unknown) {
  if (gotNoReply(failure)) throw failure;
  return null;
}

/**
 * The stored record that a form changes. It is there at once as the screen holds it, and is read once more as the form
 * opens: what nobody touched in a `useForm` over its `data` then follows, and a `FormSheet` that gets it as `load` sends
 * nothing before, and reads it again for each save. When it can't be read, the form works with what is held.
 * `read` uses the record's own address, or finds it in the shortest list that has it.
 */
export function useRecord<T extends object>(
  /** None for a new one. */
  held: T | undefined,
  read: (held: T, org: string) => Promise<T | null | undefined>,
): Loaded<T> & {
  /** As it was read since the form opened. Only by this may a form refuse something. */
  fresh?: T;
  /** For a save: reads what others have changed since. None for a new record. */
  renew?: () => Promise<void>;
} {
  const load = useLoad([idOf(held)], async (org) => (held && (await read(held, org).catch(asHeld))) ?? null, '', {
    enabled: held !== undefined,
    fixedError: true,
  });
  // A row of a list may tell more than the record's own address.
  const over = (newest?: T | null) => (held && newest ? { ...held, ...newest } : held);
  const data = over(load.data);
  const isReading = load.loading || load.refreshing;
  const reread = async () => {
    const newest = await load.reread();
    // Of a record that is gone the server says so itself, when the step comes.
    return newest === null ? data : newest && over(newest);
  };
  const fresh = load.data ? data : undefined;
  const renew = held && load.reload;
  return { ...load, data, fresh, renew, loading: false, refreshing: isReading, reread };
}
