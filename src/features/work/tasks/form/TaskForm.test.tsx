import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { button, cover, fill, open, press, reopen, router, type Server, see, sentBody, uncover } from '@tests/screen';
import { enqueue, getQueue } from '@/core/queue/offlineQueue';
import { TasksScreen } from '@/features/work/tasks/list/TasksScreen';
import { TaskCreateScreen } from './TaskCreateScreen';
import { TaskEditScreen } from './TaskEditScreen';
import { checklistFault, checklistOf, draftFault, draftOf } from './taskDraft';

async function addRow(title: string) {
  await press('＋ Пункт');
  const field = screen.getAllByLabelText('Пункт').at(-1);
  if (field) fireEvent.changeText(field, title);
}

async function fillNewTask() {
  const server = await open(<TaskCreateScreen />);
  await fill('Название', ' Убрать снег ');
  await fill('Дедлайн', '05.05.2027');
  return server;
}

const DEADLINE = '2027-05-05T18:00:00';

test.each([
  [{ executor: '', title: '' }, 'Выберите исполнителя'],
  [{ title: ' ', deadline: '' }, 'Укажите название'],
  [{ deadline: '' }, 'Укажите дедлайн'],
  [{ checkpoint: '2027-05-05T18:01:00' }, 'Контрольная точка не может быть позже дедлайна'],
  [{ checkbox: '2027-05-06T08:00:00' }, 'Отметка не может быть позже дедлайна'],
  [{ checkpoint: DEADLINE, checkbox: DEADLINE }, undefined],
])('%j is answered by %s', (typed, fault) => {
  expect(draftFault({ ...draftOf(undefined, '1'), title: 'Т', deadline: DEADLINE, ...typed })).toBe(fault);
});

test.each([
  [[{ title: 'Двор' }, {}], undefined],
  [[{ title: 'Двор' }, { text: 'лопатой' }], 'Чек-лист, пункт 2: укажите, что сделать'],
  [[{ id: '7', title: ' ' }], 'Чек-лист, пункт 1: укажите, что сделать'],
])('the checklist %j is answered by %s', (rows, fault) => {
  expect(checklistFault(rows.map((row, at) => ({ key: String(at), title: '', text: '', ...row })))).toBe(fault);
});

test('the explanation of an item that repeats its title opens as blank, the description as it is stored', () => {
  const mini_tasks = [
    { id: '1', title: 'Двор', text: 'Двор' },
    { id: '2', title: 'Крыша', text: 'с краю' },
  ];
  const stored = { id: '3', title: 'Снег', text: '—', status: 'working', mini_tasks };
  const texts = [draftOf(stored, undefined).text, ...checklistOf(stored).map(({ text }) => text)];
  expect(texts).toEqual(['—', '', 'с краю']);
});

test('without a network a task is given to anyone who was read with the list of tasks', async () => {
  const server = await open(<TasksScreen />);
  server.fail('GET', { drop: true }, Infinity);
  await reopen(<TaskCreateScreen />);
  await press(/^Исполнитель/);
  await press('Кравцов Илья');
  expect(button('Исполнитель: Кравцов Илья')).toBeTruthy();
});

test('my own task starts in work and opens its card; a date that does not read stops it first', async () => {
  const server = await fillNewTask();
  await addRow(' Двор ');
  await addRow(' ');
  await see('Чек-лист (1)');
  await fill('Дедлайн', '31.02.2027');
  await press('Создать задачу');
  await see('Укажите дедлайн');
  await fill('Дедлайн', '05.05.2027');
  await fill('Отметка', '05.13');
  await press('Создать задачу');
  await see('Отметка: Формат ДД.ММ.ГГГГ');
  await fill('Отметка', '');
  await press('Создать задачу');
  await see('Задача создана');
  expect(await sentBody(server, 'POST tasks/')).toMatchObject({
    executor_id: 'user-1',
    title: 'Убрать снег',
    text: '—',
    deadline: DEADLINE,
    priority: 'average',
    type_id: null,
    checkbox: null,
    mini_tasks: [{ title: 'Двор', text: 'Двор' }],
  });
  const [made] = server.db.tasks;
  expect(made?.status).toBe('working');
  await waitFor(() => expect(router.replace.mock.calls).toEqual([[`/tasks/${made?.id}`]]));
});

test('a reply without an id ends at the list', async () => {
  const server = await fillNewTask();
  server.fail('POST tasks/', { status: 201 });
  await press('Создать задачу');
  await see('Задача создана');
  await waitFor(() => expect(router.replace.mock.calls).toEqual([['/tasks']]));
  expect(server.sent('PATCH')).toEqual([]);
});

test('a save that ends under another screen leads on only when the form shows again', async () => {
  const server = await fillNewTask();
  let answer = () => {};
  server.fail('POST tasks/', { wait: new Promise<void>((resolve) => (answer = resolve)) });
  await press('Создать задачу');
  await cover();
  answer();
  await see('Задача создана');
  expect(router.replace).not.toHaveBeenCalled();
  await uncover();
  expect(router.replace).toHaveBeenCalledTimes(1);
});

test('rows that a failed save created are not created again', async () => {
  const server = await open(<TaskEditScreen />, { params: { id: 'task-3' } });
  await addRow('Поставить фонари');
  await addRow('Снять на фото');
  server.fail('POST mini_tasks/', { pass: true });
  server.fail('POST mini_tasks/', { status: 500 });
  await press('Сохранить');
  await see('Не удалось сохранить задачу');
  await press('Сохранить');
  await see('Задача сохранена');
  expect(server.db.tasks.find(({ id }) => id === 'task-3')?.mini_tasks.map(({ title }) => title)).toEqual([
    'Привезти секции',
    'Повесить знаки',
    'Поставить фонари',
    'Снять на фото',
  ]);
  expect(Object.keys(await sentBody(server, 'PATCH tasks/task-3')).join(' ')).toBe(
    'title text deadline priority type_id checkpoint checkbox',
  );
});

test('a save keeps what a colleague has changed in the task and its checklist under the open form', async () => {
  const server = await open(<TaskEditScreen />, { params: { id: 'task-3' } });
  await fill('Название', 'Оградить въезд');
  await addRow('Поставить фонари');
  const task = server.db.tasks.find(({ id }) => id === 'task-3');
  Object.assign(task ?? {}, { deadline: '2030-01-02T10:00:00' });
  Object.assign(task?.mini_tasks[0] ?? {}, { title: 'Привезти блоки' });
  await press('Сохранить');
  await see('Задача сохранена');
  expect(task).toMatchObject({ title: 'Оградить въезд', deadline: '2030-01-02T10:00:00' });
  expect(task?.mini_tasks.map(({ title }) => title)).toEqual(['Привезти блоки', 'Повесить знаки', 'Поставить фонари']);
});

test('an edit that waits for a connection takes its checklist along', async () => {
  const server = await open(<TaskEditScreen />, { params: { id: 'task-3' } });
  await addRow('Поставить фонари');
  for (const method of ['PATCH', 'POST']) server.fail(method, { drop: true }, Number.POSITIVE_INFINITY);
  await press('Сохранить');
  await see(/^Нет сети/);
  expect(getQueue().map(({ url }) => url)).toEqual([
    'tasks/task-3',
    'mini_tasks/mini-task-6',
    'mini_tasks/mini-task-7',
    'mini_tasks/',
  ]);
});

test('the form starts from an edit that still waits, which its save would undo otherwise', async () => {
  const prepare = async (server: Server) => {
    server.fail('PATCH', { drop: true }, Number.POSITIVE_INFINITY);
    await enqueue('patch', 'tasks/task-3', { title: 'Оградить въезд' });
    await enqueue('patch', 'mini_tasks/mini-task-6', { title: 'Привезти блоки' });
  };
  await open(<TaskEditScreen />, { params: { id: 'task-3' }, prepare });
  expect(await screen.findByDisplayValue('Оградить въезд')).toBeTruthy();
  expect(screen.getByDisplayValue('Привезти блоки')).toBeTruthy();
});

test('what was typed stays when a colleague has finished the task meanwhile', async () => {
  const server = await open(<TaskEditScreen />, { params: { id: 'task-3' } });
  await fill('Название', 'Оградить въезд');
  Object.assign(server.db.tasks[2] ?? {}, { status: 'accepted' });
  await press('Сохранить');
  await see(/^Редактировать может только создатель/);
  expect(screen.getByDisplayValue('Оградить въезд')).toBeTruthy();
  expect(button('Сохранить')).toBeDisabled();
});

test.each([
  ['task-2', /^Редактировать может только создатель/],
  ['task-999', 'Не удалось загрузить задачу'],
])('%s opens no form', async (id, text) => {
  await open(<TaskEditScreen />, { params: { id } });
  await see(text);
  expect(screen.queryByText('Сохранить')).toBeNull();
});
