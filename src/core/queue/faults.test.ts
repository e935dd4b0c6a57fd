/*
 * Plays faults of the line, the gateway, the server and the storage against the offline queue, and
 * checks which writes leave, which stay and what the user is told. Each test gets a sandbox server
 * from `freshApp`, scripts its failures, puts writes in through `enqueue` or `api`, and sends them
 * with `flushQueue` or a hook. What came of it is read from the server's calls and records, the
 * queue and the refusal texts. The clock is fake, so a test moves it by hand to make a write due.
 * The axios adapter is shared state: a test that replaces it puts it back within the replaced
 * request.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { renderHook, waitFor } from '@testing-library/react-native';
import { freshApp, OWNER, refusal, WORKER } from '@tests/sandbox';
import { AxiosError } from 'axios';
import * as Network from 'expo-network';
import { QueuedOfflineError } from '@/core/server/errors';
import { api } from '@/core/server/http';
import { transport } from '@/core/server/transport';
import { useAuthStore } from '@/core/session/auth';
import {
  enqueue,
  flushQueue,
  getPendingCount,
  getQueue,
  getUnanswered,
  getUndecided,
  onHoldUp,
  sendAfterAnswer,
  sendAgain,
} from './offlineQueue';
import { useSending } from './useSending';
import { editQueue } from './waitingWrites';

/**
 * The options of a change that may wait. The name in `waits` is the one that the `after` lists
 * below refer to; a call without these options fails instead of being kept.
 */
const KEPT = { waits: 'Направление' };
const CHECK_FIRST = /прежде чем повторять, проверьте/;
/**
 * 4200 Cyrillic letters take two bytes each in UTF-8, so the body is over 8400 bytes.
 */
const LARGE = 'Я'.repeat(4200);

const create = (title: string) => enqueue('post', 'directions/', { title }, KEPT);
const stored = async () => JSON.parse((await AsyncStorage.getItem('crm_offline_queue')) ?? '[]');
/**
 * Moves the clock without firing any timer: a write becomes due by this, but it still takes a run
 * to send it.
 */
const anHourLater = () => jest.setSystemTime(Date.now() + 3_600_000);
/**
 * The answer holds until it is set again, which is why it is reset before each test.
 */
const reportNetwork = (isConnected: boolean) =>
  jest.mocked(Network.getNetworkStateAsync).mockResolvedValue({ isConnected });
/**
 * Only the very next write to the storage fails, so this has to stand right before the step under
 * test.
 */
const fillStorageOnce = () => jest.mocked(AsyncStorage.setItem).mockRejectedValueOnce(new Error('Disk full'));

/** The next request leaves the device whole, and its connection breaks. */
function breakAfterSending() {
  // The request ends in this function and never reaches the sandbox server, so `server.calls`
  // stays empty although the app has to reckon with an arrival.
  transport.defaults.adapter = async ({ onUploadProgress }) => {
    // Put back before the failure, so that just one request is hit and the following ones reach
    // the sandbox.
    transport.defaults.adapter = 'fetch';
    // The progress event is the sign that the body has gone out; a bare network error would not
    // tell this case from a connection that never came about.
    onUploadProgress?.({} as never);
    throw new AxiosError('Network Error', AxiosError.ERR_NETWORK);
  };
}

beforeEach(() => {
  // The fake clock also runs along with real time; otherwise anything that waits for a timer would
  // hang.
  jest.useFakeTimers({ advanceTimers: true });
  reportNetwork(true);
});
afterEach(() => jest.useRealTimers());

describe('a connection that breaks', () => {
  test('ends the run; the POST that may have arrived stays, and goes again only when told to', async () => {
    const server = await freshApp(OWNER);
    for (const title of ['А', 'Б', 'В']) await create(title);
    breakAfterSending();
    // Only the first POST was tried: the break ends the run, and the other two stay untouched.
    expect(await flushQueue()).toEqual({ sent: 0, dropped: 0, left: 3 });
    expect(await flushQueue()).toEqual({ sent: 0, dropped: 0, left: 3 });
    expect(server.calls).toEqual([]);

    anHourLater();
    // Б and В have gone, while А may have arrived and so stays even when it is due, and even in a
    // run that ignores the waiting times.
    expect(await flushQueue()).toEqual({ sent: 2, dropped: 0, left: 1 });
    expect(await flushQueue({ atOnce: true })).toEqual({ sent: 0, dropped: 0, left: 1 });
    expect(await stored()).toMatchObject([{ data: { title: 'А' }, isUnanswered: true }]);

    await sendAgain(getUnanswered()[0]?.id ?? '');
    // One-letter titles tell the new records from those the sandbox starts with. The newest stands
    // first: Б went before В, and А went last, when told to.
    expect(server.db.directions.map(({ title }) => String(title)).filter((title) => title.length === 1)).toEqual([
      'А',
      'В',
      'Б',
    ]);
    expect(getQueue()).toEqual([]);
  });

  test('ends the run at a write that does no harm twice too, which then goes again by itself', async () => {
    const server = await freshApp(OWNER);
    await enqueue('post', 'directions/', { title: 'Фасад', idempotency_key: 'k' });
    // This second write shows that the run ended: had it gone on after the break, the server would
    // have a call.
    await enqueue('patch', 'directions/direction-1/block');
    breakAfterSending();
    await flushQueue();
    expect([server.calls, getUnanswered()]).toEqual([[], []]);
    anHourLater();
    expect(await flushQueue()).toEqual({ sent: 2, dropped: 0, left: 0 });
  });

  test.each([
    ["a gateway's 502", 'Кровля', { status: 502 }],
    ["a gateway's 504", 'Кровля', { status: 504 }],
    ['a body too large to be watched', LARGE, { drop: true } as const],
  ])('%s: the POST is not repeated, neither from the queue nor at its first try', async (_, title, fault) => {
    const server = await freshApp(OWNER);
    // Two faults: one for the direct call and one for the first run of the queue. A third POST
    // would succeed, so the count of two below proves that there was no repetition.
    server.fail('POST directions/', fault, 2);
    expect(await refusal(api.post('directions/', { title }, KEPT))).toMatch(CHECK_FIRST);
    expect(getQueue()).toEqual([]);

    await create(title);
    await flushQueue();
    anHourLater();
    await flushQueue({ atOnce: true });
    expect(server.sent('POST directions/')).toHaveLength(2);
    expect(getUnanswered()).toHaveLength(1);
  });

  test('a large body waits like any other while the device has no network', async () => {
    const server = await freshApp(OWNER);
    // The same body with the same fault is refused in the test above. Here the device reports no
    // network, so the write can't have arrived and may be kept.
    reportNetwork(false);
    server.fail('POST directions/', { drop: true });
    await expect(api.post('directions/', { title: LARGE }, KEPT)).rejects.toThrow(QueuedOfflineError);
  });

  // Only a call that changes something is worth checking; a read, or a POST marked `harmless`, can
  // simply be repeated.
  test.each<[string, () => Promise<unknown>, boolean]>([
    ['a create', () => api.post('directions/', { title: 'Кровля' }, KEPT), true],
    ['a step', () => api.post('directions/1/confirm', {}), true],
    ['a read', () => api.get('directions/'), false],
    ['a question', () => api.post('directions/', {}, { harmless: true }), false],
  ])('after the lost reply to %s the user is told to check: %#', async (_, call, isTold) => {
    await freshApp(OWNER);
    breakAfterSending();
    expect(CHECK_FIRST.test(await refusal(call()))).toBe(isTold);
  });
});

test('a POST is stored as leaving before it leaves, and a start that finds it so does not send it', async () => {
  const server = await freshApp(OWNER);
  await create('Кровля');
  let atLeaving = await stored();
  // Looks into the storage at the moment of sending. The write is already marked there, but isn't
  // shown as unanswered while its reply may still come.
  transport.defaults.adapter = async () => {
    atLeaving = await stored();
    expect(getUnanswered()).toEqual([]);
    transport.defaults.adapter = 'fetch';
    throw new AxiosError('Network Error', AxiosError.ERR_NETWORK);
  };
  await flushQueue();
  // Puts back the records as they stood in mid-flight, as if the app had been stopped then and
  // started again.
  await editQueue(() => atLeaving);
  await flushQueue({ atOnce: true });
  expect(server.calls).toEqual([]);
  expect(getUnanswered()).toHaveLength(1);
});

test.each([{ drop: true } as const, { status: 502 }, { status: 503 }, { page: '<html>Wi-Fi</html>' }])(
  'no new record leaves while the server takes nothing, so none is left to its user: %j',
  async (fault) => {
    const server = await freshApp(OWNER);
    for (const title of ['Кровля', 'Фасад']) await create(title);
    server.fail('', fault, 6);
    for (let tries = 0; tries < 6; tries += 1) {
      anHourLater();
      await flushQueue();
    }
    // Six runs met the fault and no POST was among the requests, so neither record can have become
    // one that may have arrived. The seventh run finds the server well and sends both.
    expect(server.sent('POST')).toEqual([]);
    expect(await flushQueue({ atOnce: true })).toEqual({ sent: 2, dropped: 0, left: 0 });
  },
);

test('no new record leaves on a line that has just died under it', async () => {
  const server = await freshApp(OWNER);
  // A good answer comes first, so the line counts as alive and the POST below is tried directly.
  // That is the single POST counted at the end; the run after it sends none.
  await api.get('directions/');
  server.fail('', { drop: true }, 9);
  await expect(api.post('directions/', { title: 'Кровля' }, KEPT)).rejects.toThrow(QueuedOfflineError);
  await flushQueue();
  expect(server.sent('POST')).toHaveLength(1);
});

describe('the order of changes to one record', () => {
  const url = 'directions/direction-1';

  test('holds however often the older one fails', async () => {
    const server = await freshApp(OWNER);
    await enqueue('patch', url, { title: 'Старое' });
    await enqueue('patch', url, { title: 'Новое' });
    // One fault for each of the six runs. The newer title must not leave in any of them, or the
    // older one would overwrite it later.
    server.fail('PATCH', { status: 503 }, 6);
    for (let tries = 0; tries < 6; tries += 1) {
      await flushQueue();
      anHourLater();
    }
    expect(server.calls.filter(({ body }) => body.includes('Новое'))).toEqual([]);
    await flushQueue();
    expect(server.db.directions[0]).toMatchObject({ title: 'Новое' });
  });

  test('holds when the clock is set back between them', async () => {
    const server = await freshApp(OWNER);
    await enqueue('patch', url, { title: 'Старое' });
    // The later change now bears the earlier time. Sorting by time would send it first and leave
    // the old title on the server.
    jest.setSystemTime(Date.now() - 3_600_000);
    await enqueue('patch', url, { title: 'Новое' });
    expect(await flushQueue({ atOnce: true })).toMatchObject({ sent: 2 });
    expect(server.db.directions[0]).toMatchObject({ title: 'Новое' });
  });

  test('holds for a change that may not wait: it follows the older one, or fails', async () => {
    const server = await freshApp(OWNER);
    // Without `waits` this change can't be kept. The first call meets the 503 on the older change
    // and fails; the second gets the older one through and then goes itself, hence "done".
    const rename = () => refusal(api.patch(url, { title: 'Новое' }));
    await enqueue('patch', url, { title: 'Старое' });
    server.fail('PATCH', { status: 503 });
    expect(await rename()).toMatch(/ещё не отправлены/);
    expect(await rename()).toBe('done');
    expect([server.db.directions[0]?.title, getPendingCount()]).toEqual(['Новое', 0]);
  });
});

// A 404 in the server's own JSON means that the record is gone, which is what the deletion wanted.
// A 404 with an HTML page proves nothing about the record.
test.each([
  ['its record is gone: it is delivered', { status: 404, body: { detail: 'Не найдено' } }, 'sent'],
  ['something else answers 404: it stays in sight', { status: 404, body: '<html>404</html>' }, 'dropped'],
])('a DELETE goes again and %s', async (_, fault, outcome) => {
  const server = await freshApp(OWNER);
  await enqueue('delete', 'worker_reports/report-1');
  server.fail('DELETE', fault);
  expect(await flushQueue()).toMatchObject({ [outcome]: 1, left: 0 });
});

test('a record whose deletion waits takes no edit', async () => {
  await freshApp(OWNER);
  await enqueue('delete', 'plans/plan-1/works/work-1');
  expect(await refusal(api.patch('plans/plan-1/works/work-1', { title: 'Кровля' }, KEPT))).toMatch(/не сохранено/);
  expect(getPendingCount()).toBe(1);
});

test('a write does not go past one that it depends on, while that waits for its next try', async () => {
  const server = await freshApp(OWNER);
  await enqueue('patch', 'directions/direction-1', { title: 'Кровля' });
  await enqueue('patch', 'directions/direction-1/block');
  server.fail('PATCH', { drop: true });
  await flushQueue();
  // The block is due, as it was never tried, but the title change before it waits for its next try
  // and holds it back.
  expect(await flushQueue()).toMatchObject({ sent: 0 });
  anHourLater();
  expect(await flushQueue()).toMatchObject({ sent: 2 });
});

describe('a step', () => {
  // An empty `same` asks for no matching field, so the step depends on every waiting write of that
  // name, whatever record it is about.
  const step = () => refusal(api.post('directions/close', {}, { after: [{ what: ['Направление'], same: [] }] }));

  test('that depends on an unanswered POST says that the user must decide', async () => {
    await freshApp(OWNER);
    await create('Кровля');
    // The break hits the waiting POST, which is sent ahead of the step, and not the step itself.
    breakAfterSending();
    expect(await step()).toMatch(/сначала решите/);
  });

  test('that is held up lets its user decide on what the server fails to take, after the first try', async () => {
    const server = await freshApp(OWNER);
    const onHeldUp = jest.fn();
    const stop = onHoldUp(onHeldUp);
    await create('Кровля');
    // A write that merely waits is nothing to decide on; it becomes so once the server has failed
    // to take it and something is held up by it.
    expect(getUndecided()).toEqual([]);
    server.fail('POST directions/', { status: 500 });
    expect(await step()).toMatch(/ещё не отправлены/);
    stop();
    expect([onHeldUp.mock.calls.length, getUndecided()]).toMatchObject([1, [{ data: { title: 'Кровля' } }]]);
  });

  test.each<[string, () => Promise<unknown>, () => Promise<unknown>]>([
    [
      'a deletion: no edit',
      () => enqueue('delete', 'directions/direction-1'),
      () => api.patch('directions/direction-1', { title: 'Кровля' }, KEPT),
    ],
    [
      'an entry that may have arrived: no other for the same',
      async () => {
        // Both entries have the same title and differ in their text. With `onePer` naming the
        // title alone, they count as one entry.
        await enqueue('post', 'directions/', { title: 'Кровля', text: 'А' });
        breakAfterSending();
        await flushQueue();
      },
      () => api.post('directions/', { title: 'Кровля', text: 'Б' }, { ...KEPT, onePer: ['title'] }),
    ],
  ])('and so does a change that is refused: %s', async (_, older, change) => {
    await freshApp(OWNER);
    await older();
    const onHeldUp = jest.fn();
    const stop = onHoldUp(onHeldUp);
    expect(await refusal(change())).toMatch(/не сохранен/);
    stop();
    expect([onHeldUp.mock.calls.length, getUndecided().length]).toEqual([1, 1]);
  });

  test('does not try again a line that the run before it has just found dead', async () => {
    const server = await freshApp(OWNER);
    await create('Кровля');
    // A second fault is ready for a second try; the single call at the end shows that the step
    // didn't make one.
    server.fail('POST directions/', { drop: true }, 2);
    const [, text] = await Promise.all([flushQueue(), step()]);
    expect([text, server.calls.length]).toEqual([expect.stringMatching(/ещё не отправлены/), 1]);
  });
});

test('the user may send ahead of the next try, which keeps its time', async () => {
  const server = await freshApp(OWNER);
  await create('Кровля');
  server.fail('POST directions/', { drop: true }, 2);
  await flushQueue();
  const waiting = getQueue();
  await flushQueue({ atOnce: true });
  // The whole record is equal, its time of the next try included: a failed try at the user's wish
  // doesn't push that time back.
  expect(getQueue()).toEqual(waiting);
  expect(await flushQueue()).toMatchObject({ sent: 0 });
  expect(await flushQueue({ atOnce: true })).toMatchObject({ sent: 1 });
});

describe('any answer of the server', () => {
  const read = () => api.get('directions/');

  test('shows that the line is back: what got no reply goes out at once', async () => {
    const server = await freshApp(OWNER);
    for (const title of ['Кровля', 'Фасад']) await create(title);
    server.fail('POST directions/', { drop: true }, 4);
    for (let tries = 0; tries < 4; tries += 1) {
      await flushQueue();
      anHourLater();
    }
    // The fifth loss meets the run that the hook starts, which makes five POSTs with the four
    // before. The clock then stands still, so only the answer to the read can set the two writes
    // going.
    server.fail('POST directions/', { drop: true }, 1);
    const { unmount } = renderHook(() => useSending(true));
    await waitFor(() => expect(server.sent('POST')).toHaveLength(5));
    await flushQueue();
    expect(getPendingCount()).toBe(2);
    await read();
    await waitFor(() => expect(getPendingCount()).toBe(0));
    unmount();
  });

  test('does not hurry what alone gets no reply time after time', async () => {
    const server = await freshApp(OWNER);
    await enqueue('patch', 'directions/direction-1', { title: 'Кровля' });
    await enqueue('patch', 'directions/direction-2', { title: 'Фасад' });
    // Only this one path fails, and for good, while the reads are answered. Nine good answers may
    // bring at most two tries more after the first.
    server.fail('PATCH directions/direction-1', { status: 504 }, Infinity);
    const { unmount } = renderHook(() => useSending(true));
    await waitFor(() => expect(server.sent('PATCH directions/direction-1')).toHaveLength(1));
    for (let times = 0; times < 9; times += 1) {
      await read();
      await flushQueue();
    }
    unmount();
    expect(getQueue()).toMatchObject([{ data: { title: 'Кровля' } }]);
    expect(server.sent('PATCH directions/direction-1').length).toBeLessThan(4);
  });
});

test('however long the line was dead, a write that then fails once goes again half a minute later', async () => {
  const server = await freshApp(OWNER);
  await create('Кровля');
  server.fail('POST directions/', { drop: true }, 4);
  // Comes after the four losses. Were those counted as failed tries, the wait after this 503 would
  // be longer than the 30 seconds below.
  server.fail('POST directions/', { status: 503 });
  for (let tries = 0; tries < 4; tries += 1) {
    await flushQueue();
    anHourLater();
  }
  await flushQueue();
  jest.setSystemTime(Date.now() + 30_000);
  expect(await flushQueue()).toMatchObject({ sent: 1 });
});

test("a gateway's answers hold up what needs the write only as long as the server answers nothing at all", async () => {
  const server = await freshApp(OWNER);
  await enqueue('patch', 'directions/direction-1', { title: 'Кровля' }, KEPT);
  await enqueue('post', 'directions/', { title: 'Фасад' }, { after: [{ what: ['Направление'], same: [] }] });
  server.fail('PATCH', { status: 502 }, Infinity);
  // The reads fail for the first five tries only. Until then both writes stay; once the server
  // answers reads, the POST no longer waits for the PATCH that keeps failing.
  server.fail('GET', { status: 502 }, 5);
  const tryFor = async (run: () => Promise<unknown>) => {
    for (let tries = 0; tries < 5; tries += 1) {
      anHourLater();
      await run();
    }
    return getPendingCount();
  };
  expect(await tryFor(flushQueue)).toBe(2);
  expect(await tryFor(sendAfterAnswer)).toBe(1);
});

test('a sign-in that the server fails to renew says nothing against the writes, which keep their order', async () => {
  const server = await freshApp(OWNER);
  await enqueue('patch', 'directions/direction-1', { title: 'Кровля' }, KEPT);
  await enqueue('post', 'directions/', { title: 'Фасад' }, { after: [{ what: ['Направление'], same: [] }] });
  server.auth.expire();
  // Six failed renewals for six runs. The PATCH is not blamed for them, so the POST that needs it
  // stays behind it until the seventh run sends both.
  server.fail('POST users/refresh', { status: 503 }, 6);
  for (let tries = 0; tries < 6; tries += 1) {
    anHourLater();
    await flushQueue();
  }
  expect(server.sent('POST directions/')).toEqual([]);
  expect(await flushQueue({ atOnce: true })).toMatchObject({ sent: 2 });
});

describe('a change that is not kept is a failure', () => {
  const save = () => api.post('directions/', { title: 'Кровля' }, KEPT);

  test('an equal POST waits already', async () => {
    const server = await freshApp(OWNER);
    server.fail('POST', { drop: true });
    // The body is given as JSON text, yet it counts as equal to the object that `save` sends.
    await enqueue('post', 'directions/', '{"title":"Кровля"}');
    // Another write stands after the equal POST, so comparing with the last one alone would miss
    // it.
    await enqueue('patch', 'directions/direction-1/block');
    expect(await refusal(save())).toMatch(/уже ждёт отправки/);
    expect(getPendingCount()).toBe(2);
  });

  test('the storage is full', async () => {
    const server = await freshApp(OWNER);
    server.fail('POST', { drop: true });
    fillStorageOnce();
    expect(await refusal(save())).toMatch(/нет места/);
    // What couldn't be stored isn't held in memory either, so the queue agrees with the failure
    // that the user was shown.
    expect(getQueue()).toEqual([]);
  });
});

test("a POST doesn't leave while that can't be stored", async () => {
  const server = await freshApp(OWNER);
  await create('Кровля');
  // The mark that the POST is leaving has to be stored first. Without it, a restart could send the
  // record twice, so the run sends nothing.
  fillStorageOnce();
  await flushQueue();
  expect(server.calls).toEqual([]);
  expect(await flushQueue({ atOnce: true })).toMatchObject({ sent: 1 });
});

test('somebody whose tokens are gone signs out, and their changes go at their next sign-in', async () => {
  const server = await freshApp(OWNER);
  const { signIn, signOut } = useAuthStore.getState();
  for (const title of ['Кровля', 'Фасад']) await create(title);
  server.auth.expire();
  server.fail('POST users/refresh', { status: 401 });
  await flushQueue();
  await flushQueue();
  await signOut();
  await signIn(...WORKER);
  // The waiting writes belong to the owner: another user neither sees nor sends them, and they
  // outlast both sign-outs.
  expect(getQueue()).toEqual([]);
  await signOut();
  await signIn(...OWNER);
  expect(await flushQueue()).toMatchObject({ sent: 2 });
});
