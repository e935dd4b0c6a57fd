/*
 * Decides what a viewer may do with a task from its status, its people and its flags. A table of
 * steps is the single source for both the action buttons and the board's moves, so a change to a
 * step reaches both. The two differ on a blocked task: it has no buttons but keeps its moves.
 */
import { STATUS_LABELS, type Task, type TaskStep } from '@/api/work/tasks';
import { type AnyId, isSameId } from '@/core/text/ids';
import { labelOf } from '@/core/text/text';

// These rules decide only what the screens offer; the server decides what it accepts.

export interface Viewer {
  userId: AnyId;
}

export interface TaskAction {
  action: TaskStep;
  label: string;
  destructive?: true;
}

export const isCreator = (task: Task, { userId }: Viewer) => isSameId(task.creator_id, userId);
const isExecutor = (task: Task, { userId }: Viewer) => isSameId(task.executor_id, userId);

/**
 * A strict comparison, since null or a missing value means that nothing has been declined.
 */
export const isDeclined = (task: Task) => task.successful === false;

/** Whether it may still be edited or delegated. */
export const isOpen = (task: Task) => task.status !== 'accepted' && !task.is_blocked;

interface Step {
  offer: TaskAction;
  from: string[];
  /**
   * Missing for a step that can't be made by moving a card on the board.
   */
  to?: string;
  allows: (task: Task, viewer: Viewer) => boolean;
}

/**
 * The order here is the order of the offered actions.
 */
const STEPS: Step[] = [
  { offer: { action: 'work', label: 'Взять в работу' }, from: ['new'], to: 'working', allows: isExecutor },
  { offer: { action: 'complete', label: 'Завершить' }, from: ['working'], to: 'completed', allows: isExecutor },
  {
    offer: { action: 'accept', label: 'Подтвердить завершение' },
    from: ['completed'],
    to: 'accepted',
    // A completed task that was declined can't be accepted, and no other step starts from
    // 'completed'.
    allows: (task, viewer) => isCreator(task, viewer) && !isDeclined(task),
  },
  { offer: { action: 'cancel', label: 'Отклонить', destructive: true }, from: ['new', 'working'], allows: isExecutor },
];

const stepsOf = (task: Task, viewer: Viewer) =>
  STEPS.filter(({ from, allows }) => from.includes(task.status) && allows(task, viewer));

/**
 * The refusal hides the status: a declined task that is 'completed' reads "Отклонено".
 */
export const taskStatusLabel = (task: Task) => (isDeclined(task) ? 'Отклонено' : labelOf(STATUS_LABELS, task.status));

export const availableActions = (task: Task, viewer: Viewer): TaskAction[] =>
  task.is_blocked ? [] : stepsOf(task, viewer).map(({ offer }) => offer);

/**
 * Being the executor isn't enough to edit; someone who is both may do so as the creator.
 */
export const canEditTask = (task: Task, viewer: Viewer) => isCreator(task, viewer) && isOpen(task);

/** The board offers the moves of a blocked task too, and shows the server's refusal. */
export const canMoveTo = (task: Task, viewer: Viewer, status: string) =>
  stepsOf(task, viewer).some(({ to }) => to === status);
