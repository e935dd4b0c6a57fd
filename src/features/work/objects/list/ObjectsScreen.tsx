/*
 * Shows the work objects as a searchable list and opens a sheet over it, either the object form or
 * the crew. Objects and workers are loaded here and handed to the sheets whole, so a sheet can
 * reload them; the list gets just the objects to show. Search, status and sort are held here and
 * passed down, where the rows are chosen.
 */
import { useDeferredValue, useState } from 'react';
import { getTimesheetWorkers } from '@/api/people/timesheet';
import { getWorkObjects, type WorkObject } from '@/api/work/workObjects';
import { useList } from '@/core/screen/useList';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { FilterChips, SearchInput } from '@/ui/lists/DataList';
import { type TitleSort, TitleSortChips } from '@/ui/lists/titleSort';
import { CrewSheet } from './CrewSheet';
import { ObjectList } from './ObjectList';
import { ObjectSheet } from './ObjectSheet';
import type { StatusFilter } from './objectTree';

const STATUSES = [
  { value: 'ACTIVE', label: 'Активные' },
  { value: 'COMPLETED', label: 'Завершённые' },
  { value: 'all', label: 'Все' },
] as const;

/**
 * The form goes without an object when a new one is made; a crew can't be opened without one.
 */
type OpenSheet = { kind: 'form'; object?: WorkObject } | { kind: 'crew'; object: WorkObject };

export function ObjectsScreen() {
  const [search, setSearch] = useState('');
  const [status, setStatus] = useState<StatusFilter>('ACTIVE');
  const [sort, setSort] = usePersistedState<TitleSort>('crm_sort_objects', 'title_asc');
  const [sheet, setSheet] = useState<OpenSheet>();
  const objects = useList([], getWorkObjects, 'Не удалось загрузить объекты');
  const workers = useList([], getTimesheetWorkers, 'Не удалось загрузить работников');
  // The input follows `search` at once, while the list may lag behind with the older query, so
  // that redrawing the rows does not hold up typing.
  const query = useDeferredValue(search);

  const open = (next: OpenSheet) => {
    setSheet(next);
    // The sheets pick people from this list, so opening one is a chance to ask again after a
    // failed or empty load. A load under way is left to finish, and the sheet does not wait for
    // the answer.
    if (!workers.loading && !workers.data?.length) void workers.reload();
  };
  const close = () => setSheet(undefined);

  const chips = (
    <>
      <TitleSortChips value={sort} onChange={setSort} padded={false} />
      <FilterChips options={STATUSES} value={status} onChange={setStatus} padded={false} />
    </>
  );
  const list = (
    <ObjectList objects={objects.shown} status={status} query={query} sort={sort} chips={chips} onOpen={open} />
  );

  return (
    <PageShell
      maxWidth={1100}
      headerRight={<PrimaryButton title="Новый объект" onPress={() => open({ kind: 'form' })} />}
    >
      <SearchInput value={search} onChangeText={setSearch} placeholder="Поиск: название, адрес…" />
      {list}
      {sheet?.kind === 'form' && (
        <ObjectSheet object={sheet.object} objects={objects} workers={workers} onClose={close} />
      )}
      {sheet?.kind === 'crew' && <CrewSheet object={sheet.object} workers={workers} onClose={close} />}
    </PageShell>
  );
}
