/*
 * Runs the queue against a sandbox server: the tests store writes, script replies or change the
 * session, and compare what the queue reports with what the server received. `later` moves the
 * clock on, so that a write put off by one flush is due in the next without real waiting. Who is
 * signed in matters at both ends, because a write belongs to the user who stored it.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { freshApp, OWNER, WORKER } from '@tests/sandbox';
import { useAuthStore } from '@/core/session/auth';
import { clearTokens } from '@/core/session/tokens';
import { enqueue, flushQueue, getPendingCount, getQueue, onQueueChange, RETRY_DELAYS_MS } from './offlineQueue';

const create = (title: string) => enqueue('post', 'directions/', { title });
/**
 * Reads the storage itself, so a write held in memory alone would not pass.
 */
const stored = async () => JSON.parse((await AsyncStorage.getItem('crm_offline_queue')) ?? '[]');

/** Lets the next tries of all waiting writes come due. */
const later = (ms: number) => jest.spyOn(Date, 'now').mockReturnValue(Date.now() + ms);

// `later` pins `Date.now` to a fixed value, which would otherwise stay for the next test.
afterEach(() => jest.restoreAllMocks());

test('waiting writes are kept on the device and sent in their order, once', async () => {
  const server = await freshApp(OWNER);
  const counts: number[] = [];
  const stop = onQueueChange((count) => counts.push(count));
  await create('Кровля');
  await create('Фасад');
  expect(await stored()).toHaveLength(2);
  const runs = await Promise.all([flushQueue(), flushQueue()]);
  stop();
  // The second call finds a run under way and answers at once, with both writes still waiting.
  expect(runs).toEqual([
    { sent: 2, dropped: 0, left: 0 },
    { sent: 0, dropped: 0, left: 2 },
  ]);
  expect(server.db.directions.slice(0, 2).map(({ title }) => title)).toEqual(['Фасад', 'Кровля']);
  expect(counts.filter((count, index) => count !== counts[index - 1])).toEqual([1, 2, 1, 0]);
  expect(await stored()).toEqual([]);
});

test.each([
  [
    'archive, unarchive, archive',
    [
      ['patch', 'a/archive'],
      ['patch', 'a/unarchive'],
      ['patch', 'a/archive'],
    ],
    3,
  ],
  [
    'a PATCH pressed twice',
    [
      ['patch', 'a/archive'],
      ['patch', 'a/archive'],
    ],
    1,
  ],
] as const)('%s', async (_, writes, kept) => {
  await freshApp(OWNER);
  // A PATCH is compared with the last waiting write alone: the second archive follows an unarchive
  // and is kept, while a direct repeat adds nothing.
  for (const [method, url] of writes) await enqueue(method, url);
  expect(getPendingCount()).toBe(kept);
});

test.each([
  [422, 'dropped'],
  [404, 'dropped'],
  [408, 'left'],
  [429, 'left'],
  [503, 'left'],
])('a reply of %i: the write is %s', async (status, outcome) => {
  const server = await freshApp(OWNER);
  await create('Кровля');
  server.fail('POST directions/', { status });
  expect(await flushQueue()).toEqual({ sent: 0, dropped: 0, left: 0, [outcome]: 1 });
});

test('a POST that keeps failing holds up the others of its path only for its first tries', async () => {
  const server = await freshApp(OWNER);
  await create('Кровля');
  await create('Фасад');
  // The older POST holds up the other one while it had fewer than four failures before the run.
  // These four runs start with 0 to 3; the fifth starts with 4, so the other passes.
  server.fail('POST directions/', { status: 500 }, RETRY_DELAYS_MS.length);
  for (const delay of RETRY_DELAYS_MS) {
    expect(await flushQueue()).toMatchObject({ sent: 0 });
    later(delay + 1000);
  }
  server.fail('POST directions/', { status: 500 });
  expect(await flushQueue()).toEqual({ sent: 1, dropped: 0, left: 1 });
  expect(server.db.directions[0]).toMatchObject({ title: 'Фасад' });
});

test('the tries grow apart, and a write that is not due is not sent', async () => {
  const server = await freshApp(OWNER);
  await create('Кровля');
  server.fail('POST directions/', { drop: true }, 9);
  // The index of the delay stops at the last entry, so a fifth try without a reply waits 1800 s
  // again.
  for (const delay of [...RETRY_DELAYS_MS, 1_800_000]) {
    await flushQueue();
    expect(getQueue()[0]?.nextAttemptAt).toBeGreaterThanOrEqual(Date.now() + delay - 1000);
    const tries = server.calls.length;
    // For the first delay of 30 s this is 29 s after the try, so nothing may leave; the 2 s added
    // below make it 31 s.
    later(delay - 1000);
    await flushQueue();
    expect(server.calls).toHaveLength(tries);
    later(2000);
  }
});

test('a later write to the same record waits for the one before it', async () => {
  const server = await freshApp(OWNER);
  await enqueue('patch', 'directions/direction-1/block');
  await enqueue('patch', 'directions/direction-1/unblock');
  await enqueue('patch', 'directions/direction-2/block');
  server.fail('PATCH directions/direction-1/block', { status: 503 });
  expect(await flushQueue()).toEqual({ sent: 1, dropped: 0, left: 2 });
  later(60_000);
  expect(await flushQueue()).toEqual({ sent: 2, dropped: 0, left: 0 });
  // Sent the other way round, the first two writes would leave direction-1 blocked.
  expect(server.db.directions.map(({ is_blocked }) => is_blocked)).toEqual([false, true, false]);
});

test('an expired token is renewed once; a write refused after that is kept', async () => {
  const server = await freshApp(OWNER);
  await create('Кровля');
  server.auth.expire();
  expect(await flushQueue()).toMatchObject({ sent: 1 });
  await create('Фасад');
  server.fail('POST directions/', { status: 401 });
  // The 401 leads to a renewal and a second send. A 403 to that one counts as a failure, not as a
  // refusal, so the write stays.
  server.fail('POST directions/', { status: 403 });
  expect(await flushQueue()).toEqual({ sent: 0, dropped: 0, left: 1 });
});

test("another user's writes are neither sent nor counted, nor lost at sign-out", async () => {
  const server = await freshApp(OWNER);
  await create('Кровля');
  // The tokens are lost, as after a refused renewal.
  await clearTokens();
  await useAuthStore.getState().bootstrap();
  await useAuthStore.getState().signIn(...WORKER);
  // The queue counts and sends for the signed-in user alone, so the owner's write doesn't show
  // here.
  expect([getPendingCount(), await flushQueue()]).toEqual([0, { sent: 0, dropped: 0, left: 0 }]);
  await useAuthStore.getState().signOut();
  await useAuthStore.getState().signIn(...OWNER);
  expect(await flushQueue()).toMatchObject({ sent: 1 });
  expect(server.db.directions[0]).toMatchObject({ title: 'Кровля' });
});

test('nothing is sent under the name of a user whom the server has not named yet', async () => {
  const server = await freshApp(OWNER);
  await create('Кровля');
  await clearTokens();
  await useAuthStore.getState().bootstrap();
  server.fail('GET users/me', { drop: true }, 2);
  await useAuthStore.getState().signIn(...WORKER);
  expect(await flushQueue()).toEqual({ sent: 0, dropped: 0, left: 0 });
});

test('a sign-out during a send ends it and throws the rest away', async () => {
  const server = await freshApp(OWNER);
  await create('Кровля');
  await create('Фасад');
  const { arrived, release } = server.hold('POST directions/');
  const run = flushQueue();
  await arrived;
  await useAuthStore.getState().signOut();
  release();
  await run;
  // The run looks each write up again before sending it, and the second is gone by then.
  expect(server.sent('POST directions/')).toHaveLength(1);
  expect(await stored()).toEqual([]);
});
