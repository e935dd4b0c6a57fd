import { PRIORITY_LABELS, type Task } from '@/api/work/tasks';
import { dateTimeRu, dayRu, NONE } from '@/core/text/format';
import { isSameId } from '@/core/text/ids';
import { labelOf } from '@/core/text/text';
import { isCreator, taskStatusLabel, type Viewer } from '@/features/work/tasks/taskRules';
import { creatorName, executorName } from '@/features/work/tasks/taskTexts';

const momentText = (moment?: string | null) => dateTimeRu(moment).replace(' ', ', ');

export function taskFacts(task: Task): [label: string, value: string][] {
  const { source, planned_start, planned_end } = task;
  const facts: [string, string][] = [
    ['Автор', creatorName(task) || NONE],
    ['Исполнитель', executorName(task) || NONE],
    ['Приоритет', labelOf(PRIORITY_LABELS, task.priority)],
    ['Тип', task.type_title || NONE],
    ['Дедлайн', momentText(task.deadline)],
    ['Контрольная точка', momentText(task.checkpoint)],
    ['Отметка', momentText(task.checkbox)],
    ['Создана', momentText(task.created_at)],
    ['В работе с', momentText(task.working_at)],
    ['Завершена', momentText(task.completed_at)],
    ['Принята', momentText(task.accepted_at)],
  ];
  if (source) facts.push(['Источник', source]);
  if (planned_start || planned_end) facts.push(['План', `${dayRu(planned_start, '…')} — ${dayRu(planned_end, '…')}`]);
  return facts;
}

/** What the creator accepts. */
export const taskSeen = (task: Task) => [
  task.title,
  task.text,
  taskStatusLabel(task),
  taskFacts(task),
  task.mini_tasks?.map(({ title, text, completed_at }) => [title, text, Boolean(completed_at)]),
  task.records?.map(({ id }) => id),
];

/** Whom the viewer would ring about the task. */
export function otherParty(task: Task, viewer: Viewer) {
  const { executor_id, creator_id } = task;
  if (executor_id && !isSameId(executor_id, viewer.userId)) return { id: executor_id, name: executorName(task) };
  return creator_id && !isCreator(task, viewer) ? { id: creator_id, name: creatorName(task) } : undefined;
}
