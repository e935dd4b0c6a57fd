/*
 * These tests draw `useLoad` with a reader whose promises they settle by hand, so they decide in
 * which order replies, failures and new drawings meet. The `load` helper keeps the reads in a
 * list, and a test answers or refuses one by its index there. What is compared is mostly the data,
 * the two reading flags and the error. The session store, the queue and the network mocks are
 * shared between tests, so some of them are set up or put back around each test.
 */
import { act, renderHook } from '@testing-library/react-native';
import { promised, settle } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { AxiosError } from 'axios';
import { addNetworkStateListener, getNetworkStateAsync } from 'expo-network';
import { clearQueue, enqueue, flushQueue } from '@/core/queue/offlineQueue';
import { useSessionStore } from '@/core/session/sessionStore';
import { type LoadOptions, useLoad } from './useLoad';

type Reply = ReturnType<typeof promised<string>>;

/** Loads one record, chosen by its id; every read is answered by the test. */
function load(id = 'a', first: LoadOptions = {}) {
  // The options sit in an object that the hook's callback looks into at each drawing, so
  // `setOptions` can replace them later.
  const given = { options: first };
  const reads: { org: string; id: string; reply: Reply }[] = [];
  const hook = renderHook(
    (wanted: string) =>
      useLoad(
        [wanted],
        (org) => {
          const reply = promised<string>();
          // The position in `reads` is the order in which the hook asked: 0 is the first reading,
          // 1 the next, whichever record they were for.
          reads.push({ org, id: wanted, reply });
          return reply.promise;
        },
        'Не удалось загрузить',
        given.options,
      ),
    { initialProps: id },
  );
  const shown = () => {
    const { data, loading, refreshing, error } = hook.result.current;
    return { data, loading, refreshing, error };
  };
  const answer = (read: number, text: string) => reads[read]?.reply.resolve(text);
  const refuse = (read: number, failure = new Error('no')) => reads[read]?.reply.reject(failure);
  // Replaces the options as a whole, so whatever should stay has to be given again. It draws with
  // the id that `load` got, not with one from a later `rerender`.
  const setOptions = (options: LoadOptions) => {
    given.options = options;
    hook.rerender(id);
  };
  return {
    ...hook,
    reads,
    shown,
    answer,
    refuse,
    setOptions,
    // `void` keeps the promise of the reload from `act`, which would otherwise wait for a reply
    // that the test has yet to give.
    reload: () => act(() => void hook.result.current.reload()),
  };
}

const shows = (data?: string, more = {}) => ({ data, loading: false, refreshing: false, error: undefined, ...more });

// Without an organization the hook would read nothing, so the tests start with one.
beforeEach(() => useSessionStore.setState({ organizationId: 'org' }));

test('waits for the organization, then reads with its id', async () => {
  useSessionStore.setState({ organizationId: undefined });
  const { reads, shown, answer } = load();
  expect([reads.length, shown()]).toEqual([0, shows(undefined, { loading: true })]);
  act(() => void useSessionStore.setState({ organizationId: 'org' }));
  await answer(0, 'A');
  expect([reads[0]?.org, shown()]).toEqual(['org', shows('A')]);
});

test('an older reply never replaces a newer one', async () => {
  const { shown, answer, reload } = load();
  // Read 1 starts while read 0 has no reply yet. Only the newest counts, so the reply to read 0 is
  // dropped though it comes last.
  reload();
  await answer(1, 'new');
  await answer(0, 'old');
  expect(shown()).toEqual(shows('new'));
});

test('another record: the old data goes at once, and its late reply is dropped', async () => {
  const { shown, answer, reload, rerender } = load('a');
  await answer(0, 'A');
  reload();
  // By now read 1 is still under way for 'a', and this drawing starts read 2 for 'b'. The reply 'A
  // again' therefore belongs to a record that is no longer shown.
  rerender('b');
  expect(shown()).toEqual(shows(undefined, { loading: true }));
  await answer(1, 'A again');
  expect(shown()).toEqual(shows(undefined, { loading: true }));
  await answer(2, 'B');
  expect(shown()).toEqual(shows('B'));
});

test('a failed reload keeps the data and says what is wrong', async () => {
  const { shown, answer, refuse, reload } = load();
  await answer(0, 'A');
  reload();
  expect(shown()).toEqual(shows('A', { refreshing: true }));
  await refuse(1);
  expect(shown()).toEqual(shows('A', { error: 'Не удалось загрузить' }));
});

test('a failed first read shows its error until it is read again', async () => {
  const { shown, answer, refuse, reload } = load();
  await refuse(0);
  expect(shown()).toEqual(shows(undefined, { error: 'Не удалось загрузить' }));
  reload();
  expect(shown()).toEqual(shows(undefined, { loading: true }));
  await answer(1, 'A');
  expect(shown()).toEqual(shows('A'));
});

test('a reload or a reply kept from an earlier drawing serves what is shown by now', async () => {
  const { result, reads, shown, answer, rerender } = load('a');
  // Both functions come from the drawing of 'a'. `set` carries that drawing's key, so 'A changed'
  // must not land in 'b', while `reload` goes by what the hook wants now and reads 'b'.
  const { reload, set } = result.current;
  rerender('b');
  await answer(1, 'B');
  act(() => set('A changed'));
  act(() => void reload());
  expect([reads[2]?.id, shown()]).toEqual(['b', shows('B', { refreshing: true })]);
});

test('what the screen sets itself is not undone by a read under way', async () => {
  const { result, shown, answer } = load();
  act(() => result.current.set('set'));
  await answer(0, 'read');
  expect(shown()).toEqual(shows('set'));
});

test('what was shown with a change still waiting is read again once that has gone out', async () => {
  await freshApp(OWNER);
  const { reads, shown, answer } = load();
  await answer(0, 'old');
  await enqueue('post', 'directions/', { title: 'Кровля' });
  await settle(() => flushQueue());
  // The second read has started by itself after the flush and has no reply yet, hence the old data
  // with `refreshing`.
  expect([reads.length, shown()]).toEqual([2, shows('old', { refreshing: true })]);
});

test('another filter keeps the rows until the new ones are there; another record never does', async () => {
  const { shown, answer, setOptions, rerender } = load('a', { filter: [''] });
  await answer(0, 'all');
  setOptions({ filter: ['ц'] });
  // The two filters start reads 1 and 2. 'late' answers the filter 'ц', which is no longer wanted,
  // so the rows of read 0 stay until read 2 is answered.
  setOptions({ filter: ['це'] });
  await answer(1, 'late');
  expect(shown()).toEqual(shows('all', { refreshing: true }));
  await answer(2, 'found');
  expect(shown()).toEqual(shows('found'));
  rerender('b');
  expect(shown()).toEqual(shows(undefined, { loading: true }));
});

test('a typed text is searched for from its first letter on, and asked for once it rests', async () => {
  jest.useFakeTimers();
  const { result, reads, answer, setOptions } = load('a', { typed: '' });
  await answer(0, 'all');
  setOptions({ typed: 'ц' });
  act(() => jest.advanceTimersByTime(399));
  setOptions({ typed: 'це' });
  // Each letter starts the pause of 400 ms anew. After 399 + 399 ms the last letter has rested for
  // only 399, so nothing was asked yet, though `searching` is true from the first letter on.
  act(() => jest.advanceTimersByTime(399));
  expect([reads.length, result.current.searching]).toEqual([1, true]);
  act(() => jest.advanceTimersByTime(1));
  expect([reads.length, result.current.searching]).toEqual([2, true]);
  await answer(1, 'found');
  expect([result.current.data, result.current.searching]).toEqual(['found', false]);
  jest.useRealTimers();
});

test('a load that is not wanted yet reads nothing, not even when asked', () => {
  const { reads, shown, reload, setOptions } = load('a', { enabled: false });
  reload();
  // A load that is switched off isn't `loading` either, so a screen doesn't wait for it.
  expect([reads.length, shown()]).toEqual([0, shows()]);
  setOptions({ enabled: true });
  expect([reads.length, shown()]).toEqual([1, shows(undefined, { loading: true })]);
});

test.each([
  [false, 'Нет доступа'],
  [true, 'Не удалось загрузить'],
])('a fixed error text: %s', async (fixedError, error) => {
  const { shown, refuse } = load('a', { fixedError });
  // The reply carries a text of the server's own. It is shown unless `fixedError` asks for the
  // fallback.
  await refuse(0, Object.assign(new AxiosError(), { response: { status: 403, data: { detail: 'Нет доступа' } } }));
  expect(shown().error).toBe(error);
});

test('live frames that come before the history are added to it, and only to it', async () => {
  const { result, shown, answer, reload } = load();
  // No data is held yet, so both changes are kept and applied in order to the reply: 'history'
  // becomes 'history 1 2'. The third changes the held data directly, and a later reload starts
  // from its own reply without them.
  act(() => result.current.update((text) => `${text} 1`));
  act(() => result.current.update((text) => `${text} 2`));
  await answer(0, 'history');
  act(() => result.current.update((text) => `${text} 3`));
  expect(shown()).toEqual(shows('history 1 2 3'));
  reload();
  await answer(1, 'anew');
  expect(shown()).toEqual(shows('anew'));
});

describe('a read that gets no reply', () => {
  // An `AxiosError` without a `response` stands for a request that nobody answered, unlike the
  // plain `Error` that `refuse` takes by default.
  const noReply = new AxiosError('Network Error');
  const error = 'Не удалось загрузить';
  const connect = (isConnected: boolean) => {
    jest.mocked(getNetworkStateAsync).mockResolvedValue({ isConnected });
    // Tells the listener that was added last, so the hook has to be drawn before this can reach
    // it. The mocked state above serves those who ask instead of listening.
    act(() => jest.mocked(addNetworkStateListener).mock.lastCall?.[0]({ isConnected }));
  };
  // The mocked network state and the queue outlast a test, and either would excuse a failure in
  // the next one.
  afterEach(async () => {
    jest.mocked(getNetworkStateAsync).mockResolvedValue({ isConnected: true });
    await clearQueue();
  });

  // The last column is the error expected under the rows. It is left out where being offline or a
  // waiting change already explains the failure.
  test.each([
    ['the device is offline', () => connect(false), undefined],
    ['a change waits', () => enqueue('post', 'directions/', {}), undefined],
    ['nothing else tells the user', () => {}, error],
  ])('under rows that are shown, when %s', async (_, prepare, error) => {
    await freshApp(OWNER);
    const { shown, answer, refuse, reload } = load();
    await answer(0, 'A');
    await prepare();
    reload();
    await refuse(1, noReply);
    expect(shown()).toEqual(shows('A', { error }));
  });

  test('is an error with no rows, or those of another filter, and is repeated with the network', async () => {
    const { reads, shown, answer, refuse, setOptions } = load();
    connect(false);
    await refuse(0, noReply);
    expect(shown()).toEqual(shows(undefined, { error }));
    connect(true);
    await answer(1, 'all');
    // Read 1 was answered, so nothing is left to repeat and the count stays at 2.
    connect(true);
    expect([reads.length, shown()]).toEqual([2, shows('all')]);
    connect(false);
    setOptions({ filter: ['ц'] });
    await refuse(2, noReply);
    // 'all' was read without the filter and says nothing about 'ц', so the error takes its place.
    // Once the filter is gone those rows fit again, and the failure of read 3 is excused.
    expect(shown()).toEqual(shows(undefined, { error }));
    setOptions({});
    await refuse(3, noReply);
    expect(shown()).toEqual(shows('all'));
  });

  test('leaves a search on the device the rows that were read without it, also after one that was answered', async () => {
    jest.useFakeTimers();
    const { shown, answer, refuse, setOptions } = load('a', { typed: '', sifted: 'typed' });
    const type = (typed: string) => {
      setOptions({ typed, sifted: 'typed' });
      // Lets the default pause run out, so each call of `type` ends with a new read.
      act(() => jest.advanceTimersByTime(400));
    };
    await answer(0, 'all');
    type('ц');
    await answer(1, 'found');
    connect(false);
    type('п');
    await refuse(2, noReply);
    // 'found' was the latest answer, but to 'ц'. For 'п' the hook goes back to the rows read with
    // an empty search text, which the screen can sift itself.
    expect(shown()).toEqual(shows('all'));
    type('');
    await refuse(3, noReply);
    expect(shown()).toEqual(shows('all'));
    jest.useRealTimers();
  });
});
