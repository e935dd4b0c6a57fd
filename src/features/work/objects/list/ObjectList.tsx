/*
 * Lists the objects as an indented tree with buttons to edit, see the crew, complete or resume,
 * and open the card. Held objects are built into a tree with the chosen sort, then filtered by
 * status and query, and each remaining row is drawn at its depth. The form and crew sheets belong
 * to the caller, which is told through onOpen what to show.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { OBJECT_TYPE_LABELS, updateWorkObject, type WorkObject } from '@/api/work/workObjects';
import { openAddress } from '@/core/screen/addresses';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { joinParts, labelOf } from '@/core/text/text';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import type { TitleSort } from '@/ui/lists/titleSort';
import { buildTree, filterTree, indentOf, type StatusFilter, type TreeRow } from './objectTree';

interface ObjectListProps {
  objects: Loaded<WorkObject[]>;
  status: StatusFilter;
  query: string;
  sort: TitleSort;
  chips: ReactNode;
  onOpen: (sheet: { kind: 'form' | 'crew'; object: WorkObject }) => void;
}

export function ObjectList({ objects, status, query, sort, chips, onOpen }: ObjectListProps) {
  const action = useAction();
  // Built from all the objects before any filter, so a row's depth is worked out from the full
  // set.
  const tree = buildTree(objects.data ?? [], sort);

  // Two-way only between COMPLETED and ACTIVE: an object in any other status is completed by the
  // button, and resuming it later gives ACTIVE, not the status it had before.
  const toggleCompleted = (object: WorkObject) => {
    // Taken once before the request, so the message fits the change that was asked for even after
    // the list is reloaded.
    const resumes = object.status === 'COMPLETED';
    return action.run({
      record: object.id,
      send: () => updateWorkObject(object.id, { status: resumes ? 'ACTIVE' : 'COMPLETED' }),
      done: resumes ? 'Объект возобновлён' : 'Объект завершён',
      fail: 'Не удалось изменить статус',
      then: objects.reload,
    });
  };

  // Nested rows are marked twice, by the margin and by the corner sign before the title. The crew
  // button's label uses the bare title, without that sign.
  const row = ({ object, depth }: TreeRow) => {
    const { id, title, type, address } = object;
    const isCompleted = object.status === 'COMPLETED';
    return (
      <View style={{ marginLeft: indentOf(depth) }}>
        <RecordRow
          title={depth > 0 ? `└ ${title}` : title}
          texts={[joinParts([labelOf(OBJECT_TYPE_LABELS, type), isCompleted && 'завершён', address])]}
          buttons={[
            { icon: 'pencil-outline', label: 'Изменить', onPress: () => onOpen({ kind: 'form', object }) },
            {
              icon: 'account-group-outline',
              label: `Бригада: ${title}`,
              onPress: () => onOpen({ kind: 'crew', object }),
            },
            {
              icon: isCompleted ? 'play-circle-outline' : 'check-circle-outline',
              label: isCompleted ? 'Возобновить' : 'Завершить',
              onPress: () => toggleCompleted(object),
            },
            {
              icon: 'chevron-right',
              label: `Открыть карточку объекта ${title}`,
              wayOut: true,
              onPress: () => openAddress('/objects/[id]', { id }),
            },
          ]}
        />
      </View>
    );
  };

  // ACTIVE is the resting state of the status filter, so it doesn't count as a filter; any other
  // status or a non-empty query does.
  return (
    <LoadedList
      load={objects}
      pullable={false}
      data={filterTree(tree, status, query)}
      keyExtractor={({ object }) => object.id}
      renderItem={row}
      chips={chips}
      hasFilter={query !== '' || status !== 'ACTIVE'}
      emptyText="Объектов пока нет"
    />
  );
}
