/*
 * Drives a small form through `useSave` against the sandbox server and checks when its PATCH
 * leaves and what it carries. `open` brings the form to the state the tests start from: a typed
 * address on screen, and a phone number on the server that the screen hasn't read. Pressing then
 * starts a new reading, and the PATCH follows once that reading ends, is broken off or can't
 * begin. Timers are faked, so time moves only through `wait`.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { getNetworkStateAsync } from 'expo-network';
import { useState } from 'react';
import { Pressable, Text, TextInput } from 'react-native';
import { api } from '@/core/server/http';
import { useAction } from './useAction';
import { useForm } from './useForm';
import { useRecord } from './useRecord';
import { useSave } from './useSave';

const PATH = 'timesheet_workers/worker-2';
const HELD = { id: 'worker-2', email: 'held@stroy.ru', phone_number: '+79990000000' };

/**
 * `useRecord` starts from HELD, so the fields are filled before the first reply. `save` takes one
 * of two ways: with an address it sends all values, without one it only sets an error.
 */
function Form() {
  const stored = useRecord(HELD, () => api.get<typeof HELD>(PATH).then(({ data }) => data));
  const { email, phone_number } = stored.data ?? HELD;
  const { values, text } = useForm({ email, phone_number });
  const action = useAction();
  const [error, setError] = useState<string>();
  const save = () =>
    values.email
      ? action.run({ send: () => api.patch(PATH, values), done: 'Сохранено', fail: 'Не удалось' })
      : setError('Укажите e-mail');
  const { run, waits } = useSave(stored.settle, save);
  return (
    <Pressable onPress={run}>
      <Text>{waits ? 'Сохраняю' : 'Сохранить'}</Text>
      <Text>{error}</Text>
      <TextInput {...text('email')} aria-label="E-mail" />
    </Pressable>
  );
}

/** A form in which an address was typed, and whose phone number a colleague has changed since it was opened. */
async function open(typed = 'new@stroy.ru') {
  const server = await freshApp(OWNER);
  const form = draw(<Form />);
  await settle();
  fireEvent.changeText(screen.getByLabelText('E-mail'), typed);
  // Written straight into the sandbox's data after the form has read it, so only another reading
  // can bring this number to the form.
  Object.assign(server.db.workers.find(({ id }) => id === 'worker-2') ?? {}, { phone_number: '+79995555555' });
  // Drops the calls made while opening, so that the tests count just those that follow the press.
  server.calls.length = 0;
  const sent = () => server.sent('PATCH').map(({ body }) => JSON.parse(body).phone_number);
  // Finds the button by its resting label; while a save waits the label is another, and a second
  // `press` would throw.
  return { ...form, server, sent, press: () => settle(() => fireEvent.press(screen.getByText('Сохранить'))) };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const wait = (ms: number) => settle(() => jest.advanceTimersByTime(ms));

test('a save keeps what a colleague has changed under the open form', async () => {
  const { press, sent } = await open();
  await press();
  expect(sent()).toEqual(['+79995555555']);
});

// 3900 ms is just short of the limit and 4100 ms just past it. The held reply is released after
// that, to show that a late reading doesn't send the PATCH a second time.
test('on a dead line it waits 4 seconds, then breaks the reading off and goes out once', async () => {
  const { press, sent, server } = await open();
  const { release } = server.hold(`GET ${PATH}`);
  await press();
  await wait(3900);
  expect([sent().length, screen.queryByText('Сохраняю') !== null]).toEqual([0, true]);
  await wait(200);
  release();
  await wait(5000);
  expect([sent().length, server.sent('GET').length]).toEqual([1, 1]);
});

test('without a network it waits for nothing', async () => {
  const { press, sent, server } = await open();
  // Set after `open`, because the answer serves a single call and the opening could use it up.
  jest.mocked(getNetworkStateAsync).mockResolvedValueOnce({ isConnected: false });
  await press();
  expect([sent().length, server.sent('GET').length]).toEqual([1, 0]);
});

test('left while it waits, it goes out once', async () => {
  const { press, sent, server, unmount } = await open();
  const { release } = server.hold(`GET ${PATH}`);
  await press();
  unmount();
  await settle(release);
  expect(sent()).toHaveLength(1);
});

// An empty address makes `save` call `setError` instead of `action.run`, so neither a reading nor
// a PATCH may leave.
test('an error in the form is told at once', async () => {
  const { press, server } = await open('');
  await press();
  expect(screen.getByText('Укажите e-mail')).toBeTruthy();
  expect(server.calls).toEqual([]);
});

test('a text that is changed back after a save that failed, yet was carried out, is saved as well', async () => {
  const { press, server } = await open();
  const before = HELD.email;
  const worker = server.db.workers.find(({ id }) => id === 'worker-2');
  // The server must start from the address that the form was opened with, so that the last check
  // can tell a real second save from none.
  Object.assign(worker ?? {}, { email: before });
  server.fail('PATCH', {
    status: 500,
    // The getter carries out the change while the reply says 500. The server then holds the new
    // address, though the app was told of a failure; a form compared just with what it first read
    // would find nothing to save.
    get body() {
      return void Object.assign(worker ?? {}, { email: 'new@stroy.ru' });
    },
  });
  await press();
  fireEvent.changeText(screen.getByLabelText('E-mail'), before);
  await press();
  expect(worker).toMatchObject({ email: before });
});
