/*
 * Drives the background push task through whole lives of a call: ringing, rung out, answered,
 * canceled, tapped. A test calls startApp to load the modules afresh, sends pushes through the
 * task it has defined, and moves fake time on with pass. What the modules remember is lost at such
 * a start, while the mocks imported here are handed to the new modules and go on counting. A
 * second startApp within one test is therefore a new process on the same phone.
 */
import { callKeep } from '@tests/phone';
import * as Notifications from 'expo-notifications';
import * as TaskManager from 'expo-task-manager';

const AppState = { currentState: 'background' };
const post = jest.mocked(Notifications.scheduleNotificationAsync);
const dismissed = () => jest.mocked(Notifications.dismissNotificationAsync).mock.calls.flat();

/** The app's JavaScript begins anew, as it does for every push to a closed app. The phone keeps what it has. */
function startApp() {
  // Empties the module registry, so sets such as `shown` and `answered` begin empty. The mocks
  // below give back the objects imported above; fresh ones would leave the assertions looking at
  // mocks that nobody calls.
  jest.resetModules();
  jest.doMock('react-native', () => ({
    AppState,
    PermissionsAndroid: { PERMISSIONS: {}, check: async () => true },
  }));
  jest.doMock('expo-notifications', () => Notifications);
  jest.doMock('expo-task-manager', () => TaskManager);
  jest.doMock('react-native-callkeep', () => callKeep);
  require('./callPushTask');
  // A test that starts the app twice has defined the task twice, and the last definition belongs
  // to the modules just loaded.
  const [taskName = '', task] = jest.mocked(TaskManager.defineTask).mock.lastCall ?? [];
  // These come from the same registry as the task, so app.setCallActive marks the call in the very
  // set that the task looks at when its time is up.
  const app: typeof import('./callPush') & typeof import('./systemCallScreen') = {
    ...require('./callPush'),
    ...require('./systemCallScreen'),
  };
  expect(taskName).toBe('crm-call-push');
  const push = (type: string) => {
    const data = { type, call_id: 'c1', caller_title: 'Прораб', expires_in: 30 };
    // Not awaited, because the task of an incoming call stays pending for its 30 seconds of
    // ringing. pass(0) lets its promise steps run up to that timer.
    void task?.({ data: { data }, error: null, executionInfo: { eventId: '1', taskName } });
    return pass(0);
  };
  return { ...app, push };
}

/**
 * The async variant also runs promise callbacks, which the task needs in order to reach its
 * setTimeout.
 */
const pass = (seconds: number) => jest.advanceTimersByTimeAsync(seconds * 1000);

beforeEach(() => {
  jest.clearAllMocks();
  jest.useFakeTimers();
  AppState.currentState = 'background';
});
afterEach(() => jest.useRealTimers());

test('a call notifies once, on a loud channel, until it has rung out', async () => {
  const app = startApp();
  await app.push('call.incoming');
  // Shows the same call again, as news of it by socket would.
  app.displayIncomingCall('c1', 'Прораб');
  await pass(29);
  const [channelId, channel] = jest.mocked(Notifications.setNotificationChannelAsync).mock.lastCall ?? [];
  // The call service has this id for its own channel. Android doesn't let an app raise the
  // importance of a channel that exists, so the loud one needs another id.
  expect(channelId).not.toBe('crm_calls');
  expect(channel?.importance).toBe(Notifications.AndroidImportance.MAX);
  expect(post.mock.calls).toMatchObject([[{ content: { title: 'Прораб', sound: true }, trigger: { channelId } }]]);
  expect(dismissed()).toEqual([]);
  // 29 + 1 reaches the 30 of expires_in, when endUnansweredCall runs.
  await pass(1);
  expect([dismissed(), callKeep.endCall.mock.calls]).toEqual([[post.mock.lastCall?.[0].identifier], [['c1']]]);
});

test('an app in front posts nothing', async () => {
  AppState.currentState = 'active';
  await startApp().push('call.incoming');
  expect(post).not.toHaveBeenCalled();
});

test.each(['before', 'after'])('a call answered %s its push is not ended by the time of its ringing', async (when) => {
  const app = startApp();
  if (when === 'before') app.setCallActive('c1');
  await app.push('call.incoming');
  if (when === 'after') app.setCallActive('c1');
  // Twice the ringing time, so the task's timer has surely fired. Answered before the push, the
  // call isn't displayed at all; answered after it, once.
  await pass(60);
  expect([dismissed(), callKeep.endCall.mock.calls]).toEqual([['call:c1'], []]);
  expect(callKeep.displayIncomingCall).toHaveBeenCalledTimes(Number(when === 'after'));
});

test('a cancel push ends what an earlier run of the app has shown', async () => {
  await startApp().push('call.incoming');
  // The new run has an empty `shown` and no set-up of its own, yet must end the call by its id
  // alone.
  await startApp().push('call.canceled');
  expect([dismissed(), callKeep.endCall.mock.calls]).toEqual([['call:c1'], [['c1']]]);
});

test('the tap announces the call to the screens, and notifies no second time', async () => {
  await startApp().push('call.incoming');
  const request = { identifier: '', trigger: null, content: post.mock.lastCall?.[0].content };
  const app = startApp();
  const heard = jest.fn();
  require('./pendingCall').subscribePendingCall(heard);
  // The round trip through JSON leaves plain data. The app still counts as in the background here,
  // so being in front isn't what holds back a second notification.
  const tap = JSON.parse(JSON.stringify({ notification: { request } }));
  expect(await app.handleNotificationResponse(tap)).toBe('call:c1');
  await pass(0);
  expect(heard.mock.calls).toMatchObject([[{ callId: 'c1', callerTitle: 'Прораб' }]]);
  expect(post).toHaveBeenCalledTimes(1);
});

test('the early actions that the set-up sends out reach the screens', async () => {
  // Sends the actions out while the set-up is still running, so they are lost unless the listeners
  // were attached before it. The single onEnd also shows that the replay after the set-up doesn't
  // repeat them.
  callKeep.setup.mockImplementationOnce(async () => {
    const [, listener] = callKeep.addEventListener.mock.calls.find(([event]) => event === 'didLoadWithEvents') ?? [];
    listener?.([{ name: 'RNCallKeepPerformEndCallAction', data: { callUUID: 'c1' } }]);
    return false;
  });
  const handlers = { onAnswer: jest.fn(), onEnd: jest.fn(), onMute: jest.fn() };
  await startApp().setupSystemCallScreen(handlers);
  expect(handlers.onEnd.mock.calls).toEqual([['c1']]);
});
