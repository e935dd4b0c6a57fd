/*
 * Drives the provider and the call card as a user does, by pressing labelled buttons and reading
 * the screen against a sandbox server. One test takes a call from push to sign-out through the
 * whole provider; the others draw the card alone on a line already in the incoming phase, to catch
 * the moments when a button must be off. Labels and texts are matched in Russian, so a changed
 * wording fails here too.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { lineIn } from '@tests/callLine';
import { draw, promised, settle } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { sockets } from '@tests/sockets';
import { useKeepAwake } from 'expo-keep-awake';
import { Text } from 'react-native';
import { useAuthStore } from '@/core/session/auth';
import { useSessionStore } from '@/core/session/sessionStore';
import { handleNotificationData } from '@/features/comms/push/callPush';
import { CallCard } from './CallCard';
import { CallProvider } from './CallProvider';
import { useCall } from './useCall';

const LineState = () => <Text>{useCall().busy ? 'занят' : 'свободен'}</Text>;

test('a call pushed to the closed app rings at its start; the card follows it until the server ends it', async () => {
  const server = await freshApp(OWNER);
  // The callee must be the signed-in user: a pushed call for another id is forgotten without
  // ringing.
  const callee = { id: String(useSessionStore.getState().userId), title: 'Я' };
  server.db.calls.push({ id: 'c1', status: 'ringing', task_id: null, caller: { id: 'x', title: 'Прораб' }, callee });
  // Handled before anything is drawn, so the provider finds the call by asking for the pending one
  // at its mount, not through its subscription.
  await handleNotificationData({ type: 'call.incoming', call_id: 'c1' });
  // The socket is refused, so only the push can tell of the call.
  server.auth.expire();
  draw(
    <CallProvider>
      <LineState />
    </CallProvider>,
  );

  fireEvent.press(await screen.findByLabelText('Принять звонок'));
  fireEvent.press(await screen.findByLabelText('Выключить микрофон'));
  for (const text of ['Прораб', 'занят', /^Разговор · 00:/]) expect(screen.getByText(text)).toBeTruthy();
  expect(screen.getByLabelText('Включить микрофон')).toBeTruthy();

  // The call was accepted only with a socket to bring the offer, and the screen stays lit.
  expect(server.db.callSockets.size).toBe(1);
  expect(useKeepAwake).toHaveBeenCalled();
  // The frame names no call, so it ends whichever one is held.
  await act(async () => sockets.at(-1)?.receive('{"type":"call.ended"}'));
  for (const text of ['Завершён', 'свободен']) expect(screen.getByText(text)).toBeTruthy();

  await act(() => useAuthStore.getState().signOut());
  expect(server.db.callSockets.size).toBe(0);
});

test('a call that is being accepted can only be declined', async () => {
  const { server, line, now } = await lineIn('incoming');
  const reply = promised<void>();
  server.fail('POST calls/c1/accept', { wait: reply.promise });
  draw(<CallCard line={line} />);
  await settle(() => fireEvent.press(screen.getByLabelText('Принять звонок')));
  expect(screen.getByLabelText('Принять звонок')).toBeDisabled();
  // The acceptance still waits for its reply here, but declining releases the line before it tells
  // the server, so idle comes at once.
  await settle(() => fireEvent.press(screen.getByLabelText('Отклонить звонок')));
  expect(now()).toBe('idle');
  await reply.resolve();
});

test('who taps on "accept" once more as the talk begins does not end it', async () => {
  const { line } = await lineIn('incoming');
  draw(<CallCard line={line} />);
  await settle(() => fireEvent.press(screen.getByLabelText('Принять звонок')));
  const hangUp = await screen.findByLabelText('Завершить звонок');
  expect(hangUp).toBeDisabled();
  await waitFor(() => expect(hangUp).toBeEnabled(), { timeout: 3000 });
});
