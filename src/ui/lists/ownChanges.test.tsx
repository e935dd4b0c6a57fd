/*
 * Tests what a write does to screens that already show what they read: which rows and steps are
 * turned off, which reads follow, and whether the outcome may still lead to another screen. `Step`
 * sends a change through `useAction`, while the lists and the order read through `useLoad`. The
 * server from `open` counts requests and can fail them or hold them on a promise; `cover` and
 * `uncover` take the screen out of sight and bring it back. A fault on a GET is set only after the
 * first read is drawn, or that read would meet it.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { promised, settle } from '@tests/draw';
import { button, cover, open, press, pushed, router, see, uncover } from '@tests/screen';
import { getNetworkStateAsync } from 'expo-network';
import { useState } from 'react';
import { Text } from 'react-native';
import { openAddress, replaceAddress } from '@/core/screen/addresses';
import { type Change, useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { api } from '@/core/server/http';
import { asList, asRecord } from '@/core/server/reply';
import { OutdatedLine } from '@/ui/controls/OutdatedLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { LoadedList } from './LoadedList';
import { RecordRow } from './RecordRow';

const WORKERS = 'timesheet_workers/organization/org-1';
const ORDER = 'organizations/org-1/purchase-orders/';
type Worker = { id: string; name: string };

/**
 * `change` is spread last, so a test may replace the request, the texts or what follows them.
 */
function Step(change: Partial<Change<unknown>>) {
  const { run } = useAction();
  const send = () => api.post('directions/', { title: 'Кровля' });
  return <PrimaryButton title="Шаг" onPress={() => run({ send, fail: 'Не вышло', done: 'Готово', ...change })} />;
}

function Workers({ send }: { send: (id: string) => Promise<unknown> }) {
  const load = useLoad([], async () => (await api.get(WORKERS).then(asList<Worker>)).slice(0, 2), 'Не прочитано');
  return (
    <>
      <Step send={() => send(load.data?.[0]?.id ?? '')} then={load.reload} />
      <LoadedList
        load={load}
        data={load.data ?? []}
        keyExtractor={({ id }) => id}
        renderItem={({ name }) => <RecordRow title={name} label="Строка" onPress={() => {}} />}
      />
    </>
  );
}

/** A list, and a step that knows nothing of it, in a tab that can be drawn anew. */
function Tabs(change: Partial<Change<unknown>>) {
  // Serves as the key of the step: raising it mounts a new step with its own `useAction`, while
  // the list above keeps its load.
  const [tab, setTab] = useState(0);
  const { data } = useLoad([], () => api.get('directions/').then(asList<{ title: string }>), 'Не прочитано');
  return (
    <>
      <Text>{data && `Всего: ${data.map(({ title }) => title)}`}</Text>
      <PrimaryButton title="Вкладка" onPress={() => setTab(tab + 1)} />
      <Step key={tab} {...change} />
    </>
  );
}

// The mocked answer would otherwise outlive the test that goes offline and leave the next ones
// without a network.
afterEach(() => jest.mocked(getNetworkStateAsync).mockResolvedValue({ isConnected: true }));

/**
 * One flag for each row from the top: `[true, false]` is a first row that can't be pressed.
 */
const rowsOff = () =>
  screen.getAllByRole('button', { name: 'Строка' }).map((row) => Boolean(row.props.accessibilityState.disabled));

test('a step locks its own row alone, and that once only; the others go on, also while the list is read again', async () => {
  function Invitations() {
    const { run } = useAction();
    const load = useLoad([], async () => (await api.get(WORKERS).then(asList<Worker>)).slice(0, 2), 'Не прочитано');
    const invite = (id: string) =>
      run({
        record: id,
        send: () => api.post(`timesheet_workers/${id}/send_sms_link`),
        fail: 'Не вышло',
        then: load.reload,
      });
    return (
      <LoadedList
        load={load}
        data={load.data ?? []}
        keyExtractor={({ id }) => id}
        renderItem={({ id, name }) => (
          <RecordRow title={name} buttons={[{ icon: 'message', label: 'Строка', onPress: () => invite(id) }]} />
        )}
      />
    );
  }
  // The two promises part the write from the read after it, so that the rows can be checked in
  // between.
  const reply = promised<void>();
  const reading = promised<void>();
  const server = await open(<Invitations />);
  await screen.findAllByRole('button', { name: 'Строка' });
  const sent = () => server.sent('POST timesheet_workers').length;
  const pressRow = (row: number) =>
    fireEvent.press(screen.getAllByRole('button', { name: 'Строка' })[row] ?? screen.root);
  server.fail('POST timesheet_workers', { wait: reply.promise });
  pressRow(0);
  pressRow(0);
  await waitFor(() => expect(rowsOff()).toEqual([true, false]));
  expect(sent()).toBe(1);
  server.fail(`GET ${WORKERS}`, { wait: reading.promise }, 2);
  await reply.resolve();
  await waitFor(() => expect(server.sent(`GET ${WORKERS}`)).toHaveLength(2));
  // The write is answered but the list is not, so the first row is still off; the second can be
  // pressed all the same.
  expect(rowsOff()).toEqual([true, false]);
  pressRow(1);
  await waitFor(() => expect(sent()).toBe(2));
  await reading.resolve();
  await waitFor(() => expect(rowsOff()).toEqual([false, false]));
});

// `isKnown` says whether the new name is on screen without a successful read. For the edit the
// rows are then `[false, false]`, for the other write `[true, false]`.
test.each([
  ['an edit shows what was saved, and may be edited again', 'patch', '', true],
  ['any other write is off until it is read', 'post', '/send_sms_link', false],
] as const)('when the reload fails, the row of %s', async (_, method, step, isKnown) => {
  const server = await open(
    <Workers send={(id) => api[method](`timesheet_workers/${id}${step}`, { name: 'Новое' })} />,
  );
  await screen.findAllByRole('button', { name: 'Строка' });
  server.fail(`GET ${WORKERS}`, { status: 500 });
  await press('Шаг');
  await see('Не прочитано');
  expect([screen.queryByText('Новое') !== null, rowsOff()]).toEqual([isKnown, [!isKnown, false]]);
  await press('Повторить');
  await waitFor(() => expect(rowsOff()).toEqual([false, false]));
});

test('a save that alters nothing leaves its row on when the reload fails', async () => {
  const server = await open(<Workers send={(id) => api.patch(`timesheet_workers/${id}`, {})} />);
  await screen.findAllByRole('button', { name: 'Строка' });
  server.fail(`GET ${WORKERS}`, { status: 500 });
  await press('Шаг');
  await see('Не прочитано');
  expect(rowsOff()).toEqual([false, false]);
});

test('a covered list that may lack a new record says so on a return without a network', async () => {
  const server = await open(<Workers send={async () => {}} />);
  await screen.findAllByRole('button', { name: 'Строка' });
  await cover();
  await act(() => api.post('directions/', { title: 'Кровля' }));
  server.fail(`GET ${WORKERS}`, { drop: true });
  jest.mocked(getNetworkStateAsync).mockResolvedValue({ isConnected: false });
  await uncover();
  await see('Не прочитано');
  // The list may be short of a row, but those it has were not written to and stay on.
  expect(rowsOff()).toEqual([false, false]);
});

test('the steps of a record stay off until it is read anew, and the screen says so unasked', async () => {
  function Order() {
    const load = useLoad([], () => api.get<object>(`${ORDER}${id}`).then(asRecord), 'Не прочитано', { about: id });
    const send = () => api.post<object>(`${ORDER}${id}/send`).then(asRecord);
    return (
      <>
        <OutdatedLine />
        {load.data !== undefined && <Step send={send} then={load.reload} />}
      </>
    );
  }
  // Filled by `prepare` before `Order` is drawn, since the address and `about` take their value
  // from it at that time.
  let id = '';
  const server = await open(<Order />, {
    prepare: ({ db }) => {
      id = db.purchaseOrders.find(({ state }) => state === 'draft')?.id ?? '';
    },
  });
  await see('Шаг');
  // The sending itself goes through; only the read after it is lost, so what is on screen is older
  // than the change.
  server.fail(`GET ${ORDER}`, { drop: true });
  await press('Шаг');
  await see('Не удалось обновить данные после изменения');
  expect(button('Шаг')).toBeDisabled();
  await press('Повторить');
  await waitFor(() => expect(button('Шаг')).toBeEnabled());
});

// The counts include the opening read: an unclear or refused write costs one more, and a success
// none, even after the screen was covered.
test.each([
  ['may have arrived', { status: 504 }, 2],
  ['was refused', { status: 422 }, 2],
  ['succeeded', { pass: true }, 1],
])('reads after a write that %s', async (_, fault, reads) => {
  const server = await open(<Tabs />);
  await see(/^Всего/);
  server.fail('POST directions/', fault);
  await press('Шаг');
  await see(/^(Готово|Не вышло)/);
  await cover();
  await uncover();
  await waitFor(() => expect(server.sent('GET directions/')).toHaveLength(reads));
});

test('what may have arrived is read again while a slow server may finish it, and when its form closes', async () => {
  const reads = () => server.sent('GET directions/').length;
  const server = await open(<Tabs showError={() => {}} />);
  await see(/^Всего/);
  jest.useFakeTimers();
  server.fail('POST directions/', { status: 504 });
  // The reads add up like this: one at the opening, one at the 504, one within the next 3.1
  // seconds, one when the new tab unmounts the step, and three in the ten minutes after that.
  await press('Шаг');
  expect(reads()).toBe(2);
  await settle(() => jest.advanceTimersByTime(3100));
  expect(reads()).toBe(3);
  await press('Вкладка');
  expect(reads()).toBe(4);
  await settle(() => jest.advanceTimersByTime(600_000));
  expect(reads()).toBe(7);
  jest.useRealTimers();
});

test('a change that leads on to another screen has its own read on the return, and not before', async () => {
  const server = await open(<Tabs then={(_, lead) => lead.on(() => openAddress('/new'))} />);
  await see(/^Всего/);
  await press('Шаг');
  await see('Готово');
  await cover();
  // The write is done but the list is out of sight, so the opening read is still the only one.
  expect(server.sent('GET directions/')).toHaveLength(1);
  await uncover();
  await see(/Кровля/);
});

test('a write outlives its tab: it is not sent twice, and what is in sight shows it', async () => {
  const reply = promised<void>();
  const server = await open(<Tabs />);
  server.fail('POST directions/', { wait: reply.promise });
  // The tab change between the presses replaces the step, so the second press comes from one with
  // a fresh `useAction`; the running write has to be recognised outside the component.
  for (const name of ['Шаг', 'Вкладка', 'Шаг']) await press(name);
  await see(/^Это уже отправляется/);
  await reply.resolve();
  await see(/Кровля/);
  expect(server.sent('POST directions/')).toHaveLength(1);
});

test('a reply to a covered screen leads nowhere; on the return the screen is read, and left if it is done', async () => {
  const reply = promised<void>();
  const server = await open(
    <Tabs then={(_, lead) => [lead.on(() => openAddress('/new')), lead.out(() => replaceAddress('/list'))]} />,
  );
  server.fail('POST directions/', { wait: reply.promise });
  await press('Шаг');
  await cover();
  await reply.resolve();
  await see('Готово');
  // The reply is already there, yet while the screen is covered the address stays and the list
  // isn't read.
  expect([router.replace.mock.calls, server.sent('GET directions/').length]).toEqual([[], 1]);
  await uncover();
  await see(/Кровля/);
  // The `lead.on` step is dropped for good, while `lead.out` is held until the return and then
  // carried out once.
  expect([pushed(), router.replace.mock.calls]).toEqual([[], [['/list']]]);
});

test('the failure of a covered form is a toast', async () => {
  const reply = promised<void>();
  // The step has its own `showError`, which would be out of sight under another screen, so the
  // `fail` text has to appear by itself.
  await open(<Tabs send={() => reply.promise} showError={() => {}} />);
  await press('Шаг');
  await cover();
  await reply.reject(new Error('no'));
  expect(screen.getByText('Не вышло')).toBeTruthy();
});
