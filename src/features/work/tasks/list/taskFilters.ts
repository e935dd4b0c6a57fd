/*
 * Filters the tasks by search, status, priority and due date, then sorts what is left. Each task
 * that passes is wrapped with its sort keys, the wrappers are sorted, and the tasks are taken out
 * again. The orders named "created" go by the last update, and by the creation time only where
 * there is no update.
 */
import type { Task } from '@/api/work/tasks';
import { DAY_MS } from '@/core/text/days';
import { readMoment } from '@/core/text/format';
import { compareRu } from '@/core/text/order';
import { matchesQuery } from '@/core/text/search';

export interface TaskListFilters {
  query: string;
  /** "all", "active" or a status. */
  status: string;
  /** "all" or a priority. */
  priority: string;
  /** "all", "overdue", "today" or "week". */
  due: string;
  sort: string;
}

export const DEFAULT_FILTERS: TaskListFilters = {
  query: '',
  status: 'active',
  priority: 'all',
  due: 'all',
  sort: 'created_desc',
};

const STATUS_SORT_RANK: Record<string, number> = { new: 0, working: 1, completed: 2, accepted: 3 };
const WEEK_MS = 7 * DAY_MS;

/**
 * Midnight in the device's time zone, so two moments of one day give the same number.
 */
const dayStart = (moment: Date) => new Date(moment.getFullYear(), moment.getMonth(), moment.getDate()).getTime();

/** Goes by calendar days: a task that was due this morning is today's, not overdue. */
export function dueMatches(deadline: Task['deadline'], due: string, now = new Date()): boolean {
  if (due === 'all') return true;
  const moment = readMoment(deadline);
  // A missing or unreadable deadline passes only 'all'.
  if (!moment) return false;
  const ahead = dayStart(moment) - dayStart(now);
  if (due === 'overdue') return ahead < 0;
  // The week runs from today to the same weekday of the next week, both included. A value not
  // handled above is treated as 'week'.
  return due === 'today' ? ahead === 0 : ahead >= 0 && ahead <= WEEK_MS;
}

const statusMatches = ({ status }: Task, wanted: string) =>
  wanted === 'active' ? status === 'new' || status === 'working' : wanted === 'all' || status === wanted;

/**
 * A task without a priority passes whichever priority is chosen.
 */
const passes = (task: Task, { query, status, priority, due }: TaskListFilters, now: Date) =>
  matchesQuery(
    [task.title, task.creator_surname, task.creator_name, task.executor_surname, task.executor_name, task.source],
    query,
  ) &&
  statusMatches(task, status) &&
  (priority === 'all' || !task.priority || task.priority === priority) &&
  dueMatches(task.deadline, due, now);

/** The times are read once for each task, not at each comparison. */
const withKeys = (task: Task) => ({
  task,
  changed: readMoment(task.updated_at || task.created_at)?.getTime() ?? 0,
  deadline: readMoment(task.deadline)?.getTime() ?? Number.MAX_SAFE_INTEGER,
  rank: STATUS_SORT_RANK[task.status] ?? 9,
});

type Order = (a: ReturnType<typeof withKeys>, b: ReturnType<typeof withKeys>) => number;

/**
 * Ids settle equal titles, so the order doesn't depend on how the server sorted them.
 */
const byTitle: Order = ({ task: a }, { task: b }) =>
  compareRu(a.title, b.title) || String(a.id).localeCompare(String(b.id));
/**
 * Tasks without a deadline come last. Their key is a finite number because Infinity minus Infinity
 * would give NaN.
 */
const byDeadline: Order = (a, b) => a.deadline - b.deadline;

const ORDERS: Record<string, Order> = {
  // A task with no readable time counts as 0, so it stands last here and first in the opposite
  // order.
  created_desc: (a, b) => b.changed - a.changed || byTitle(a, b),
  created_asc: (a, b) => a.changed - b.changed || byTitle(a, b),
  title_asc: byTitle,
  status: (a, b) => a.rank - b.rank || b.changed - a.changed,
  // The arguments are swapped, which also brings tasks without a deadline to the top.
  deadline_desc: (a, b) => byDeadline(b, a),
};

/**
 * filter makes a new array, so sort never touches the caller's. An order not found in ORDERS falls
 * back to the nearest deadline first.
 */
export const filterAndSortTasks = (tasks: readonly Task[], filters: TaskListFilters, now = new Date()): Task[] =>
  tasks
    .filter((task) => passes(task, filters, now))
    .map(withKeys)
    .sort(ORDERS[filters.sort] ?? byDeadline)
    .map(({ task }) => task);
