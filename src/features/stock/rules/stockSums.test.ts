/*
 * Checks the sums behind the stock figures and the warning of a sale whose money was not fully
 * posted. Many cases turn on when a value is rounded and on telling a price of 0 from no price.
 */
import { saleFinanceWarning } from './movementTexts';
import {
  balanceAmount,
  balancesSummary,
  balanceValue,
  movementLineAmount,
  movementsSummary,
  receiptSummary,
  receiptsSummary,
  summarizeStock,
} from './stockSums';

const priced = (quantity: number, avg_price: number | null, unit = 'м') => ({ quantity, avg_price, unit });

// 0.004 + 0.004 = 0.008 becomes 0.01; rounding each row first would give 0.
test('the stock is summed up: the cost is rounded once, and only what has a price counts', () => {
  expect(summarizeStock([priced(1, 0.004), priced(1, 0.004)])).toMatchObject({ cost: 0.01 });
  expect(summarizeStock([priced(0.1, 10), priced(0.2, null), priced(0, 5)])).toEqual({
    positions: 3,
    quantity: 0.3,
    cost: 1,
    noPrice: 1,
  });
});

test.each([
  [priced(12.5, 40), '12.5 м · 40,00 ₽/ед · 500,00 ₽'],
  [priced(3, null, ''), '3 · без цены'],
])('a balance reads %#', (balance, text) => expect(balanceValue(balance)).toBe(text));

// The results match Math.round(x * 100) / 100: 1.005 * 100 is 100.49999999999999 and gives 1,
// 2.675 * 100 is 267.5 and gives 2.68, and -12.5 rounds up to -12.
test.each([
  [1.005, 1],
  [0.145, 0.14],
  [2.675, 2.68],
  [-0.125, -0.12],
  [0, 0],
  [null, null],
])('one piece at %s is worth %s', (price, amount) => expect(balanceAmount(priced(1, price))).toBe(amount));

test('the balances tab adds its rounded rows, and a price of 0 is a price', () => {
  // Rounded, the rows are 0, 0, 0.1, 0.2, 0 and null, which makes 0.3; rounding only the sum of
  // 0.308 would give 0.31.
  const rows = [priced(1, 0.004), priced(1, 0.004), priced(1, 0.1), priced(2, 0.1), priced(5, 0), priced(5, null)];
  expect(balancesSummary(rows)).toEqual({ positions: 6, total: 0.3, withoutPrice: 1 });
});

// The transfer's margin of 7 is left out, and the issue counts as an operation but enters no sum.
test('movements are summed by type; only sales have a margin', () =>
  expect(
    movementsSummary([
      { movement_type: 'receipt', amount: 0.1 },
      { movement_type: 'receipt', amount: 0.2 },
      { movement_type: 'transfer', amount: 40, margin_amount: 7 },
      { movement_type: 'sale', amount: null, margin_amount: 250.5 },
      { movement_type: 'sale', amount: 90 },
      { movement_type: 'issue', amount: 1000 },
    ]),
  ).toEqual({ operations: 6, receipts: 0.3, transfers: 40, sales: 90, margin: 250.5 }));

// A given amount wins, even 0; without one, 3 × 10.333 = 30.999 is rounded to 31.
test.each([
  [{ amount: 0, price: 10 }, 0],
  [{ amount: null, price: 10.333 }, 31],
  [{}, null],
])('three pieces with %j come to %s', (line, amount) =>
  expect(movementLineAmount({ quantity: 3, ...line })).toBe(amount),
);

// Positions are 2 material lines plus 4 + 1 tools; the total is 2 × 50 + 1000.
test('a receipt counts its tools piece by piece', () => {
  const tools = [{ quantity: 4, amount: 1000 }, { quantity: 1 }];
  expect(receiptSummary([{ quantity: 2, price: 50 }, { quantity: 9 }], tools)).toEqual({
    positions: 7,
    total: 1100,
    withoutPrice: 2,
  });
  expect(receiptsSummary([{ items_count: 3 }, {}])).toEqual({ documents: 2, positions: 3 });
});

// A pending or missing status stays silent even when an error text is there.
test.each([
  ['pending', 'Нет счёта', null],
  [null, 'Нет счёта', null],
  ['failed', '', 'Финансы не проведены'],
  ['partial', 'Нет счёта', 'Финансы проведены частично: Нет счёта'],
])('the warning of a sale that is %s', (status, error, text) => expect(saleFinanceWarning(status, error)).toBe(text));
