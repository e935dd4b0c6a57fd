/*
 * Lists the options of the task filters and turns the chosen ones into a request. The server is
 * asked for one status and one priority at most, so 'active', which covers two statuses, and the
 * choice of due date are left to the device. The values must match those that the filtering in
 * taskFilters understands.
 */
import { getParticipantTasks, getTasks, STATUS_LABELS } from '@/api/work/tasks';
import { PRIORITY_OPTIONS } from '@/features/work/tasks/taskTexts';
import type { TaskListFilters } from './taskFilters';

/**
 * "as const" keeps the values literal, so that TaskScope below is derived from this list and a new
 * scope is added in one place.
 */
export const TASK_SCOPE_OPTIONS = [
  { value: 'mine', label: 'Мои' },
  { value: 'creator', label: 'Я создатель' },
  { value: 'spectator', label: 'Наблюдаю' },
  { value: 'involved', label: 'С участием' },
  { value: 'all', label: 'Все' },
] as const;

export type TaskScope = (typeof TASK_SCOPE_OPTIONS)[number]['value'];

/**
 * The statuses come from the shared labels, so one added there appears here by itself.
 */
export const TASK_STATUS_FILTER_OPTIONS = [
  { value: 'active', label: 'Активные (новые и в работе)' },
  { value: 'all', label: 'Все статусы' },
  ...Object.entries(STATUS_LABELS).map(([value, label]) => ({ value, label })),
];

export const TASK_PRIORITY_FILTER_OPTIONS = [{ value: 'all', label: 'Любой приоритет' }, ...PRIORITY_OPTIONS];

export const TASK_DUE_OPTIONS = [
  { value: 'all', label: 'Любой срок' },
  { value: 'overdue', label: 'Просрочены' },
  { value: 'today', label: 'На сегодня' },
  { value: 'week', label: 'На неделю' },
];

/**
 * 'deadline_asc' has no entry of its own among the orders in taskFilters; it works through the
 * fallback there.
 */
export const TASK_SORT_OPTIONS = [
  { value: 'created_desc', label: 'Сначала новые' },
  { value: 'created_asc', label: 'Сначала старые' },
  { value: 'title_asc', label: 'По алфавиту А–Я' },
  { value: 'deadline_asc', label: 'Срок: сначала ближние' },
  { value: 'deadline_desc', label: 'Срок: сначала дальние' },
];

/** The filters that are chosen, as against the typed search and the stored order. */
export type TaskChoices = Pick<TaskListFilters, 'status' | 'priority' | 'due'>;

/** What the server can filter by; the device does it all once more. */
export const serverFilter = ({ status, priority }: TaskChoices) => [
  status === 'all' || status === 'active' ? '' : status,
  priority === 'all' ? '' : priority,
];

/**
 * Tasks with participation are read by a separate call that takes no filters, so the device alone
 * applies the choices to them. Elsewhere the scope picks which field carries the user's id, and an
 * empty status or priority becomes undefined.
 */
export function readScope(org: string, scope: TaskScope, userId: string | undefined, choices: TaskChoices) {
  if (scope === 'involved' && userId) return getParticipantTasks(org, userId);
  const [status, priority] = serverFilter(choices);
  return getTasks({
    organization_id: org,
    executor_id: scope === 'mine' ? userId : undefined,
    creator_id: scope === 'creator' ? userId : undefined,
    spectator_id: scope === 'spectator' ? userId : undefined,
    status: status || undefined,
    priority: priority || undefined,
  });
}
