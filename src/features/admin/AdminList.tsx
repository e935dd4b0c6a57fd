import type { Id } from '@/api/types';
import { useAction } from '@/core/useAction';
import type { Loaded } from '@/core/useLoad';
import { LoadedList } from '@/ui/LoadedList';
import { AdminRow, type RowView } from './AdminRow';
import type { RowButton } from './rowButtons';

interface AdminListProps<Item> {
  list: Loaded<Item[]>;
  /** Which of the records are shown; all unless given. */
  shows?: (item: Item) => boolean;
  row: (item: Item) => RowView;
  emptyText: string;
  hasFilter?: boolean;
  expandable?: boolean;
}

/** The list of every tab of the panel: records with their buttons. */
export function AdminList<Item extends { id: Id }>({ list, shows, row, ...view }: AdminListProps<Item>) {
  const action = useAction();
  const press = (id: Id, { change, onPress }: RowButton) =>
    change ? action.run({ key: id, then: list.reload, ...change }) : onPress?.();
  const records = list.data ?? [];
  return (
    <LoadedList
      {...view}
      load={list}
      data={shows ? records.filter(shows) : records}
      keyExtractor={({ id }) => id}
      renderItem={(item) => (
        <AdminRow {...row(item)} busy={action.busy !== undefined} onPress={(button) => press(item.id, button)} />
      )}
    />
  );
}
