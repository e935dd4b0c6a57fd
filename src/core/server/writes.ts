import { useSessionStore } from '@/core/session/sessionStore';
import { noteDoubt } from './doubt';
import { NotKeptError } from './errors';
import { type Exchange, isRefusal, mayHaveArrived } from './transport';

/** A write that has reached the server, or may have. */
export interface Write {
  method: string;
  url: string;
  body?: unknown;
  reply?: unknown;
  /** Only a read tells what holds now: no reply of the server's own came, or it refused, maybe over a newer state. */
  isStateUnknown: boolean;
}

const listeners = new Set<(write: Write) => void>();

/** Tells of each such write, before its sender learns the outcome; gives the way to stop it. */
export function onWrite(listener: (write: Write) => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

const postsUnderWay = new Set<string>();
useSessionStore.subscribe((session, before) => {
  if (session.userId !== before.userId) postsUnderWay.clear();
});

/**
 * Sends a call and, where it is a write, tells of it. A POST doesn't leave while the very same one is under way: the
 * button that sent it may have been drawn anew since, and know nothing of it.
 */
export async function watchWrite<Reply extends { data: unknown }>(call: Exchange, send: () => Promise<Reply>) {
  const { method = 'get', url = '', params, data: body } = call;
  if (method === 'get' || call.harmless) return send();
  const post = method === 'post' && !(body instanceof FormData) && JSON.stringify([url, params, body]);
  if (post && postsUnderWay.has(post)) throw new NotKeptError('Это уже отправляется — дождитесь ответа сервера');
  if (post) postsUnderWay.add(post);
  const tell = (outcome: Pick<Write, 'reply' | 'isStateUnknown'>) => {
    for (const listener of [...listeners]) listener({ method, url, body, ...outcome });
  };
  try {
    const reply = await send();
    tell({ reply: reply.data, isStateUnknown: false });
    return reply;
  } catch (failure) {
    if (mayHaveArrived(failure)) noteDoubt();
    if (mayHaveArrived(failure) || isRefusal(failure)) tell({ isStateUnknown: true });
    throw failure;
  } finally {
    if (post) postsUnderWay.delete(post);
  }
}
