import type { CallRecord } from '@/api/comms/calls';
import type { Candidate, Description } from './peerSession';

/** One frame of the call socket. The app itself sends only "call.sdp" and "call.ice". */
export interface CallSignal {
  type?: string;
  call?: CallRecord | null;
  call_id?: string | number;
  payload?: (Description & Candidate) | null;
}

/** Every member is optional and looked at before its use, so any object will do. */
export const isSignal = (frame: unknown): frame is CallSignal => typeof frame === 'object' && frame !== null;
