/*
 * Brings a real call line to a chosen phase against the sandbox, so that a test starts from there.
 * An outgoing call is placed by the line itself; for the other phases the call is put into the
 * sandbox's records, and an invite is then handed to the line where the phase needs it. What the
 * line sends, says and opens is collected for the test to read.
 */
import { AppState } from 'react-native';
import { useSessionStore } from '@/core/session/sessionStore';
import { createCallLine } from '@/features/comms/calls/callLine';
import type { CallSignal } from '@/features/comms/calls/callSignal';
import { setupSystemCallScreenHeadless } from '@/features/comms/push/systemCallScreen';
import { media } from './phone';
import { freshApp, OWNER } from './sandbox';

export type Phase = 'idle' | 'incoming' | 'outgoing' | 'active';

export const OFFER = { type: 'offer', sdp: 'their offer' };

let afterTest = () => {};
afterEach(() => {
  afterTest();
  jest.useRealTimers();
});

/** The owner's line in the given phase, against the sandbox. Its frames come from the test. */
export async function lineIn(phase: Phase) {
  const server = await freshApp(OWNER);
  await setupSystemCallScreenHeadless();
  AppState.currentState = 'active';
  media.tracks.length = 0;
  media.connections.length = 0;
  const toasts: string[] = [];
  const sent: CallSignal[] = [];
  const line = createCallLine((text) => toasts.push(text));
  const whenOpen = jest.fn(async () => true);
  // `push` returns the new length, so every frame counts as sent.
  const detach = line.attach({ send: (frame) => sent.push(frame) > 0, whenOpen });
  afterTest = detach;

  const me = { id: String(useSessionStore.getState().userId), title: 'Я' };
  const them = { id: server.db.users.find(({ username }) => username === 'prorab')?.id ?? '', title: 'Прораб' };
  if (phase === 'outgoing') await line.startCall(them.id);
  else server.db.calls.push({ id: 'c1', status: 'ringing', task_id: null, caller: them, callee: me });
  const [call] = server.db.calls;
  if (!call) throw new Error('No call');
  // The line gets a copy, so setting a field on it leaves the sandbox's record as it was.
  if (phase === 'incoming' || phase === 'active') await line.handleSignal({ type: 'call.invite', call: { ...call } });
  if (phase === 'active') await line.accept();
  // Forgets the calls made on the way to the phase but keeps what the mocks do: `whenOpen` still
  // gives true.
  jest.clearAllMocks();
  server.calls.length = 0;

  const now = () => line.store.getState().held?.phase ?? 'idle';
  // Counts the tracks not yet stopped, so 0 means that the microphone was let go.
  const microphones = () => media.tracks.filter(({ stopped }) => !stopped).length;
  return { server, line, detach, call, them, toasts, sent, now, microphones, whenOpen };
}
