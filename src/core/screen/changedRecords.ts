import { withSent } from '@/core/queue/waitingRecords';
import { barePath, idOf, idsNamed, isFields } from '@/core/queue/writeSubjects';
import type { Write } from '@/core/server/writes';

const isEdit = ({ method }: Write) => method === 'patch' || method === 'put';

/** A reply that is no record itself may hold the one of its path, beside what else came of the step. */
function unwrapped(reply: unknown, steps: string[]) {
  if (!isFields(reply) || idOf(reply)) return reply;
  return Object.values(reply).find((part) => steps.includes(idOf(part) ?? '')) ?? reply;
}

/** The path of the record that a write changed and its new fields, where they are known. */
function savedState(write: Write) {
  if (write.isStateUnknown || write.method === 'delete') return undefined;
  const steps = barePath(write.url).split('/');
  const reply = unwrapped(write.reply, steps);
  const id = idOf(reply);
  const at = id ? steps.lastIndexOf(id) : -1;
  // A POST may answer with a new record, and a plain number may be the id of that one as well.
  const isOwnReply = at >= 0 && at >= steps.length - 2 && (isEdit(write) || Number.isNaN(Number(id)));
  if (isOwnReply) return { path: steps.slice(0, at + 1).join('/'), fields: reply };
  return isEdit(write) ? { path: write.url, fields: write.body } : undefined;
}

/** Data with the new state of the record that a write changed, where that is known; else the very same data. */
export function withWritten<T>(data: T, write: Write): T {
  const saved = savedState(write);
  return saved ? withSent(data, saved.path, saved.fields) : data;
}

/** What a write leaves out of date in some data; nothing when it only edits a record, which takes that up by itself. */
export function idsLeftBehind(data: unknown, write: Write): string[] | undefined {
  const ids = idsNamed({ ...write, data: write.body });
  const saved = isEdit(write) && savedState(write);
  // With a field that no record has, a save that alters nothing finds its record too.
  const fields = saved && isFields(saved.fields) ? { ...saved.fields, isProbe: true } : undefined;
  if (!saved || withSent(data, saved.path, fields) === data) return ids;
  return ids.length > 1 ? ids.slice(0, -1) : undefined;
}

/** Whether one of these records is in the data, or is the data. */
export function holdsRecord(data: unknown, ids: readonly string[]): boolean {
  if (ids.length === 0) return false;
  if (Array.isArray(data)) return data.some((item) => holdsRecord(item, ids));
  return isFields(data) && (ids.includes(idOf(data) ?? '') || holdsRecord(Object.values(data), ids));
}
