/*
 * Lists warehouses and objects on two tabs, and lets the user search, sort, edit, archive and open
 * warehouses. The warehouse list is loaded by the screen itself: the shelf decides what is
 * requested, then search and sort work on the rows already read. Archiving and the sheet both get
 * the list's `reload`, so that their changes can reach it. The sheet and the header button stand
 * outside the tabs and work from either.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { getWarehouses, type Warehouse } from '@/api/materials';
import { matchesQuery } from '@/core/search';
import { useLoad } from '@/core/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { FilterChips, SearchInput } from '@/ui/DataList';
import { LoadedList } from '@/ui/LoadedList';
import { PrimaryButton } from '@/ui/PrimaryButton';
import { sortByTitle, type TitleSort, TitleSortChips } from '@/ui/titleSort';
import { useOpenNewParam } from '@/ui/useOpenNewParam';
import { usePersistedState } from '@/ui/usePersistedState';
import { ObjectsTab } from './ObjectsTab';
import { useArchiveWarehouse } from './useArchiveWarehouse';
import { WarehouseRow } from './WarehouseRow';
import { WarehouseSheet } from './WarehouseSheet';

const TABS = [
  { value: 'warehouses', label: 'Склады' },
  { value: 'objects', label: 'Объекты' },
] as const;

const SHELVES = [
  { value: 'active', label: 'Активные' },
  { value: 'archive', label: 'Архив' },
] as const;

/**
 * Derives the union of values from an option list, so `TABS` gives 'warehouses' | 'objects'. It
 * needs the `as const` on the lists: without it the values widen to `string` and a mistyped tab
 * would compile.
 */
type Choice<Options extends readonly { value: string }[]> = Options[number]['value'];

export function PlacesScreen() {
  const [tab, setTab] = useState<Choice<typeof TABS>>('warehouses');
  const [shelf, setShelf] = useState<Choice<typeof SHELVES>>('active');
  const [search, setSearch] = useState('');
  const [sort, setSort] = usePersistedState<TitleSort>('crm_sort_places', 'title_asc');
  // Holds three states in one: undefined keeps the sheet closed, 'new' opens it without a
  // warehouse, and a warehouse opens it for editing.
  const [edited, setEdited] = useState<Warehouse | 'new'>();
  // Also counts as a filter for the list below, so an empty archive isn't treated as having no
  // warehouses at all.
  const archived = shelf === 'archive';
  const warehouses = useLoad([archived], (org) => getWarehouses(org, archived), 'Не удалось загрузить данные');
  const archive = useArchiveWarehouse(warehouses.reload);
  useOpenNewParam('place', () => setEdited('new'));

  // Rows not read yet count as an empty list. Changing the search sends no request, since it
  // narrows what the current shelf returned.
  const shown = (warehouses.data ?? []).filter(({ title, address, responsible_user_name, comment }) =>
    matchesQuery([title, address, responsible_user_name, comment], search),
  );

  // The loader belongs to the screen and stays mounted while the objects tab is open, so coming
  // back wouldn't read the warehouses again by itself. The reload is not awaited: the tab switches
  // at once.
  const chooseTab = (next: typeof tab) => {
    setTab(next);
    if (next === 'warehouses') void warehouses.reload();
  };

  return (
    <PageShell maxWidth={1100} headerRight={<PrimaryButton title="Завести склад" onPress={() => setEdited('new')} />}>
      <FilterChips options={TABS} value={tab} onChange={chooseTab} />
      {tab === 'objects' ? (
        <ObjectsTab />
      ) : (
        <>
          <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск: название, адрес…" />
          <TitleSortChips value={sort} onChange={setSort} />
          <FilterChips options={SHELVES} value={shelf} onChange={setShelf} />
          <LoadedList
            load={warehouses}
            data={sortByTitle(shown, ({ title }) => title, sort)}
            keyExtractor={({ id }) => id}
            renderItem={(warehouse) => (
              <WarehouseRow
                warehouse={warehouse}
                busy={archive.busy !== undefined}
                onEdit={() => setEdited(warehouse)}
                onArchive={() => archive.toggle(warehouse)}
                onOpen={() => router.push({ pathname: '/places/warehouse/[id]', params: { id: warehouse.id } })}
              />
            )}
            hasFilter={Boolean(search.trim()) || archived}
            emptyText="Складов пока нет"
            emptyHint="Заведите склад кнопкой сверху"
          />
        </>
      )}
      {edited && (
        <WarehouseSheet
          warehouse={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
          onSaved={warehouses.reload}
        />
      )}
    </PageShell>
  );
}
