/*
 * Ties the call line to React: it makes one line, opens a socket for the signed-in user and passes
 * frames and pending calls on to the line, while the children get the start function and the busy
 * flag through context. Signing out or switching the user runs the cleanup of the old connection
 * before a new one starts, so the line serves one user at a time.
 */
import { type PropsWithChildren, useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { useToast } from '@/core/feedback/toasts';
import { WS } from '@/core/server/config';
import { path } from '@/core/server/path';
import { ReconnectingSocket } from '@/core/server/socket';
import { useAuthStore } from '@/core/session/auth';
import { useSessionStore } from '@/core/session/sessionStore';
import { getPendingCall, subscribePendingCall } from '@/features/comms/push/pendingCall';
import { setupSystemCallScreen } from '@/features/comms/push/systemCallScreen';
import { CallCard } from './CallCard';
import { type CallLine, createCallLine } from './callLine';
import { type CallSignal, isSignal } from './callSignal';
import { isWebRtcSupported } from './peerSession';
import { CallContext } from './useCall';

/** Feeds the line with the user's frames and call pushes, until the function that it answers is called. */
function connect(line: CallLine, userId: string | number) {
  const socket = new ReconnectingSocket<CallSignal>(WS.call + path`${userId}`);
  const detach = line.attach(socket);
  socket.onStatus = (status) => {
    if (status === 'open') void line.catchUp();
  };
  socket.onMessage = (frame) => {
    if (isSignal(frame)) void line.handleSignal(frame);
  };
  socket.open();

  // The pending call is read asynchronously, and the answer may come after the cleanup; without
  // this flag it could ring on a line that no user has.
  let connected = true;
  const unsubscribe = subscribePendingCall((pending) => void line.restorePendingCall(pending));
  void getPendingCall().then((pending) => (pending && connected ? line.restorePendingCall(pending) : undefined));

  return () => {
    connected = false;
    unsubscribe();
    socket.close();
    detach();
  };
}

/** Runs the calls of whoever is signed in, and draws their card over every screen. */
export function CallProvider({ children }: PropsWithChildren) {
  const toast = useToast();
  // A state initializer keeps the same line across renders, so a held call survives them.
  const [line] = useState(() => createCallLine(toast));
  // True from the press that starts a call, before the server has given it an id.
  const busy = useStore(line.store, ({ held, starting }) => starting || held !== undefined);
  const signedIn = useAuthStore((auth) => auth.isAuthenticated === true);
  const userId = useSessionStore((session) => session.userId);
  const supported = isWebRtcSupported();

  useEffect(() => {
    void setupSystemCallScreen(line.systemHandlers);
  }, [line]);
  useEffect(() => {
    if (supported && signedIn && userId !== undefined) return connect(line, userId);
  }, [line, supported, signedIn, userId]);

  return (
    <CallContext value={{ startCall: line.startCall, supported, busy }}>
      {children}
      <CallCard line={line} />
    </CallContext>
  );
}
