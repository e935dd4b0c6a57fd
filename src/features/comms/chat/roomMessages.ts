import type { ChatMessage } from '@/api/comms/chats';

const CONTENT = ['text', 'image_url', 'record_url'] as const;

/** Whether a frame, or a stored message, has a text, a photo or a recording. Other frames are none of the room's. */
export function hasContent(frame: unknown): frame is ChatMessage {
  if (typeof frame !== 'object' || frame === null) return false;
  return CONTENT.map((field) => Reflect.get(frame, field)).some((value) => typeof value === 'string' && value !== '');
}

export const identity = (message: ChatMessage) =>
  message.id || JSON.stringify([message.user_id, message.created_at, ...CONTENT.map((field) => message[field] ?? '')]);

/** The history, then the live messages that it doesn't hold, in the order of their arrival; each id once. */
export function mergeMessages(history: readonly ChatMessage[], live: readonly ChatMessage[]): ChatMessage[] {
  const stored = new Set(history.map(identity));
  const seen = new Set<string>();
  return [...history, ...live.filter((message) => !stored.has(identity(message)))].filter(({ id }) => {
    if (!id) return true;
    const isNew = !seen.has(id);
    seen.add(id);
    return isNew;
  });
}
