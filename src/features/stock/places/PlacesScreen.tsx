/*
 * Shows the organization's places: a searchable, sortable list of warehouses, or the tab for
 * objects. This screen owns all the state, including the loaded warehouses and the one being
 * edited, and hands it down to the list and the sheet. Saving in the sheet reloads the list.
 */
import { useDeferredValue, useState } from 'react';
import { getWarehouses, type Warehouse } from '@/api/materials/materials';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { useOpenNewParam } from '@/ui/hooks/useOpenNewParam';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { type TitleSort, TitleSortChips } from '@/ui/lists/titleSort';
import { ObjectsTab } from './ObjectsTab';
import { WarehouseList } from './WarehouseList';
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
 * Derives the union of values from an option list, such as 'active' | 'archive'. It needs the "as
 * const" on the lists; without it the type would widen to string.
 */
type Choice<Options extends readonly { value: string }[]> = Options[number]['value'];

export function PlacesScreen() {
  const [tab, setTab] = useState<Choice<typeof TABS>>('warehouses');
  const [shelf, setShelf] = useState<Choice<typeof SHELVES>>('active');
  const [search, setSearch] = useState('');
  const [sort, setSort] = usePersistedState<TitleSort>('crm_sort_places', 'title_asc');
  // Undefined keeps the sheet closed, 'new' opens it empty, and a warehouse opens it for editing.
  const [edited, setEdited] = useState<Warehouse | 'new'>();
  const archived = shelf === 'archive';
  // The archive is a separate request, so changing the shelf loads again, while search and sort
  // work on what is loaded.
  const warehouses = useLoad([archived], (org) => getWarehouses(org, archived), 'Не удалось загрузить данные');
  // The list may lag behind the typing, which keeps the input responsive.
  const query = useDeferredValue(search);
  useOpenNewParam('place', () => setEdited('new'));

  const chips = (
    <>
      <TitleSortChips value={sort} onChange={setSort} padded={false} />
      <FilterChips options={SHELVES} value={shelf} onChange={setShelf} padded={false} />
    </>
  );
  const list = (
    <WarehouseList
      warehouses={warehouses}
      archived={archived}
      query={query}
      sort={sort}
      chips={chips}
      onEdit={setEdited}
    />
  );

  // The warehouses are loaded by the screen, which stays mounted, so coming back from the objects
  // would show old data without this reload. Here tab still holds the previous choice, so pressing
  // the current tab requests nothing.
  const chooseTab = (next: typeof tab) => {
    setTab(next);
    if (next !== tab && next === 'warehouses') void warehouses.reload();
  };

  return (
    <PageShell maxWidth={1100} headerRight={<PrimaryButton title="Завести склад" onPress={() => setEdited('new')} />}>
      <FilterChips options={TABS} value={tab} onChange={chooseTab} />
      {tab === 'objects' ? (
        <ObjectsTab />
      ) : (
        <>
          <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск: название, адрес…" />
          {list}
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
