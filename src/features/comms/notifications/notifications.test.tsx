/*
 * Checks the sorting and address rules by direct calls, and the screen through what its user sees
 * and what the test server has received. The screen's tests start from the same three records, two
 * unread and one read, so labels such as «Отметить все (2)» follow from that set. Faults are set
 * per test, through the function given to openList.
 */
import { screen } from '@testing-library/react-native';
import { promised } from '@tests/draw';
import { cover, fill, gone, open, press, pushed, type Server, see } from '@tests/screen';
import { NotificationsScreen } from './NotificationsScreen';
import { sortNotifications, taskAddress } from './notificationRules';

const MARK = 'PATCH notifications_service/notifications/';

/**
 * All records share one date and one object_id, so the reason alone decides whether a tap opens a
 * task.
 */
const stored = (id: string, text: string, reason: string, is_checked = false) => ({
  id,
  user_id: 'user-1',
  text,
  reason,
  is_checked,
  object_id: 'task-7',
  created_at: '2026-03-02T10:15:00',
});

const openList = (prepare?: (server: Server) => unknown) =>
  open(<NotificationsScreen />, {
    // The records are stored first, so a test's own step can build on them or set faults.
    prepare: (server) => {
      server.db.notifications = [
        stored('n1', 'Срок истекает', 'DEADLINE_SOON'),
        stored('n2', 'Новое сообщение', 'CHAT_MESSAGE'),
        stored('n3', 'Задача принята', 'TASK_ACCEPTED', true),
      ];
      return prepare?.(server);
    },
  });

/**
 * The first press only brings up the question. The link still carries its count then, so the bare
 * title names the confirming button.
 */
async function markAll() {
  await press('Отметить все (2)');
  await see('Непрочитанных: 2');
  await press('Отметить все');
}

// 'new' has the earlier created_at, February against April, yet leads: the sending time of 'old',
// January, is what counts for it. A null mark is unread. 'undated' is last among the unread only,
// and still precedes 'read' with its date in May.
test('unread ones come first, the newest first, and those without a date last', () => {
  const sorted = sortNotifications([
    { id: 'read', is_checked: true, created_at: '2026-05-01' },
    { id: 'undated' },
    { id: 'old', created_at: '2026-04-01', notification_data: { notification_send_time: '2026-01-01' } },
    { id: 'new', is_checked: null, created_at: '2026-02-01' },
  ]);
  expect(sorted.map(({ id }) => id)).toEqual(['new', 'old', 'undated', 'read']);
});

// The reason is matched by a part of it and in capitals only, and an address needs an id. The
// slash in an id is encoded, so the id stays a single segment of the path.
test.each([
  ['NEW_CHECKBOX', '7', '/tasks/7'],
  ['CHECKPOINT', '../admin', '/tasks/..%2Fadmin'],
  ['task_created', '7', undefined],
  ['TASK_CREATED', null, undefined],
])('%s about %s opens %s', (notification_reason, object_id, address) => {
  expect(taskAddress({ notification_data: { notification_reason, object_id } })).toBe(address);
});

test('a tap marks a notification as read, and opens only a task', async () => {
  const server = await openList();
  await press(/Срок истекает/);
  await see('Непрочитанные (1)');
  await press(/Новое сообщение/);
  await see('Непрочитанных нет');
  expect(pushed()).toEqual(['/tasks/task-7']);
  expect(server.db.notifications.every(({ is_checked }) => is_checked)).toBe(true);

  await press('Все (3)');
  // The words come in another order than on the record and from two fields: 'accepted' from the
  // reason, 'задача' from the text.
  await fill('Поиск по уведомлениям…', 'accepted задача');
  await gone('Срок истекает');
  await see('Задача принята');
});

test('a refused mark leaves it unread and still opens the task', async () => {
  await openList(({ fail }) => fail(MARK, { status: 500 }));
  await press(/Срок истекает/);
  await see('Не удалось отметить');
  await see('Непрочитанные (2)');
  expect(pushed()).toEqual(['/tasks/task-7']);
});

// The reply is held back until both taps are made and another screen covers this one. The mark
// still counts then, but the task doesn't open.
test('a slow mark is sent once, and opens nothing when the user has gone elsewhere', async () => {
  const reply = promised<void>();
  const server = await openList(({ fail }) => fail(MARK, { wait: reply.promise }));
  await press(/Срок истекает/);
  await press(/Срок истекает/);
  await cover();
  await reply.resolve();
  await see('Непрочитанные (1)');
  expect(server.sent(MARK)).toHaveLength(1);
  expect(pushed()).toEqual([]);
});

// Only the mark of n2 gets the fault. A refusal leaves that one unread while n1 is read; a dropped
// connection leaves none, since the waiting mark is shown as made.
test.each([
  [undefined, 'Все уведомления прочитаны', 0],
  [{ status: 500 }, 'Часть уведомлений не удалось отметить', 1],
  [{ drop: true } as const, 'Нет сети — изменение сохранено и отправится автоматически', 0],
])('marking all with the fault %j says "%s" and leaves %i', async (fault, toast, unread) => {
  await openList(({ fail }) => fault && fail(`${MARK}n2`, fault, 9));
  await markAll();
  await see(toast);
  await see(`Непрочитанные (${unread})`);
});

test('a failed read is no empty list', async () => {
  await openList(({ fail }) => fail('GET notifications_service/', { status: 500 }));
  await see('Не удалось загрузить уведомления');
  expect(screen.queryByText('Непрочитанных нет')).toBeNull();
  await press('Повторить');
  await see('02.03.2026 10:15 · новое');
});
