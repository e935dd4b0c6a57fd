import type { Id } from '@/api/common/types';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow, type RecordRowProps } from '@/ui/lists/RecordRow';
import type { RowButton } from './rowButtons';

export interface RowView extends Omit<RecordRowProps, 'buttons'> {
  buttons: RowButton[];
}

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
      renderItem={(item) => {
        const { buttons, ...record } = row(item);
        return (
          <RecordRow
            {...record}
            buttons={buttons.map((button) => ({
              ...button,
              disabled: action.busy !== undefined,
              onPress: () => press(item.id, button),
            }))}
          />
        );
      }}
    />
  );
}
