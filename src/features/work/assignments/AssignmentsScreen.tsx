/*
 * Ties together the list of assignments, its search and status filter, and the sheet that creates
 * a new one. It loads the assignments, objects and workers, and holds the form so that parts of it
 * carry over from one assignment to the next. The button resets the form and then opens the sheet;
 * a successful save reloads the list.
 */
import { useDeferredValue, useState } from 'react';
import { getTimesheetWorkers } from '@/api/people/timesheet';
import { ASSIGNMENT_STATUS_LABELS, getAssignments } from '@/api/work/assignments';
import { getWorkObjects } from '@/api/work/workObjects';
import { useForm } from '@/core/screen/useForm';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { todayRu } from '@/core/text/format';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { AssignmentList } from './AssignmentList';
import { AssignmentSheet } from './AssignmentSheet';
import type { AssignmentFilter } from './assignmentRules';

const STATUSES = [
  { value: 'all', label: 'Все' },
  { value: 'ASSIGNED', label: ASSIGNMENT_STATUS_LABELS.ASSIGNED },
  { value: 'DONE', label: ASSIGNMENT_STATUS_LABELS.DONE },
] as const;

export function AssignmentsScreen() {
  const [search, setSearch] = useState('');
  const [status, setStatus] = useState<AssignmentFilter>('all');
  // The sheet is mounted only while this is true, so an error left in a closed sheet is gone when
  // it opens again.
  const [creating, setCreating] = useState(false);
  // `todayRu` is passed as an initializer and runs once, so the default date doesn't move if the
  // screen stays open past midnight.
  const [date] = useState(todayRu);
  const form = useForm({ title: '', description: '', amount: '', object: '', kind: 'worker', doer: '', date });
  const assignments = useLoad([], getAssignments, 'Не удалось загрузить поручения');
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  const workers = useList([], getTimesheetWorkers, 'Не удалось загрузить работников');
  // The input shows `search` at once, while the list filters by this value, which may lag behind.
  // Typing stays smooth with a long list.
  const query = useDeferredValue(search);

  // The sheet opens only through here, so a draft that was closed without saving loses its title,
  // description, sum, object and person too.
  const startNew = () => {
    // Several are mostly given out in a row, for the same day.
    form.clear({ kind: form.values.kind, date: form.values.date });
    setCreating(true);
  };

  const chips = <FilterChips options={STATUSES} value={status} onChange={setStatus} padded={false} />;
  const list = <AssignmentList assignments={assignments} status={status} query={query} chips={chips} />;

  return (
    <PageShell maxWidth={1100} headerRight={<PrimaryButton title="Создать поручение" onPress={startNew} />}>
      <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск: что поручено, кому…" />
      {list}
      {creating && (
        <AssignmentSheet
          form={form}
          objects={objects}
          workers={workers}
          onCreated={assignments.reload}
          onClose={() => setCreating(false)}
        />
      )}
    </PageShell>
  );
}
