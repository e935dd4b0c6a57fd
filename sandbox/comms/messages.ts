/*
 * Runs the chat rooms, with the history over HTTP and new messages over sockets. A frame from a
 * member is turned into content, stored, and sent on to the sockets of that room. Reading, joining
 * and posting all pass through roomOf, which keeps out strangers and closes blocked chats.
 */
import type { Context, Hono } from 'hono';
import type { WSContext, WSEvents } from 'hono/ws';
import type { Auth } from '../account/auth';
import { find, newId } from '../kit/collection';
import type { Db } from '../kit/db';
import { Refusal } from '../kit/errors';
import { storeFile } from '../kit/files';
import type { Subject } from '../subject';
import { type MessageContent, makeMessages, TONE_PATH, tone } from './demo/messages';

type Message = ReturnType<typeof makeMessages>[number];

// The open sockets of each room. They are no records, so they are kept beside them.
const sockets = new WeakMap<object, Set<Pick<WSContext, 'send'>>>();

/**
 * The set is stored at its first use, so later calls share it. The key is the chat object itself,
 * not its id: a copy of the record would get an empty room of its own.
 */
function socketsOf(chat: object) {
  const open = sockets.get(chat) ?? new Set();
  sockets.set(chat, open);
  return open;
}

/**
 * This runs again for each message posted, so blocking a chat or dropping a member also stops
 * posts from a socket opened earlier.
 */
function roomOf(db: Db, chatId: unknown, userId: string) {
  const chat = find(db.chats, chatId);
  if (chat.is_blocked || !chat.member_ids.includes(userId)) throw new Refusal(403, 'Нет доступа к чату');
  return chat;
}

/**
 * Records hold just the author's id. The name is looked up at each showing, so a renamed author
 * has the new name on old messages too, and one who isn't found has nulls.
 */
function shown(db: Db, message: Message) {
  const author = db.users.find(({ id }) => id === message.user_id);
  return { ...message, user_name: author?.name ?? null, user_surname: author?.surname ?? null };
}

/** Posts in a member's name. The message goes to every socket of the room, the author's too. */
export function postMessage(db: Db, chatId: unknown, user_id: string, content: MessageContent) {
  const chat = roomOf(db, chatId, user_id);
  // The content is spread first, so it can't override the id, the author or the time.
  const message = { ...content, id: newId('message'), chat_id: chat.id, user_id, created_at: new Date().toISOString() };
  db.chatMessages.push(message);
  for (const socket of socketsOf(chat)) socket.send(JSON.stringify(shown(db, message)));
  return message;
}

// A frame names no type. Browsers and phones tell pictures and sounds by their first bytes.
const stored = (base64: string, name: string, type: string) =>
  storeFile(new File([Buffer.from(base64, 'base64')], name, { type }));

/**
 * A frame gives one kind of content: text comes before a picture, and a picture before a record. A
 * text of spaces alone is passed over, so with a picture beside it the picture is taken. Broken
 * JSON throws, and onMessage catches it.
 */
function contentOf(frame: string): MessageContent | undefined {
  const { text, image, record } = JSON.parse(frame);
  if (typeof text === 'string' && text.trim()) return { text };
  if (typeof image === 'string' && image) return { image_url: stored(image, 'photo.jpg', 'image/jpeg') };
  if (typeof record === 'string' && record) return { record_url: stored(record, 'voice.m4a', 'audio/mp4') };
  return undefined;
}

/**
 * The checks run before any handler is returned, so a refused user never enters the room.
 */
function joinRoom(c: Context, db: Db, auth: Auth): WSEvents {
  const user = auth.byToken(c.req.query('token'));
  if (user.id !== c.req.param('user')) throw new Refusal(403, 'Нет доступа к чату');
  const chat = roomOf(db, c.req.param('chat'), user.id);
  // Does nothing until the socket opens. Then it removes the very object that was added, which a
  // set needs, as it tells objects apart by identity.
  let leave = () => {};
  return {
    onOpen: (_, socket) => {
      socketsOf(chat).add(socket);
      leave = () => socketsOf(chat).delete(socket);
    },
    onClose: () => leave(),
    onMessage: ({ data }) => {
      try {
        const content = contentOf(String(data));
        if (content) postMessage(db, chat.id, user.id, content);
      } catch {
        // A frame that can't be taken gets no answer.
      }
    },
  };
}

function addMessages(api: Hono, db: Db, auth: Auth) {
  api.get('/chat_messages/', (c) => {
    const { id } = roomOf(db, c.req.query('chat_id'), auth.signedIn(c).id);
    const ofRoom = db.chatMessages.filter(({ chat_id }) => chat_id === id);
    // New messages are pushed at the end, so the reversed list starts with the latest. The array
    // turned round is the fresh one from map, and the stored order stays.
    return c.json(ofRoom.map((message) => shown(db, message)).reverse());
  });
}

declare module '../kit/db' {
  interface Db {
    chatMessages: Message[];
  }
}

export const messagesSubject: Subject = {
  records: () => ({ chatMessages: makeMessages() }),
  routes: addMessages,
  publicRoutes: (api) => api.get(TONE_PATH, (c) => c.body(tone(), 200, { 'Content-Type': 'audio/wav' })),
  sockets: (add, db, auth) => add('/ws/chat/:chat/:user', (c) => joinRoom(c, db, auth)),
};
