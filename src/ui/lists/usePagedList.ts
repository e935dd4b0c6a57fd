import { useRef, useState } from 'react';
import { useLoad } from '@/core/screen/useLoad';

export interface Page {
  limit: number;
  offset: number;
}

type PagedOptions = NonNullable<Parameters<typeof useLoad>[3]> & {
  /** Rows of one page. */
  size?: number;
  /** No further page is offered once so many rows are read. */
  most?: number;
};

/** The pages that followed one reading of the first. */
interface Later<Item> {
  after?: object;
  pages: Item[][];
  state?: 'reading' | 'failed';
}

export type Paged<Item extends { id: string | number }> = ReturnType<typeof usePagedList<Item>>;

/**
 * `useLoad` for a list that comes in pages. One further page is read at a time, and only ever joins the first page
 * that it was asked for; a reload begins anew with the first.
 */
export function usePagedList<Item extends { id: string | number }>(
  of: readonly unknown[],
  read: (org: string, page: Page) => Promise<Item[]>,
  fallback: string,
  { size = 200, most = 1000, ...options }: PagedOptions = {},
) {
  const readFirst = async (org: string) => {
    // Goes with the rows, so that their next page is read under the same filters.
    const readFrom = (offset: number) => read(org, { limit: size, offset });
    return { rows: await readFrom(0), readFrom };
  };
  const { data: first, loading, refreshing, error, reload } = useLoad(of, readFirst, fallback, options);
  const [held, setHeld] = useState<Later<Item>>({ pages: [] });
  const asked = useRef<{ after: object; offset: number }>(undefined);

  const later: Later<Item> = held.after === first ? held : { pages: [] };
  const pages = first ? [first.rows, ...later.pages] : [];
  const received = pages.flat();
  const isFull = (pages.at(-1)?.length ?? 0) >= size;
  const hasMore = isFull && received.length < most;

  const loadMore = async () => {
    const offset = received.length;
    if (!first || !hasMore || refreshing) return;
    if (asked.current?.after === first && asked.current.offset >= offset) return;
    const mine = { after: first, offset };
    asked.current = mine;
    setHeld({ after: first, pages: later.pages, state: 'reading' });
    const page = await first.readFrom(offset).catch(() => undefined);
    if (asked.current !== mine) return;
    // A page that failed, or came empty, leaves the offset as it was.
    if (!page?.length) asked.current = undefined;
    setHeld({ after: first, pages: page ? [...later.pages, page] : later.pages, state: page ? undefined : 'failed' });
  };

  return {
    data: first && withoutRepeats(received),
    loading,
    refreshing,
    error,
    reload,
    hasMore,
    /** The server may have more, but `most` rows are read. */
    capped: isFull && !hasMore,
    loadMore,
    loadingMore: later.state === 'reading',
    moreFailed: later.state === 'failed' && !refreshing,
  };
}

/** A record made meanwhile pushes the last row of one page onto the next. */
function withoutRepeats<Item extends { id: string | number }>(rows: Item[]): Item[] {
  const seen = new Set<Item['id']>();
  return rows.filter(({ id }) => !seen.has(id) && seen.add(id));
}
