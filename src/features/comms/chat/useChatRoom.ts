import { useEffect, useRef, useState } from 'react';
import { type ChatFrame, ChatSocket, type ChatSocketStatus } from '@/api/comms/chatSocket';
import { type ChatMessage, getChatMessages } from '@/api/comms/chats';
import { useIsShown } from '@/core/screen/shown';
import { useLoad } from '@/core/screen/useLoad';
import { DEFAULT_TIMEOUT_MS } from '@/core/server/transport';
import { createOutbox } from './outbox';
import { hasContent, mergeMessages } from './roomMessages';

export const CONNECTION_LOST = 'Соединение с чатом потеряно — переподключитесь';

/** One room: its history, its socket while the screen is shown, its input and its error line. */
export function useChatRoom(chatId: string, userId: string) {
  const isShown = useIsShown();
  const [live, setLive] = useState<ChatMessage[]>([]);
  const [status, setStatus] = useState<ChatSocketStatus>('connecting');
  // What the last sending came to. It takes the error line from the history, until that is read again.
  const [sending, setSending] = useState<{ error?: string }>();
  const [typed, setTyped] = useState('');
  const [outbox] = useState(() => createOutbox(userId));
  // What a dead link swallowed returns to its user: a text into the input, a photo or a recording behind «Повторить».
  const [hasLostText, setHasLostText] = useState(false);
  const [lostFiles, setLostFiles] = useState<ChatFrame[]>([]);

  const read = async () => {
    setSending(undefined);
    const { history, lost } = await outbox.checkAgainst(() => getChatMessages(chatId));
    const texts = lost.flatMap((frame) => ('text' in frame ? [frame.text] : []));
    if (texts.length > 0) {
      setTyped((since) => [...texts, since].filter(Boolean).join(' '));
      setHasLostText(true);
    }
    setLostFiles((before) => [...before, ...lost.filter((frame) => !('text' in frame))]);
    return history;
  };
  const history = useLoad([chatId], read, 'Не удалось загрузить историю', { personal: true, fixedError: true });
  const { reload } = history;
  const socket = useRef<ChatSocket>(undefined);
  const wasAway = useRef(false);
  const echoTimer = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => {
    if (!isShown || !chatId || !userId) return;
    const room = new ChatSocket(chatId, userId);
    room.onStatus = (next) => {
      setStatus(next);
      if (next === 'closed') {
        wasAway.current = true;
        clearTimeout(echoTimer.current);
        outbox.cutOff();
      }
      // What was posted while there was no connection never comes as a frame.
      if (next === 'open' && wasAway.current) void reload();
    };
    room.onMessage = (frame) => {
      if (!hasContent(frame)) return;
      outbox.cameBack(frame);
      setLive((before) => [...before, frame]);
    };
    socket.current = room;
    room.open();
    return () => room.close();
  }, [chatId, userId, isShown, reload, outbox]);

  const messages = mergeMessages(history.data ?? [], live);

  /** A dead link may look open for many minutes. A text that stays out shows it up; a file may just be slow. */
  const reconnectIfSilent = () => {
    const frames = outbox.frames();
    if (frames.length > 0 && frames.every((frame) => 'text' in frame)) socket.current?.open();
  };

  /** Answers whether the frame went out. */
  const send = (frame: ChatFrame) => {
    const isSent = socket.current?.send(frame) ?? false;
    setSending({ error: isSent ? undefined : CONNECTION_LOST });
    if (!isSent) return false;
    if ('text' in frame) setHasLostText(false);
    outbox.add(frame, history.data && messages);
    clearTimeout(echoTimer.current);
    echoTimer.current = setTimeout(reconnectIfSilent, DEFAULT_TIMEOUT_MS);
    return true;
  };

  const sendError = sending?.error ?? (hasLostText ? CONNECTION_LOST : undefined);
  return {
    messages,
    loading: history.loading,
    hasHistory: history.data !== undefined,
    historyError: sending ? undefined : history.error,
    // The line of the lost files says the same.
    sendError: sendError === CONNECTION_LOST && lostFiles.length > 0 ? undefined : sendError,
    hasLostFiles: lostFiles.length > 0,
    resendFiles: () => setLostFiles(lostFiles.filter((frame) => !send(frame))),
    status,
    reload,
    typed,
    setTyped,
    send,
    showError: (error: string) => setSending({ error }),
  };
}
