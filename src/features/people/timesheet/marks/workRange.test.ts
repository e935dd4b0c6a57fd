/*
 * Runs typed shift times, lunches and days through the parsers and checks either the stored value
 * or a fragment of the error.
 */
import { isMonthLocked, normalizeWorkRange, parseMarkDate } from './workRange';

// The seconds of 18:00:30 are dropped. From 09:00 to 23:59 is 899 minutes, so a lunch of 898 is
// the longest that fits.
test.each([
  ['9', '18', '', '09:00:00', '18:00:00', 0],
  ['9.30', '18:00:30', ' 45 ', '09:30:00', '18:00:00', 45],
  ['09:00', '00:00', '898', '09:00:00', '23:59:00', 898],
  ['00:00', '00:00', '0', '00:00:00', '23:59:00', 0],
])('a shift from %s to %s with the lunch "%s"', (arrival, leaving, lunch, start, end, lunchMinutes) => {
  expect(normalizeWorkRange(arrival, leaving, lunch)).toEqual({ value: { start, end, lunchMinutes } });
});

// Rows with several mistakes fix the order of the checks: arrival, leaving, lunch, then the order
// of the times. From 18 to 9 with the lunch "12.5" the lunch is what gets reported.
test.each([
  ['24:00', '18:60', '', 'Приход: время'],
  ['9', '18:60', '', 'Уход: время'],
  ['18', '9', '12.5', 'целое число минут'],
  ['9', '18', '-5', 'целое число минут'],
  ['9', '18', '01440', 'целое число минут'],
  ['9', '18', '1441', 'не может превышать 1440'],
  ['9', '9', '', 'позже времени прихода'],
  ['22', '6', '', 'позже времени прихода'],
  ['23:59', '00:00', '', 'позже времени прихода'],
  ['9', '00:00', '899', 'меньше длительности смены'],
])('no shift from %s to %s with the lunch "%s"', (arrival, leaving, lunch, error) => {
  expect(normalizeWorkRange(arrival, leaving, lunch).error).toContain(error);
});

test('only a day of the calendar can be marked', () => {
  expect(['29.02.2024', '29.02.2025', '32.01.2025', '1.1', ''].filter(parseMarkDate)).toEqual(['29.02.2024']);
});

test('a month is closed by its own locked marks only', () => {
  const marks = [{ day: 1, month: 4, year: 2025, status: 'REST', is_locked: true } as const];
  expect([isMonthLocked(marks, 2025, 4), isMonthLocked(marks, 2025, 5), isMonthLocked(marks, 2024, 4)]).toEqual([
    true,
    false,
    false,
  ]);
});
