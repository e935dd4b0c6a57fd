/*
 * Checks how people and marks become the rows, the search and the texts of the day list. The first
 * two tests share one set of rows; the others build their own input.
 */
import type { WorkDay } from '@/api/people/timesheet';
import { buildDayRows, filterDayRows, markLine, rowTitle, shiftDate } from './daySheet';

/**
 * The base is a nine-hour shift without lunch; each case overrides only what it tests.
 */
const markOf = (more: Partial<WorkDay>): WorkDay => ({
  day: 5,
  month: 3,
  year: 2025,
  status: 'WORKED',
  start_time: '09:00:00',
  end_time: '18:00:00',
  ...more,
});

/**
 * User 1 and worker 1 share an id on purpose: the mark with worker_id 1 must reach the worker and
 * leave the user unmarked. Worker 4 is archived without a mark, so no row is expected.
 */
const rows = buildDayRows(
  {
    users: [{ id: '1' }],
    workers: [
      { id: '3', surname: 'Ушедший', is_archived: true },
      { id: '4', surname: 'Давний', is_archived: true },
      { id: '1', phone_number: '+7900' },
    ],
  },
  [markOf({ worker_id: '1' }), markOf({ worker_id: '3', status: 'REST', start_time: '00:00:00' })],
);

test('staff stand first, and the archive only with a mark', () => {
  expect(rows.map((row) => [rowTitle(row), markLine(row.record)])).toEqual([
    ['Сотрудник', 'не отмечено'],
    ['+7900 (внештатный)', '09:00–18:00 · 9 ч'],
    ['Ушедший (внештатный, архив)', 'Отдых'],
  ]);
});

// The search sees the raw status, so "worked" matches whatever the letter case, while the label
// "Отдых" finds nothing.
test.each([
  [true, '', ['w-1', 'w-3']],
  [false, 'worked', ['w-1']],
  [false, '09:00', ['w-1']],
  [false, 'Отдых', []],
])('only marked: %s, search "%s"', (onlyMarked, query, keys) => {
  expect(filterDayRows(rows, onlyMarked, query).map(({ key }) => key)).toEqual(keys);
});

// Nine hours are 540 minutes; less 90 of lunch leaves 450, or 7,5 ч. An amount of 0 adds no money
// part.
test.each<[Partial<WorkDay>, string]>([
  [{ lunch_minutes: 90, amount: 3600 }, '09:00–18:00 · 7,5 ч · обед 90 мин · 3 600,00 ₽'],
  [{ end_time: '09:00:00', amount: 0, approval_status: 'approved' }, '09:00–09:00 · — · утверждено'],
  [{ status: 'ABSENCE', is_locked: true, approval_status: 'approved' }, 'Отсутствие · период закрыт'],
])('the line of %j', (mark, line) => {
  expect(markLine(markOf(mark))).toBe(line);
});

// The last input has no day 32, so it must come back untouched.
test('a step goes over the end of a month and of a year', () => {
  expect([shiftDate('31.12.2025', 1), shiftDate('1.3.2024', -1), shiftDate('32.01.2025', 1)]).toEqual([
    '01.01.2026',
    '29.02.2024',
    '32.01.2025',
  ]);
});
