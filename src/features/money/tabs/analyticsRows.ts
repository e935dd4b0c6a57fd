/*
 * Turns the analytics rows of the server into what a list shows: a title, a line of sums, an
 * order, and the filter that a row puts on the operations. Title and filter share the same two
 * tests, whether a row has a name of its own and whether it is the organization's money.
 */
import type { Kopecks } from '@/api/common/types';
import type { FinanceAnalyticsRow } from '@/api/money/financeRecords';
import { kopecks } from '@/core/text/format';
import { joinParts } from '@/core/text/text';

export const DIMENSIONS = [
  { value: 'object', label: 'По объектам' },
  { value: 'category', label: 'По статьям' },
  { value: 'counterparty', label: 'По контрагентам' },
] as const;

/**
 * Derived from `DIMENSIONS`, so a new entry there widens this type too.
 */
export type Dimension = (typeof DIMENSIONS)[number]['value'];

/** How a row narrows the list of operations. */
export type RowFilter = { object?: string; article?: string };

/** The server labels with these words the rows that it has no name for. */
const PLACEHOLDERS = ['object', 'category', 'counterparty', 'organization'];

/**
 * An empty label and a placeholder word both count as no name.
 */
const ownName = ({ label }: FinanceAnalyticsRow) => (label && !PLACEHOLDERS.includes(label) ? label : undefined);

/**
 * Either field is enough: the word may come as the level or as the label.
 */
const isOwnMoney = ({ level, label }: FinanceAnalyticsRow) => [level, label].includes('organization');

/**
 * The row's own name wins, then the title of the object with its id, then a fixed phrase. A row
 * labelled 'object' with id 'o' becomes 'Корпус 1' if `objects` has that id, otherwise 'Без
 * привязки'.
 */
export const rowTitle = (row: FinanceAnalyticsRow, objects: readonly { id: string; title: string }[]) =>
  ownName(row) ??
  objects.find(({ id }) => id === row.ref_id)?.title ??
  (isOwnMoney(row) ? 'Организация (общее)' : 'Без привязки');

export function rowSums({ spent, waiting, income, allocated, count }: FinanceAnalyticsRow) {
  // A zero or absent amount gives an empty string instead of a sum of nothing; the count of
  // operations is given even when it is 0.
  const sum = (name: string, amount?: Kopecks) => (amount ? `${name} ${kopecks(amount)}` : '');
  return joinParts([
    sum('потрачено', spent),
    sum('в ожидании', waiting),
    sum('поступило', income),
    sum('выделено', allocated),
    `операций: ${count ?? 0}`,
  ]);
}

/** The organization's own money stands on no object, and narrows nothing. */
export function rowFilter(row: FinanceAnalyticsRow, dimension: Dimension): RowFilter {
  if (dimension === 'object' && row.ref_id && !isOwnMoney(row)) return { object: row.ref_id };
  // A category row filters by its name, not by an id, so a placeholder label must not get through
  // as an article.
  const article = ownName(row);
  return dimension === 'category' && article ? { article } : {};
}

const cost = ({ spent, waiting }: FinanceAnalyticsRow) => (spent ?? 0) + (waiting ?? 0);

/**
 * `sort` works in place, hence the copy. Spent 300 with 200 waiting costs 500 and goes before
 * spent 400 with none; equal costs keep the order they came in.
 */
export const costliestFirst = (rows?: FinanceAnalyticsRow[]) => [...(rows ?? [])].sort((a, b) => cost(b) - cost(a));
