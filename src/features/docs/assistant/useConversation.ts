import { useRef, useState } from 'react';
import { getConversation, getMessagesAfter } from '@/api/docs/conversations';
import { useLoad } from '@/core/screen/useLoad';
import { usePoll } from '@/ui/hooks/usePoll';
import { awaitsAssistant, awaitsDocuments } from './conversationRules';
import { afterPoll, afterRead, EMPTY_THREAD } from './thread';

const MESSAGES_EVERY_MS = 2500;
const DOCUMENTS_EVERY_MS = 5000;
/** Polls in a row that brought nothing, after which the assistant is no longer waited for. */
const MOST_MISSES = 60;

const readAt = async (id: string, turn: number) => ({ turn, conversation: await getConversation(id) });

/** One conversation, followed while the server works on an answer or a document. */
export function useConversation(id: string) {
  const turn = useRef(0);
  const load = useLoad([], () => readAt(id, turn.current), 'Не удалось открыть диалог', { about: id });
  const [thread, setThread] = useState(EMPTY_THREAD);
  const [isPolled, setIsPolled] = useState(false);
  if (load.data && load.data !== thread.read) setThread(afterRead(thread, load.data));
  const conversation = load.data?.conversation;
  const { messages, misses } = thread;

  const read = (byPoll: boolean) => {
    setIsPolled(byPoll);
    return load.reload();
  };

  const pollMessages = async () => {
    const last = messages.at(-1);
    // From one step back, so that the last message comes again with its present status.
    const received = await getMessagesAfter(id, last && last.step - 1).catch(() => []);
    setThread((now) => afterPoll(now, received, thread.read?.turn));
    if (received.some(({ status }) => status === 'success')) await read(true);
  };

  const waiting = Boolean(conversation && awaitsAssistant(conversation, messages)) && misses < MOST_MISSES;
  usePoll(pollMessages, MESSAGES_EVERY_MS, waiting);
  usePoll(() => read(true), DOCUMENTS_EVERY_MS, Boolean(conversation && awaitsDocuments(conversation)));

  return {
    load,
    conversation,
    messages,
    /** The assistant's next message is being waited for. */
    waiting,
    loading: load.loading,
    /** A poll fails silently. */
    error: isPolled ? undefined : load.error,
    reloadRecord: () => read(false),
    /** After a turn of the user's: the messages are replaced too. */
    reloadAll: () => {
      turn.current += 1;
      return read(false);
    },
  };
}

export type Talk = ReturnType<typeof useConversation>;
