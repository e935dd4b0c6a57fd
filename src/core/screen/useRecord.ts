import { idOf } from '@/core/queue/writeSubjects';
import { type Loaded, useLoad } from './useLoad';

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
): Omit<Loaded<T>, 'renew'> & {
  /** As it was read since the form opened. Only by this may a form refuse something. */
  fresh?: T;
} {
  const load = useLoad([idOf(held)], async (org) => (held && (await read(held, org))) ?? null, '', {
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
  return { ...load, data, fresh, loading: false, refreshing: isReading, reread, settle: load.renew };
}
