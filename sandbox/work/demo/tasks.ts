/*
 * Builds demo tasks in various stages, along with their types, comments and spectators. A short
 * line gives the main facts of a task, makeTask derives its dates from the status and deadline,
 * and DETAILS adds what few tasks have. Tasks are linked by number, so the order of the lines
 * matters.
 */
import type { MiniTask, Task } from '@/api/work/tasks';
import type { Row } from '../../kit/db';
import { sheetUrl } from '../../kit/files';
import { day, moment, rows } from '../../kit/random';

/**
 * Joins the task type of the API with Row, so that the general helpers for rows accept it as well.
 */
export interface StoredTask extends Task, Row {
  /**
   * The checklist is required here, so code may search it or push to it without checking that it
   * exists.
   */
  mini_tasks: (MiniTask & Row)[];
}

/**
 * Creator and executor are numbers of users; due is the deadline in days from today, negative when
 * it has passed.
 */
type Line = [title: string, creator: number, executor: number, status: string, priority: string, due: number];

/**
 * The place in this list gives the id: the first line is task-1. DETAILS, comments and spectators
 * rely on it.
 */
const TASKS: Line[] = [
  ['Принять армирование плиты перекрытия', 1, 2, 'completed', 'high', 0],
  ['Согласовать график поставки бетона', 2, 1, 'working', 'very_high', 1],
  ['Выставить ограждение котлована', 1, 2, 'new', 'high', 3],
  ['Подписать акты скрытых работ', 3, 1, 'new', 'average', -2],
  ['Подготовить площадку под башенный кран', 1, 2, 'working', 'average', 6],
  ['Сверить остатки цемента на складе', 1, 4, 'accepted', 'low', -9],
  ['Вывезти строительный мусор', 1, 2, 'new', 'very_low', -1],
  ['Заказать зимнюю спецодежду', 3, 1, 'new', 'low', 20],
  ['Продлить договор аренды бытовок', 1, 1, 'working', 'average', 0],
  ['Передать табель в бухгалтерию', 3, 2, 'accepted', 'high', -5],
  ['Проверить смету на кровлю', 2, 1, 'completed', 'average', 2],
  ['Заменить масло в экскаваторе', 2, 8, 'new', 'average', 4],
];

/**
 * The text repeats the title unless the last argument gives another one, as it can for any field.
 */
const item = (number: number, title: string, more: Partial<MiniTask> = {}) => ({
  id: `mini-task-${number}`,
  title,
  text: title,
  completed_at: null,
  is_blocked: false,
  ...more,
});

/** What some of the tasks have beside their line, by their number. */
const DETAILS: Record<number, Partial<StoredTask>> = {
  1: {
    text: 'Секция 2, третий этаж. До заливки проверить шаг арматуры и защитный слой.',
    type_id: 'task-type-1',
    checkpoint: moment(-1, 12),
    mini_tasks: [
      item(1, 'Шаг арматуры', { text: '200 мм по проекту', completed_at: moment(-1, 11) }),
      item(2, 'Защитный слой', { text: 'Фиксаторы 25 мм', completed_at: moment(-1, 12) }),
    ],
    records: [{ id: 'task-record-1', text: 'Схема армирования', record_url: sheetUrl('Схема армирования') }],
  },
  2: {
    text: 'Нужно 120 м³ В25 тремя заливками.',
    type_id: 'task-type-2',
    checkbox: moment(0, 15),
    mini_tasks: [
      item(3, 'Запросить окна у завода', { text: 'Диспетчер отвечает до 16:00', completed_at: moment(-1, 10) }),
      item(4, 'Заказать бетононасос', { text: 'Стрела от 32 м' }),
      item(5, 'Оплатить аванс', { text: 'Ждём счёт', is_blocked: true }),
    ],
    records: [{ id: 'task-record-2', text: '', record_url: sheetUrl('График заливок') }],
  },
  3: { type_id: 'task-type-3', mini_tasks: [item(6, 'Привезти секции'), item(7, 'Повесить знаки')] },
  7: { successful: false },
  8: { is_blocked: true, type_id: 'task-type-2' },
  11: { source: 'Смета', estimate_id: 'estimate-1', planned_start: day(-3), planned_end: day(2) },
};

/**
 * In the order a task passes through them; makeTask uses the position as the number of steps
 * taken.
 */
const STATUSES = ['new', 'working', 'completed', 'accepted'];

/**
 * Gives a date to each step that the task has reached and null to the later ones. The task due at
 * -9 and accepted has given = -13, so it was created on day -13, begun on -12, completed on -11
 * and accepted on -10, a day before its deadline.
 */
function makeTask([title, creator, executor, status, priority, due]: Line, index: number): StoredTask {
  // Creation lies four days before the deadline or before today, whichever is earlier. The third
  // step after it then falls on day -1 at the latest, so no step lies in the future.
  const given = Math.min(due, 0) - 4;
  const reached = STATUSES.indexOf(status);
  // Each step is a day and an hour later than the one before, which keeps the times in order.
  const since = (step: number) => (step <= reached ? moment(given + step, 9 + step, index) : null);
  // The details are spread last, so they replace the defaults above them, such as the empty
  // checklist.
  return {
    id: `task-${index + 1}`,
    title,
    text: '—',
    status,
    successful: null,
    priority,
    type_id: null,
    creator_id: `user-${creator}`,
    executor_id: `user-${executor}`,
    deadline: moment(due, 18),
    checkpoint: null,
    checkbox: null,
    created_at: since(0),
    updated_at: since(reached),
    working_at: since(1),
    completed_at: since(2),
    accepted_at: since(3),
    is_blocked: false,
    mini_tasks: [],
    records: [],
    ...DETAILS[index + 1],
  };
}

/**
 * Each key becomes an array of db. The comment on task-7 belongs with its successful: false in
 * DETAILS: the task was called off, and the comment holds the reason.
 */
export const makeTasks = () => ({
  tasks: TASKS.map(makeTask),
  taskTypes: rows('task-type', [
    { title: 'Контроль качества', is_blocked: false },
    { title: 'Снабжение', is_blocked: false },
    { title: 'Охрана труда', is_blocked: false },
    { title: 'Разное', is_blocked: true },
  ]),
  taskComments: rows('task-comment', [
    { task_id: 'task-1', creator_id: 'user-1', text: 'Технадзор приедет к обеду.' },
    { task_id: 'task-1', creator_id: 'user-2', text: 'Всё проверил, замечаний нет.' },
    { task_id: 'task-7', creator_id: 'user-2', text: 'Причина отмены: самосвал в ремонте' },
  ]),
  taskSpectators: rows('task-spectator', [
    { task_id: 'task-1', user_id: 'user-3' },
    { task_id: 'task-10', user_id: 'user-1' },
    { task_id: 'task-12', user_id: 'user-1' },
  ]),
});
