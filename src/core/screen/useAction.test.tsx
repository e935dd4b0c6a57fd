/*
 * Presses one button wired to `useAction` and checks what the user sees and which steps of the
 * change were called. The reply to the request stays open until the test resolves or rejects it,
 * so the time while a change runs can be looked at as well. The same button stands for a plain
 * control or for a form, and the two differ in where a failure shows and in when the next press is
 * taken.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, promised, settle } from '@tests/draw';
import { AxiosError } from 'axios';
import { useState } from 'react';
import { Pressable, Text } from 'react-native';
import { QueuedOfflineError } from '@/core/server/errors';
import { type Change, useAction } from './useAction';

/**
 * `inForm` decides whether `showError` is passed, and with it whether `useAction` treats this as a
 * form. The "Ошибка: " prefix tells the form's own line from a toast with the same text.
 */
function Button({ change, inForm = false }: { change: Change<string>; inForm?: boolean }) {
  const action = useAction();
  const [error, setError] = useState<string>();
  return (
    <Pressable onPress={() => void action.run({ ...change, showError: inForm ? setError : undefined })}>
      <Text>{action.busy === undefined ? 'Сохранить' : `Сохраняю ${action.busy}`}</Text>
      <Text>{error && `Ошибка: ${error}`}</Text>
    </Pressable>
  );
}

const press = (text: string) => fireEvent.press(screen.getByText(text));

/**
 * All presses share one reply, so a press after it has settled gets its outcome at once. A `then`
 * given in `change` replaces the default, and the returned mock is then never called.
 */
function start(change: Partial<Change<string>> = {}, inForm = false) {
  const reply = promised<string>();
  const send = jest.fn(() => reply.promise);
  const then = jest.fn();
  draw(<Button inForm={inForm} change={{ send, then, done: 'Сохранено', fail: 'Не удалось', ...change }} />);
  return { reply, send, then };
}

test('one press, one request: a second press does nothing until the reply', async () => {
  // These steps never end. Without `showError` the lock doesn't wait for them, so the later press
  // still sends.
  const then = jest.fn(() => promised<void>().promise);
  const { reply, send } = start({ then, key: 'строку' });
  // Kept because the first press changes the label: a second search for "Сохранить" would find
  // nothing.
  const button = screen.getByText('Сохранить');
  fireEvent.press(button);
  fireEvent.press(button);
  expect(screen.getByText('Сохраняю строку')).toBeTruthy();
  expect(send).toHaveBeenCalledTimes(1);
  await reply.resolve('record');
  expect(then).toHaveBeenCalledWith('record', expect.anything());
  await settle(() => press('Сохранить'));
  expect(send).toHaveBeenCalledTimes(2);
});

test('a form takes no second press until the steps after its reply are done: it may close only then', async () => {
  const reload = promised<void>();
  const { reply, send } = start({ then: () => reload.promise, key: 'форму' }, true);
  press('Сохранить');
  await reply.resolve('record');
  press('Сохраняю форму');
  expect(send).toHaveBeenCalledTimes(1);
  await reload.resolve();
  await settle(() => press('Сохранить'));
  expect(send).toHaveBeenCalledTimes(2);
});

test('a success stays one when the reload after it fails', async () => {
  // `follow` catches the rejected step and only warns of it.
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const { reply } = start({ then: () => Promise.reject(new Error('reload')) });
  press('Сохранить');
  await reply.resolve('record');
  expect(screen.getByText('Сохранено')).toBeTruthy();
  expect(screen.queryByText('Не удалось')).toBeNull();
  expect(screen.getByText('Сохранить')).toBeTruthy();
});

test.each([
  [false, 'Не удалось'],
  [true, 'Ошибка: Не удалось'],
])('a failure keeps the form open; in its own line: %s', async (inForm, text) => {
  const { reply, then } = start({}, inForm);
  press('Сохранить');
  await reply.reject(new Error('no'));
  expect(screen.getByText(text)).toBeTruthy();
  expect(then).not.toHaveBeenCalled();
});

// The request rejects, yet `carryOut` takes this error as acceptance: an info toast with the
// error's own message, then `then` without a reply.
test('a change kept for the next connection is accepted: the form closes, without a reply', async () => {
  const { reply, then } = start({}, true);
  press('Сохранить');
  await reply.reject(new QueuedOfflineError());
  expect(screen.getByText('Нет сети — изменение сохранено и отправится автоматически')).toBeTruthy();
  expect(screen.queryByText('Сохранено')).toBeNull();
  expect(then).toHaveBeenCalledWith(undefined, expect.anything());
});

test.each([
  ['Отмена', 0],
  ['Удалить', 1],
])('asked first, and answered "%s"', async (answer, times) => {
  const { send } = start({ ask: { title: 'Удалить запись?', confirmText: 'Удалить', destructive: true } });
  press('Сохранить');
  await settle(() => press(answer));
  expect(send).toHaveBeenCalledTimes(times);
  expect(screen.queryByText('Удалить запись?')).toBeNull();
});

test('the reply may call for several toasts', async () => {
  // The plain text becomes a success toast, `false` is skipped, and the object brings its own
  // kind.
  const { reply } = start({ done: (warning) => ['Записано', false, { text: `Повтор: ${warning}`, kind: 'error' }] });
  press('Сохранить');
  await reply.resolve('нет статьи');
  expect(screen.getByText('Записано')).toBeTruthy();
  expect(screen.getByText('Повтор: нет статьи')).toBeTruthy();
});

/**
 * The server's reason comes inside a Blob here, so `failureText` has to read that before it can
 * prefer the reason to `fail`.
 */
const refusedFile = Object.assign(new AxiosError(), {
  response: { status: 409, data: new Blob([JSON.stringify({ detail: 'Акт не подписан' })]) },
});

test.each<[string, Partial<Change<string>>, Error]>([
  ['Акт не подписан', {}, refusedFile],
  ['Сбой: Error: no', { fail: (failure) => `Сбой: ${failure}` }, new Error('no')],
  ['Отметка сохранена', { queued: 'Отметка сохранена' }, new QueuedOfflineError()],
])('a failure shows as "%s"', async (text, change, failure) => {
  const { reply } = start(change);
  press('Сохранить');
  await reply.reject(failure);
  // Waits for the text, since reading a Blob may end only after the rejection has been handled.
  expect(await screen.findByText(text)).toBeTruthy();
});
