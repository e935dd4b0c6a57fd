/*
 * Checks the money strip and the row of an operation as they stand on other records' cards.
 */
import { moneyFigures, operationRow } from './moneyOnCards';

// The sums are in kopecks, so 350 reads 3,50. The minus of an expense is put before the sum with a
// space, while that of the balance comes from the formatted number itself.
test('the money strip is in roubles, and missing while no money has moved', () => {
  const totals = { income: 100, expense: 350, balance: -250, waiting: 0, allocated: 0, count: 2 };
  expect(moneyFigures({ ...totals, count: 0 }, 'Баланс')).toEqual([]);
  expect(moneyFigures(totals, 'Баланс').map(({ value, tone }) => [value, tone])).toEqual([
    ['+ 1,00 ₽', 'income'],
    ['− 3,50 ₽', 'expense'],
    ['-2,50 ₽', 'expense'],
  ]);
});

// In the first case the source decides the label, not the type, and no date means no second part.
// In the second an unknown kind shows by its code, and the slash in the id is encoded in the
// address.
test.each([
  [{ transaction_type: 'списание', transaction_source: 'organization_to_user' }, 'Под отчёт'],
  [{ operation_kind: 'barter', transaction_date: '2026-05-04T10:00:00' }, 'barter · 04.05.2026'],
])('the operation %j is labelled %s', (operation, label) =>
  expect(operationRow({ _id: 'a/b', ...operation })).toMatchObject({ label, href: '/money/a%2Fb' }),
);
