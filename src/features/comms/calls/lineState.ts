import type { CallRecord } from '@/api/comms/calls';
import type { ReconnectingSocket } from '@/core/server/socket';
import type { CallSignal } from './callSignal';
import type { Description, WebRtcSession } from './peerSession';

export interface CurrentCall {
  call: CallRecord;
  role: 'caller' | 'callee';
  phase: 'incoming' | 'outgoing' | 'active';
  /** An incoming call whose acceptance is under way. */
  accepting?: boolean;
}

export interface LineState {
  held?: CurrentCall;
  /** A call is being created on the server. */
  starting: boolean;
  muted: boolean;
}

/** What lives and ends with one call. After every wait a step checks that its call is still the held one. */
export interface Life {
  id: string;
  peer?: WebRtcSession;
  opening?: Promise<WebRtcSession | undefined>;
  earlyDescription?: Description;
  nextRead?: ReturnType<typeof setTimeout>;
}

/** What the line needs of the signed-in user's socket. */
export type Link = Pick<ReconnectingSocket<CallSignal>, 'send' | 'whenOpen'>;
