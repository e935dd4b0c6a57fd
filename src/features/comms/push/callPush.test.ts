/*
 * Follows a call's push from its raw data to the pending call and the system's call screen, and
 * checks how the background task is registered. The phone's call service is a mock, whose recorded
 * calls show what the system was asked to do. The long test is one sequence: each step relies on
 * the calls and listeners left by those before it.
 */
import { callKeep } from '@tests/phone';
import * as Notifications from 'expo-notifications';
import * as TaskManager from 'expo-task-manager';
import { handleNotificationData, parseCallPush } from './callPush';
import { registerCallPushTask } from './callPushTask';
import { getPendingCall, subscribePendingCall } from './pendingCall';
import { setupSystemCallScreen } from './systemCallScreen';

/**
 * Plays a system event to the listeners registered on the mock so far, so it reaches nobody if it
 * runs before the setup or after the recorded calls are cleared.
 */
function emit(name: string, data: object) {
  for (const [event, listener] of callKeep.addEventListener.mock.calls) if (event === name) listener(data);
}

const incoming = { kind: 'incoming', callId: '7', callerTitle: 'Сотрудник', expiresIn: 45 };

// The fields may lie at the top or inside `data`, and a numeric id becomes a string. A lifetime of
// -1 or 'x' gives way to 45, while '30' is taken as 30. Without an id even a call's push is of
// kind 'none'.
test.each([
  [{ type: 'call.incoming', call_id: 7, expires_in: -1 }, incoming],
  [{ notification_type: 'CALL_INCOMING', call_id: '7', expires_in: 'x', data: { other: 1 } }, incoming],
  [
    { data: { type: 'call.incoming', call_id: '7', caller_title: 'Иван', organization_id: 3, expires_in: '30' } },
    { ...incoming, callerTitle: 'Иван', organizationId: '3', expiresIn: 30 },
  ],
  [
    { type: 'CALL_CANCELED', call_id: '7' },
    { kind: 'canceled', callId: '7' },
  ],
  [{ type: 'call.incoming' }, { kind: 'none' }],
  [{ type: 'TASK_NEW', call_id: '7' }, { kind: 'none' }],
  [null, { kind: 'none' }],
])('the push %j', (data, push) => expect(parseCallPush(data)).toEqual(push));

// The system screen has one state for the process, so this is one story.
test('from a push to the closed app until the screens take over', async () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
  const push = (type: string, call_id: string) => handleNotificationData({ data: { type, call_id } });
  const heard: string[] = [];
  // The first listener always throws, so `heard` fills up only if its failure doesn't keep the
  // next one from being told.
  subscribePendingCall(() => {
    throw new Error('A broken listener');
  });
  subscribePendingCall(({ callId }) => heard.push(callId));

  // The setup fails for call 'a' alone: its listeners are told, but no system screen is shown.
  // Call 'b' shows that the setup is tried again.
  callKeep.setup.mockRejectedValueOnce(new Error('No call service'));
  await push('call.incoming', 'a');
  expect(warn).toHaveBeenCalledWith('[system-call] setup failed:', expect.any(Error));
  expect(callKeep.displayIncomingCall).not.toHaveBeenCalled();

  await push('call.incoming', 'b');
  // The same call in the flat form: listeners hear of it twice, but the system screen is shown
  // once.
  await handleNotificationData({ type: 'call.incoming', call_id: 'b' });
  expect(heard).toEqual(['a', 'b', 'b']);
  expect(callKeep.displayIncomingCall.mock.calls).toEqual([['b', 'Сотрудник', 'Сотрудник', 'generic', false]]);

  // Cancelling 'a' ends it in the system, but must not clear 'b', which has become the pending
  // call since.
  await push('call.canceled', 'a');
  expect((await getPendingCall())?.callId).toBe('b');
  await push('call.canceled', 'b');
  expect([await getPendingCall(), callKeep.endCall.mock.calls]).toEqual([null, [['a'], ['b']]]);

  // These actions come before any handler is set, so they have to be kept. The one without a
  // callUUID is dropped, and a mute of 1 arrives as true.
  emit('didLoadWithEvents', [
    { name: 'RNCallKeepPerformEndCallAction', data: {} },
    { name: 'RNCallKeepPerformAnswerCallAction', data: { callUUID: 'b' } },
    { name: 'RNCallKeepDidPerformSetMutedCallAction', data: { callUUID: 'b', muted: 1 } },
  ]);
  const actions: string[] = [];
  const handlers = (who: string) => ({
    onAnswer: (id: string) => actions.push(`${who} answer ${id}`),
    onEnd: (id: string) => actions.push(`${who} end ${id}`),
    onMute: (id: string, muted: boolean) => actions.push(`${who} mute ${id} ${muted}`),
  });
  await setupSystemCallScreen(handlers('first'));
  // The second set replaces the first: it gets none of the kept actions again, and it alone hears
  // the later end.
  await setupSystemCallScreen(handlers('second'));
  emit('endCall', { callUUID: 'b' });
  expect(actions).toEqual(['first answer b', 'first mute b true', 'second end b']);
});

// The system answers first that it doesn't know the task, then that it does. Both calls give true,
// but only the first one registers.
test('the task is registered only while the system does not know it', async () => {
  jest.mocked(TaskManager.isTaskRegisteredAsync).mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  expect([await registerCallPushTask(), await registerCallPushTask()]).toEqual([true, true]);
  expect(jest.mocked(Notifications.registerTaskAsync).mock.calls).toEqual([['crm-call-push']]);
});
