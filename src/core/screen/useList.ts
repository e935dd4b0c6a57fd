import { withWaiting } from '@/core/queue/waitingRecords';
import { type ReadList, useLastList } from '@/core/server/lastLists';
import { useLoad } from './useLoad';

/**
 * `useLoad` for what a sheet chooses from. Until its own read succeeds, as on a site without a network, it offers the
 * list as a screen has last read it. `read` must be the `remembered` endpoint itself for that, not a wrapper.
 */
export function useList<Row>(of: readonly unknown[], read: ReadList<Row>, fail: string) {
  const own = useLoad(of, read, fail);
  const last = useLastList(read);
  if (own.data || !last) return own;
  // It counts as being read anew: a choice that it lacks may be newer than it is.
  return {
    ...own,
    data: withWaiting(last),
    loading: false,
    refreshing: true,
    searching: own.loading,
    error: undefined,
  };
}

/** Reads `remembered` lists with the screen, for its sheets. One that fails here is the sheet's to read and to tell. */
export function useSheetLists(...lists: ReadList<unknown>[]) {
  useLoad([], (org) => Promise.all(lists.map((read) => read(org))), '');
}
