/*
 * Joins two `Loaded` values into one whose data is a pair, there only when both halves are. A flag
 * is set when either side sets it, and the error of `a` hides that of `b`.
 */
import type { Loaded } from './useLoad';

/** Two readings as one, for what can't be shown without either. */
export const bothLoaded = <A, B>(a: Loaded<A>, b: Loaded<B>): Loaded<[A, B]> => ({
  data: a.data === undefined || b.data === undefined ? undefined : [a.data, b.data],
  loading: a.loading || b.loading,
  refreshing: a.refreshing || b.refreshing,
  searching: a.searching || b.searching,
  error: a.error ?? b.error,
  outdated: [...a.outdated, ...b.outdated],
  reload: async () => {
    await Promise.all([a.reload(), b.reload()]);
  },
  // Both are read at once; when one gives undefined, so does the pair, though the other was read.
  reread: async () => {
    const [ofA, ofB] = await Promise.all([a.reread(), b.reread()]);
    return ofA === undefined || ofB === undefined ? undefined : [ofA, ofB];
  },
  settle: () => Promise.all([a.settle(), b.settle()]),
  renew: async () => {
    const [ofA, ofB] = await Promise.all([a.renew(), b.renew()]);
    return ofA === undefined || ofB === undefined ? undefined : [ofA, ofB];
  },
});
