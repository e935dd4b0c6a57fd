/*
 * Lists the chats that the signed-in user is a member of, starting from the demo ones.
 */
import type { Hono } from 'hono';
import type { Auth } from '../account/auth';
import { matches } from '../kit/collection';
import type { Db } from '../kit/db';
import type { Subject } from '../subject';
import { makeChats } from './demo/chats';

function addChats(api: Hono, db: Db, auth: Auth) {
  api.get('/chats/', (c) => {
    const { id } = auth.signedIn(c);
    // Both tests must hold, so the query can narrow the list but never show a chat to somebody
    // outside it.
    return c.json(
      db.chats.filter((chat) => chat.member_ids.includes(id) && matches(chat, c.req.query(), ['is_blocked'])),
    );
  });
}

declare module '../kit/db' {
  interface Db {
    chats: ReturnType<typeof makeChats>;
  }
}

export const chatsSubject: Subject = { records: () => ({ chats: makeChats() }), routes: addChats };
