import { useState } from 'react';

/** The search and the filters of a list, as one object with its empty value: a further filter is a further field. */
export function useFilters<Filters extends object>(empty: Filters, start = empty) {
  const [filters, setFilters] = useState(start);
  return {
    filters,
    put: (some: Partial<Filters>) => setFilters((before) => ({ ...before, ...some })),
    reset: () => setFilters(empty),
  };
}
