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
import { RECONNECT_MS } from '@/core/server/socket';
import { gotNoReply, isRefusal } from '@/core/server/transport';
import { useSessionStore } from '@/core/session/sessionStore';
import { isSameId } from '@/core/text/ids';
import { clearPendingCall, isStale, type PendingCall } from '@/features/comms/push/pendingCall';
import {
  displayIncomingCall,
  endSystemCall,
  type SystemCallHandlers,
  setCallActive,
} from '@/features/comms/push/systemCallScreen';
import { setSoundMode } from '@/features/comms/voice/soundMode';
import type { CallSignal } from './callSignal';
import { CALL_OVER, endText } from './callTexts';
import type { CurrentCall, Life, LineState, Link } from './lineState';
import { applyAnswer, createAnswer, createOffer, createWebRtcSession, setMicrophoneMuted } from './peerSession';
import type { CallContextValue } from './useCall';

const ignore = () => {};

/** A dead socket may look open for many minutes, so a call that rings on is read anew this often. */
export const RINGING_READ_MS = 10_000;

/** The user's one line: holds at most one call and takes it through its phases. It knows nothing of React. */
export function createCallLine(toast: (text: string, kind: ToastKind) => void) {
  const store = createStore<LineState>(() => ({ starting: false, muted: false }));
  let current: Life | undefined;
  let lastEndedId: string | undefined;
  /** The signed-in user's socket; a new object for every sign-in. */
  let link: Link | undefined;
  /** What overtook the reply to the start of a call, and waits for it. */
  const overtaking: (() => unknown)[] = [];

  const isBusy = () => current !== undefined || store.getState().starting;
  const phase = () => store.getState().held?.phase;
  const isAccepting = () => Boolean(store.getState().held?.accepting);
  const sendSignal = (life: Life, type: string, payload: CallSignal['payload']) => {
    if (life === current) link?.send({ type, call_id: life.id, payload });
  };

  /** A call sounds from the earpiece, all else from the loudspeaker. */
  const routeSound = () => void setSoundMode({ shouldRouteThroughEarpiece: Boolean(current?.peer) }).catch(ignore);

  function hold(held: CurrentCall): Life {
    current = { id: held.call.id };
    store.setState({ held, starting: false });
    readLater(current, RINGING_READ_MS);
    return current;
  }

  function readLater(life: Life, delay: number) {
    clearTimeout(life.nextRead);
    life.nextRead = setTimeout(() => void catchUp(life), delay);
  }

  function ring(call: CallRecord) {
    hold({ call, role: 'callee', phase: 'incoming' });
    if (AppState.currentState !== 'active') displayIncomingCall(call.id, call.caller?.title);
  }

  function release() {
    const life = current;
    current = undefined;
    store.setState({ held: undefined, starting: false, muted: false });
    clearTimeout(life?.nextRead);
    life?.peer?.close();
    if (life?.peer) routeSound();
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

  function hangUpWithoutSound(life: Life) {
    if (life === current) toast(CALL_OVER, 'info');
    void leave(hangupCall, life);
  }

  async function connectPeer(life: Life) {
    const iceServers = await getIceServers();
    if (life !== current) return undefined;
    const peer = await createWebRtcSession(iceServers, (candidate) => sendSignal(life, 'call.ice', candidate));
    if (life === current) life.peer = peer;
    else peer.close();
    routeSound();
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
    for (const step of overtaking.splice(0)) step();
    if (life && life === current && !(await openPeer(life))) await leave(hangupCall, life);
  }

  async function accept() {
    const life = current;
    const { held } = store.getState();
    if (!life || held?.phase !== 'incoming' || held.accepting) return;
    store.setState({ held: { ...held, accepting: true } });
    const peer = await openPeer(life);
    if (!peer) {
      // It goes on ringing.
      if (life === current) store.setState({ held });
      return;
    }
    let tellServer: typeof hangupCall = async () => {};
    try {
      // The caller's offer follows at once, and is lost if the socket isn't there for it.
      if (!(await link?.whenOpen())) throw new Error('No call socket');
      if (life !== current) return;
      // Until the server says that the call is ours, a hang-up could end the talk of the user's other device.
      const call = await acceptCall(life.id).catch((failure) => {
        if (!isRefusal(failure)) tellServer = rejectCall;
        throw failure;
      });
      tellServer = hangupCall;
      // Declined while the acceptance was under way: the server must not keep a call that nobody is in.
      if (life !== current) return await hangupCall(life.id);
      store.setState({ held: { call, role: 'callee', phase: 'active' } });
      setCallActive(life.id);
      peer.watchSound(() => hangUpWithoutSound(life));
      const early = life.earlyDescription;
      if (early?.type === 'offer') sendSignal(life, 'call.sdp', await createAnswer(peer, early));
    } catch (failure) {
      // A lost reply leaves the user nothing to check, since the call is ended here.
      const refusal = gotNoReply(failure) ? undefined : failure;
      if (life === current) toast(detailFromError(refusal, 'Не удалось принять звонок'), 'error');
      await leave(tellServer, life);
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
    if (!life || call?.id !== life.id || isAccepting() || phase() === 'active') return;
    // The user has answered on another device.
    if (phase() === 'incoming') return finishCall();
    store.setState({ held: { call, role: 'caller', phase: 'active' } });
    const peer = await openPeer(life);
    if (!peer) return leave(hangupCall, life);
    peer.watchSound(() => hangUpWithoutSound(life));
    await link?.whenOpen();
    if (life === current) sendSignal(life, 'call.sdp', await createOffer(peer));
  }

  async function onIce({ payload }: CallSignal) {
    if (payload) await current?.peer?.addRemoteIce(payload);
  }

  async function onDescription({ call_id, payload }: CallSignal) {
    const life = current;
    if (!life || !payload?.type || !payload.sdp || !isSameId(call_id, life.id)) return;
    if (!life.peer || phase() === 'incoming') {
      // It has overtaken the reply to the acceptance, or is meant for another device of the user.
      life.earlyDescription = payload;
      if (!isAccepting()) await catchUp(life);
    } else if (payload.type === 'offer') sendSignal(life, 'call.sdp', await createAnswer(life.peer, payload));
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
    if (store.getState().starting) return void overtaking.push(() => handleSignal(frame));
    const handle = frameHandlers.get(String(frame.type));
    await handle?.(frame).catch((failure) => console.warn(`[call] ${frame.type}:`, failure));
  }

  /** Reads the held call anew: what the server said of it while the socket was down never comes as a frame. */
  async function catchUp(life = current) {
    if (store.getState().starting) return void overtaking.push(catchUp);
    if (!life || life !== current) return;
    const call = await getCall(life.id).catch((failure): CallRecord | undefined =>
      isRefusal(failure) ? { id: life.id, status: 'ended' } : undefined,
    );
    if (life !== current) return;
    if (!call || phase() !== 'active') readLater(life, call ? RINGING_READ_MS : RECONNECT_MS);
    if (call?.status === 'active') await handleSignal({ type: 'call.accepted', call });
    else if (call?.status && call.status !== 'ringing') await onEnd({ call });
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
    if (!isSameId(call.callee?.id, useSessionStore.getState().userId)) return forget(false);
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
  function attach(socket: Link) {
    link = socket;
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
    catchUp,
    restorePendingCall,
    systemHandlers,
  };
}

export type CallLine = ReturnType<typeof createCallLine>;
