/*
 * Follows marks through the whole calculation of the report: the range of days, the rows by
 * person, the totals and the texts of a cell. Most cases start from `rowsOf`, which fills each
 * mark up to a full one and builds rows for the first two days of May 2025.
 */
import type { WorkDay } from '@/api/people/timesheet';
import {
  buildNames,
  buildReportRange,
  buildTimesheetRows,
  byDayTotals,
  cellText,
  chipText,
  reportTotals,
} from './timesheetReport';

// March, April and 1 May make 31 + 30 + 1 = 62 days, the longest period; one more day is cut off
// and flagged. 31.04 rolls over to 1 May. The day keys have no leading zeros.
test.each([
  ['01.05.2025', '01.05.2025', [1, '2025-5-1', false]],
  ['01.03.2025', '01.05.2025', [62, '2025-5-1', false]],
  ['01.03.2025', '02.05.2025', [62, '2025-5-1', true]],
  ['30.04.2025', '31.04.2025', [2, '2025-5-1', false]],
  ['02.05.2025', '01.05.2025', undefined],
  ['', '01.05.2025', undefined],
])('the period from "%s" to "%s"', (from, to, expected) => {
  const range = buildReportRange(from, to);
  expect(range && [range.days.length, range.days.at(-1)?.key, range.truncated]).toEqual(expected);
});

/**
 * Unless told otherwise, a mark belongs to worker 1 and lasts from 9:00 to 12:06, which is 3.1
 * hours.
 */
const markOf = (more: Partial<WorkDay>): WorkDay => ({
  worker_id: '1',
  day: 1,
  month: 5,
  year: 2025,
  status: 'WORKED',
  start_time: '09:00:00',
  end_time: '12:06:00',
  ...more,
});
/**
 * The worker and the user share the id '1' on purpose: their marks must not end up in one row.
 */
const names = buildNames([{ id: '1', surname: 'Яковлев' }], [{ id: '1', username: 'Ёжиков' }]);
const rowsOf = (marks: Partial<WorkDay>[], objectId?: string) =>
  buildTimesheetRows(marks.map(markOf), names, ['2025-5-1', '2025-5-2'], objectId);

test('marks add up by person and by day; replaced, deleted and outside ones count nowhere', () => {
  const rows = rowsOf([
    { amount: 0.1 },
    { amount: 0.2, end_time: '13:12:00' },
    { amount: 500, is_superseded: true },
    { amount: 500, deleted_at: '2025-05-02' },
    { amount: 500, day: 3 },
    { amount: 500, worker_id: null },
    { worker_id: null, user_id: '1' },
    { worker_id: '9', day: 2, status: 'REST' },
  ]);
  // Яковлев has 3.1 + 4.2 = 7.3 hours, and 0.1 + 0.2 must give exactly 0.3, which plain
  // floating-point addition doesn't. Ё has to follow Б as in the alphabet, though its character
  // code is lower. The unknown worker 9 still gets a row.
  expect(rows.map(({ name, totalHours, totalAmount }) => [name, totalHours, totalAmount])).toEqual([
    ['Без имени', 0, 0],
    ['Ёжиков', 3.1, 0],
    ['Яковлев', 7.3, 0.3],
  ]);
  expect(reportTotals(rows)).toEqual({ hours: 10.4, amount: 0.3, people: 3 });
  // 2 May has only a day of rest, so it is absent rather than zero.
  expect([...byDayTotals(rows)]).toEqual([['2025-5-1', 10.4]]);
});

test('a mark whose change waits leaves its sum unknown, and that of all', () => {
  // The hours of the waiting mark still count, giving 6.2; only the money becomes unknown.
  const rows = rowsOf([{ amount: 100 }, { amount: 100, day: 2, waiting: 'change' }, { amount: 50, worker_id: '9' }]);
  expect(rows.map(({ totalHours, totalAmount }) => [totalHours, totalAmount])).toEqual([
    [3.1, 50],
    [6.2, undefined],
  ]);
  expect(reportTotals(rows).amount).toBeUndefined();
});

test('an object leaves out the marks of others and those without one', () => {
  expect(reportTotals(rowsOf([{ object_id: 'a' }, { object_id: 'b' }, {}], 'a')).hours).toBe(3.1);
});

// Hours outweigh a status on the same day, repeated statuses appear once in the order they came,
// and a worked day without length still shows that there was work.
test.each<[Partial<WorkDay>[], string, string]>([
  [[{}, { status: 'REST' }], '3.1', '3,1 ч'],
  [[{ status: 'ABSENCE' }, { status: 'REST' }, { status: 'ABSENCE' }], 'П/В', 'Отсутствие, Отдых'],
  [[{ end_time: '09:00:00' }], '•', 'Работал'],
])('a day of %j', (marks, inMatrix, inCard) => {
  const cell = rowsOf(marks)[0]?.byDay.get('2025-5-1');
  expect(cell && [cellText(cell), chipText(cell)]).toEqual([inMatrix, inCard]);
});
