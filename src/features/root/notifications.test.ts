import type { NotificationResponse } from 'expo-notifications';
import { router } from 'expo-router';
import { routeNotification } from './notifications';

jest.mock('expo-router', () => ({ router: { push: jest.fn(), replace: jest.fn() } }));

const tap = (data?: Record<string, unknown>) =>
  ({ notification: { request: { content: { data } } } }) as unknown as NotificationResponse;

test.each([
  [{ notification_type: 'TASK_NEW', object_id: 17 }, '/tasks/17'],
  [{ notification_reason: 'TASK', object_id: '../a' }, '/tasks/..%2Fa'],
  [{ notification_type: 'CHAT_MESSAGE', object_id: 3 }, '/chat'],
  [{ notification_type: 'CHAT_MESSAGE' }, undefined],
  [{ notification_type: 'task', object_id: 3 }, undefined],
  [undefined, undefined],
])('a tap on %j opens %s', (data, address) => {
  jest.clearAllMocks();
  routeNotification(tap(data));
  routeNotification(tap(data), { replace: true });
  const opened = address ? [[address]] : [];
  expect([jest.mocked(router.push).mock.calls, jest.mocked(router.replace).mock.calls]).toEqual([opened, opened]);
});
