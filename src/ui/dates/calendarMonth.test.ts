/*
 * Checks the month grid and the steps between months, with a leap year and the turn of a year.
 */
import { moveMonth, weeksOf } from './calendarMonth';

test.each([
  ['2026-02', 5, 6, 28],
  ['2027-02', 4, 0, 28],
  ['2028-02', 5, 1, 29],
  ['2026-03', 6, 6, 31],
  // Typed by mistake for 2026, and still the right weekdays.
  ['0026-03', 6, 6, 31],
])('%s fills %i weeks, after %i empty days', (text, weeks, before, last) => {
  const [year = 0, month = 0] = text.split('-').map(Number);
  // Flattened, the empty cells before the 1st still count, so the index of 1 is their number.
  const days = weeksOf({ year, month }).flat();
  expect([days.length / 7, days.indexOf(1), Math.max(...days.map((day) => day ?? 0))]).toEqual([weeks, before, last]);
});

// December moved by 1 is 2025 * 12 + 11 + 1 = 24312 months, which is 2026 with 0 left over:
// January.
test.each([
  [{ year: 2026, month: 1 }, -1, { year: 2025, month: 12 }],
  [{ year: 2025, month: 12 }, 1, { year: 2026, month: 1 }],
  [{ year: 2025, month: 12 }, 12, { year: 2026, month: 12 }],
])('%o moved by %i months', (from, by, to) => expect(moveMonth(from, by)).toEqual(to));
