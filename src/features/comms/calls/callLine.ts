import { AppState } from 'react-native';
import { createStore } from 'zustand';
import {
  acceptCall,
  type CallRecord,
  createCall,
  getCall,
  getIceServers,
  hangupCall,
  rejectCall,
} from '@/api/comms/calls';
import type { ToastKind } from '@/core/feedback/toasts';
import { detailFromError } from '@/core/server/errors';
import { gotNoReply } from '@/core/server/transport';
import { useSessionStore } from '@/core/session/sessionStore';
import { clearPendingCall, isStale, type PendingCall } from '@/features/comms/push/pendingCall';
import {
  displayIncomingCall,
  endSystemCall,
  type SystemCallHandlers,
  setCallActive,
} from '@/features/comms/push/systemCallScreen';
import type { CallSignal } from './callSignal';
import { endText } from './callTexts';
import {
  applyAnswer,
  createAnswer,
  createOffer,
  createWebRtcSession,
  type Description,
  setMicrophoneMuted,
  type WebRtcSession,
} from './peerSession';
import type { CallContextValue } from './useCall';

export interface CurrentCall {
  call: CallRecord;
  role: 'caller' | 'callee';
  phase: 'incoming' | 'outgoing' | 'active';
}

interface LineState {
  held?: CurrentCall;
  /** A call is being created on the server. */
  starting: boolean;
  muted: boolean;
}

/** What lives and ends with one call. After every wait a step checks that its call is still the held one. */
interface Life {
  id: string;
  peer?: WebRtcSession;
  opening?: Promise<WebRtcSession | undefined>;
  earlyDescription?: Description;
  accepting?: boolean;
}

const ignore = () => {};

/** The user's one line: holds at most one call and takes it through its phases. It knows nothing of React. */
export function createCallLine(toast: (text: string, kind: ToastKind) => void) {
  const store = createStore<LineState>(() => ({ starting: false, muted: false }));
  let current: Life | undefined;
  let lastEndedId: string | undefined;
  /** The signed-in user's socket; a new object for every sign-in. */
  let link: { send: (frame: CallSignal) => void } | undefined;
  /** Frames that overtook the reply to the start of a call. */
  const overtaking: CallSignal[] = [];

  const isBusy = () => current !== undefined || store.getState().starting;
  const phase = () => store.getState().held?.phase;
  const sendSignal = (life: Life, type: string, payload: CallSignal['payload']) => {
    if (life === current) link?.send({ type, call_id: life.id, payload });
  };

  function hold(held: CurrentCall): Life {
    current = { id: held.call.id };
    store.setState({ held, starting: false });
    return current;
  }

  function ring(call: CallRecord) {
    hold({ call, role: 'callee', phase: 'incoming' });
    if (AppState.currentState !== 'active') displayIncomingCall(call.id, call.caller?.title);
  }

  function release() {
    const life = current;
    current = undefined;
    store.setState({ held: undefined, starting: false, muted: false });
    life?.peer?.close();
    if (life) endSystemCall(life.id);
  }

  function finishCall(id = current?.id) {
    if (id && id !== current?.id) endSystemCall(id);
    lastEndedId = id;
    release();
    void clearPendingCall();
  }

  /** The microphone closes first: the server may take its time, and until then the other side would go on hearing. */
  async function leave(tellServer: (id: string) => Promise<void>, life = current) {
    if (!life || life !== current) return;
    finishCall();
    await tellServer(life.id).catch(ignore);
  }
  const reject = () => leave(rejectCall);
  const hangup = () => leave(hangupCall);

  async function connectPeer(life: Life) {
    const iceServers = await getIceServers();
    if (life !== current) return undefined;
    const peer = await createWebRtcSession(iceServers, (candidate) => sendSignal(life, 'call.ice', candidate));
    if (life === current) life.peer = peer;
    else peer.close();
    return life.peer;
  }

  /** One session for a call, however many ask for it. Gives none when it failed or the call has ended meanwhile. */
  async function openPeer(life: Life) {
    life.opening ??= connectPeer(life).catch((failure) => {
      life.opening = undefined;
      if (life === current) toast(detailFromError(failure, 'Нет доступа к микрофону'), 'error');
      return undefined;
    });
    const peer = await life.opening;
    return life === current ? peer : undefined;
  }

  async function startCall(...[callee_id, title, task_id]: Parameters<CallContextValue['startCall']>) {
    const { organizationId, userId } = useSessionStore.getState();
    if (!organizationId || userId === undefined) return;
    if (isBusy()) return toast('Вы уже в звонке', 'info');

    const startedOn = link;
    store.setState({ starting: true });
    const call = await createCall(organizationId, { callee_id, task_id: task_id ?? null }).catch((failure) =>
      toast(detailFromError(failure, 'Не удалось позвонить'), 'error'),
    );
    if (link !== startedOn) return;
    const life = call
      ? hold({ call: title ? { ...call, callee: { ...call.callee, title } } : call, role: 'caller', phase: 'outgoing' })
      : store.setState({ starting: false });
    for (const frame of overtaking.splice(0)) void handleSignal(frame);
    if (life && life === current && !(await openPeer(life))) await leave(hangupCall, life);
  }

  async function accept() {
    const life = current;
    if (!life || life.accepting || phase() !== 'incoming') return;
    life.accepting = true;
    const peer = await openPeer(life);
    if (!peer) {
      life.accepting = false;
      return;
    }
    try {
      const call = await acceptCall(life.id);
      // Declined while the acceptance was under way: the server must not keep a call that nobody is in.
      if (life !== current) return await hangupCall(life.id);
      store.setState({ held: { call, role: 'callee', phase: 'active' } });
      setCallActive(life.id);
      const early = life.earlyDescription;
      if (early?.type === 'offer') sendSignal(life, 'call.sdp', await createAnswer(peer, early));
    } catch (failure) {
      // A lost reply leaves the user nothing to check, since the call is ended here.
      const refusal = gotNoReply(failure) ? undefined : failure;
      if (life === current) toast(detailFromError(refusal, 'Не удалось принять звонок'), 'error');
      // Whether the acceptance reached the server is not known: the call may be running or still ringing.
      await leave((id) => hangupCall(id).catch(() => rejectCall(id)), life);
    }
  }

  function setMuted(muted: boolean) {
    if (current?.peer) store.setState({ muted: setMicrophoneMuted(current.peer, muted) });
  }

  async function onInvite({ call }: CallSignal) {
    if (!call || call.id === current?.id) return;
    if (current) await rejectCall(call.id).catch(ignore);
    else ring(call);
  }

  async function onAccepted({ call }: CallSignal) {
    const life = current;
    const { held } = store.getState();
    if (!life || !held || call?.id !== life.id) return;
    store.setState({ held: { call, role: held.role, phase: 'active' } });
    const peer = await openPeer(life);
    if (peer) sendSignal(life, 'call.sdp', await createOffer(peer));
    else await leave(hangupCall, life);
  }

  async function onIce({ payload }: CallSignal) {
    if (payload) await current?.peer?.addRemoteIce(payload);
  }

  async function onDescription({ call_id, payload }: CallSignal) {
    const life = current;
    if (!life || !payload?.type || !payload.sdp || String(call_id) !== String(life.id)) return;
    if (!life.peer) life.earlyDescription = payload;
    else if (payload.type === 'offer') sendSignal(life, 'call.sdp', await createAnswer(life.peer, payload));
    else if (payload.type === 'answer') await applyAnswer(life.peer, payload);
  }

  /** Also while nothing is held: the server's word on a call that was left here a moment ago. */
  async function onEnd(frame: CallSignal) {
    if (current && frame.call && frame.call.id !== current.id) return;
    finishCall(frame.call?.id);
    toast(endText(frame), 'info');
  }

  const frameHandlers = new Map([
    ['call.invite', onInvite],
    ['call.accepted', onAccepted],
    ['call.ice', onIce],
    ['call.sdp', onDescription],
    ['call.ended', onEnd],
    ['call.rejected', onEnd],
    ['call.missed', onEnd],
  ]);

  async function handleSignal(frame: CallSignal) {
    if (store.getState().starting) return void overtaking.push(frame);
    const handle = frameHandlers.get(String(frame.type));
    await handle?.(frame).catch((failure) => console.warn(`[call] ${frame.type}:`, failure));
  }

  /** Makes a call that a push announced ring here, if it still rings on the server and is meant for this user. */
  async function restorePendingCall(pending: PendingCall) {
    if (isBusy()) return;
    const forget = (endsSystemCall: boolean) => {
      if (endsSystemCall) endSystemCall(pending.callId);
      return clearPendingCall();
    };
    if (isStale(pending)) return forget(true);

    const askedOn = link;
    const call = await getCall(pending.callId).catch(ignore);
    if (link !== askedOn || isBusy()) return;
    if (!call) return forget(false);
    if (call.status !== 'ringing' || call.id === lastEndedId) return forget(true);
    if (String(call.callee?.id) !== String(useSessionStore.getState().userId)) return forget(false);
    ring(call);
  }

  const systemHandlers: SystemCallHandlers = {
    onAnswer(id) {
      if (id === current?.id) void accept();
    },
    onEnd(id) {
      if (id === current?.id) void (phase() === 'incoming' ? reject() : hangup());
    },
    onMute(id, muted) {
      if (id === current?.id) setMuted(muted);
    },
  };

  /** Gives the line to a signed-in user. The function that it answers takes it away, with whatever call it holds. */
  function attach(send: (frame: CallSignal) => void) {
    link = { send };
    return () => {
      link = undefined;
      overtaking.length = 0;
      release();
    };
  }

  const toggleMute = () => setMuted(!store.getState().muted);

  return {
    store,
    attach,
    startCall,
    accept,
    reject,
    hangup,
    toggleMute,
    handleSignal,
    restorePendingCall,
    systemHandlers,
  };
}

export type CallLine = ReturnType<typeof createCallLine>;
