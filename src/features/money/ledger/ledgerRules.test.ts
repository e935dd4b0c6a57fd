/*
 * Checks the rules of the ledger without drawing a screen: order, search on the device, the query
 * sent, the chips of set filters and the two amount columns. Most cases share four small
 * operations, whose ids are joined into a string so that one comparison covers both which rows are
 * left and their order. The labels come from the built-in catalogs, except where a test puts a
 * server's list in their place.
 */
import type { FinanceOperation } from '@/api/money/financeRecords';
import { OPERATION_KIND_FALLBACK } from '@/api/money/operationKinds';
import { OPERATION_SOURCE_FALLBACK, resolveSourceCatalog } from '@/api/money/operationSources';
import { moneyTable } from './moneyTable';
import { filterChips, NO_FILTERS, operationsQuery } from './operationFilters';
import { searchOperations, sortedOperations } from './operationRows';

const catalogs = { kinds: OPERATION_KIND_FALLBACK, sources: OPERATION_SOURCE_FALLBACK };
const ids = (operations: FinanceOperation[]) => operations.map(({ _id }) => _id).join('');

/**
 * Three rows share a day and only c has a time, so ties are met; d has no date at all. The amount
 * is in kopecks: 15050 is 150.50 roubles.
 */
const operations: FinanceOperation[] = [
  { _id: 'b', transaction_date: '2026-03-01', category: 'ёмкости', work_object_id: 'o', amount: 15050 },
  { _id: 'a', transaction_date: '2026-03-01', comment: ' Аванс', transaction_type: 'income' },
  {
    _id: 'c',
    transaction_date: '2026-03-01',
    transaction_time: '09:00',
    category: 'Емкости',
    settlement_status: 'paid',
  },
  { _id: 'd', from_who: 'Яшин', transaction_status: 'waiting', operation_source: 'equipment' },
];

// Newest first, c leads with 09:00, a and b tie at 00:00 and go by id, and d without a date comes
// last. Oldest first gives dabc: the ids of a tie aren't turned round. An unknown order acts as
// newest first.
test.each([
  ['date_desc', {}, 'cabd'],
  ['unknown', {}, 'cabd'],
  ['date_asc', {}, 'dabc'],
  ['title_asc', {}, 'acbd'],
  ['date_desc', { object: 'o' }, 'b'],
  ['date_desc', { article: 'Емкости' }, 'c'],
])('the order %s with %j', (sort, filters, expected) =>
  expect(ids(sortedOperations(operations, { ...NO_FILTERS, ...filters }, sort))).toBe(expected),
);

// The amount is searched as "150.50", which also contains "150.5" but not the form with a comma.
// The other words are everyday ones or labels, not the codes that the rows hold.
test.each([
  ['150.50', 'b'],
  ['150.5', 'b'],
  ['150,50', ''],
  ['доход', 'a'],
  ['оплачено', 'c'],
  ['техника на проверке', 'd'],
])('the device finds by "%s"', (search, expected) =>
  expect(ids(searchOperations(operations, search, catalogs.sources))).toBe(expected),
);

// Day and month are padded to two digits, and 31 February goes out as typed. A year of two digits
// doesn't fit the pattern, so no date is sent. toEqual passes over keys that are undefined, such
// as q for a blank search.
test.each([
  [' 1.2.2024', '2024-02-01'],
  ['31/02/2024', '2024-02-31'],
  ['01.02.20', undefined],
])('the period "%s" is sent as %s', (from, start_date) =>
  expect(operationsQuery({ ...NO_FILTERS, from }, ' ')).toEqual({ limit: 1000, start_date }),
);

// With the server's list in place "manual" has no label, so its chip falls back to the code. No
// title is passed for the object, hence the dash.
test('the server’s sources replace the built-in ones, and an unknown one shows by its code', () => {
  const sources = resolveSourceCatalog([{ value: 'x', label: 'Икс', filter_label: 'Икс', include_in_filter: true }]);
  const filters = { ...NO_FILTERS, kind: 'expense', source: 'manual', to: '5.5', object: 'gone' };
  // The third chip stands for the whole period: only its end is set, yet taking it off clears both
  // ends.
  const chips = filterChips(filters, { ...catalogs, sources });
  expect(chips.map(({ label }) => label)).toEqual(['Расходы', 'Источник: manual', 'Период: … — 5.5', 'Объект: —']);
  expect(chips[2]?.off).toEqual({ from: '', to: '' });
});

// An allocation stands in neither column. A reversal stands opposite to what it reverses: that of
// an expense is shown as income, that of an income as an expense.
test.each<[Partial<FinanceOperation>, string | false, string | false]>([
  [{ transaction_type: 'allocation' }, false, false],
  [{ transaction_type: 'reversal', reversed_operation_kind: 'expense' }, '+ 5,00 ₽', false],
  [{ transaction_type: 'reversal', reversed_operation_kind: 'income' }, false, '− 5,00 ₽'],
])('%j stands in the table as %s and %s', (fields, ...expected) => {
  // The two amount columns are found by their place at the end, so a column added after them would
  // break this test.
  const amounts = moneyTable(catalogs, () => {}).columns.slice(-2);
  expect(amounts.map(({ cell }) => cell({ _id: 'x', amount: 500, ...fields }, false))).toEqual(
    expected.map((text) => text && expect.objectContaining({ text })),
  );
});
