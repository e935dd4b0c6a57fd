/*
 * Holds the rules of the board: its columns, the step that leads into each, the search and the
 * sorting of tasks into columns. A task's status picks its column, but a declined one is left out
 * of the columns while the search still finds it.
 */
import type { Task, TaskStatus, TaskStep } from '@/api/work/tasks';
import { matchesQuery } from '@/core/text/search';
import { isDeclined } from '@/features/work/tasks/taskRules';
import { creatorName, executorName } from '@/features/work/tasks/taskTexts';

export interface BoardColumn {
  status: TaskStatus;
  title: string;
}

/**
 * The move sheet lists its rows in this order, and the titles also serve in its success message.
 */
export const BOARD_COLUMNS: BoardColumn[] = [
  { status: 'new', title: 'Новые' },
  { status: 'working', title: 'В работе' },
  { status: 'completed', title: 'На проверке' },
  { status: 'accepted', title: 'Завершённые' },
];

/** The step that brings a task into a column. */
export const BOARD_MOVE_ACTIONS: { [status in TaskStatus]?: TaskStep } = {
  working: 'work',
  completed: 'complete',
  accepted: 'accept',
};

export const searchBoard = (tasks: Task[], query: string) =>
  tasks.filter((task) => {
    // These fields are matched as stored, so `status` is the code, such as 'working', and not the
    // column's title.
    const { title, status, deadline, source, planned_start, planned_end } = task;
    return matchesQuery(
      [title, status, deadline, source, planned_start, planned_end, executorName(task), creatorName(task)],
      query,
    );
  });

/** A declined task stands in no column. */
export const tasksIn = (tasks: Task[], { status }: BoardColumn) =>
  tasks.filter((task) => task.status === status && !isDeclined(task));
