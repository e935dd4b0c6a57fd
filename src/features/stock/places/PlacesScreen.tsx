import { router } from 'expo-router';
import { useState } from 'react';
import { archiveWarehouse, getWarehouses, type Warehouse } from '@/api/materials/materials';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { matchesQuery } from '@/core/text/search';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { useOpenNewParam } from '@/ui/hooks/useOpenNewParam';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow, type RecordRowProps } from '@/ui/lists/RecordRow';
import { sortByTitle, type TitleSort, TitleSortChips } from '@/ui/lists/titleSort';
import { ObjectsTab } from './ObjectsTab';
import { WarehouseSheet } from './WarehouseSheet';

const TABS = [
  { value: 'warehouses', label: 'Склады' },
  { value: 'objects', label: 'Объекты' },
] as const;

const SHELVES = [
  { value: 'active', label: 'Активные' },
  { value: 'archive', label: 'Архив' },
] as const;

type Choice<Options extends readonly { value: string }[]> = Options[number]['value'];

export function PlacesScreen() {
  const [tab, setTab] = useState<Choice<typeof TABS>>('warehouses');
  const [shelf, setShelf] = useState<Choice<typeof SHELVES>>('active');
  const [search, setSearch] = useState('');
  const [sort, setSort] = usePersistedState<TitleSort>('crm_sort_places', 'title_asc');
  const [edited, setEdited] = useState<Warehouse | 'new'>();
  const archived = shelf === 'archive';
  const warehouses = useLoad([archived], (org) => getWarehouses(org, archived), 'Не удалось загрузить данные');
  const action = useAction();
  useOpenNewParam('place', () => setEdited('new'));

  const shown = (warehouses.data ?? []).filter(({ title, address, responsible_user_name, comment }) =>
    matchesQuery([title, address, responsible_user_name, comment], search),
  );

  const toggleArchive = ({ id, is_archived }: Warehouse) =>
    action.run({
      send: (org) => archiveWarehouse(org, id, !is_archived),
      done: is_archived ? 'Склад возвращён из архива' : 'Склад в архиве',
      fail: 'Не удалось изменить',
      then: warehouses.reload,
    });

  const rowOf = (warehouse: Warehouse): RecordRowProps => {
    const { id, title, address, responsible_user_name, comment, is_archived, is_transit } = warehouse;
    const open = () => router.push({ pathname: '/places/warehouse/[id]', params: { id } });
    const card = { icon: 'chevron-right', label: `Открыть карточку склада ${title}`, onPress: open } as const;
    return {
      title,
      texts: [address, responsible_user_name && `Ответственный: ${responsible_user_name}`, comment],
      buttons: [
        { icon: 'pencil-outline', label: 'Изменить', onPress: () => setEdited(warehouse) },
        {
          icon: is_archived ? 'archive-arrow-up-outline' : 'archive-arrow-down-outline',
          label: is_archived ? 'Вернуть из архива' : 'В архив',
          disabled: action.busy !== undefined,
          onPress: () => toggleArchive(warehouse),
        },
        ...(is_transit ? [] : [card]),
      ],
    };
  };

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
          <TitleSortChips value={sort} onChange={setSort} />
          <FilterChips options={SHELVES} value={shelf} onChange={setShelf} />
          <LoadedList
            load={warehouses}
            data={sortByTitle(shown, ({ title }) => title, sort)}
            keyExtractor={({ id }) => id}
            renderItem={(warehouse) => <RecordRow {...rowOf(warehouse)} />}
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
