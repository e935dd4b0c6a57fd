import { useEffect, useRef, useState } from 'react';
import { type ChatFrame, ChatSocket, type ChatSocketStatus } from '@/api/comms/chatSocket';
import { type ChatMessage, getChatMessages } from '@/api/comms/chats';
import { useIsShown } from '@/core/screen/shown';
import { useLoad } from '@/core/screen/useLoad';
import { DEFAULT_TIMEOUT_MS } from '@/core/server/transport';
import { outboxOf } from './outbox';
import { hasContent, mergeMessages } from './roomMessages';

export const CONNECTION_LOST = 'Соединение с чатом потеряно — переподключитесь';

/** A photo or a recording takes its time on a slow link. */
export const FILE_ECHO_MS = 120_000;

/** One room: its history, its socket while the screen is shown, its input and its error line. */
export function useChatRoom(chatId: string, userId: string) {
  const isShown = useIsShown();
  const [live, setLive] = useState<ChatMessage[]>([]);
  const [status, setStatus] = useState<ChatSocketStatus>('connecting');
  // What the last sending came to. It takes the error line from the history, until that is read again.
  const [sending, setSending] = useState<{ error?: string }>();
  const [typed, setTyped] = useState('');
  const [outbox] = useState(() => outboxOf(chatId, userId));
  // What a dead link swallowed returns to its user: a text into the input, a photo or a recording behind «Повторить».
  const [lostText, setLostText] = useState('');
  const [lostFiles, setLostFiles] = useState<ChatFrame[]>([]);
  const socket = useRef<ChatSocket>(undefined);

  const read = async () => {
    setSending(undefined);
    const isInRoom = () => socket.current !== undefined;
    const { history, lost } = await outbox.checkAgainst(() => getChatMessages(chatId), isInRoom);
    const text = lost.flatMap((frame) => ('text' in frame ? [frame.text] : [])).join(' ');
    if (text) {
      setTyped((since) => (since ? `${text} ${since}` : text));
      setLostText(text);
    }
    setLostFiles((before) => [...before, ...lost.filter((frame) => !('text' in frame))]);
    return history;
  };
  const history = useLoad([chatId], read, 'Не удалось загрузить историю', { personal: true, fixedError: true });
  const { reload } = history;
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
      setLive((before) => [...before, frame]);
      const late = outbox.cameBack(frame);
      if (!late) return;
      if ('text' in late) setTyped((text) => (text === late.text ? '' : text));
      else setLostFiles((files) => files.filter((file) => file !== late));
    };
    socket.current = room;
    room.open();
    return () => {
      socket.current = undefined;
      room.close();
    };
  }, [chatId, userId, isShown, reload, outbox]);

  const messages = mergeMessages(history.data ?? [], live);

  /** A dead link may look open for many minutes. A message that stays out shows it up. */
  const reconnectIfSilent = () => {
    if (outbox.frames().length > 0) socket.current?.open();
  };

  /** Answers whether the frame went out. */
  const send = (frame: ChatFrame) => {
    const isSent = socket.current?.send(frame) ?? false;
    setSending({ error: isSent ? undefined : CONNECTION_LOST });
    if (!isSent) return false;
    if ('text' in frame) setLostText('');
    outbox.add(frame, history.data && messages);
    clearTimeout(echoTimer.current);
    const isTextOnly = outbox.frames().every((waiting) => 'text' in waiting);
    echoTimer.current = setTimeout(reconnectIfSilent, isTextOnly ? DEFAULT_TIMEOUT_MS : FILE_ECHO_MS);
    return true;
  };

  const sendError = sending?.error ?? (lostText && typed.includes(lostText) ? CONNECTION_LOST : undefined);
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
