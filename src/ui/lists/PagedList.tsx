import { type ComponentProps, useEffect, useEffectEvent } from 'react';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { LoadedList } from './LoadedList';
import type { Paged } from './usePagedList';

interface PagedListProps<Item extends { id: string | number }>
  extends Omit<ComponentProps<typeof LoadedList<Item>>, 'load' | 'data' | 'keyExtractor' | 'onEndReached' | 'footer'> {
  load: Paged<Item>;
  /** The rows to show, where the device narrows or orders what is read. */
  data?: readonly Item[];
  /** Reads on by itself as the end comes near. */
  loadsAtEnd?: boolean;
}

/** The list over what `usePagedList` reads, with the button for the next page under its rows. */
export function PagedList<Item extends { id: string | number }>(props: PagedListProps<Item>) {
  const { load, data, loadsAtEnd, ...list } = props;
  const error = 'Не удалось загрузить следующую страницу';
  // A search on the device that finds nothing goes on through the pages that aren't read yet.
  const isPartial = data?.length === 0 && load.hasMore && !load.moreFailed;
  const readOn = useEffectEvent(load.loadMore);
  const mayReadOn = isPartial && !load.refreshing && !load.loadingMore;
  useEffect(() => {
    if (mayReadOn) void readOn();
  }, [mayReadOn]);
  const more = load.hasMore && (
    <PrimaryButton
      title="Показать ещё"
      variant="secondary"
      loading={load.loadingMore}
      loadingText="Загружаю…"
      disabled={load.refreshing}
      onPress={load.loadMore}
    />
  );
  return (
    <LoadedList
      {...list}
      load={load.moreFailed ? { ...load, data: undefined, error } : { ...load, searching: load.searching || isPartial }}
      data={data ?? load.data ?? []}
      keyExtractor={({ id }) => String(id)}
      onEndReached={loadsAtEnd ? load.loadMore : undefined}
      footer={more || null}
    />
  );
}
