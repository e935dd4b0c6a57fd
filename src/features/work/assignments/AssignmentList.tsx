/*
 * Shows the assignments that pass the status filter and the search, and lets the user mark an open
 * one as done. The loaded list, the filter, the query and the chips all belong to the parent; here
 * they are only combined into rows. Marking goes through a check that the row is still as shown,
 * and a success reads the list again.
 */
import type { ReactNode } from 'react';
import { ASSIGNMENT_STATUS_LABELS, markAssignmentDone, type WorkAssignment } from '@/api/work/assignments';
import { rowAsShown } from '@/core/screen/asShown';
import { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';
import { type AssignmentFilter, assignmentTexts, filterAssignments } from './assignmentRules';

const DONE_COLOR = '#2E7D32';

interface AssignmentListProps {
  assignments: Loaded<WorkAssignment[]>;
  status: AssignmentFilter;
  query: string;
  chips: ReactNode;
}

/**
 * The parts of a row that must not have changed when it is marked done; the texts include the sum.
 * If the sum became 90 000 on the server meanwhile, nothing is sent and the row shows the new sum
 * first.
 */
const seen = (assignment: WorkAssignment) => [assignment.title, assignment.status, assignmentTexts(assignment)];

export function AssignmentList({ assignments, status, query, chips }: AssignmentListProps) {
  const action = useAction();

  const markDone = (row: WorkAssignment) =>
    action.run({
      record: row.id,
      // The marking is passed as a callback, so that it is sent only after the comparison has let
      // it through.
      send: (org) => rowAsShown(org, { row, seen, list: assignments }, () => markAssignmentDone(row.id)),
      done: 'Отмечено выполненным',
      fail: 'Не удалось отметить',
      then: assignments.reload,
    });

  const row = (assignment: WorkAssignment) => {
    // A row without a status isn't done: it gets the assigned badge and the button, just as the
    // filter counts it as `ASSIGNED`.
    const isDone = assignment.status === 'DONE';
    return (
      <RecordRow
        title={assignment.title}
        badges={[
          isDone
            ? { label: ASSIGNMENT_STATUS_LABELS.DONE, tone: 'success' }
            : { label: ASSIGNMENT_STATUS_LABELS.ASSIGNED, tone: 'primary' },
        ]}
        texts={assignmentTexts(assignment)}
        buttons={[
          !isDone && {
            icon: 'check-circle-outline',
            label: 'Отметить выполненным',
            color: DONE_COLOR,
            size: 28,
            onPress: () => markDone(assignment),
          },
        ]}
      />
    );
  };

  return (
    <LoadedList
      load={assignments}
      data={filterAssignments(assignments.data ?? [], status, query)}
      keyExtractor={({ id }) => id}
      renderItem={row}
      chips={chips}
      hasFilter={query !== '' || status !== 'all'}
      emptyText="Поручений пока нет"
      emptyHint="Поручение — разовая работа с суммой: создайте кнопкой сверху"
    />
  );
}
