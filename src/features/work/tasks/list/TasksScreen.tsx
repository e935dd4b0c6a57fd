/*
 * Holds the state of the task list: whose tasks are read, the choices, the search and the order.
 * The scope and the choices decide what is read from the server; then the device filters the
 * result by everything, search included, and sorts it. The same filtered array feeds both the
 * count and the list, so the two agree. Of this state only the order is kept in storage.
 */
import { useDeferredValue, useState } from 'react';
import { View } from 'react-native';
import { getOrgUsers } from '@/api/admin/admin';
import { getTaskTypes } from '@/api/work/tasks';
import { openAddress } from '@/core/screen/addresses';
import { useSheetLists } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { PageShell } from '@/features/shell/PageShell';
import { useViewer } from '@/features/work/tasks/useViewer';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FieldError } from '@/ui/fields/FieldError';
import { FilterChips } from '@/ui/filters/FilterChips';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { foundCount } from '@/ui/lists/foundCount';
import { readScope, serverFilter, TASK_SCOPE_OPTIONS, type TaskChoices, type TaskScope } from './listOptions';
import { TaskFilterBar } from './TaskFilterBar';
import { TaskList } from './TaskList';
import { DEFAULT_FILTERS, filterAndSortTasks } from './taskFilters';

export function TasksScreen() {
  const styles = useStyles();
  const { userId } = useViewer();
  const [scope, setScope] = useState<TaskScope>('mine');
  const [choices, setChoices] = useState<TaskChoices>(DEFAULT_FILTERS);
  const [search, setSearch] = useState('');
  // Filtering follows the deferred text, so the search field stays quick to type in while a long
  // list is worked out behind it.
  const query = useDeferredValue(search);
  const [sort, setSort] = usePersistedState('crm_sort_tasks', DEFAULT_FILTERS.sort);
  const { status, priority, due } = choices;
  useSheetLists(getOrgUsers, getTaskTypes);
  // The scope is part of the key, and the choices count only as the server sees them. Going from
  // 'active' to 'all' leaves that filter the same, as both turn into empty strings, and the search
  // and the order don't enter it.
  const tasks = useLoad(
    [{ userId }, scope],
    (org) => readScope(org, scope, userId, choices),
    'Не удалось загрузить задачи',
    { filter: serverFilter(choices), sifted: 'all', fixedError: true },
  );

  // Before the first data arrives an empty array stands in for it.
  const shown = filterAndSortTasks(tasks.data ?? [], { query, status, priority, due, sort });
  // The default status 'active' counts as a filter too, so this is true when the screen opens. The
  // order hides no task and isn't counted.
  const hasFilter = status !== 'all' || priority !== 'all' || due !== 'all' || query.trim() !== '';
  const buttons = (
    <>
      <PrimaryButton title="Канбан" variant="secondary" onPress={() => openAddress('/tasks/board')} />
      <PrimaryButton title="＋ Задача" onPress={() => openAddress('/tasks/create')} />
    </>
  );

  return (
    <PageShell maxWidth={1100} headerRight={buttons}>
      <FilterChips options={TASK_SCOPE_OPTIONS} value={scope} onChange={setScope} scrollable />
      <TaskFilterBar
        search={search}
        onSearch={setSearch}
        choices={choices}
        onChoices={setChoices}
        sort={sort}
        onSort={setSort}
        count={foundCount(tasks, shown)}
      />
      <View style={styles.error}>
        <FieldError text={tasks.data ? undefined : tasks.error} />
      </View>
      <TaskList load={tasks} shown={shown} hasFilter={hasFilter} />
    </PageShell>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  error: { paddingHorizontal: sizes.screenPadding },
}));
