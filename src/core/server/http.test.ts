/*
 * Exercises `api` end to end against the sandbox server: renewal of expired tokens, pages of HTML
 * in place of data, and writes that wait for a connection. A test typically signs in through
 * `freshApp`, arranges a fault with `expire`, `fail` or `hold`, and then looks at the calls sent,
 * the tokens and the queue. Where users change, `arrived` is awaited first, so that the change
 * happens while the call is under way. A write that was kept for later shows itself as a
 * `QueuedOfflineError`.
 */
import { freshApp, OWNER, refusal, WORKER } from '@tests/sandbox';
import { AxiosError } from 'axios';
import { enqueue, flushQueue, getQueue, getUnanswered } from '@/core/queue/offlineQueue';
import { useAuthStore } from '@/core/session/auth';
import { getTokens } from '@/core/session/tokens';
import { QueuedOfflineError } from './errors';
import { api } from './http';
import { transport } from './transport';

/**
 * A write is queued only if it has a `waits` name, so tests that expect or rule out queueing pass
 * this one.
 */
const KEPT = { waits: 'Направление' };

const read = () => api.get<unknown[]>('directions/').then(({ data }) => data);

// The title 104 must come back as '104', while `order` stays the number 5.
test('a number in place of a text is read as a text, and no other number is', async () => {
  const server = await freshApp(OWNER);
  Object.assign(server.db.directions[0] ?? {}, { title: 104, order: 5 });
  expect((await read())[0]).toMatchObject({ title: '104', order: 5 });
});

describe('renewal of the tokens', () => {
  // Each of the three gets a 401 of its own, yet a single refresh request may leave: the renewal
  // replaces the refresh token, as the last check shows.
  test('three reads that meet an expired token share one renewal', async () => {
    const server = await freshApp(OWNER);
    const before = await getTokens();
    server.auth.expire();
    const replies = await Promise.all([read(), read(), read()]);
    expect(replies.map(({ length }) => length)).toEqual([3, 3, 3]);
    expect(server.sent('POST users/refresh')).toHaveLength(1);
    expect((await getTokens()).refresh).not.toBe(before.refresh);
  });

  // The held read still carries the old access token when it is released. It hands that token to
  // `refreshTokens`, which can thus tell that a newer one is already there and needs no second
  // request.
  test('a call whose token was renewed while it was under way is sent again without a second renewal', async () => {
    const server = await freshApp(OWNER);
    const { arrived, release } = server.hold('GET directions/');
    const late = read();
    await arrived;
    server.auth.expire();
    await read();
    release();
    expect(await late).toHaveLength(3);
    expect(server.sent('POST users/refresh')).toHaveLength(1);
  });

  // The lost renewal fails in place of the 401. For the read that is a plain error; for the POST
  // it is a failure without a reply, so the change is queued instead of being refused.
  test('a renewal without a connection keeps the tokens for the next try', async () => {
    const server = await freshApp(OWNER);
    server.auth.expire();
    server.fail('POST users/refresh', { drop: true });
    await expect(read()).rejects.toThrow();
    expect(await read()).toHaveLength(3);
    server.auth.expire();
    server.fail('POST users/refresh', { drop: true });
    await expect(api.post('directions/', { title: 'Кровля' }, KEPT)).rejects.toThrow(QueuedOfflineError);
  });

  // The caller gets the original 401, not the fault of the renewal. The queued POST belongs to the
  // owner: the worker who signs in next sees an empty queue, and it is sent once the owner is
  // back.
  test.each([
    ['refused', { status: 401 }],
    ['answered without a token', { status: 200 }],
  ])('a renewal that is %s leads to the sign-in, and what waits stays for its user', async (_, fault) => {
    const server = await freshApp(OWNER);
    server.auth.expire();
    await enqueue('post', 'directions/', { title: 'Кровля' });
    server.fail('POST users/refresh', fault);
    await expect(read()).rejects.toMatchObject({ response: { status: 401 } });
    expect(await getTokens()).toEqual({});
    expect(useAuthStore.getState().isAuthenticated).toBe(false);
    await useAuthStore.getState().signIn(...WORKER);
    expect(getQueue()).toEqual([]);
    await useAuthStore.getState().signOut();
    await useAuthStore.getState().signIn(...OWNER);
    expect(await flushQueue()).toMatchObject({ sent: 1 });
  });

  // The 401 arrives when the worker is already signed in. Sending again would use the worker's
  // token for the owner's change, so one POST is all that may be seen, and the worker stays signed
  // in.
  test.each<[string, () => Promise<unknown>]>([
    ['a call', () => refusal(api.post('directions/', { title: 'Кровля' }, KEPT))],
    ['a waiting change', () => enqueue('post', 'directions/', { title: 'Кровля' }).then(() => flushQueue())],
  ])('after a 401, %s never goes on under the name of whoever signed in meanwhile', async (_, send) => {
    const server = await freshApp(OWNER);
    server.auth.expire();
    const { arrived, release } = server.hold('POST directions/');
    const change = send();
    await arrived;
    await useAuthStore.getState().signIn(...WORKER);
    release();
    await change;
    expect(server.sent('POST directions/')).toHaveLength(1);
    expect(useAuthStore.getState().isAuthenticated).toBe(true);
  });

  // The renewal that ends late was begun for the owner. Storing its tokens would overwrite the
  // worker's, and repeating the POST would add a fourth direction under the wrong name.
  test('a late renewal undoes neither a sign-out nor a new sign-in', async () => {
    const server = await freshApp(OWNER);
    server.auth.expire();
    const { arrived, release } = server.hold('POST users/refresh');
    const change = api.post('directions/', { title: 'Кровля' }, KEPT);
    await arrived;
    await useAuthStore.getState().signOut();
    await useAuthStore.getState().signIn(...WORKER);
    const tokens = await getTokens();
    release();
    await expect(change).rejects.toMatchObject({ response: { status: 401 } });
    expect(await getTokens()).toEqual(tokens);
    expect(server.db.directions).toHaveLength(3);
  });

  // Any `token` but undefined goes past the renewal and the queue, null included, which sends no
  // Authorization header. The 401 therefore reaches the caller and the user's own tokens stay as
  // they were.
  test.each([
    ['worker-link', 'Bearer worker-link'],
    [null, null],
  ])("a caller's own token %j travels unchanged, and its refusal changes nothing", async (token, header) => {
    const server = await freshApp(OWNER);
    const tokens = await getTokens();
    const call = api.get('users/me', { token });
    await expect(call).rejects.toMatchObject({ response: { status: 401 } });
    expect(server.calls.map(({ headers }) => headers.get('Authorization'))).toEqual([header]);
    expect(await getTokens()).toEqual(tokens);
  });
});

describe('a page of HTML with status 200', () => {
  const page = '<!DOCTYPE html><html><body>Технические работы</body></html>';

  // Such a reply doesn't tell whether the POST was carried out, so the user is asked to check
  // first and the change isn't queued.
  test('is no empty list and no saved record, and the POST is not repeated', async () => {
    const server = await freshApp(OWNER);
    server.fail('', { page }, 2);
    await expect(read()).rejects.toThrow();
    expect(await refusal(api.post('directions/', { title: 'Кровля' }, KEPT))).toMatch(/прежде чем повторять/);
    expect(getQueue()).toEqual([]);
  });

  // The count falls from 2 to 1 once the PATCH gets through. The POST is sent a single time and
  // stays among the unanswered, however often the queue is flushed.
  test('delivers no waiting change: a PATCH goes again, a POST is left to its user', async () => {
    const server = await freshApp(OWNER);
    await enqueue('post', 'directions/', { title: 'Кровля' });
    await enqueue('patch', 'directions/direction-1/block');
    server.fail('', { page }, 2);
    for (const left of [2, 2, 1, 1]) expect(await flushQueue({ atOnce: true })).toMatchObject({ left });
    expect([server.sent('POST').length, getUnanswered().length]).toEqual([1, 1]);
  });

  // A page in reply to the refresh request is no refusal, so the tokens are kept and the next read
  // can renew them.
  test('ends no sign-in', async () => {
    const server = await freshApp(OWNER);
    server.auth.expire();
    server.fail('POST users/refresh', { page });
    await expect(read()).rejects.toThrow();
    expect(await read()).toHaveLength(3);
  });

  // `refusal` gives 'done' for a call that succeeded.
  test('is a success when it is empty', async () => {
    const server = await freshApp(OWNER);
    server.fail('', { page: '' });
    expect(await refusal(api.post('directions/', { title: 'Кровля' }, KEPT))).toBe('done');
  });
});

describe('what waits for a connection', () => {
  const form = new FormData();
  // The flag tells whether the write is queued when the connection drops. Each row that isn't
  // queued breaks one condition of `mayWait`, or has a `token` of its own and never gets that far.
  // The POST without a body differs from the first row in that nothing shows whether it had left.
  test.each<[string, () => Promise<unknown>, boolean]>([
    ['a POST', () => api.post('directions/', { title: 'Кровля' }, KEPT), true],
    ['a DELETE', () => api.delete('directions/1', KEPT), true],
    ['a POST without a body, which may have been sent', () => api.post('directions/1/pay', undefined, KEPT), false],
    ['a GET', () => api.get('directions/'), false],
    ['an upload', () => api.post('directions/', form, KEPT), false],
    ['a sign-in', () => api.post('users/login_sms', { phone: '+79990000000' }, KEPT), false],
    ['a new user with a password', () => api.post('users/signup', { password: 'x' }, KEPT), false],
    ['a file', () => api.post('directions/', {}, { ...KEPT, responseType: 'blob' }), false],
    ['a write without a name', () => api.post('directions/', {}), false],
    ["a caller's own bearer", () => api.post('directions/', {}, { ...KEPT, token: 'x' }), false],
    ['a call under no token', () => api.post('directions/', {}, { ...KEPT, token: null }), false],
  ])('%s', async (_, send, waits) => {
    const server = await freshApp(OWNER);
    server.fail('', { drop: true });
    const failure = await send().catch((error: unknown) => error);
    expect(failure instanceof QueuedOfflineError).toBe(waits);
    expect(getQueue()).toHaveLength(waits ? 1 : 0);
  });

  // After a time-out the server may have acted, so only what can be repeated without harm is
  // queued: a POST with an `idempotency_key` or a PATCH, but not a bare POST.
  test.each<[string, () => Promise<unknown>, boolean]>([
    [
      'a POST may have been carried out',
      () => api.post('directions/', { title: 'Кровля' }, { ...KEPT, timeout: 20 }),
      false,
    ],
    [
      'a POST with a key',
      () => api.post('directions/', { title: 'А', idempotency_key: 'k' }, { ...KEPT, timeout: 20 }),
      true,
    ],
    ['a PATCH', () => api.patch('directions/direction-1', { title: 'Кровля' }, { ...KEPT, timeout: 20 }), true],
  ])('after a time-out: %s', async (_, send, waits) => {
    const server = await freshApp(OWNER);
    // Never released, so the 20 ms time-out of the call ends it.
    server.hold('');
    const failure = await send().catch((error: unknown) => error);
    expect(failure instanceof QueuedOfflineError).toBe(waits);
  });

  test('a POST that was sent, but whose reply got lost, may have been carried out', async () => {
    await freshApp(OWNER);
    // Reports upload progress before failing, which marks the body as sent. The same network error
    // without it would let the POST wait.
    transport.defaults.adapter = async ({ onUploadProgress }) => {
      onUploadProgress?.({} as never);
      throw new AxiosError('Network Error', AxiosError.ERR_NETWORK);
    };
    await expect(api.post('directions/', { title: 'Кровля' }, KEPT)).rejects.toThrow('Network Error');
    expect(getQueue()).toEqual([]);
    await expect(api.patch('directions/1', { title: 'Кровля' }, KEPT)).rejects.toThrow(QueuedOfflineError);
  });

  // The dropped block waits, so the unblock of direction-1 must queue behind it, while direction-2
  // has nothing waiting and goes out directly. Sent in order, direction-1 ends unblocked; in
  // reverse it would end blocked.
  test('a newer change of a record goes behind the older one that waits', async () => {
    const server = await freshApp(OWNER);
    server.fail('PATCH directions/direction-1/block', { drop: true });
    await api.patch('directions/direction-1/block', undefined, KEPT).catch(() => {});
    await expect(api.patch('directions/direction-1/unblock', undefined, KEPT)).rejects.toThrow(
      'отправится после предыдущих',
    );
    await api.patch('directions/direction-2/block', undefined, KEPT);
    expect(await flushQueue()).toMatchObject({ sent: 2 });
    expect(server.db.directions.map(({ is_blocked }) => is_blocked)).toEqual([false, true, false]);
  });

  // The connection drops only after the worker has signed in. Queued then, the owner's change
  // would be kept under the worker's name, so the plain failure is thrown instead.
  test("a change that fails after its user has left is nobody else's", async () => {
    const server = await freshApp(OWNER);
    const { arrived, drop } = server.hold('PATCH');
    const change = api.patch('directions/direction-1', { title: 'Кровля' }, KEPT);
    await arrived;
    await useAuthStore.getState().signOut();
    await useAuthStore.getState().signIn(...WORKER);
    drop();
    await expect(change).rejects.not.toThrow(QueuedOfflineError);
    expect(getQueue()).toEqual([]);
  });

  // The queue keeps one address per change, so `params` must already be written into it.
  test('the query travels with the write', async () => {
    const server = await freshApp(OWNER);
    server.fail('', { drop: true });
    await api.patch('tasks/5/delegate', undefined, { ...KEPT, params: { new_executor_id: 7 } }).catch(() => {});
    expect(getQueue()).toMatchObject([{ method: 'patch', url: 'tasks/5/delegate?new_executor_id=7' }]);
  });
});
