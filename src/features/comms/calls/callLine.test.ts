/*
 * Exercises the call line without React: frames, button actions and system-screen events go in,
 * and the phase, toasts, sent frames, requests and open microphones come out. Many cases hold back
 * a reply, a permission prompt or the socket with a promise, do something else meanwhile, then let
 * it go, because the line must check after a wait that its call is still the current one. The
 * server's record is often compared too, since a call freed here may need to be ended there.
 */
import { waitFor } from '@testing-library/react-native';
import { lineIn, OFFER, type Phase } from '@tests/callLine';
import { promised, settle } from '@tests/draw';
import { audio, callKeep, media, permissions, webrtc } from '@tests/phone';
import { AppState } from 'react-native';
import { getQueue } from '@/core/queue/offlineQueue';
import { announcePendingCall, getPendingCall } from '@/features/comms/push/pendingCall';
import { setSoundMode } from '@/features/comms/voice/soundMode';
import type { CallSignal } from './callSignal';
import { talkText } from './callTexts';

const OTHER = { id: 'other' };

// What the last column leaves out must not happen: no toast, no description sent, no request. An
// end without a call concerns whichever one is held, while an end that names another is ignored.
// The type 'constructor' would find an inherited member on a plain object; looked up in a Map it
// finds nothing.
test.each<[Phase, string, (id: string) => CallSignal, Phase, { toast?: string; sends?: string; posts?: string }]>([
  ['idle', 'an invite', (id) => ({ type: 'call.invite', call: { id } }), 'incoming', {}],
  ['idle', 'an invite without a call', () => ({ type: 'call.invite' }), 'idle', {}],
  ['active', 'its invite again', (id) => ({ type: 'call.invite', call: { id } }), 'active', {}],
  ['active', 'another invite', () => ({ type: 'call.invite', call: OTHER }), 'active', { posts: 'calls/other/reject' }],
  ['outgoing', 'acceptance', (id) => ({ type: 'call.accepted', call: { id } }), 'active', { sends: 'offer' }],
  ['outgoing', 'acceptance of another', () => ({ type: 'call.accepted', call: OTHER }), 'outgoing', {}],
  ['active', 'an offer', (id) => ({ type: 'call.sdp', call_id: id, payload: OFFER }), 'active', { sends: 'answer' }],
  ['active', 'an offer for another', () => ({ type: 'call.sdp', call_id: 'other', payload: OFFER }), 'active', {}],
  [
    'outgoing',
    'rejection',
    (id) => ({ type: 'call.rejected', call: { id, status: 'busy' } }),
    'idle',
    { toast: 'Занято' },
  ],
  ['incoming', 'a bare end', () => ({ type: 'call.missed' }), 'idle', { toast: 'Пропущен' }],
  [
    'active',
    'an odd end',
    (id) => ({ type: 'call.ended', call: { id, status: 'x' } }),
    'idle',
    { toast: 'Звонок завершён' },
  ],
  ['active', 'the end of another', () => ({ type: 'call.ended', call: OTHER }), 'active', {}],
  ['idle', 'an end', (id) => ({ type: 'call.ended', call: { id } }), 'idle', { toast: 'Завершён' }],
  ['active', 'an unknown frame', () => ({ type: 'constructor' }), 'active', {}],
])('%s, on %s', async (from, _, frame, to, { toast, sends, posts }) => {
  const { server, line, call, toasts, sent, now, microphones } = await lineIn(from);
  await line.handleSignal(frame(call.id));
  expect({
    phase: now(),
    toast: toasts.join(),
    sends: sent.map(({ payload }) => payload?.type).join(),
    posts: server
      .sent('POST')
      .map(({ path }) => path)
      .join(),
    microphones: microphones(),
    endedSystemCall: callKeep.endCall.mock.calls.length > 0,
  }).toEqual({
    phase: to,
    toast: toast ?? '',
    sends: sends ?? '',
    posts: posts ?? '',
    microphones: to === 'active' || to === 'outgoing' ? 1 : 0,
    endedSystemCall: toast !== undefined,
  });
});

test.each<[Phase, string]>([
  ['incoming', 'rejected'],
  ['outgoing', 'canceled'],
  ['active', 'ended'],
])('ending an %s call frees the phone before the server answers', async (phase, status) => {
  const { server, line, call, now, microphones } = await lineIn(phase);
  const reply = promised<void>();
  server.fail('POST calls/', { wait: reply.promise });
  line.systemHandlers.onEnd('other');
  expect(now()).toBe(phase);
  line.systemHandlers.onEnd(call.id);
  expect([now(), microphones(), callKeep.endCall.mock.calls]).toEqual(['idle', 0, [[call.id]]]);
  await reply.resolve();
  // The same hang-up request gives 'canceled' for a call still ringing and 'ended' for one under
  // way.
  await waitFor(() => expect(call.status).toBe(status));
});

describe('starting', () => {
  test('a second press makes no second call, and the given name shows', async () => {
    const { server, line, them, toasts } = await lineIn('idle');
    // The first call marks the line as starting before its first await, so the second finds it
    // busy although the server hasn't replied.
    await Promise.all([line.startCall(them.id, 'Иван', 'task-1'), line.startCall(them.id)]);
    expect(server.sent('POST').map(({ body }) => JSON.parse(body))).toEqual([
      { callee_id: them.id, task_id: 'task-1' },
    ]);
    expect([toasts, line.store.getState().held?.call.callee?.title]).toEqual([['Вы уже в звонке'], 'Иван']);
  });

  test('without a network it fails at once and nothing waits', async () => {
    const { server, line, them, toasts } = await lineIn('idle');
    server.fail('POST organizations', { drop: true });
    await line.startCall(them.id);
    expect([toasts, line.store.getState().starting]).toEqual([['Не удалось позвонить'], false]);
    // The failed request must not land in the offline queue, or it could ring the other side
    // later.
    expect(await getQueue()).toEqual([]);
  });

  test('a refused microphone hangs the call up', async () => {
    const { server, line, them, toasts, now } = await lineIn('idle');
    // The server has made the call before the microphone is asked for, so the refusal must also
    // cancel it there.
    permissions.request.mockResolvedValueOnce('denied');
    await line.startCall(them.id);
    expect([now(), toasts, server.db.calls[0]?.status]).toEqual(['idle', ['Нет доступа к микрофону'], 'canceled']);
  });

  test('a rejection that overtakes the reply still ends the call', async () => {
    const { server, line, them, toasts, now } = await lineIn('idle');
    server.fail('POST organizations', { status: 201, body: { id: 'c2', status: 'ringing' } });
    const started = line.startCall(them.id);
    // The line knows no id yet, so the frame is queued. Once the reply makes c2 the held call, the
    // queued step ends it before a microphone is opened, hence no tracks.
    await line.handleSignal({ type: 'call.rejected', call: { id: 'c2' } });
    await started;
    expect([now(), toasts, media.tracks]).toEqual(['idle', ['Отклонён'], []]);
  });

  test.each([
    ['call.accepted', 1, ['offer']],
    ['call.rejected', 0, []],
  ])('%s while the microphone prompt is open leaves %i microphones', async (type, open, sends) => {
    const { line, them, sent, microphones } = await lineIn('idle');
    const prompt = promised<'granted'>();
    permissions.request.mockReturnValueOnce(prompt.promise);
    const started = line.startCall(them.id);
    await waitFor(() => expect(permissions.request).toHaveBeenCalled());
    // By now the call is held and the frame is handled at once. An acceptance joins the session
    // already being opened, so there is one offer; a rejection drops the call, and the session
    // that arrives afterwards is closed.
    const handled = line.handleSignal({ type, call: line.store.getState().held?.call });
    await prompt.resolve('granted');
    await Promise.all([started, handled]);
    expect([media.tracks.length, microphones(), sent.map(({ payload }) => payload?.type)]).toEqual([1, open, sends]);
  });
});

describe('accepting', () => {
  test('a double press opens one session, and an early offer is answered', async () => {
    const { server, line, sent, now } = await lineIn('incoming');
    // Nobody is accepting yet, so the offer is stored and the call is read anew; the server still
    // says ringing, and the phase stays incoming.
    await line.handleSignal({ type: 'call.sdp', call_id: 'c1', payload: OFFER });
    await Promise.all([line.accept(), line.accept()]);
    expect([now(), media.connections.length, server.sent('POST').length]).toEqual(['active', 1, 1]);
    expect(sent).toEqual([{ type: 'call.sdp', call_id: 'c1', payload: { type: 'answer', sdp: 'own answer' } }]);
    expect(callKeep.setCurrentCallActive).toHaveBeenCalledWith('c1');
  });

  test('without a microphone the call goes on ringing and can be accepted again', async () => {
    const { line, toasts, now } = await lineIn('incoming');
    // The failed attempt is forgotten, so the second accept asks for the microphone afresh instead
    // of awaiting the same failure.
    webrtc.mediaDevices.getUserMedia.mockRejectedValueOnce(new Error('In use'));
    await line.accept();
    expect([now(), toasts]).toEqual(['incoming', ['Нет доступа к микрофону']]);
    await line.accept();
    expect(now()).toBe('active');
  });

  test.each([
    ['the request', 'rejected'],
    ['the answer', 'ended'],
  ])('when %s fails, everything ends', async (step, status) => {
    const { server, line, call, toasts, now, microphones } = await lineIn('incoming');
    // A lost reply to the acceptance is followed by a rejection, as the server may still have the
    // call ringing. A broken offer fails only after the server has accepted, so then it's a
    // hang-up and the record says 'ended'.
    if (step === 'the request') server.fail('POST calls/c1/accept', { drop: true });
    else await line.handleSignal({ type: 'call.sdp', call_id: 'c1', payload: { type: 'offer', sdp: 'broken' } });
    await line.accept();
    expect([now(), microphones(), call.status, toasts]).toEqual(['idle', 0, status, ['Не удалось принять звонок']]);
    expect(callKeep.endCall).toHaveBeenCalledWith('c1');
  });

  test.each([
    [true, 'active', []],
    [false, 'ringing', ['Не удалось принять звонок']],
  ])('waits for the socket; when it opens: %s, the call is %s', async (opens, status, texts) => {
    const { server, line, call, toasts, microphones, whenOpen } = await lineIn('incoming');
    const socket = promised<boolean>();
    whenOpen.mockReturnValueOnce(socket.promise);
    const accepted = line.accept();
    await waitFor(() => expect(whenOpen).toHaveBeenCalled());
    expect(server.sent('POST')).toEqual([]);
    await socket.resolve(opens);
    await accepted;
    // With no socket the server is told nothing, so its record keeps ringing while this phone has
    // let go.
    expect([call.status, toasts, microphones()]).toEqual([status, texts, Number(opens)]);
  });

  test.each(['is refused', 'gets no reply'])('a second device that %s leaves the first one its talk', async (how) => {
    const { server, line, call, sent, now, microphones, whenOpen } = await lineIn('incoming');
    // The first device has already accepted. A refusal here sends nothing more, and a lost reply
    // is followed by a rejection, which leaves an active call as it is; a hang-up would end the
    // other device's talk.
    call.status = 'active';
    if (how === 'gets no reply') server.fail('POST calls/c1/accept', { drop: true });
    const socket = promised<boolean>();
    whenOpen.mockReturnValueOnce(socket.promise);
    const accepted = line.accept();
    await waitFor(() => expect(whenOpen).toHaveBeenCalled());
    await line.handleSignal({ type: 'call.sdp', call_id: 'c1', payload: OFFER });
    await socket.resolve(true);
    await accepted;
    expect([now(), microphones(), call.status, sent]).toEqual(['idle', 0, 'active', []]);
  });

  test('the offer to another device of the user stops the ringing here', async () => {
    const { server, line, call, now } = await lineIn('incoming');
    call.status = 'active';
    // The offer makes the line read the call. Finding it active while it still rings here, the
    // line frees itself without a request, which could disturb the talk.
    await line.handleSignal({ type: 'call.sdp', call_id: 'c1', payload: OFFER });
    expect([now(), server.sent('POST')]).toEqual(['idle', []]);
  });

  test('a call declined while its acceptance is under way does not come back', async () => {
    const { server, line, call, now, microphones } = await lineIn('incoming');
    const reply = promised<void>();
    server.fail('POST calls/c1/accept', { wait: reply.promise });
    // The rejection is lost on its way, so the accept request still succeeds. The line then sees
    // that the call is no longer its own and hangs up, which takes the record to 'ended'.
    server.fail('POST calls/c1/reject', { drop: true });
    const accepted = line.accept();
    await waitFor(() => expect(server.sent('POST')).toHaveLength(1));
    await line.reject();
    await reply.resolve();
    await accepted;
    expect([now(), microphones(), call.status]).toEqual(['idle', 0, 'ended']);
  });
});

test('candidates wait for their description, and own ones go out', async () => {
  const { server, line, sent } = await lineIn('incoming');
  // One entry has two addresses under one login. The connection must get them as separate entries,
  // each with the login repeated.
  const ice_servers = [{ urls: ['turn:a', 'turn:b'], username: 'u', credential: 'c' }, { urls: 'stun:c' }];
  server.fail('GET calls/ice', { status: 200, body: { ice_servers } });
  await line.accept();
  const [connection] = media.connections;
  const login = { username: 'u', credential: 'c' };
  expect(connection?.settings).toEqual({
    iceServers: [{ urls: 'turn:a', ...login }, { urls: 'turn:b', ...login }, { urls: 'stun:c' }],
  });

  const ice = (candidate: string) => line.handleSignal({ type: 'call.ice', payload: { candidate } });
  // No description has come, so these are held back. The broken one must not stop the one after
  // it.
  for (const candidate of ['1', 'broken', '2']) await ice(candidate);
  await line.handleSignal({ type: 'call.sdp', call_id: 'c1', payload: OFFER });
  await ice('3');
  expect(connection?.candidates).toEqual(['1', '2', '3']);

  const own = { candidate: 'own', sdpMid: '0', sdpMLineIndex: 0 };
  // A null candidate marks the end of the search and isn't sent.
  for (const candidate of [own, null]) connection?.findCandidate({ candidate });
  expect(sent.slice(1)).toEqual([{ type: 'call.ice', call_id: 'c1', payload: own }]);
});

test('a sign-out ends a muted call and leaves the next one unmuted', async () => {
  const { line, detach, microphones } = await lineIn('active');
  line.systemHandlers.onMute('c1', true);
  expect([line.store.getState().muted, media.tracks[0]?.enabled]).toEqual([true, false]);
  await settle(detach);
  // toEqual overlooks keys that are undefined, so the cleared held call needn't be named.
  expect([line.store.getState(), microphones()]).toEqual([{ starting: false, muted: false }, 0]);
});

// The age is in seconds against an expiry of 45: at 54 the call still rings, at 56 it's stale. The
// last column tells whether the system's screen is closed; it's left alone when the server doesn't
// know the call or it's meant for somebody else.
test.each([
  ['rings for this user', 54, {}, 'incoming', false],
  ['is stale', 56, {}, 'idle', true],
  ['has ended', 0, { status: 'missed' }, 'idle', true],
  ['is unknown to the server', 0, { id: 'gone' }, 'idle', false],
  ['is for somebody else', 0, 'swapped', 'idle', false],
])('a pushed call that %s', async (_, age, change, phase, endsSystemCall) => {
  const { line, call, now } = await lineIn('idle');
  Object.assign(call, change === 'swapped' ? { caller: call.callee, callee: call.caller } : change);
  // The system's call screen is asked for only while the app isn't in front.
  AppState.currentState = 'background';
  const pending = { callId: 'c1', callerTitle: 'Прораб', receivedAt: Date.now() - age * 1000, expiresIn: 45 };
  await announcePendingCall(pending);
  await line.restorePendingCall(pending);
  const rings = phase === 'incoming';
  expect([now(), await getPendingCall()]).toEqual([phase, rings ? pending : null]);
  expect(callKeep.endCall).toHaveBeenCalledTimes(Number(endsSystemCall));
  expect(callKeep.displayIncomingCall).toHaveBeenCalledTimes(Number(rings));
});

test('the time of a talk counts minutes past the hour', () => {
  expect([59, 60, 3600].map(talkText)).toEqual(['Разговор · 00:59', 'Разговор · 01:00', 'Разговор · 60:00']);
});

test('a call sounds from the earpiece, also after a voice message was recorded in it', async () => {
  const { line } = await lineIn('incoming');
  await line.accept();
  // Names only the recording flag, and the earpiece set by the call must survive it.
  await setSoundMode({ allowsRecording: false });
  await line.hangup();
  const routes = audio.setAudioModeAsync.mock.calls.map(([mode]) => mode.shouldRouteThroughEarpiece);
  // In order: the accepted call, the voice message, the hang-up that gives the sound back to the
  // loudspeaker.
  expect(routes).toEqual([true, true, false]);
});
