/*
 * Shows the tasks as a board of columns with a search, a scope filter and a sheet for moving a
 * task. The scope goes to the server with the request, while the search runs here over the tasks
 * already loaded. Picking a card stores its id, which opens the sheet; a finished move reloads the
 * list, and the board is drawn again from the new data.
 */
import { useDeferredValue, useState } from 'react';
import type { Id } from '@/api/common/types';
import { getTasks } from '@/api/work/tasks';
import { ErrorState } from '@/core/feedback/StateViews';
import { openAddress } from '@/core/screen/addresses';
import { useLoad } from '@/core/screen/useLoad';
import { PageShell } from '@/features/shell/PageShell';
import { useViewer } from '@/features/work/tasks/useViewer';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { FilterBar } from '@/ui/filters/FilterBar';
import { FilterChips } from '@/ui/filters/FilterChips';
import { useFilters } from '@/ui/filters/useFilters';
import { foundCount } from '@/ui/lists/foundCount';
import { Board } from './Board';
import { searchBoard } from './boardRules';
import { MoveSheet } from './MoveSheet';

const SCOPE_OPTIONS = [
  { value: 'mine', label: 'Мои' },
  { value: 'all', label: 'Все' },
];

const NO_FILTERS = { scope: 'all', search: '' };

export function TasksBoardScreen() {
  const { userId } = useViewer();
  // The screen starts on the viewer's own tasks, unlike NO_FILTERS, so the «Только мои» chip is
  // there from the start and removing it sets the scope to 'all'.
  const { filters, put, reset } = useFilters(NO_FILTERS, { ...NO_FILTERS, scope: 'mine' });
  const { scope, search } = filters;
  // The field follows `search` at once, and the filtering may lag behind it, so typing stays
  // smooth on a long list.
  const query = useDeferredValue(search);
  const [movedId, setMovedId] = useState<Id>();
  // With 'all' no executor is named. A change of scope loads again, even after a failed load; a
  // change of search does not.
  const tasks = useLoad(
    [{ userId }],
    (org) => getTasks({ organization_id: org, executor_id: scope === 'mine' ? userId : undefined }),
    'Не удалось загрузить задачи',
    { filter: [scope] },
  );

  const found = searchBoard(tasks.data ?? [], query);
  // Looked up in the loaded list and not in `found`, so the search cannot close the sheet. If a
  // reload no longer brings the task, the sheet goes away.
  const moved = tasks.data?.find(({ id }) => id === movedId);
  const setScope = (next: string) => put({ scope: next });

  return (
    <PageShell
      maxWidth={1400}
      headerRight={<PrimaryButton title="Списком" variant="secondary" onPress={() => openAddress('/tasks')} />}
    >
      <FilterBar
        searchValue={search}
        onSearchChange={(text) => put({ search: text })}
        searchPlaceholder="Поиск: название, исполнитель, срок…"
        resultCount={foundCount(tasks, found)}
        activeFilters={scope === 'mine' ? [{ key: 'scope', label: 'Только мои', onRemove: () => setScope('all') }] : []}
        onReset={reset}
      >
        <FilterChips options={SCOPE_OPTIONS} value={scope} onChange={setScope} padded={false} />
      </FilterBar>
      {tasks.error ? (
        <ErrorState text={tasks.error} onRetry={tasks.reload} />
      ) : (
        <Board tasks={found} onPick={({ id }) => setMovedId(id)} />
      )}
      {moved && <MoveSheet task={moved} onMoved={tasks.reload} onClose={() => setMovedId(undefined)} />}
    </PageShell>
  );
}
