/*
 * Runs `ReconnectingSocket` over the sandbox's sockets and moves a fake clock past its pauses.
 * `start` signs the owner in, builds the socket and records its statuses; a test then opens it,
 * breaks or closes it, and counts the connections and the server calls made.
 */
import { waitFor } from '@testing-library/react-native';
import { freshApp, OWNER } from '@tests/sandbox';
import { sockets } from '@tests/sockets';
import { useSessionStore } from '@/core/session/sessionStore';
import { clearTokens } from '@/core/session/tokens';
import { WS } from './config';
import { RECONNECT_MS, ReconnectingSocket, type SocketStatus } from './socket';

async function start() {
  const server = await freshApp(OWNER);
  // The fake clock also runs along with real time, so that awaited steps still finish between the
  // jumps.
  jest.useFakeTimers({ advanceTimers: true });
  const socket = new ReconnectingSocket<object>(WS.call + useSessionStore.getState().userId);
  const statuses: SocketStatus[] = [];
  socket.onStatus = (status) => statuses.push(status);
  const reaches = (status: SocketStatus) => waitFor(() => expect(statuses.at(-1)).toBe(status));
  return { server, socket, statuses, reaches };
}

afterEach(() => jest.useRealTimers());

test('sends only while open, passes on what is JSON, and comes back after a break', async () => {
  const { server, socket, reaches } = await start();
  socket.onMessage = jest.fn();
  socket.open();
  // `open` has only begun to read the token. The frame is dropped, not kept, so only the second
  // one shows up in `sent`.
  expect(socket.send({ n: 1 })).toBe(false);
  await reaches('open');
  expect(socket.send({ n: 2 })).toBe(true);
  expect(sockets[0]?.sent).toEqual([{ n: 2 }]);
  for (const text of ['{"a":1}', '<html>', '7']) sockets[0]?.receive(text);
  expect(jest.mocked(socket.onMessage).mock.calls).toEqual([[{ a: 1 }], [7]]);

  // This breaks the connection underneath. The socket's own `close` would end the reconnecting as
  // well.
  sockets[0]?.close();
  await reaches('closed');
  await jest.advanceTimersByTimeAsync(RECONNECT_MS);
  await reaches('open');
  // The first connection had opened, so the token isn't suspected and no `users/me` is read before
  // the second.
  expect([sockets.length, server.calls]).toEqual([2, []]);
  socket.close();
});

test('a socket refused for its expired token comes back with a renewed one', async () => {
  const { server, socket, statuses, reaches } = await start();
  server.auth.expire();
  socket.open();
  await reaches('closed');
  await jest.advanceTimersByTimeAsync(RECONNECT_MS);
  await reaches('open');
  expect(statuses).toEqual(['connecting', 'closed', 'connecting', 'open']);
  expect(server.sent('POST users/refresh')).toHaveLength(1);
  socket.close();
});

test.each([
  ['closed while the token is read', 0],
  ['closed while it waits to try again', 1],
  ['without any token', 0],
])('%s, it makes no further connection', async (when, made) => {
  const { server, socket, reaches } = await start();
  server.auth.expire();
  if (when === 'without any token') await clearTokens();
  socket.open();
  if (made) await reaches('closed');
  if (when !== 'without any token') socket.close();
  // Three pauses leave room for a further try, had a timer outlived the `close` or been set
  // without a token.
  await jest.advanceTimersByTimeAsync(3 * RECONNECT_MS);
  expect([sockets.length, server.calls]).toEqual([made, []]);
});
