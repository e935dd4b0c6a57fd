import type { ChatFrame } from '@/api/comms/chatSocket';
import type { ChatMessage } from '@/api/comms/chats';
import { isSameId } from '@/core/text/ids';
import { identity } from './roomMessages';

interface Sent {
  frame: ChatFrame;
  /** The messages known at the sending. Without a history, an old «Да» can't be told from the new one. */
  before?: Set<string>;
  /** Its connection has broken since, so it may never come back as a frame. */
  isCutOff?: boolean;
}

function carries(message: ChatMessage, frame: ChatFrame) {
  if ('text' in frame) return message.text === frame.text;
  return Boolean('image' in frame ? message.image_url : message.record_url);
}

/** What a user has sent and the server hasn't sent back yet: a dead link takes frames as readily as a live one. */
function createOutbox(userId: string) {
  let waiting: Sent[] = [];
  /** Given back to the user since the last sending. A slow link may deliver them after all. */
  let returned: ChatFrame[] = [];
  /** Each message answers for one sending only. */
  const counted = new Set<string>();

  const answers = (message: ChatMessage, frame: ChatFrame) =>
    isSameId(message.user_id, userId) && !counted.has(identity(message)) && carries(message, frame);

  function confirm(message: ChatMessage, mayBe: (sent: Sent) => boolean) {
    const answered = waiting.find((sent) => mayBe(sent) && answers(message, sent.frame));
    if (!answered) return;
    counted.add(identity(message));
    waiting = waiting.filter((sent) => sent !== answered);
  }

  return {
    add(frame: ChatFrame, known?: readonly ChatMessage[]) {
      returned = [];
      waiting.push({ frame, before: known && new Set(known.map(identity)) });
    },
    frames: () => waiting.map(({ frame }) => frame),
    /** Takes a live message; gives its frame if that had been given up for lost. */
    cameBack(message: ChatMessage) {
      confirm(message, ({ isCutOff }) => !isCutOff);
      confirm(message, () => true);
      const late = returned.find((frame) => answers(message, frame));
      returned = returned.filter((frame) => frame !== late);
      return late;
    },
    cutOff() {
      for (const sent of waiting) sent.isCutOff = true;
    },
    /**
     * Reads the history, and gives with it the frames that were cut off before the read and aren't in it. If the user
     * has left by then, they wait for the next read.
     */
    async checkAgainst(read: () => Promise<ChatMessage[]>, isInRoom: () => boolean) {
      const doubtful = waiting.filter(({ isCutOff }) => isCutOff);
      const history = await read();
      for (const message of history) confirm(message, ({ before }) => before?.has(identity(message)) === false);
      if (!isInRoom()) return { history, lost: [] };
      const lost = waiting.filter((sent) => doubtful.includes(sent)).map(({ frame }) => frame);
      waiting = waiting.filter((sent) => !doubtful.includes(sent));
      returned.push(...lost);
      return { history, lost };
    },
  };
}

const outboxes = new Map<string, ReturnType<typeof createOutbox>>();

/** Outlives the room's screen, in memory only: what was lost as the user left returns at the next visit. */
export function outboxOf(chatId: string, userId: string) {
  const key = `${chatId}/${userId}`;
  const outbox = outboxes.get(key) ?? createOutbox(userId);
  outboxes.set(key, outbox);
  return outbox;
}
