import type { Id } from '@/api/common/types';
import type { Task, TaskChanges } from '@/api/work/tasks';
import { newKey } from '@/core/text/ids';
import { textOf } from '@/core/text/text';

export interface ChecklistDraftItem {
  key: string;
  /** Of an item that the task had when the form opened. */
  id?: Id;
  title: string;
  text: string;
  /** Made by a save that failed later on. The server tells no id, so the row is neither sent again nor changed. */
  created?: boolean;
}

/** Stands for an empty description: the server takes no empty text. That of a checklist item is its title. */
const NO_TEXT = '—';

const toSeconds = (moment?: string | null) => moment?.slice(0, 19) ?? '';

export const draftOf = (task: Task | undefined, userId: string | undefined) => ({
  executor: String(task?.executor_id ?? userId ?? ''),
  title: task?.title ?? '',
  text: task?.text ?? '',
  type: String(task?.type_id ?? ''),
  priority: task?.priority || 'average',
  deadline: toSeconds(task?.deadline),
  checkpoint: toSeconds(task?.checkpoint),
  checkbox: toSeconds(task?.checkbox),
});

export type TaskDraft = ReturnType<typeof draftOf>;

export const checklistOf = (task?: Task): ChecklistDraftItem[] =>
  (task?.mini_tasks ?? []).map(({ id, title, text }) => ({
    key: String(id),
    id,
    title: textOf(title),
    text: text && text !== title ? textOf(text) : '',
  }));

/** The rows without those that a failed save created, once the task has been read with them. */
export const withoutRepeats = (rows: ChecklistDraftItem[], task?: Task) =>
  rows.filter(({ created, title }) => !(created && task?.mini_tasks?.some((item) => item.title === title.trim())));

export const emptyRow = (): ChecklistDraftItem => ({ key: newKey(), title: '', text: '' });

/** The rows that have a title, as they are sent. */
export const filledRows = (rows: ChecklistDraftItem[]) =>
  rows
    .filter(({ title }) => title.trim())
    .map((row) => ({ ...row, title: row.title.trim(), text: row.text.trim() || row.title.trim() }));

/** The first row that would be passed over although something is typed into it, or stored. */
export function checklistFault(rows: ChecklistDraftItem[]) {
  const place = rows.findIndex(({ id, title, text }) => !title.trim() && (id !== undefined || text.trim()));
  return place < 0 ? undefined : `Чек-лист, пункт ${place + 1}: укажите, что сделать`;
}

export const MOMENT_LABELS = { deadline: 'Дедлайн', checkpoint: 'Контрольная точка', checkbox: 'Отметка' };

export type MomentName = keyof typeof MOMENT_LABELS;

/** Why a typed moment doesn't read; its value is empty then, as if nothing were typed. */
export type UnreadMoments = { [name in MomentName]?: string };

/** The first thing that stops the save. */
export function draftFault(draft: TaskDraft, unread: UnreadMoments = {}): string | undefined {
  if (!draft.executor) return 'Выберите исполнителя';
  if (!draft.title.trim()) return 'Укажите название';
  if (!draft.deadline) return 'Укажите дедлайн';
  for (const name of ['checkpoint', 'checkbox'] as const) {
    if (unread[name]) return `${MOMENT_LABELS[name]}: ${unread[name]}`;
    if (draft[name] > draft.deadline) return `${MOMENT_LABELS[name]} не может быть позже дедлайна`;
  }
  return undefined;
}

export const changesOf = (draft: TaskDraft): TaskChanges => ({
  title: draft.title.trim(),
  text: draft.text.trim() || NO_TEXT,
  deadline: draft.deadline,
  priority: draft.priority,
  type_id: draft.type || null,
  checkpoint: draft.checkpoint || null,
  checkbox: draft.checkbox || null,
});
