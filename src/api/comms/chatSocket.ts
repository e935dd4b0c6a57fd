import type { Id } from '@/api/common/types';
import { WS } from '@/core/server/config';
import { path } from '@/core/server/path';
import { ReconnectingSocket, type SocketStatus } from '@/core/server/socket';

/** A photo and a recording travel as base64 text. The connection names the author and the room. */
export type ChatFrame = { text: string } | { image: string } | { record: string };

export type ChatSocketStatus = SocketStatus;

/** The socket of one room. What is sent comes back on it as a message, like everybody else's. */
export class ChatSocket extends ReconnectingSocket<ChatFrame> {
  constructor(chatId: Id, userId: Id) {
    super(WS.chatActive + path`${chatId}/${userId}`);
  }
}
