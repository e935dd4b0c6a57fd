/*
 * Checks that a call doesn't hang when frames are lost or the sound fails. The cases put a line in
 * some phase, change the server's record or the connection state behind its back, then let a
 * catch-up, a repeated read or the sound timer settle it. Microphones are counted as well as
 * phases, since an ended call must leave none open.
 */
import { waitFor } from '@testing-library/react-native';
import { lineIn, type Phase } from '@tests/callLine';
import { media } from '@tests/phone';
import { RECONNECT_MS } from '@/core/server/socket';
import { RINGING_READ_MS } from './callLine';
import { SOUND_WAIT_MS } from './peerSession';

// Columns are the phase before, the change on the server, the phase after, the toast and the type
// of description sent. An outgoing call found active is treated as just accepted, so it still
// sends its offer; an incoming one found active was answered elsewhere and goes quietly. The id
// 'gone' makes the read a refusal, which counts as an end.
test.each<[Phase, object, Phase, string, string]>([
  ['outgoing', { status: 'ringing' }, 'outgoing', '', ''],
  ['outgoing', { status: 'active' }, 'active', '', 'offer'],
  ['outgoing', { status: 'rejected' }, 'idle', 'Отклонён', ''],
  ['incoming', { status: 'active' }, 'idle', '', ''],
  ['incoming', { status: 'canceled' }, 'idle', 'Отменён', ''],
  ['active', { status: 'active' }, 'active', '', ''],
  ['active', { status: 'ended' }, 'idle', 'Завершён', ''],
  ['active', { id: 'gone' }, 'idle', 'Завершён', ''],
])('an %s call that became %j meanwhile is %s after the reconnect', async (from, change, to, toast, sends) => {
  const { server, line, call, toasts, sent, now, microphones } = await lineIn(from);
  Object.assign(call, change);
  await line.catchUp();
  expect([now(), toasts.join(), sent.map(({ payload }) => payload?.type).join()]).toEqual([to, toast, sends]);
  expect([microphones(), server.sent('POST')]).toEqual([Number(to !== 'idle'), []]);
});

test.each<Phase>(['incoming', 'outgoing'])('an %s call does not ring for good behind a dead socket', async (from) => {
  // Set before the line is made, because holding a call already starts its read timer.
  jest.useFakeTimers({ advanceTimers: true });
  const { server, call, now, toasts, microphones } = await lineIn(from);
  await jest.advanceTimersByTimeAsync(RINGING_READ_MS);
  await waitFor(() => expect(server.sent('GET')).toHaveLength(1));
  await jest.advanceTimersByTimeAsync(1000);
  expect(now()).toBe(from);
  call.status = 'missed';
  await jest.advanceTimersByTimeAsync(RINGING_READ_MS);
  await waitFor(() => expect([now(), toasts, microphones()]).toEqual(['idle', ['Пропущен'], 0]));
});

test('a call that could not be read is read again', async () => {
  const { server, line, call, now } = await lineIn('active');
  jest.useFakeTimers({ advanceTimers: true });
  call.status = 'ended';
  // A dropped request is no refusal, so the call is kept and read again after RECONNECT_MS.
  server.fail('GET calls/c1', { drop: true });
  await line.catchUp();
  expect(now()).toBe('active');
  await jest.advanceTimersByTimeAsync(RECONNECT_MS);
  await waitFor(() => expect(now()).toBe('idle'));
});

test.each<[Phase, RTCPeerConnectionState[], boolean]>([
  ['incoming', [], true],
  ['outgoing', ['connecting'], true],
  ['incoming', ['connected', 'disconnected'], true],
  ['outgoing', ['connected', 'failed'], true],
  ['incoming', ['connected', 'disconnected', 'connected'], false],
])('an %s call whose sound goes through %j ends: %s', async (from, states, ends) => {
  const { line, call, toasts, microphones } = await lineIn(from);
  jest.useFakeTimers({ advanceTimers: true });
  // Both ways lead to the sound watch, which starts only once the call is active.
  if (from === 'incoming') await line.accept();
  else await line.handleSignal({ type: 'call.accepted', call: Object.assign(call, { status: 'active' }) });
  for (const state of states) media.connections[0]?.become(state);
  await jest.advanceTimersByTimeAsync(SOUND_WAIT_MS);
  expect([toasts, microphones()]).toEqual(ends ? [['Звонок завершён'], 0] : [[], 1]);
  await waitFor(() => expect(call.status).toBe(ends ? 'ended' : 'active'));
});
