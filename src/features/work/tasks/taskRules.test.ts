/*
 * Checks which steps, board moves and edits a task offers to its creator, its executor and others.
 * Each row gives the changes to a base task, the viewer's id and the expected results.
 */
import type { Task } from '@/api/work/tasks';
import { availableActions, canEditTask, canMoveTo, taskStatusLabel } from './taskRules';

/**
 * The base is a new task with different people as creator and executor; a row overrides only what
 * it is about.
 */
const task = (more: Partial<Task>): Task => ({
  id: 't',
  title: 'Т',
  status: 'new',
  creator_id: '1',
  executor_id: '2',
  ...more,
});

// The creator is 1 and the executor 2; the session may hold an id as a number.
test.each<[Partial<Task>, string | number | null, string, string, boolean]>([
  [{}, 2, 'work cancel', 'working', false],
  [{}, 1, '', '', true],
  [{}, '3', '', '', false],
  [{ status: 'working' }, '2', 'complete cancel', 'completed', false],
  [{ status: 'completed' }, '2', '', '', false],
  [{ status: 'completed' }, '1', 'accept', 'accepted', true],
  [{ status: 'completed', executor_id: '1' }, '1', 'accept', 'accepted', true],
  [{ status: 'completed', successful: false }, '1', '', '', true],
  [{ successful: false }, '2', 'work cancel', 'working', false],
  [{ status: 'accepted', executor_id: '1' }, '1', '', '', false],
  [{ is_blocked: true, executor_id: '1' }, '1', '', 'working', false],
  [{ status: 'paused', executor_id: '1' }, '1', '', '', true],
  [{ executor_id: null, creator_id: null }, null, '', '', false],
])('%j offers user %j the steps "%s" and the move "%s"; editing: %s', (more, userId, steps, move, edits) => {
  const [one, viewer] = [task(more), { userId }];
  // Tries each status as a target. A cancel leads to none of them, so it appears among the steps
  // but never among the moves.
  const moves = ['new', 'working', 'completed', 'accepted'].filter((status) => canMoveTo(one, viewer, status));
  // The steps are compared in the order in which they are offered. A blocked task has none, though
  // its move to 'working' remains.
  expect(
    availableActions(one, viewer)
      .map(({ action }) => action)
      .join(' '),
  ).toBe(steps);
  expect(moves.join(' ')).toBe(move);
  expect(canEditTask(one, viewer)).toBe(edits);
});

test('a declined task says so whatever its status; an unknown status shows its code', () => {
  // Only false means declined: null leaves the usual label of the status.
  const cases = [{ status: 'completed', successful: false }, { successful: null }, { status: 'paused' }];
  expect(cases.map(task).map(taskStatusLabel)).toEqual(['Отклонено', 'Новая', 'paused']);
});
