/*
 * Sends writes through React Native's own XMLHttpRequest to a network module that takes requests
 * and gives no reply, to see what becomes of them at the time-out. `onSilentLine` sets the shared
 * `mockLine` and must run before a test's first request. A record whose body surely stayed on the
 * device goes to the queue; one that may have left is refused with a warning or, when sent from
 * the queue, left to the user.
 */
import { freshApp, OWNER, refusal } from '@tests/sandbox';
import { enqueue, flushQueue, getQueue, getUnanswered } from '@/core/queue/offlineQueue';
import { QueuedOfflineError } from './errors';
import { api } from './http';
import { transport } from './transport';

// The phone's own XMLHttpRequest, over a network module that never answers.
const mockLine = { listeners: new Set<(event: number[]) => void>(), takesBody: false, requests: 0 };
jest.mock('react-native/Libraries/Network/RCTNetworking', () => ({
  __esModule: true,
  default: {
    addListener(event: string, listener: (event: number[]) => void) {
      if (event === 'didSendNetworkData') mockLine.listeners.add(listener);
      return { remove: () => mockLine.listeners.delete(listener) };
    },
    sendRequest(...call: unknown[]) {
      mockLine.requests += 1;
      // The id goes out before the progress event, which is matched to its request by that id.
      for (const tellId of call) if (typeof tellId === 'function') tellId(mockLine.requests);
      if (mockLine.takesBody) for (const tell of mockLine.listeners) tell([mockLine.requests, 20, 20]);
    },
    abortRequest() {},
  },
}));

async function onSilentLine(takesBody: boolean) {
  await freshApp(OWNER);
  Object.assign(mockLine, { takesBody, requests: 0 });
  globalThis.XMLHttpRequest = jest.requireActual('react-native/Libraries/Network/XMLHttpRequest').default;
  // The library looks for XMLHttpRequest when it is loaded.
  jest.isolateModules(() => {
    transport.defaults.adapter = jest.requireActual('axios').getAdapter('xhr');
  });
}

afterEach(() => jest.useRealTimers());

test('a new record of which no byte has left by the time-out waits', async () => {
  await onSilentLine(false);
  await expect(api.post('directions/', { title: 'Кровля' }, { waits: 'Направление', timeout: 20 })).rejects.toThrow(
    QueuedOfflineError,
  );
  expect([mockLine.requests, getQueue().length]).toEqual([1, 1]);
});

// Each case makes `exchange` doubt the outcome. "Я" takes two bytes in UTF-8, so 4200 of them make
// 8400, over the 8192 up to which a body is watched.
test.each([
  ['has left', true, { title: 'Кровля' }],
  ['is too large to be watched', false, { title: 'Я'.repeat(4200) }],
  ['is none', false, undefined],
])('a POST whose body %s may have arrived by the time-out', async (_, takesBody, body) => {
  await onSilentLine(takesBody);
  expect(await refusal(api.post('directions/', body, { waits: 'Направление', timeout: 20 }))).toMatch(
    /прежде чем повторять/,
  );
  expect(getQueue()).toEqual([]);
});

test.each([
  [false, 0],
  [true, 1],
])('five waiting records, on a line that takes their bodies: %j, leave %i to the user', async (takesBody, left) => {
  await onSilentLine(takesBody);
  for (const title of 'АБВГД') await enqueue('post', 'directions/', { title });
  jest.useFakeTimers();
  for (let run = 0; run < 5; run += 1) {
    const flush = flushQueue();
    // The flush is awaited only after the clock has moved, since its time-out can't fire before.
    await jest.advanceTimersByTimeAsync(3_600_000);
    await flush;
  }
  // Five passes over five records make five requests, where trying every record each time would
  // make 25.
  expect([mockLine.requests, getQueue().length, getUnanswered().length]).toEqual([5, 5, left]);
});
