/*
 * Tests the task card as its users meet it: the executor's work, a decline over a bad connection,
 * the creator's sheets, accepting, blocking and failed reads. Most tests open the whole screen
 * against a test server and check both what is seen and which requests went out. The last two call
 * the helpers behind the call link and the facts directly, with small made-up tasks.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { promised } from '@tests/draw';
import { WORKER } from '@tests/sandbox';
import { button, fill, gone, open, press, type Server, see } from '@tests/screen';
import { getQueue } from '@/core/queue/offlineQueue';
import { useSessionStore } from '@/core/session/sessionStore';
import { CallContext } from '@/features/comms/calls/useCall';
import { TaskDetailScreen } from './TaskDetailScreen';
import { otherParty, taskFacts } from './taskFacts';

/**
 * Paths of the requests that change something, in the order they were sent; a repeated request is
 * listed again.
 */
const writes = ({ calls }: Server) => calls.filter(({ method }) => method !== 'GET').map(({ path }) => path);

test('the executor takes the task, ticks, locks, comments and rings its creator', async () => {
  // Stands in for real calling, so the test can check whom the link would ring and for which task.
  const startCall = jest.fn();
  const card = (
    <CallContext value={{ startCall, supported: true, busy: false }}>
      <TaskDetailScreen />
    </CallContext>
  );
  await open(card, { params: { id: 'task-3' }, user: WORKER });
  await press('Взять в работу');
  await see('В процессе');
  await press('Отметить: Привезти секции', 'checkbox');
  await see('Чек-лист (1/2)');
  await press('Заблокировать пункт');
  // Waiting for the enabled button makes sure the lock has been saved before the other checkbox is
  // checked.
  await screen.findByRole('button', { name: 'Разблокировать пункт', disabled: false });
  expect(screen.getByLabelText('Отметить: Повесить знаки')).toBeDisabled();

  // Spaces alone do not count as a comment.
  await fill('Комментарий…', '  ');
  expect(button('Отправить')).toBeDisabled();
  await fill('Комментарий…', ' Секции на месте ');
  await press('Отправить');
  await see('Илья Кравцов');
  expect(screen.getByLabelText('Комментарий…')).toHaveDisplayValue('');

  await press('Позвонить: Воронцов Андрей');
  expect(startCall).toHaveBeenCalledWith('user-1', 'Воронцов Андрей', 'task-3');
});

test('with a slow reply the tick of each item counts, once', async () => {
  // No tick gets its reply before `resolve`, so the second item is pressed while the first is
  // still being saved.
  const reply = promised<void>();
  const server = await open(<TaskDetailScreen />, { params: { id: 'task-3' }, user: WORKER });
  server.fail('PATCH', { wait: reply.promise }, 2);
  await press('Отметить: Привезти секции', 'checkbox');
  // The row is off until its reply comes, which keeps a second press from sending the same tick
  // again.
  expect(screen.getByLabelText('Отметить: Привезти секции')).toBeDisabled();
  await press('Отметить: Повесить знаки', 'checkbox');
  await reply.resolve();
  await see('Чек-лист (2/2)');
});

test('a decline never waits for a connection, and its reason is stored once', async () => {
  const server = await open(<TaskDetailScreen />, { params: { id: 'task-3' }, user: WORKER });
  await press('Отклонить');
  // A decline cannot be sent without a reason.
  expect(button('Отклонить задачу')).toBeDisabled();
  await fill('Причина', ' нет секций ');
  server.fail('POST comments/', { drop: true });
  server.fail('PATCH tasks/task-3/cancel', { drop: true });
  // Three presses, each getting one stage further. The first loses the comment; the second stores
  // it but loses the step; the third sends the step alone. That makes two requests of each kind,
  // and the reason is stored once.
  for (const _ of ['comment lost', 'step lost', 'made']) {
    await press('Отклонить задачу');
    // A lost decline must not end up in the offline queue, where it would be sent later without
    // the user.
    expect(getQueue()).toEqual([]);
  }
  await see('Отклонено');
  expect(await see('Причина отмены: нет секций')).toHaveLength(1);
  expect(writes(server)).toEqual([
    'comments/',
    'comments/',
    'tasks/task-3/cancel?time=2',
    'tasks/task-3/cancel?time=2',
  ]);
});

test('the creator adds a spectator and delegates, and is offered only who can take the part', async () => {
  const server = await open(<TaskDetailScreen />, { params: { id: 'task-1' } });
  await press('＋ Наблюдатель');
  await press(/^Сотрудник:/);
  // Nobody in this list may be offered as a spectator. The limit belongs to that part only:
  // «Воронцов Андрей» is picked as the new executor further down.
  for (const name of [/^Воронцов/, /^Кравцов/, /^Соколова/, /^Никитина/]) {
    expect(screen.queryByRole('button', { name })).toBeNull();
  }
  const { surname, name } = server.db.users.find(({ id }) => id === 'user-4') ?? { surname: '', name: '' };
  await press(`${surname} ${name}`);
  await press('Добавить');
  await see('Наблюдатели (2)');

  await press('Делегировать');
  await press(/^Новый исполнитель:/);
  await press('Воронцов Андрей');
  // The card's own button, then the sheet's.
  for (const confirm of screen.getAllByRole('button', { name: 'Делегировать' }).slice(1)) fireEvent.press(confirm);
  await see('Задача делегирована');
  await gone('Кравцов Илья');
});

test('a task is accepted only as it is shown', async () => {
  const server = await open(<TaskDetailScreen />, { params: { id: 'task-1' } });
  // Edits the stored task after the card has loaded it, so the screen still shows the old text.
  Object.assign(server.db.tasks[0] ?? {}, { text: 'Только секция 1' });
  await press('Подтвердить завершение');
  await see('Только секция 1');
  // The first press only brought the new text to the screen; accepting takes a second press.
  expect(writes(server)).toEqual([]);
  await press('Подтвердить завершение');
  await see('Завершено');
});

test('a task is accepted once its item is ticked, which is no news to its creator', async () => {
  const reply = promised<void>();
  const server = await open(<TaskDetailScreen />, {
    params: { id: 'task-1' },
    // Makes the first checklist item open again, so that there is something to tick.
    prepare: ({ db }) => Object.assign(db.tasks[0]?.mini_tasks?.[0] ?? {}, { completed_at: null }),
  });
  server.fail('PATCH', { wait: reply.promise });
  await press('Отметить: Шаг арматуры', 'checkbox');
  // The tick is still being saved, so accepting has to wait for it.
  expect(button('Подтвердить завершение')).toBeDisabled();
  await reply.resolve();
  // One press is enough here, unlike in the test above: the creator's own tick is not treated as a
  // change to look at first.
  await press('Подтвердить завершение');
  await see('Статус обновлён');
});

test('a superuser blocks a task, which takes its steps away', async () => {
  const prepare = ({ db }: Server) => {
    // The right is set both in the stored user and in the session, so the two agree.
    Object.assign(db.users[0] ?? {}, { is_superuser: true });
    useSessionStore.setState({ isSuperuser: true });
  };
  await open(<TaskDetailScreen />, { params: { id: 'task-4' }, prepare });
  await see('Делегировать');
  await press('Заблокировать');
  await see('Разблокировать');
  // A blocked task offers neither its next step nor delegating.
  await gone(/Взять в работу|Делегировать/);
});

test('failed reads are told and not shown as empty; a refused comment stays typed', async () => {
  const prepare = (server: Server) => {
    // The server gives words of its own with each refusal, yet the screen is expected to show its
    // own messages.
    for (const call of ['GET tasks/', 'GET comments/', 'POST comments/']) {
      server.fail(call, { status: 400, body: { detail: 'Слова сервера' } });
    }
  };
  await open(<TaskDetailScreen />, { params: { id: 'task-1' }, prepare });
  await see('Не удалось загрузить задачу');
  await see('Не удалось загрузить комментарии');
  // A zero here would pass a failed read off as a task without comments.
  expect(screen.queryByText('Комментарии (0)')).toBeNull();
  await fill('Комментарий…', 'Где задача?');
  await press('Отправить');
  await see('Не удалось отправить комментарий');
  expect(screen.getByLabelText('Комментарий…')).toHaveDisplayValue('Где задача?');
});

/**
 * The least a task needs for the helpers below; each case adds the fields it is about.
 */
const TASK = { id: 't', title: 'Т', status: 'new', creator_id: '1', executor_id: '2' };

test.each([
  ['2', '1', '2'],
  ['2', '2', '1'],
  ['2', '3', '2'],
  [null, '3', '1'],
  ['1', '1', undefined],
])('with the executor %s, user %s rings %s', (executor_id, userId, rung) => {
  // The last case has one user as both creator and executor, so there is nobody left to ring.
  expect(otherParty({ ...TASK, executor_id }, { userId })?.id).toBe(rung);
});

test('the facts show what reads, and a plan with one end', () => {
  // Covers a time with microseconds, which is shown to the minute, a value that is no date, which
  // turns into a dash, and a plan with a start but no end, which closes with «…».
  const facts = taskFacts({
    ...TASK,
    deadline: '2026-05-05T09:05:00.123456',
    checkbox: 'скоро',
    planned_start: '2026-05-01',
  });
  expect(Object.fromEntries(facts)).toMatchObject({
    Дедлайн: '05.05.2026, 09:05',
    Отметка: '—',
    План: '01.05.2026 — …',
  });
});
