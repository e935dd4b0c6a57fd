import { withWaiting } from '@/core/queue/waitingRecords';
import { isFresh, type ReadList, useLastList } from '@/core/server/lastLists';
import { type Loaded, type LoadOptions, useLoad } from './useLoad';

/** What a picker offers. Only the hooks below make it, so that no screen forgets what was read before. */
export type Choices<Row> = Pick<Loaded<Row[]>, 'data' | 'error' | 'loading' | 'reload'> &
  Partial<Pick<Loaded<Row[]>, 'refreshing' | 'searching'>> & {
    /** Read by an earlier screen: a record that it lacks may exist. */
    isOld: boolean;
  };

/**
 * What a picker offers of a list that the screen reads by itself, as with a filter. Until that succeeds, as on a site
 * without a network, it is the whole list as a screen has last read it, by the first of `reads` that was answered.
 */
export function useChoices<Row>(shown: ReturnType<typeof useLoad<Row[]>>, ...reads: ReadList<Row>[]) {
  const last = useLastList(reads);
  if (shown.data || !last) return { ...shown, shown, isOld: false };
  return {
    ...shown,
    shown,
    isOld: true,
    data: withWaiting(last),
    loading: false,
    refreshing: true,
    searching: shown.loading,
    error: undefined,
  };
}

/** `useLoad` for a list that is chosen from. A tab that shows it takes its `shown`, which tells a failed reading. */
export const useList = <Row>(of: readonly unknown[], read: ReadList<Row>, fail: string, options?: LoadOptions) =>
  useChoices(useLoad(of, read, fail, options), read);

/**
 * Reads `remembered` lists with the screen, for its sheets, unless that was done minutes ago. One that fails here is the
 * sheet's to read and to tell.
 */
export function useSheetLists(...lists: ReadList<unknown>[]) {
  useLoad([], (org) => Promise.all(lists.filter((read) => !isFresh(read)).map((read) => read(org))), '');
}
