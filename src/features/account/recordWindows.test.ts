/*
 * Runs pairs of typed texts through typedDays and windowFault. Accepted rows expect undefined; the
 * upper limits are tried at their edge and one past it, 30 against 31 and 365 against 366.
 */
import { typedDays, windowFault } from './recordWindows';

const MARKS = 'Дней на правку табеля — целое число от 0 до 30';
const MOVEMENTS = 'Дней на сторно движений — целое число от 0 до 365';

test.each([
  ['0', '0', undefined],
  ['30', '365', undefined],
  ['', ' ', undefined],
  ['31', '0', MARKS],
  ['-1', '0', MARKS],
  ['много', '0', MARKS],
  ['1', '366', MOVEMENTS],
  ['1', '2,5', MOVEMENTS],
])('the windows "%s" and "%s": %s', (marks, movements, fault) => {
  const typed = { timesheet_edit_window_days: typedDays(marks), movement_reverse_window_days: typedDays(movements) };
  expect(windowFault(typed)).toBe(fault);
});
