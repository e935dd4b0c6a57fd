/*
 * Draws the warehouses as rows with buttons to edit, archive or open them. The loaded list is
 * sorted by title and then narrowed by the search text, both worked out again at each render.
 * Editing is handed to the parent through onEdit, archiving is sent from here and followed by a
 * reload of the list, and opening pushes the warehouse's own route.
 */
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { archiveWarehouse, type Warehouse } from '@/api/materials/materials';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { matchesQuery } from '@/core/text/search';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { sortByTitle, type TitleSort } from '@/ui/lists/titleSort';

interface WarehouseListProps {
  warehouses: Loaded<Warehouse[]>;
  /**
   * Only feeds hasFilter: rows are not narrowed by is_archived here, so `warehouses` decides which
   * ones show.
   */
  archived: boolean;
  query: string;
  sort: TitleSort;
  chips: ReactNode;
  onEdit: (warehouse: Warehouse) => void;
}

const open = (id: string) => router.push({ pathname: '/places/warehouse/[id]', params: { id } });

export function WarehouseList({ warehouses, archived, query, sort, chips, onEdit }: WarehouseListProps) {
  const action = useAction();
  // Without data yet the list is an empty array, so the sort and the filter below need no check.
  const sorted = sortByTitle(warehouses.data ?? [], ({ title }) => title, sort);

  const toggleArchive = ({ id, is_archived }: Warehouse) =>
    action.run({
      record: id,
      // The flag goes out inverted: an archived warehouse sends false and comes back.
      send: (org) => archiveWarehouse(org, id, !is_archived),
      done: is_archived ? 'Склад возвращён из архива' : 'Склад в архиве',
      fail: 'Не удалось изменить',
      then: warehouses.reload,
    });

  // A transit warehouse gets false in place of the last button, so it can be edited and archived
  // but not opened from its row.
  const row = (warehouse: Warehouse) => {
    const { id, title, address, responsible_user_name, comment, is_archived, is_transit } = warehouse;
    return (
      <RecordRow
        title={title}
        texts={[address, responsible_user_name && `Ответственный: ${responsible_user_name}`, comment]}
        buttons={[
          { icon: 'pencil-outline', label: 'Изменить', onPress: () => onEdit(warehouse) },
          {
            icon: is_archived ? 'archive-arrow-up-outline' : 'archive-arrow-down-outline',
            label: is_archived ? 'Вернуть из архива' : 'В архив',
            onPress: () => toggleArchive(warehouse),
          },
          !is_transit && {
            icon: 'chevron-right',
            label: `Открыть карточку склада ${title}`,
            wayOut: true,
            onPress: () => open(id),
          },
        ]}
      />
    );
  };

  return (
    <LoadedList
      load={warehouses}
      data={sorted.filter(({ title, address, responsible_user_name, comment }) =>
        matchesQuery([title, address, responsible_user_name, comment], query),
      )}
      keyExtractor={({ id }) => id}
      renderItem={row}
      chips={chips}
      hasFilter={Boolean(query.trim()) || archived}
      emptyText="Складов пока нет"
      emptyHint="Заведите склад кнопкой сверху"
    />
  );
}
