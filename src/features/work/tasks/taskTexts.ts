/*
 * Turns tasks and users into the texts, options and badge tones that the screens show. Names put
 * the surname first, and the decision whether a task is declined is taken from taskRules, so the
 * tone and the status label agree.
 */
import type { OrgUser } from '@/api/admin/admin';
import { PRIORITY_LABELS, type Task } from '@/api/work/tasks';
import { isSameId } from '@/core/text/ids';
import { joinParts } from '@/core/text/text';
import type { BadgeTone } from '@/ui/controls/Badge';
import type { SelectOption } from '@/ui/fields/options';
import { isDeclined } from './taskRules';

export const creatorName = (task: Task) => joinParts([task.creator_surname, task.creator_name], ' ');
export const executorName = (task: Task) => joinParts([task.executor_surname, task.executor_name], ' ');

/**
 * Falls back to the username and then to the id, so that a user without a name can still be told
 * apart in a list.
 */
export const staffName = ({ id, surname, name, username }: OrgUser) =>
  joinParts([surname, name], ' ') || username || String(id);

/** The users who can be given a part in a task, but for those who have one. */
export const staffOptions = (users: OrgUser[] = [], taken: (string | null | undefined)[] = []): SelectOption[] =>
  users
    .filter((user) => !user.is_blocked && !taken.some((id) => isSameId(id, user.id)))
    .map((user) => ({ value: String(user.id), label: staffName(user) }));

/**
 * Keeps the order in which the labels are declared.
 */
export const PRIORITY_OPTIONS = Object.entries(PRIORITY_LABELS).map(([value, label]) => ({ value, label }));

/**
 * A status missing here gives undefined, which the task list answers with a plain background.
 */
const STATUS_TONES: Record<string, BadgeTone> = {
  new: 'warning',
  working: 'primary',
  completed: 'success',
  accepted: 'neutral',
};

/** None for a status that the app doesn't know. */
export const statusTone = (task: Task) => (isDeclined(task) ? 'danger' : STATUS_TONES[task.status]);
