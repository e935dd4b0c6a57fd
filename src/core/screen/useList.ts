import { withWaiting } from '@/core/queue/waitingRecords';
import { type ReadList, useLastList } from '@/core/server/lastLists';
import { type LoadOptions, useLoad } from './useLoad';

/**
 * What a sheet chooses from, where the screen shows the same list. Until the screen's `own` read succeeds, as on a site
 * without a network, it is the list as a screen has last read it. `read` must be the `remembered` endpoint itself for
 * that, not a wrapper.
 */
export function useChoices<Row>(own: ReturnType<typeof useLoad<Row[]>>, read: ReadList<Row>) {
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

/** `useLoad` and `useChoices` in one, for a list that is only chosen from. */
export const useList = <Row>(of: readonly unknown[], read: ReadList<Row>, fail: string, options?: LoadOptions) =>
  useChoices(useLoad(of, read, fail, options), read);

/** Reads `remembered` lists with the screen, for its sheets. One that fails here is the sheet's to read and to tell. */
export function useSheetLists(...lists: ReadList<unknown>[]) {
  useLoad([], (org) => Promise.all(lists.map((read) => read(org))), '');
}
