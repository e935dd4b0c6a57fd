import { useRef, useState } from 'react';
import { getConversation, getMessagesAfter, type PlanningMessage } from '@/api/docs/conversations';
import { useLoad } from '@/core/screen/useLoad';
import { usePoll } from '@/ui/hooks/usePoll';
import { awaitsAssistant, awaitsDocuments, mergeMessages } from './conversationRules';

const MESSAGES_EVERY_MS = 2500;
const DOCUMENTS_EVERY_MS = 5000;
/** Polls in a row that brought nothing, after which the assistant is no longer waited for. */
const MOST_MISSES = 60;

const readAt = async (id: string, turn: number) => ({ turn, conversation: await getConversation(id) });

/**
 * One conversation, followed while the server works on an answer or a document. Its messages are kept apart from the
 * record: a read replaces them only when it is the first after a turn of the user's (an answer, a retry).
 * Any other read only adds those that are missing, such as an answer that arrived although its sending failed.
 */
export function useConversation(id: string) {
  const turn = useRef(0);
  const load = useLoad([id], () => readAt(id, turn.current), 'Не удалось открыть диалог');
  const [held, setHeld] = useState<{ turn?: number; messages: PlanningMessage[] }>({ messages: [] });
  const [misses, setMisses] = useState({ of: load.data, count: 0 });
  const [isPolled, setIsPolled] = useState(false);
  const conversation = load.data?.conversation;
  const { messages } = held;

  if (load.data && load.data.turn !== held.turn) {
    setHeld({ turn: load.data.turn, messages: mergeMessages([], conversation?.messages ?? []) });
  } else if (misses.of !== load.data) {
    setHeld({ ...held, messages: mergeMessages(conversation?.messages ?? [], messages) });
  }
  if (misses.of !== load.data) setMisses({ of: load.data, count: 0 });

  const read = (byPoll: boolean) => {
    setIsPolled(byPoll);
    return load.reload();
  };

  const pollMessages = async () => {
    const last = messages.at(-1);
    // From one step back, so that the last message comes again with its present status.
    const received = await getMessagesAfter(id, last && last.step - 1).catch(() => []);
    setMisses((before) => ({ ...before, count: received.length ? 0 : before.count + 1 }));
    if (received.length === 0) return;
    setHeld((now) => (now.turn === held.turn ? { ...now, messages: mergeMessages(now.messages, received) } : now));
    if (received.some(({ status }) => status === 'success')) await read(true);
  };

  const waiting = Boolean(conversation && awaitsAssistant(conversation, messages)) && misses.count < MOST_MISSES;
  usePoll(pollMessages, MESSAGES_EVERY_MS, waiting);
  usePoll(() => read(true), DOCUMENTS_EVERY_MS, Boolean(conversation && awaitsDocuments(conversation)));

  return {
    conversation,
    messages,
    /** The assistant's next message is being waited for. */
    waiting,
    loading: load.loading,
    /** A poll fails silently. */
    error: isPolled ? undefined : load.error,
    reloadRecord: () => read(false),
    reloadAll: () => {
      turn.current += 1;
      return read(false);
    },
  };
}

export type Talk = ReturnType<typeof useConversation>;
