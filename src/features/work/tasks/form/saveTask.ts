import type { Id } from '@/api/common/types';
import { createMiniTask, createTask, patchTaskStatus, updateMiniTask, updateTask } from '@/api/work/tasks';
import { QueuedOfflineError } from '@/core/server/errors';
import { isSameId } from '@/core/text/ids';
import { type ChecklistDraftItem, changesOf, filledRows, type TaskDraft } from './taskDraft';

interface Typed {
  organization_id: Id;
  draft: TaskDraft;
  rows: ChecklistDraftItem[];
}

/** Gives the new task's id, where the server tells it. */
export async function saveNewTask({ organization_id, draft, rows }: Typed, userId?: Id): Promise<Id | undefined> {
  const task = await createTask({
    ...changesOf(draft),
    executor_id: draft.executor,
    organization_id,
    mini_tasks: filledRows(rows).map(({ title, text }) => ({ title, text, organization_id })),
  });
  const id = String(task?.id ?? '') || undefined;
  // One's own task starts in work. It exists either way, and its card offers the step again.
  if (id && isSameId(draft.executor, userId)) await patchTaskStatus(id, 'work').catch(() => {});
  return id;
}

/** Sends the task, then its checklist row by row; a failure leaves the rest unsent. Tells of each row it creates. */
export async function saveEditedTask(task_id: Id, typed: Typed, onCreated: (key: string) => void): Promise<Id> {
  const { organization_id, draft, rows } = typed;
  // A write that waits for a connection is accepted: those after it must join it, or they would be lost.
  const waiting: QueuedOfflineError[] = [];
  const letWait = (failure: unknown) => {
    if (!(failure instanceof QueuedOfflineError)) throw failure;
    waiting.push(failure);
  };

  await updateTask(task_id, changesOf(draft)).catch(letWait);
  for (const { key, id, title, text, created } of filledRows(rows)) {
    if (id !== undefined) {
      await updateMiniTask(id, { organization_id, title, text }).catch(letWait);
    } else if (!created) {
      await createMiniTask({ task_id, organization_id, title, text }).catch(letWait);
      onCreated(key);
    }
  }
  if (waiting[0]) throw waiting[0];
  return task_id;
}
