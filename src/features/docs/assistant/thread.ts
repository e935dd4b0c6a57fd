import type { PlanningConversation, PlanningMessage } from '@/api/docs/conversations';
import { mergeMessages } from './conversationRules';

/** A reading of the conversation, and how many turns (answers, retries) the user had taken when it began. */
interface ConversationRead {
  turn: number;
  conversation: PlanningConversation | null;
}

/** The messages that are shown. They come from two sides: the readings of the conversation, and the poll. */
interface Thread {
  /** The last reading that was taken in. */
  read?: ConversationRead;
  messages: PlanningMessage[];
  /** Polls in a row that brought nothing. */
  misses: number;
}

export const EMPTY_THREAD: Thread = { messages: [], misses: 0 };

/**
 * The first reading after a turn replaces the messages. Any other only adds those that are missing, such as an answer
 * that arrived although its sending failed.
 */
export function afterRead(thread: Thread, read: ConversationRead): Thread {
  const kept = read.turn === thread.read?.turn ? thread.messages : [];
  return { read, messages: mergeMessages(read.conversation?.messages ?? [], kept), misses: 0 };
}

/** `turn` is the one in which the poll was sent: what it says of an earlier turn is out of date. */
export function afterPoll(thread: Thread, received: PlanningMessage[], turn?: number): Thread {
  if (received.length === 0) return { ...thread, misses: thread.misses + 1 };
  const messages = turn === thread.read?.turn ? mergeMessages(thread.messages, received) : thread.messages;
  return { ...thread, messages, misses: 0 };
}
