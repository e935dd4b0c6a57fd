/*
 * Checks where a tapped notification leads, that calls come before screens, and that pushes follow
 * the sign-in. The router and the push token module are mocked, so the tests count calls instead
 * of navigating. The hooks' listeners are picked out of the mocked notifications library and
 * called by hand, as the system would.
 */
import { renderHook, waitFor } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import type { NotificationResponse } from 'expo-notifications';
import * as Notifications from 'expo-notifications';
import { router } from 'expo-router';
import { getPendingCall } from '@/features/comms/push/pendingCall';
import { registerPushToken, unregisterPushToken } from '@/features/comms/push/pushToken';
import { routeNotification, useNotificationTaps, usePushes } from './notifications';

jest.mock('@/features/comms/push/pushToken');

jest.mock('expo-router', () => ({ router: { push: jest.fn(), replace: jest.fn() } }));

/**
 * Holds just the path that the routing reads, hence the cast.
 */
const tap = (data?: Record<string, unknown>) =>
  ({ notification: { request: { content: { data } } } }) as unknown as NotificationResponse;

// The type is matched by its beginning and by case, so TASK_NEW opens a task and "task" nothing.
// The slash in "../a" is encoded, which keeps the id within one segment of the path. A chat
// message without an id opens nothing, though the address would not contain it.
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
  // The same tap again, this time replacing the screen; the address must reach each router method
  // exactly once.
  routeNotification(tap(data), { replace: true });
  const opened = address ? [[address]] : [];
  expect([jest.mocked(router.push).mock.calls, jest.mocked(router.replace).mock.calls]).toEqual([opened, opened]);
});

test('the calls get a tap first, and one that they take opens no screen', async () => {
  jest.clearAllMocks();
  renderHook(useNotificationTaps);
  const [follow] = jest.mocked(Notifications.addNotificationResponseReceivedListener).mock.calls[0] ?? [];
  // This tap names both a call and a task. The call takes it, so only the second tap may open a
  // screen.
  follow?.(tap({ type: 'call.incoming', call_id: 'c1', notification_type: 'TASK', object_id: 1 }));
  await waitFor(async () => expect((await getPendingCall())?.callId).toBe('c1'));
  await settle(() => follow?.(tap({ notification_type: 'TASK', object_id: 2 })));
  expect(jest.mocked(router.push).mock.calls).toEqual([['/tasks/2']]);
});

test('pushes and what they left in the tray go with a sign-out, and an undecided state is none', async () => {
  const steps = [registerPushToken, unregisterPushToken, Notifications.dismissAllNotificationsAsync];
  const counts = () => steps.map((step) => jest.mocked(step).mock.calls.length);
  // Starts undecided, which must neither register nor unregister anything.
  const { rerender } = renderHook<void, boolean | undefined>(usePushes, { initialProps: undefined });
  expect(counts()).toEqual([0, 0, 0]);
  rerender(true);
  expect(counts()).toEqual([1, 0, 0]);
  rerender(false);
  // Signing out unregisters the token and clears the tray once each, and adds no registration.
  expect(counts()).toEqual([1, 1, 1]);

  // The listener for arriving notifications is set apart from the sign-in, so it still works after
  // the sign-out above. Here a call is noted on arrival, without a tap.
  const [receive] = jest.mocked(Notifications.addNotificationReceivedListener).mock.lastCall ?? [];
  receive?.(tap({ type: 'call.incoming', call_id: 'c2' }).notification);
  await waitFor(async () => expect((await getPendingCall())?.callId).toBe('c2'));
});
