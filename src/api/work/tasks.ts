/*
 * Reads and changes tasks with their checklists, comments, spectators and types through the shared
 * `api` client. Tasks that are read pass through `withWaitingDeeds`, which lays queued ticks and
 * delegations over the server's answer, so a list and a single task agree while the connection is
 * down. Writes with a `waits` label can be queued. Steps of a task's life have none and are sent
 * at once or fail. The checklist label is shared: `patchTaskStatus` names it in `after`, so a tick
 * still in the queue holds back finishing.
 */
import { toggle } from '@/api/common/toggle';
import type { Id, IsoDate, LocalDateTime } from '@/api/common/types';
import { knownRecords, nameOf } from '@/core/queue/knownNames';
import { getQueue } from '@/core/queue/waitingWrites';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing } from '@/core/server/reply';
import { nowIsoLocal } from '@/core/text/format';

export const STATUS_LABELS = {
  new: 'Новая',
  working: 'В процессе',
  completed: 'На проверке',
  accepted: 'Завершено',
};

export const PRIORITY_LABELS = {
  very_low: 'Очень низкий',
  low: 'Низкий',
  average: 'Средний',
  high: 'Высокий',
  very_high: 'Очень высокий',
};

export type TaskStatus = keyof typeof STATUS_LABELS;
/**
 * The steps are path segments, not statuses: "complete" is a step, "completed" a status. "cancel"
 * has no status of its own and shows in `successful` instead.
 */
export type TaskStep = 'work' | 'complete' | 'accept' | 'cancel';

/** An item of a task's checklist. Nothing unticks one. */
export interface MiniTask {
  id: Id;
  title: string | null;
  text?: string | null;
  /**
   * Any value counts as ticked. For a tick that still waits, `withWaitingDeeds` puts the device's
   * current local time here.
   */
  completed_at?: string | null;
  is_blocked?: boolean;
}

export interface TaskAttachment {
  id: Id;
  text?: string | null;
  record_url: string;
}

/** What one staff user, the creator, gives another or themself to do. */
export interface Task {
  id: Id;
  title: string;
  text?: string | null;
  /** A `TaskStatus`, as far as the app knows them. */
  status: string;
  /** False when the executor declined it; the status stays what it was. */
  successful?: boolean | null;
  priority?: string | null;
  type_id?: Id | null;
  type_title?: string | null;
  executor_id?: Id | null;
  /**
   * Null while a delegation waits, since `executor_name` then holds the whole name, surname
   * included.
   */
  executor_surname?: string | null;
  executor_name?: string | null;
  creator_id?: Id | null;
  creator_surname?: string | null;
  creator_name?: string | null;
  deadline?: LocalDateTime | null;
  /** The control point. */
  checkpoint?: LocalDateTime | null;
  /** The mark. */
  checkbox?: LocalDateTime | null;
  created_at?: string | null;
  updated_at?: string | null;
  working_at?: string | null;
  completed_at?: string | null;
  accepted_at?: string | null;
  source?: string | null;
  planned_start?: IsoDate | null;
  planned_end?: IsoDate | null;
  estimate_id?: Id | null;
  is_blocked?: boolean;
  mini_tasks?: MiniTask[] | null;
  records?: TaskAttachment[] | null;
}

export interface TaskComment {
  id: Id;
  text: string;
  creator_name?: string | null;
  creator_surname?: string | null;
}

export interface TaskSpectator {
  id: Id;
  user_id: Id;
}

export interface TaskType {
  id: Id;
  title: string;
  is_blocked?: boolean;
}

/**
 * An empty filter is the same as a missing one, because `getTasks` drops both.
 */
interface TaskQuery {
  organization_id: Id;
  executor_id?: Id;
  creator_id?: Id;
  spectator_id?: Id;
  status?: string;
  priority?: string;
}

/**
 * No field is optional, so an edit states them all, with null for a type, checkpoint or mark that
 * isn't set.
 */
export interface TaskChanges {
  title: string;
  text: string;
  deadline: LocalDateTime;
  priority: string;
  type_id: Id | null;
  checkpoint: LocalDateTime | null;
  checkbox: LocalDateTime | null;
}

interface MiniTaskBody {
  organization_id: Id;
  title: string;
  text: string;
}

/**
 * The checklist travels inside the new task, so its items need no `task_id`, unlike those of
 * `createMiniTask`.
 */
interface NewTask extends TaskChanges {
  executor_id: Id;
  organization_id: Id;
  mini_tasks: MiniTaskBody[];
}

interface OfTask {
  task_id: Id;
  organization_id: Id;
}

/** A delegation and a tick are sent without a body, so their paths tell what waits. */
function withWaitingDeeds(task: Task): Task {
  // Has to match the address that `delegateTask` produces, with the new executor as its last and
  // only parameter: whatever follows the prefix is taken for the id.
  // `tasks/task-3/delegate?new_executor_id=user-1` gives `user-1`.
  const delegation = path`tasks/${task.id}/delegate?new_executor_id=`;
  // Of several waiting delegations the latest counts.
  const delegated = getQueue().findLast(({ url }) => url.startsWith(delegation));
  const executor_id = delegated && decodeURIComponent(delegated.url.slice(delegation.length));
  // Records of other kinds may come up for the same id; one with a `username` is taken. Without a
  // delegation the lookup runs on an empty id and its result goes unused.
  const executor_name = nameOf(knownRecords(executor_id ?? '').findLast((record) => 'username' in record));
  // A time from the server wins over a waiting tick. The path is compared whole, so a waiting
  // "block" of the same item doesn't tick it.
  const ticked = (item: MiniTask) =>
    !item.completed_at && getQueue().some(({ url }) => url === path`mini_tasks/${item.id}/complete`)
      ? { ...item, completed_at: nowIsoLocal() }
      : item;
  // Builds a copy and leaves the given task as it was. With no delegation the spread adds nothing,
  // and the fallback keeps a null checklist null.
  return {
    ...task,
    ...(executor_id && { executor_id, executor_surname: null, executor_name }),
    mini_tasks: task.mini_tasks?.map(ticked) ?? task.mini_tasks,
  };
}

/**
 * Empty values are left out of the query: `{ organization_id: 'org-1', status: '' }` asks by
 * organization alone. An empty `executor_id` therefore widens the list and doesn't empty it.
 */
export const getTasks = (query: TaskQuery) =>
  api
    .get('tasks/', {
      params: Object.fromEntries(Object.entries(query).filter(([, value]) => value)),
      amend: withWaitingDeeds,
    })
    .then(asList<Task>);

/** The tasks that a user does, gave or follows, each once. */
export async function getParticipantTasks(organization_id: Id, userId: Id): Promise<Task[]> {
  // One request for each role, all at once. If one fails the whole call fails, so a partial list
  // is never taken for the full one.
  const lists = await Promise.all(
    ['executor_id', 'creator_id', 'spectator_id'].map((role) => getTasks({ organization_id, [role]: userId })),
  );
  // A repeated id keeps its first place but takes its last copy: lists of 7, 8 and 8, 9 give 7, 8,
  // 9, with 8 from the second. Keys are strings, so 8 and "8" are one task.
  return [...new Map(lists.flat().map((task) => [String(task.id), task])).values()];
}

export const getTaskById = (id: Id) => api.get<Task>(path`tasks/${id}`, { amend: withWaitingDeeds }).then(asCreated);

export const createTask = (task: NewTask) =>
  api.post<Partial<Task>>('tasks/', task, { waits: 'Задача' }).then(asCreated);

export const updateTask = (id: Id, changes: TaskChanges) =>
  api.patch(path`tasks/${id}`, changes, { waits: 'Задача' }).then(asNothing);

/** A finished task takes no more changes of its checklist. */
export const patchTaskStatus = (id: Id, action: TaskStep, time = 2) =>
  api
    .patch(path`tasks/${id}/${action}`, undefined, {
      params: { time },
      after: action === 'work' ? [] : [{ what: ['Пункт чек-листа'] }],
    })
    .then(asNothing);

/**
 * The executor goes in the query and the body stays empty; `withWaitingDeeds` reads the id back
 * from there, so the two must change together.
 */
export const delegateTask = (id: Id, new_executor_id: Id) =>
  api.patch(path`tasks/${id}/delegate`, undefined, { waits: 'Задача', params: { new_executor_id } }).then(asNothing);

export const setTaskBlocked = (id: Id, blocked: boolean) => toggle(path`tasks/${id}`, 'block', blocked, 'Задача');

/** The reason that a decline has left on its task so far. */
export interface DeclineProgress {
  /**
   * The whole comment text with its prefix, not the bare reason.
   */
  storedReason?: string;
}

/**
 * Stores the reason as a comment, then declines. Comments can't be taken back, so a caller that may try again keeps
 * one `progress` for all tries: the same reason is then stored once.
 */
export async function cancelTaskWithReason(id: Id, org: Id, reason: string, progress: DeclineProgress = {}) {
  // Trimmed before it is compared, so a retry that differs only in outer spaces isn't stored
  // again.
  const text = `Причина отмены: ${reason.trim()}`;
  if (progress.storedReason !== text) {
    // Without a `waits` label, unlike `postTaskComment`. If it fails, `progress` stays untouched
    // and the decline isn't sent.
    await api.post('comments/', { text, task_id: id, organization_id: org });
    // Noted before the decline is tried: should that fail, the next try with the same `progress`
    // goes straight to it. A changed reason is posted as a further comment.
    progress.storedReason = text;
  }
  await patchTaskStatus(id, 'cancel');
}

export const getTaskComments = (task_id: Id) => api.get('comments/', { params: { task_id } }).then(asList<TaskComment>);

export const postTaskComment = (comment: OfTask & { text: string }) =>
  api.post<TaskComment>('comments/', comment, { waits: 'Комментарий' }).then(asCreated);

export const getTaskSpectators = (organization_id: Id, task_id: Id) =>
  api.get('spectators/', { params: { organization_id, task_id } }).then(asList<TaskSpectator>);

export const addTaskSpectator = (spectator: OfTask & { user_id: Id }) =>
  api.post('spectators/', spectator, { waits: 'Наблюдатель задачи' }).then(asNothing);

export const getTaskTypes = remembered((organization_id: Id) =>
  api.get('task_types/', { params: { organization_id } }).then(asList<TaskType>),
);

export const createMiniTask = (item: OfTask & MiniTaskBody) =>
  api.post('mini_tasks/', item, { waits: 'Пункт чек-листа' }).then(asNothing);

export const updateMiniTask = (id: Id, item: MiniTaskBody) =>
  api.patch(path`mini_tasks/${id}`, item, { waits: 'Пункт чек-листа' }).then(asNothing);

/**
 * The path of "complete" is what `withWaitingDeeds` looks for in the queue, so a change of its
 * form has to be made there too.
 */
export const miniTaskAction = (id: Id, action: 'complete' | 'block' | 'unblock') =>
  api.patch(path`mini_tasks/${id}/${action}`, undefined, { waits: 'Пункт чек-листа' }).then(asNothing);
