/*
 * Loads the registry for the open tab and applies its scope, search, payment filter and sorting.
 * Active and archived records are read together and kept as a pair; inScopes then moves the ones
 * whose flag has changed. The chosen scope is sorted first and filtered second, and the tab gets
 * the load along with the resulting rows. Filters and sorting are shared by both tabs.
 */
import { useDeferredValue } from 'react';
import { getCounterparties } from '@/api/people/counterparties';
import { getTimesheetWorkers } from '@/api/people/timesheet';
import { type Loaded, useLoad } from '@/core/screen/useLoad';
import { useFilters } from '@/ui/filters/useFilters';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { sortByTitle, type TitleSort } from '@/ui/lists/titleSort';
import { filterCounterparties, filterWorkers, sortWorkers } from './peopleRows';

export type PeopleTab = 'workers' | 'counterparties';
/**
 * Derived from the hook, so the props of the tabs follow its result without a second description.
 */
export type People = ReturnType<typeof usePeople>;

type Scope = 'active' | 'archive';

const NO_FILTERS: { scope: Scope; search: string; payment: string } = { scope: 'active', search: '', payment: '' };

const NOT_LOADED = 'Не удалось загрузить данные';

/** The chips count both scopes, whichever is shown. */
async function bothScopes<Row>(read: (archived: boolean) => Promise<Row[]>) {
  // The reads run side by side, and if either fails the whole load fails; half of the pair is
  // never returned.
  const [active, archive] = await Promise.all([read(false), read(true)]);
  return { active, archive };
}

/** A record that the user has archived or brought back changes its scope at once, whether or not that can be read. */
function inScopes<Row extends { is_archived?: boolean }>(load: Loaded<{ active: Row[]; archive: Row[] }>) {
  // Nothing read yet means nothing to move, and the load passes through as it is.
  if (!load.data) return load;
  const { active, archive } = load.data;
  // Compared with false exactly: an archived row that came without the flag stays in the archive
  // and is not taken for one brought back.
  const isBack = ({ is_archived }: Row) => is_archived === false;
  // A worker archived a moment ago sits in the active part with is_archived true: the first line
  // drops it and the second adds it to the archive. Moved rows land at the end, and the sorting in
  // usePeople puts them in place.
  const data = {
    active: [...active.filter((row) => !row.is_archived), ...archive.filter(isBack)],
    archive: [...archive.filter((row) => !isBack(row)), ...active.filter((row) => row.is_archived)],
  };
  // A copy with new data; the rest of the load, such as the reload that the tabs call, is kept.
  return { ...load, data };
}

/** The filters of the registry, which outlast a change of its tab, and what they leave of the open tab's records. */
export function usePeople(tab: PeopleTab) {
  const { filters, put, reset } = useFilters(NO_FILTERS);
  const [sort, setSort] = usePersistedState<TitleSort>('crm_sort_people', 'title_asc');
  const { scope, payment } = filters;
  // The rows are filtered by a deferred value, so typing stays smooth while a long list is drawn
  // again.
  const query = useDeferredValue(filters.search);
  // Goes to the server with the request for workers; the search is also applied to the loaded
  // rows, which keeps it working without a reply.
  const typed = filters.search.trim();

  const readWorkers = useLoad(
    [],
    (org) => bothScopes((archived) => getTimesheetWorkers(org, archived, typed)),
    NOT_LOADED,
    {
      typed,
      pause: 300,
      sifted: 'typed',
      version: scope,
      enabled: tab === 'workers',
    },
  );
  // Counterparties are read without the search text and are searched only among the loaded rows.
  const readCounterparties = useLoad(
    [],
    (org) => bothScopes((archived) => getCounterparties(org, archived)),
    NOT_LOADED,
    {
      version: scope,
      enabled: tab === 'counterparties',
    },
  );
  const workers = inScopes(readWorkers);
  const counterparties = inScopes(readCounterparties);

  const loadedWorkers = sortWorkers(workers.data?.[scope] ?? [], sort);
  const loadedCounterparties = sortByTitle(counterparties.data?.[scope] ?? [], ({ title }) => title, sort);
  // The archive counts as a narrowed view too, so an empty one is not described as a registry
  // without records.
  const narrowed = query.trim() !== '' || scope === 'archive';
  return {
    filters,
    put,
    reset,
    sort,
    setSort,
    workers: {
      load: workers,
      loaded: loadedWorkers,
      rows: filterWorkers(loadedWorkers, query, payment),
      hasFilter: narrowed || payment !== '',
    },
    counterparties: {
      load: counterparties,
      rows: filterCounterparties(loadedCounterparties, query),
      hasFilter: narrowed,
    },
  };
}
