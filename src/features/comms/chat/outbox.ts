import type { ChatFrame } from '@/api/comms/chatSocket';
import type { ChatMessage } from '@/api/comms/chats';
import { identity } from './roomMessages';

interface Sent {
  frame: ChatFrame;
  /** The messages known at the sending. Without a history, an old «Да» can't be told from the new one. */
  before?: Set<string>;
  /** Its connection has broken since, so no frame will bring it back. */
  isCutOff?: boolean;
}

function carries(message: ChatMessage, frame: ChatFrame) {
  if ('text' in frame) return message.text === frame.text;
  return Boolean('image' in frame ? message.image_url : message.record_url);
}

/** What a user has sent and the server hasn't sent back yet: a dead link takes frames as readily as a live one. */
export function createOutbox(userId: string) {
  let waiting: Sent[] = [];
  /** Each message answers for one sending only. */
  const counted = new Set<string>();

  function confirm(message: ChatMessage, mayBe: (sent: Sent) => boolean) {
    if (String(message.user_id) !== userId || counted.has(identity(message))) return;
    const answered = waiting.find((sent) => mayBe(sent) && carries(message, sent.frame));
    if (!answered) return;
    counted.add(identity(message));
    waiting = waiting.filter((sent) => sent !== answered);
  }

  return {
    add(frame: ChatFrame, known?: readonly ChatMessage[]) {
      waiting.push({ frame, before: known && new Set(known.map(identity)) });
    },
    frames: () => waiting.map(({ frame }) => frame),
    cameBack: (message: ChatMessage) => confirm(message, ({ isCutOff }) => !isCutOff),
    cutOff() {
      for (const sent of waiting) sent.isCutOff = true;
    },
    /** Reads the history, and gives with it the frames that were cut off before the read and aren't in it. */
    async checkAgainst(read: () => Promise<ChatMessage[]>) {
      const doubtful = waiting.filter(({ isCutOff }) => isCutOff);
      const history = await read();
      for (const message of history) confirm(message, ({ before }) => before?.has(identity(message)) === false);
      const lost = waiting.filter((sent) => doubtful.includes(sent));
      waiting = waiting.filter((sent) => !lost.includes(sent));
      return { history, lost: lost.map(({ frame }) => frame) };
    },
  };
}
