/*
 * Turns loaded records into rows and wires their buttons to actions. The caller's row function
 * supplies both the look of a record and its buttons; a press either calls the button's own
 * handler or runs its change, with a reload of the list as the usual follow-up.
 */
import type { Id } from '@/api/common/types';
import { rowAsShown } from '@/core/screen/asShown';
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
  // Tells rowAsShown how a record looks to the user; the buttons are no part of that and are left
  // out.
  const seen = (item: Item) => ({ ...row(item), buttons: undefined });
  const press = (item: Item, { change, judges, onPress }: RowButton) => {
    if (!change) return onPress?.();
    const send: typeof change.send = (org) =>
      judges ? rowAsShown(org, { row: item, seen, list }, change.send) : change.send(org);
    // The order matters: a change may replace the record and the follow-up given before it, but
    // `send` comes last so that the change's own send can't bypass the wrapper above.
    return action.run({ record: item.id, then: list.reload, ...change, send });
  };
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
              onPress: () => press(item, button),
            }))}
          />
        );
      }}
    />
  );
}
