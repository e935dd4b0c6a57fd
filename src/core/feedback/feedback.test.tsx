/*
 * Tests how toasts, questions and delivery reports behave once they are drawn together with the
 * rest of the app. Small screens made up in each test raise the messages, and the checks look at
 * what is on screen or at how a promise was answered. The last two tests also need the sandbox
 * server, which has to be set up before the screen is drawn.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { useState } from 'react';
import { Modal, Text } from 'react-native';
import { enqueue, flushQueue } from '@/core/queue/offlineQueue';
import { useDeliveryToasts } from '@/core/queue/useDeliveryToasts';
import { ShownContext } from '@/core/screen/shown';
import { api } from '@/core/server/http';
import { useConfirm } from './confirm';
import { ToastLayer, useToast } from './toasts';

// A toast must know its own age: at 3500 ms the first one is gone, while the two errors, raised at
// 2000 ms, are only 1500 ms old and have to stay.
test('toasts leave one by one, each after its own time, and are drawn once, above an open modal', () => {
  jest.useFakeTimers();
  function Screen() {
    const toast = useToast();
    const [open, setOpen] = useState(false);
    return (
      <>
        <Text onPress={() => toast('Первый')}>первый</Text>
        <Text onPress={() => toast('Второй', 'error')}>второй</Text>
        <Text onPress={() => setOpen(!open)}>окно</Text>
        {open && (
          <Modal testID="modal">
            <ToastLayer />
          </Modal>
        )}
      </>
    );
  }
  draw(<Screen />);
  fireEvent.press(screen.getByText('первый'));
  act(() => jest.advanceTimersByTime(2000));
  // The same text twice must give two toasts, not one. The modal opens last, so it has to take
  // over toasts that are already up.
  for (const name of ['второй', 'второй', 'окно']) fireEvent.press(screen.getByText(name));
  expect(screen.getAllByText('Первый')).toHaveLength(1);
  expect(screen.getByTestId('modal')).toHaveTextContent('ПервыйВторойВторой');
  act(() => jest.advanceTimersByTime(1500));
  expect(screen.getByTestId('modal')).toHaveTextContent('ВторойВторой');
  fireEvent.press(screen.getByText('окно'));
  // With the modal its toast layer goes too, and the toasts that are left must turn up in the
  // layer outside it.
  expect(screen.getAllByText('Второй')).toHaveLength(2);
  jest.useRealTimers();
});

test('toasts leave the sheets of a covered screen, and go back into the upper one with it', () => {
  function Screen() {
    const toast = useToast();
    const [shown, setShown] = useState(true);
    const [picking, setPicking] = useState(false);
    return (
      <>
        <Text onPress={() => toast('Не удалось', 'error')}>ошибка</Text>
        <Text onPress={() => setShown(!shown)}>экран</Text>
        <Text onPress={() => setPicking(true)}>выбор</Text>
        <ShownContext value={shown}>
          <Modal testID="form">
            {picking && (
              <Modal testID="picker">
                <ToastLayer />
              </Modal>
            )}
            <ToastLayer />
          </Modal>
        </ShownContext>
      </>
    );
  }
  draw(<Screen />);
  // The order matters: the picker is open and the screen already covered when the error is raised,
  // so neither sheet may take it, although both stay mounted.
  for (const text of ['выбор', 'экран', 'ошибка']) fireEvent.press(screen.getByText(text));
  expect(screen.getByText('Не удалось')).toBeTruthy();
  expect(screen.getByTestId('form')).not.toHaveTextContent('Не удалось');
  // No new toast is raised here: the one on show has to move into the picker, the inner of the two
  // sheets.
  fireEvent.press(screen.getByText('экран'));
  expect(screen.getByTestId('picker')).toHaveTextContent('Не удалось');
});

test('every question is answered once: a later one answers the open one no, the back key answers no', async () => {
  const answers: boolean[] = [];
  function Screen() {
    const confirm = useConfirm();
    const ask = (title: string) => void confirm({ title }).then((yes) => answers.push(yes));
    return (
      <Text
        onPress={() => {
          // Both are asked in one press, before anything is drawn again, so the first never comes
          // into sight and still must get its answer.
          ask('Первый?');
          ask('Второй?');
        }}
      >
        спросить
      </Text>
    );
  }
  draw(<Screen />);
  await settle(() => fireEvent.press(screen.getByText('спросить')));
  expect(screen.queryByText('Первый?')).toBeNull();
  // The event is fired on the title and climbs to the nearest ancestor that handles it, as the
  // phone's back key would reach the modal.
  await settle(() => fireEvent(screen.getByText('Второй?'), 'requestClose'));
  expect(answers).toEqual([false, false]);
});

test('an open question is answered no when the sign-in runs out', async () => {
  const server = await freshApp(OWNER);
  const answered = jest.fn();
  function Screen() {
    const confirm = useConfirm();
    return <Text onPress={() => confirm({ title: 'Удалить?' }).then(answered)}>спросить</Text>;
  }
  draw(<Screen />);
  await settle(() => fireEvent.press(screen.getByText('спросить')));
  server.auth.expire();
  server.fail('POST users/refresh', { status: 401 });
  // The access has expired and its renewal is refused with 401, which ends the sign-in. The
  // request's own failure is of no interest here and is swallowed.
  await settle(() => api.get('directions/').catch(() => {}));
  // Compared as a pair: the dialog is gone, and the promise was answered exactly once, with no.
  expect([screen.queryByText('Удалить?'), answered.mock.calls]).toEqual([null, [[false]]]);
});

test('changes that the server refuses for good are reported', async () => {
  const server = await freshApp(OWNER);
  // Queued before the screen exists; the hook is mounted by the time the queue is flushed, and so
  // hears of the refusal.
  await enqueue('post', 'directions/', { title: '' });
  function Screen() {
    useDeliveryToasts();
    return null;
  }
  draw(<Screen />);
  await settle(() => flushQueue());
  // One request only: a change refused for good isn't sent again.
  expect(server.sent('POST directions/')).toHaveLength(1);
  expect(screen.getByText('Сервер отклонил изменения: 1')).toBeTruthy();
});
