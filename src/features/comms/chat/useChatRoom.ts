import { useEffect, useRef, useState } from 'react';
import { type ChatFrame, ChatSocket, type ChatSocketStatus } from '@/api/comms/chatSocket';
import { type ChatMessage, getChatMessages } from '@/api/comms/chats';
import { useIsShown } from '@/core/screen/shown';
import { useLoad } from '@/core/screen/useLoad';
import { hasContent, mergeMessages } from './roomMessages';

/** One room: its history, its socket while the screen is shown, and its error line. */
export function useChatRoom(chatId: string, userId: string) {
  const isShown = useIsShown();
  const [live, setLive] = useState<ChatMessage[]>([]);
  const [status, setStatus] = useState<ChatSocketStatus>('connecting');
  // What the last sending came to. It takes the error line from the history, until that is read again.
  const [sending, setSending] = useState<{ error?: string }>();
  const read = () => {
    setSending(undefined);
    return getChatMessages(chatId);
  };
  const history = useLoad([chatId], read, 'Не удалось загрузить историю', { personal: true, fixedError: true });
  const { reload } = history;
  const socket = useRef<ChatSocket>(undefined);
  const wasAway = useRef(false);

  useEffect(() => {
    if (!isShown || !chatId || !userId) return;
    const room = new ChatSocket(chatId, userId);
    room.onStatus = (next) => {
      setStatus(next);
      if (next === 'closed') wasAway.current = true;
      // What was posted while there was no connection never comes as a frame.
      if (next === 'open' && wasAway.current) void reload();
    };
    room.onMessage = (frame) => {
      if (hasContent(frame)) setLive((before) => [...before, frame]);
    };
    socket.current = room;
    room.open();
    return () => room.close();
  }, [chatId, userId, isShown, reload]);

  return {
    messages: mergeMessages(history.data ?? [], live),
    loading: history.loading,
    hasHistory: history.data !== undefined,
    historyError: sending ? undefined : history.error,
    sendError: sending?.error,
    status,
    reload,
    send: (frame: ChatFrame) => socket.current?.send(frame) ?? false,
    showError: (error?: string) => setSending({ error }),
  };
}
