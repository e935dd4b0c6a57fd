/*
 * Checks the due date rules and the filtering and sorting of tasks at a fixed moment, so the
 * results don't depend on the day of the run.
 */
import type { Task } from '@/api/work/tasks';
import { DEFAULT_FILTERS, dueMatches, filterAndSortTasks, type TaskListFilters } from './taskFilters';

/**
 * Months count from zero, so this is 4 May 2026. The evening hour shows that a deadline at 9:00
 * that day is still today's.
 */
const MONDAY_EVENING = new Date(2026, 4, 4, 18);

// 11 May at 23:00 is more than seven times 24 hours ahead, yet seven calendar days, so it passes;
// 12 May is the eighth.
test.each([
  ['2026-05-03T23:59:00', 'overdue'],
  ['2026-05-04T09:00:00', 'today week'],
  ['2026-05-11T23:00:00.123456', 'week'],
  ['2026-05-12T00:00:00', ''],
  ['скоро', ''],
  [null, ''],
])('a deadline of %s passes "%s"', (deadline, passed) => {
  expect(['overdue', 'today', 'week'].filter((due) => dueMatches(deadline, due, MONDAY_EVENING)).join(' ')).toBe(
    passed,
  );
  expect(dueMatches(deadline, 'all')).toBe(true);
});

const at = (day: number) => `2026-05-0${day}T10:00:00`;
/**
 * "a" and "b" tie on purpose: both last changed on day 2, with titles that differ only in case, so
 * the id decides. "c" has no dates or priority.
 */
const TASKS: Task[] = [
  {
    id: 'b',
    title: 'Бетон',
    status: 'working',
    successful: false,
    priority: 'low',
    created_at: at(2),
    deadline: at(3),
  },
  { id: 'a', title: 'бетон', status: 'new', priority: 'high', created_at: at(1), updated_at: at(2), deadline: at(9) },
  { id: 'c', title: 'Арматура', status: 'new', executor_surname: 'Ёлкин' },
  { id: 'd', title: 'Щебень', status: 'accepted', priority: 'high', created_at: at(3), deadline: at(1) },
];

test.each<[Partial<TaskListFilters>, string]>([
  [{}, 'abc'],
  [{ query: 'елкин арм' }, 'c'],
  [{ status: 'accepted' }, 'd'],
  [{ priority: 'high' }, 'ac'],
  [{ due: 'overdue' }, 'b'],
  [{ status: 'all', sort: 'created_asc' }, 'cabd'],
  [{ status: 'all', sort: 'title_asc' }, 'cabd'],
  [{ status: 'all', sort: 'status' }, 'acbd'],
  [{ status: 'all', sort: 'deadline_desc' }, 'cabd'],
  [{ status: 'all', sort: 'something else' }, 'dbac'],
])('%j gives %s', (filters, ids) => {
  // The array is frozen, so sorting it in place would throw.
  const shown = filterAndSortTasks(Object.freeze(TASKS), { ...DEFAULT_FILTERS, ...filters }, MONDAY_EVENING);
  expect(shown.map(({ id }) => id).join('')).toBe(ids);
});
