import { useDeferredValue, useState } from 'react';
import { getCounterparties } from '@/api/people/counterparties';
import { getTimesheetWorkers } from '@/api/people/timesheet';
import { useLoad } from '@/core/screen/useLoad';
import { useDebouncedValue } from '@/ui/hooks/useDebouncedValue';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { sortByTitle, type TitleSort } from '@/ui/lists/titleSort';
import { filterCounterparties, filterWorkers, sortWorkers } from './peopleRows';

export type PeopleTab = 'workers' | 'counterparties';
export type People = ReturnType<typeof usePeople>;

const SEARCH_DELAY_MS = 300;
const NOT_LOADED = 'Не удалось загрузить данные';

/** The chips count both scopes, whichever is shown. */
async function bothScopes<Row>(read: (archived: boolean) => Promise<Row[]>) {
  const [active, archive] = await Promise.all([read(false), read(true)]);
  return { active, archive };
}

/** The filters of the registry, which outlast a change of its tab, and what they leave of the open tab's records. */
export function usePeople(tab: PeopleTab) {
  const [scope, setScope] = useState<'active' | 'archive'>('active');
  const [search, setSearch] = useState('');
  const [payment, setPayment] = useState('');
  const [sort, setSort] = usePersistedState<TitleSort>('crm_sort_people', 'title_asc');
  const query = useDeferredValue(search);
  const asked = useDebouncedValue(search.trim(), SEARCH_DELAY_MS);

  const workers = useLoad(
    [],
    (org) => bothScopes((archived) => getTimesheetWorkers(org, archived, asked)),
    NOT_LOADED,
    {
      filter: [asked],
      version: scope,
      enabled: tab === 'workers',
    },
  );
  const counterparties = useLoad([], (org) => bothScopes((archived) => getCounterparties(org, archived)), NOT_LOADED, {
    version: scope,
    enabled: tab === 'counterparties',
  });

  const loadedWorkers = sortWorkers(workers.data?.[scope] ?? [], sort);
  const loadedCounterparties = sortByTitle(counterparties.data?.[scope] ?? [], ({ title }) => title, sort);
  const narrowed = query.trim() !== '' || scope === 'archive';
  return {
    filters: { scope, setScope, search, setSearch, payment, setPayment, sort, setSort },
    workers: {
      load: workers,
      loaded: loadedWorkers,
      rows: filterWorkers(loadedWorkers, query, payment),
      hasFilter: narrowed || asked !== '' || payment !== '',
    },
    counterparties: {
      load: counterparties,
      rows: filterCounterparties(loadedCounterparties, query),
      hasFilter: narrowed,
    },
  };
}
