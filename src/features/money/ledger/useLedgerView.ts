import { useState } from 'react';
import { usePersistedState } from '@/ui/hooks/usePersistedState';
import { type LedgerFilters, NO_FILTERS } from './operationFilters';
import { DEFAULT_SORT } from './operationRows';

export type LedgerView = ReturnType<typeof useLedgerView>;

/** How the operations are narrowed and ordered. Only the order is kept once the screen is left. */
export function useLedgerView(onObjectChosen: () => void) {
  const [filters, setFilters] = useState(NO_FILTERS);
  const [search, setSearch] = useState('');
  const [sort, setSort] = usePersistedState('crm_sort_money', DEFAULT_SORT);

  const narrow = (some: Partial<LedgerFilters>) => {
    setFilters((before) => ({ ...before, ...some }));
    if (some.object) onObjectChosen();
  };
  const reset = () => {
    setFilters(NO_FILTERS);
    setSearch('');
  };
  return { filters, narrow, search, setSearch, sort, setSort, reset };
}
