import { useRef, useState } from 'react';
import { useLoad } from '@/core/screen/useLoad';

interface Page {
  limit: number;
  offset: number;
}

type PagedOptions = NonNullable<Parameters<typeof useLoad>[3]> & {
  /** Rows of one page. */
  size?: number;
  /** No further page is offered once so many rows are read. */
  most?: number;
};

/** What became of the page that was asked for after one reading. */
interface Later {
  after: object;
  state: 'reading' | 'failed';
}

export type Paged<Item extends { id: string | number }> = ReturnType<typeof usePagedList<Item>>;

/**
 * `useLoad` for a list that comes in pages. One further page is read at a time, and only ever joins the first page
 * that it was asked for; a reload begins anew with the first, a return to the screen keeps them all.
 */
export function usePagedList<Item extends { id: string | number }>(
  of: readonly unknown[],
  read: (org: string, page: Page) => Promise<Item[]>,
  fallback: string,
  { size = 200, most = 1000, ...options }: PagedOptions = {},
) {
  const [later, setLater] = useState<Later>();
  const asked = useRef<{ after: object; offset: number }>(undefined);
  /** How many pages the next reading takes: as many as are held, unless the screen itself asks for it. */
  const held = useRef({ query: '', pages: 1 });
  const query = JSON.stringify([of, options.filter, options.typed, options.version]);

  const readPages = async (org: string) => {
    const wanted = held.current.query === query ? held.current.pages : 1;
    // Goes with the rows, so that their next page is read under the same filters.
    const readFrom = (offset: number) => read(org, { limit: size, offset });
    const pages = [await readFrom(0)];
    while (pages.length < wanted && isFull(pages, size)) pages.push(await readFrom(pages.flat().length));
    return { pages, readFrom };
  };
  const { data, loading, refreshing, searching, error, outdated, reload, reread, update } = useLoad(
    of,
    readPages,
    fallback,
    options,
  );

  const received = data?.pages.flat() ?? [];
  const mayHaveMore = isFull(data?.pages ?? [], size);
  const hasMore = mayHaveMore && received.length < most;
  const state = later && data && later.after === data.readFrom ? later.state : undefined;

  const loadMore = async () => {
    const offset = received.length;
    if (!data || !hasMore || refreshing) return;
    const after = data.readFrom;
    if (asked.current?.after === after && asked.current.offset >= offset) return;
    const mine = { after, offset };
    asked.current = mine;
    setLater({ after, state: 'reading' });
    const page = await after(offset).catch(() => undefined);
    if (asked.current !== mine) return;
    // A page that failed, or came empty, leaves the offset as it was.
    if (!page?.length) asked.current = undefined;
    setLater(page ? undefined : { after, state: 'failed' });
    if (!page) return;
    held.current = { query, pages: data.pages.length + 1 };
    update((now) => (now.readFrom === after ? { ...now, pages: [...now.pages, page] } : now));
  };

  return {
    data: data && withoutRepeats(received),
    loading,
    refreshing,
    searching,
    error,
    outdated,
    reload: () => {
      held.current = { query, pages: 1 };
      return reload();
    },
    reread: async () => {
      const newest = await reread();
      return newest && withoutRepeats(newest.pages.flat());
    },
    hasMore,
    /** The server may have more, but `most` rows are read. */
    capped: mayHaveMore && !hasMore,
    loadMore,
    loadingMore: state === 'reading',
    moreFailed: state === 'failed' && !refreshing,
  };
}

const isFull = (pages: unknown[][], size: number) => (pages.at(-1)?.length ?? 0) >= size;

/** A record made meanwhile pushes the last row of one page onto the next. */
function withoutRepeats<Item extends { id: string | number }>(rows: Item[]): Item[] {
  const seen = new Set<Item['id']>();
  return rows.filter(({ id }) => !seen.has(id) && seen.add(id));
}
