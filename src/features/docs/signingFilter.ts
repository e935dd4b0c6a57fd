/*
 * Offers the signing statuses and turns the chosen one into a removable filter: "signed" gives one
 * entry, while "all" or an unlisted value gives an empty array.
 */
import type { ActiveFilter } from '@/ui/filters/ActiveFilters';

/** The status chips of both lists of acts. */
export const SIGNING_STATUSES = [
  { value: 'all', label: 'Все' },
  { value: 'draft', label: 'Черновики' },
  { value: 'signed', label: 'Подписаны' },
];

export const signingFilters = (status: string, setStatus: (status: string) => void): ActiveFilter[] =>
  SIGNING_STATUSES.filter(({ value }) => value === status && value !== 'all').map(({ label }) => ({
    key: 'status',
    label,
    onRemove: () => setStatus('all'),
  }));
