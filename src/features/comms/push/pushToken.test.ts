/*
 * Checks the order in which the push token is registered, stored and forgotten when requests fail,
 * and the order of permission questions. The first test carries one token through successive
 * failures against a sandbox server, so its steps build on each other. The second holds one
 * permission question open to see that the other waits.
 */
import { inspect } from 'node:util';
import { promised, settle } from '@tests/draw';
import { permissions } from '@tests/phone';
import { freshApp, OWNER } from '@tests/sandbox';
import * as Notifications from 'expo-notifications';
import { getQueue } from '@/core/queue/offlineQueue';
import { useAuthStore } from '@/core/session/auth';
import { readItem } from '@/core/session/secureStore';
import { registerPushToken, unregisterPushToken } from './pushToken';
import { setupSystemCallScreen } from './systemCallScreen';

const TOKEN = 'token-of-this-phone';

test('the token is stored once the server knows it, and kept until the server has forgotten it', async () => {
  const logs = [jest.spyOn(console, 'log'), jest.spyOn(console, 'warn')].map((spy) => spy.mockImplementation(() => {}));
  const server = await freshApp(OWNER);
  const known = async () => [[...server.db.deviceTokens.keys()], await readItem('crm_push_token')];

  // An empty token ends the registration before any request is made.
  jest.mocked(Notifications.getDevicePushTokenAsync).mockResolvedValueOnce({ type: 'android', data: '' });
  expect([await registerPushToken(), server.calls]).toEqual([null, []]);

  // The write to the store comes after the request, so a dropped request leaves the token unknown
  // on both sides.
  server.fail('POST notifications_service', { drop: true });
  expect([await registerPushToken(), await known(), await getQueue()]).toEqual([null, [[], null], []]);

  jest.mocked(Notifications.getPermissionsAsync).mockRejectedValueOnce(new Error('No answer'));
  expect(await registerPushToken()).toBe(TOKEN);

  await useAuthStore.getState().signOut();
  // Forgetting fails once: the stored token must survive, or the second attempt would have nothing
  // to send.
  server.fail('POST notifications_service', { drop: true });
  await unregisterPushToken();
  expect(await known()).toEqual([[`ANDROID_${TOKEN}`], TOKEN]);
  await unregisterPushToken();
  expect(await known()).toEqual([[], null]);

  // By default inspect cuts off deeper objects, which could hide a token or bearer nested in a
  // logged error.
  const logged = inspect(
    logs.map((log) => log.mock.calls),
    { depth: 10 },
  );
  expect(logged).toContain('регистрация токена не удалась');
  expect(logged).not.toMatch(/token-of|Bearer/);
});

test('the phone is asked for one permission at a time', async () => {
  const callLog = promised<'denied'>();
  permissions.request.mockReturnValueOnce(callLog.promise);
  jest.mocked(Notifications.getPermissionsAsync).mockResolvedValueOnce({ granted: false } as never);
  // Neither call is awaited, since both hang until the call log question is answered.
  void setupSystemCallScreen({ onAnswer: jest.fn(), onEnd: jest.fn(), onMute: jest.fn() });
  void registerPushToken();
  await settle();
  expect(
    [permissions.request, Notifications.requestPermissionsAsync].map((ask) => jest.mocked(ask).mock.calls.length),
  ).toEqual([1, 0]);
  await callLog.resolve('denied');
  expect(Notifications.requestPermissionsAsync).toHaveBeenCalledTimes(1);
});
