/*
 * Runs tasks from creation to acceptance, with their spectators, comments, checklists and an Excel
 * report. Each change first finds the task, then checks who is asking and whether the task is
 * still open, and only then alters the stored row. STEPS holds the order of statuses and who may
 * take each step; block, delegate and edit have routes of their own. A called-off task keeps its
 * status and is marked by successful: false, so readers must look at both fields. Tasks, comments
 * and checklists share db.tasks and the signed-in user from auth.
 */
import type { Context, Hono } from 'hono';
import { fullName, nowIsoLocal, two } from '@/core/text/format';
import { labelOf } from '@/core/text/text';
import type { Auth } from '../account/auth';
import { bodyOf, find, matches, newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, notFound, Refusal } from '../kit/errors';
import { inPeriod } from '../kit/lists';
import { sendXlsx } from '../kit/xlsx';
import type { Subject } from '../subject';
import { makeTasks, type StoredTask } from './demo/tasks';

/**
 * Who may take each step, from which statuses and to which one. The keys become the last part of
 * the route. Cancelling has no target status: it sets successful to false instead.
 */
const STEPS = {
  work: { by: 'executor_id', from: ['new'], to: 'working' },
  complete: { by: 'executor_id', from: ['working'], to: 'completed' },
  accept: { by: 'creator_id', from: ['completed'], to: 'accepted' },
  cancel: { by: 'executor_id', from: ['new', 'working'], to: undefined },
};

const STATUS_LABELS = { new: 'Новая', working: 'В процессе', completed: 'На проверке', accepted: 'Завершено' };

/**
 * Other fields sent in an edit are dropped silently. Status, executor and blocking change only
 * through their own routes, where other checks apply.
 */
const EDITABLE = ['title', 'text', 'deadline', 'priority', 'type_id', 'checkpoint', 'checkbox'];

/**
 * Keeps the first 17 characters, up to the colon after the minutes, and adds the current seconds.
 */
const now = () => `${nowIsoLocal().slice(0, 17)}${two(new Date().getSeconds())}`;
const forbidden = () => new Refusal(403, 'Недостаточно прав');

/**
 * Refuses null, undefined and blank text, and returns the rest trimmed. A 0 passes, as the text
 * "0".
 */
function filled(value: unknown, refusal: string) {
  const text = String(value ?? '').trim();
  if (!text) throw invalid(refusal);
  return text;
}

function checkFields({ title, deadline, checkpoint, checkbox }: Record<string, unknown>) {
  filled(title, 'Укажите название');
  const last = filled(deadline, 'Укажите дедлайн');
  // Moments are compared as text, which follows time only while all are written in the same ISO
  // form. A missing one becomes an empty string, which sorts before any deadline and so passes.
  if ([checkpoint, checkbox].some((moment) => String(moment ?? '') > last)) throw invalid('Дата позже дедлайна');
}

/**
 * Blocking is tested first, so a task both blocked and accepted is reported as blocked. A
 * cancelled task gets through here; the steps test for that themselves.
 */
function checkOpen(task: StoredTask) {
  if (task.is_blocked) throw new Refusal(409, 'Задача заблокирована');
  if (task.status === 'accepted') throw new Refusal(409, 'Задача уже завершена');
}

const itemTexts = ({ title, text }: Record<string, unknown>) => ({
  title: filled(title, 'Укажите название пункта'),
  text: filled(text, 'Укажите текст пункта'),
});

/**
 * Only the title and text come from the body; the id and state are set here, so a new item can't
 * arrive already completed.
 */
const newItem = (body: Record<string, unknown>) => ({
  ...itemTexts(body),
  id: newId('mini-task'),
  completed_at: null,
  is_blocked: false,
});

/**
 * The role becomes part of the keys: 'creator' gives creator_surname and creator_name. An unknown
 * user gives nulls, not a refusal, so an old task can still be shown.
 */
function namesOf(db: Db, role: 'creator' | 'executor', id: unknown) {
  const user = db.users.find((one) => one.id === id);
  return { [`${role}_surname`]: user?.surname ?? null, [`${role}_name`]: user?.name ?? null };
}

/**
 * Takes the values in the order namesOf writes them, surname and then name; changing that order
 * there would turn the names round here.
 */
const executorName = (db: Db, id: unknown) =>
  fullName(Object.values(namesOf(db, 'executor', id)).map((part) => String(part ?? '')));

/**
 * Cancelling leaves the status as it was, so it has to be tested first. Only false counts: null
 * and undefined mean that nothing was decided.
 */
const stateOf = ({ status, successful }: Record<string, unknown>) =>
  successful === false ? 'Отклонено' : labelOf(STATUS_LABELS, String(status));

function addTasks(api: Hono, db: Db, auth: Auth) {
  const taskOf = (c: Context) => find(db.tasks, c.req.param('id'));
  const shown = (task: StoredTask) => ({
    ...task,
    ...namesOf(db, 'creator', task.creator_id),
    ...namesOf(db, 'executor', task.executor_id),
    type_title: titleOf(db.taskTypes, task.type_id),
  });
  // Changes the stored task itself and stamps the time last, so updated_at can't be overridden by
  // the changes. The answer is a copy with names.
  const change = (c: Context, task: StoredTask, changes: object) =>
    c.json(shown(Object.assign(task, changes, { updated_at: now() })));
  const follows = (user: unknown, task: StoredTask) =>
    db.taskSpectators.some(({ task_id, user_id }) => task_id === task.id && user_id === user);

  // Managing a task is for its creator or a superuser; the executor has only the steps.
  function checkManages(c: Context, task: StoredTask) {
    const user = auth.signedIn(c);
    if (user.id !== task.creator_id && !user.is_superuser) throw forbidden();
  }
  // Gives the id of an existing user who may take on work; a blocked one is refused.
  function staffId(id: unknown) {
    const user = find(db.users, filled(id, 'Выберите сотрудника'));
    if (user.is_blocked) throw new Refusal(409, 'Сотрудник заблокирован');
    return user.id;
  }

  api.get('/tasks/', (c) => {
    const query = c.req.query();
    const listed = db.tasks
      .filter((task) => matches(task, query, ['executor_id', 'creator_id', 'status', 'priority']))
      .filter((task) => !query.spectator_id || follows(query.spectator_id, task));
    return c.json(listed.map(shown));
  });
  api.get('/tasks/:id', (c) => c.json(shown(taskOf(c))));
  api.post('/tasks/', async (c) => {
    const body = await bodyOf(c);
    checkFields(body);
    // The body is spread first, so the fields below it win: a request can't choose its own id,
    // status or creator. The executor is checked while the object is built, before the task gets
    // into the list.
    const task: StoredTask = {
      ...body,
      id: newId('task'),
      title: String(body.title),
      status: 'new',
      creator_id: auth.signedIn(c).id,
      executor_id: staffId(body.executor_id),
      created_at: now(),
      is_blocked: false,
      mini_tasks: Array.isArray(body.mini_tasks) ? body.mini_tasks.map(newItem) : [],
      records: [],
    };
    // New tasks go to the head, so they are listed first.
    db.tasks.unshift(task);
    return c.json(shown(task), 201);
  });
  api.patch('/tasks/:id', async (c) => {
    const task = taskOf(c);
    checkManages(c, task);
    checkOpen(task);
    const changes = Object.fromEntries(Object.entries(await bodyOf(c)).filter(([field]) => EDITABLE.includes(field)));
    // The check runs on the task as it would become. Moving only the deadline is thus still
    // compared with the stored checkpoint and checkbox.
    checkFields({ ...task, ...changes });
    return change(c, task, changes);
  });
  for (const [step, { by, from, to }] of Object.entries(STEPS)) {
    api.patch(`/tasks/:id/${step}`, (c) => {
      const task = taskOf(c);
      // The parameter must be present, but its value is not used: the stored times come from
      // now().
      filled(c.req.query('time'), 'Не указан параметр time');
      if (task[by] !== auth.signedIn(c).id) throw forbidden();
      checkOpen(task);
      if (task.successful === false) throw new Refusal(409, 'Задача отклонена');
      // Stops a step taken twice or out of turn: completing a task that is still 'new' is refused,
      // as that step starts from 'working'.
      if (!from.includes(task.status)) throw new Refusal(409, 'Статус задачи уже изменился');
      // The target status also names the time field: completing sets status to 'completed' and
      // fills completed_at.
      return change(c, task, to ? { status: to, [`${to}_at`]: now() } : { successful: false });
    });
  }
  api.patch('/tasks/:id/delegate', (c) => {
    const task = taskOf(c);
    checkManages(c, task);
    checkOpen(task);
    // Only the executor changes; the status stays, so the new person goes on from the step already
    // reached.
    return change(c, task, { executor_id: staffId(c.req.query('new_executor_id')) });
  });
  for (const command of ['block', 'unblock']) {
    api.patch(`/tasks/:id/${command}`, (c) => {
      if (!auth.signedIn(c).is_superuser) throw forbidden();
      // There is no checkOpen here, because it would refuse a blocked task and make unblocking
      // impossible.
      return change(c, taskOf(c), { is_blocked: command === 'block' });
    });
  }

  api.get('/task_types/', (c) => c.json(db.taskTypes));

  api.get('/spectators/', (c) => c.json(db.taskSpectators.filter(({ task_id }) => task_id === c.req.query('task_id'))));
  api.post('/spectators/', async (c) => {
    const { task_id, user_id } = await bodyOf(c);
    const task = find(db.tasks, task_id);
    checkManages(c, task);
    // Keeps each person to one entry per task.
    if (follows(user_id, task)) throw new Refusal(409, 'Сотрудник уже наблюдает за задачей');
    db.taskSpectators.push({ id: newId('task-spectator'), task_id: task.id, user_id: staffId(user_id) });
    return c.json(null, 201);
  });

  api.post('/analytic/tasks/excel/download', async (c) => {
    const { from_date, to_date } = await bodyOf(c);
    const lines = db.tasks
      .filter(({ created_at }) => inPeriod(created_at, String(from_date).slice(0, 10), String(to_date).slice(0, 10)))
      .map((task) => [task.title, executorName(db, task.executor_id), task.deadline ?? null, stateOf(task)]);
    return sendXlsx(c, [['Задание', 'Исполнитель', 'Срок', 'Состояние'], ...lines]);
  });
}

function addComments(api: Hono, db: Db, auth: Auth) {
  const shown = (comment: Db['taskComments'][number]) => ({
    ...comment,
    ...namesOf(db, 'creator', comment.creator_id),
  });
  api.get('/comments/', (c) =>
    c.json(db.taskComments.filter(({ task_id }) => task_id === c.req.query('task_id')).map(shown)),
  );
  api.post('/comments/', async (c) => {
    const { task_id, text } = await bodyOf(c);
    // The task is looked up and the text checked while the comment is built, so a refusal leaves
    // nothing stored.
    const comment = {
      id: newId('task-comment'),
      task_id: find(db.tasks, task_id).id,
      creator_id: auth.signedIn(c).id,
      text: filled(text, 'Введите комментарий'),
    };
    db.taskComments.push(comment);
    return c.json(shown(comment), 201);
  });
}

function addChecklist(api: Hono, db: Db, auth: Auth) {
  /** A checklist is changed by the two sides of its task, while that is open. */
  function checklistOf(c: Context, task?: StoredTask) {
    // itemOf passes undefined when no task holds the item, so an unknown item ends here as not
    // found.
    if (!task) throw notFound();
    const user = auth.signedIn(c);
    if (![task.creator_id, task.executor_id].includes(user.id) && !user.is_superuser) throw forbidden();
    checkOpen(task);
    return task.mini_tasks;
  }
  // Items live inside their tasks, so the task is found through the item. The item is then taken
  // from checklistOf, which makes the rights and the open state apply to each change of it.
  function itemOf(c: Context) {
    const id = c.req.param('id');
    const task = db.tasks.find(({ mini_tasks }) => mini_tasks.some((item) => item.id === id));
    return find(checklistOf(c, task), id);
  }

  api.post('/mini_tasks/', async (c) => {
    const body = await bodyOf(c);
    // The task and the rights are checked before the new item is, so an outsider is refused
    // whatever the text.
    checklistOf(c, find(db.tasks, body.task_id)).push(newItem(body));
    return c.json(null, 201);
  });
  // Both texts are checked before the merge, so a blank one leaves the item as it was.
  api.patch('/mini_tasks/:id', async (c) => c.json(Object.assign(itemOf(c), itemTexts(await bodyOf(c)))));
  api.patch('/mini_tasks/:id/complete', (c) => {
    const item = itemOf(c);
    if (item.is_blocked) throw new Refusal(409, 'Пункт заблокирован');
    // Completing an item again keeps the time of the first completion.
    item.completed_at ??= now();
    return c.json(item);
  });
  for (const command of ['block', 'unblock']) {
    api.patch(`/mini_tasks/:id/${command}`, (c) => {
      const item = itemOf(c);
      // A completed item can be neither blocked nor unblocked.
      if (item.completed_at) throw new Refusal(409, 'Пункт уже выполнен');
      return c.json(Object.assign(item, { is_blocked: command === 'block' }));
    });
  }
}

declare module '../kit/db' {
  interface Db extends ReturnType<typeof makeTasks> {}
}

export const tasksSubject: Subject = {
  records: makeTasks,
  routes: (api, db, auth) => {
    // The three groups register on the same api and share db and auth.
    for (const add of [addTasks, addComments, addChecklist]) add(api, db, auth);
  },
  search: (db) => [
    {
      type: 'task',
      rows: db.tasks,
      // Tasks can also be found by the label of their state and the name of the executor, both
      // worked out afresh.
      about: (task) => [stateOf(task), executorName(db, task.executor_id)],
      path: '/tasks/',
    },
  ],
};
