/*
 * Runs the sound of one call over WebRTC. createWebRtcSession opens the microphone, builds the
 * connection, and returns a session whose functions share both. The calling side then uses
 * createOffer and later applyAnswer; the called side uses createAnswer, which takes in the offer
 * first. Candidates found here leave through onCandidate, and those of the other phone enter
 * through addRemoteIce. Whoever holds the session must call close, or the microphone stays open.
 */
import type { IceServer } from '@/api/comms/calls';
import { createConnection, openMicrophone } from './webrtc';

export interface Description {
  type?: string | null;
  sdp?: string;
}

export interface Candidate {
  candidate?: string;
  sdpMid?: string | null;
  sdpMLineIndex?: number | null;
}

/** The sound of one call: the microphone and the connection to the other phone. */
export interface WebRtcSession {
  pc: ReturnType<typeof createConnection>;
  stream: Awaited<ReturnType<typeof openMicrophone>>;
  muted: boolean;
  addRemoteIce: (candidate: Candidate) => Promise<void>;
  setRemoteDescription: (description: Description) => Promise<void>;
  /** Calls `onLost` when the sound doesn't come, or breaks off and doesn't come back. */
  watchSound: (onLost: () => void) => void;
  close: () => void;
}

export const SOUND_WAIT_MS = 20_000;

export const isWebRtcSupported = () => true;

/**
 * One entry per address: urls ['a', 'b'] gives two entries with the same credentials, and an empty
 * username or credential is left out.
 */
const entriesOf = ({ urls, username, credential }: IceServer) =>
  [urls].flat().map((url) => ({ urls: url, ...(username && { username }), ...(credential && { credential }) }));

export async function createWebRtcSession(
  iceServers: IceServer[],
  onCandidate?: (candidate: Candidate) => void,
): Promise<WebRtcSession> {
  // Opened outside the try: a refusal throws before there is anything to release, while a later
  // failure goes through close.
  const stream = await openMicrophone();
  let pc: WebRtcSession['pc'] | undefined;
  let silence: ReturnType<typeof setTimeout> | undefined;
  const close = () => {
    clearTimeout(silence);
    try {
      pc?.close();
    } catch {
      // The microphone is set free all the same.
    }
    for (const track of stream.getTracks()) track.stop();
  };
  const watchSound = (onLost: () => void) => {
    // Runs at once and at each change of state. "failed" reports the loss immediately; other
    // unconnected states get 20 seconds, counted anew from each change, and "connected" or
    // "closed" leaves no timer.
    const check = () => {
      clearTimeout(silence);
      if (pc?.connectionState === 'failed') onLost();
      else if (pc?.connectionState !== 'connected' && pc?.connectionState !== 'closed')
        silence = setTimeout(onLost, SOUND_WAIT_MS);
    };
    pc?.addEventListener('connectionstatechange', check);
    check();
  };

  try {
    pc = createConnection(iceServers.flatMap(entriesOf));
    // Listens before a local description is set, since that starts the gathering. The empty
    // candidate at its end isn't passed on.
    pc.addEventListener('icecandidate', ({ candidate: found }) => {
      if (found)
        onCandidate?.({ candidate: found.candidate, sdpMid: found.sdpMid, sdpMLineIndex: found.sdpMLineIndex });
    });
    for (const track of stream.getTracks()) pc.addTrack(track, stream);
    return { pc, stream, muted: false, watchSound, close, ...remoteSide(pc) };
  } catch (failure) {
    close();
    throw failure;
  }
}

/** Candidates may overtake the description that they belong to; they wait for it. */
function remoteSide(pc: WebRtcSession['pc']) {
  const waiting: Candidate[] = [];
  let described = false;
  const add = ({ candidate = '', sdpMid = null, sdpMLineIndex = null }: Candidate) =>
    pc.addIceCandidate({ candidate, sdpMid, sdpMLineIndex }).catch(() => {});

  return {
    async addRemoteIce(candidate: Candidate) {
      if (described) await add(candidate);
      else waiting.push(candidate);
    },
    async setRemoteDescription({ type = null, sdp = '' }: Description) {
      await pc.setRemoteDescription({ type, sdp });
      // Set before the queue is emptied, so a candidate arriving meanwhile is added directly. If
      // the description is rejected, the queue stays as it was.
      described = true;
      for (const candidate of waiting.splice(0)) await add(candidate);
    },
  };
}

async function describeLocally({ pc }: WebRtcSession, { type, sdp }: Required<Description>): Promise<Description> {
  await pc.setLocalDescription({ type, sdp });
  return { type, sdp };
}

export const createOffer = async (session: WebRtcSession) =>
  describeLocally(session, await session.pc.createOffer({ offerToReceiveAudio: true }));

export async function createAnswer(session: WebRtcSession, offer: Description) {
  // WebRTC can't create an answer until the offer is in place.
  await session.setRemoteDescription(offer);
  return describeLocally(session, await session.pc.createAnswer());
}

export const applyAnswer = (session: WebRtcSession, answer: Description) => session.setRemoteDescription(answer);

/** The tracks stay on the connection and send silence, so nothing is negotiated anew. */
export function setMicrophoneMuted(session: WebRtcSession, muted: boolean) {
  for (const track of session.stream.getAudioTracks()) track.enabled = !muted;
  session.muted = muted;
  return muted;
}
