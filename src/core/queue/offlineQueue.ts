import { getNetworkStateAsync } from 'expo-network';
import { refreshTokens } from '@/core/server/renewal';
import { exchange, isRefusal, replyStatus, wasSent } from '@/core/server/transport';
import { useSessionStore } from '@/core/session/sessionStore';
import { unlessRunning } from '@/core/session/tabStorage';
import { getTokens } from '@/core/session/tokens';
import { editQueue, getPendingCount, getQueue, type QueuedRequest, readQueue } from './waitingWrites';

/*
 * Writes that got no connection wait on the device and are sent later, oldest first, one at a time:
 * - each belongs to the user who made it;
 * - writes to one path, and archiving and unarchiving one record, keep their order over the first failed tries;
 * - what the server refuses for good is dropped, everything else waits for its next try.
 */

export { getPendingCount, getQueue, onQueueChange, readQueue } from './waitingWrites';

export interface FlushResult {
  sent: number;
  dropped: number;
  left: number;
}

const REPLAY_TIMEOUT_MS = 20_000;
export const RETRY_DELAYS_MS = [30_000, 120_000, 600_000, 1_800_000];

/** What became of one write: the last two leave the queue without being known as done. */
type Outcome = 'sent' | 'later' | 'refused' | 'unanswered';

type DeliveryListener = (count: Record<Exclude<Outcome, 'later'>, number>) => void;

const deliveryListeners = new Set<DeliveryListener>();

/** Tells how many waiting writes have left the queue, and how; gives the way to stop it. */
export function onDelivery(listener: DeliveryListener) {
  deliveryListeners.add(listener);
  return () => {
    deliveryListeners.delete(listener);
  };
}

const currentUser = () => useSessionStore.getState().userId;

/** A copy of the body as it stands now; the text of a JSON value becomes that value. */
function normalise(data: unknown): unknown {
  if (data === undefined || data === null) return undefined;
  const text = typeof data === 'string' ? data : JSON.stringify(data);
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

const isSameWrite = (a: QueuedRequest, b: Pick<QueuedRequest, 'method' | 'url' | 'data'>) =>
  a.method === b.method && a.url === b.url && JSON.stringify(a.data ?? null) === JSON.stringify(b.data ?? null);

/** What a write changes: its path, with archiving and unarchiving, blocking and unblocking as one. */
const subject = (url: string) => url.replace(/\?.*$/, '').replace(/\/un(archive|block)$/, '/$1');

/** Authentication paths, and the writes whose body carries a password: these are never kept. */
export const isAuthPath = (url = '') =>
  /(^|\/)(users\/refresh|users\/signin|users\/login|auth\/|oauth\/|users\/signup|users\/reset_password_sms\/verify|users\/reset_password\/)/i.test(
    url,
  );

/** Whether carrying a write out twice does no harm. */
export const isRepeatable = (method: string, data: unknown) =>
  method !== 'post' || (typeof data === 'object' && data !== null && Boolean(Reflect.get(data, 'idempotency_key')));

/** Keeps a write of the signed-in user. */
export async function enqueue(method: string, url: string, data?: unknown) {
  const user = currentUser();
  if (user === undefined) return;
  const write = { method, url, data: normalise(data) };
  await editQueue((all) => {
    const waiting = all.filter((record) => record.user === user);
    // Repeating a POST makes a second record; any other write repeats only what was asked for last.
    const rivals = method === 'post' ? waiting : waiting.slice(-1);
    if (rivals.some((record) => isSameWrite(record, write))) return all;
    const now = Date.now();
    const id = `${now}-${Math.random().toString(36).slice(2, 8)}`;
    return [...all, { ...write, id, ts: now, user, attempts: 0, nextAttemptAt: now }];
  });
}

/**
 * Whether an older write of the same record still waits: a newer one must then wait behind it, else the older one
 * would undo it later. The older ones come due, since the user is at work on that record.
 */
export async function isBehindOlder(url: string): Promise<boolean> {
  const isOlder = (record: QueuedRequest) => record.user === currentUser() && subject(record.url) === subject(url);
  let found = false;
  await editQueue((all) => {
    found = all.some(isOlder);
    return found ? all.map((record) => (isOlder(record) ? { ...record, nextAttemptAt: 0 } : record)) : all;
  });
  return found;
}

/**
 * A record as it will be once the user's waiting changes of it are sent. A form must start from it: saving the server's
 * present texts again would undo them.
 */
export function withWaiting<T extends object>(url: string, record: T): T {
  const changes = getQueue().filter(
    (write) => write.url === url && (write.method === 'patch' || write.method === 'put'),
  );
  return Object.assign({}, record, ...changes.map(({ data }) => data));
}

export const removeFromQueue = (id: string) => editQueue((all) => all.filter((record) => record.id !== id));

/** Drops what the given user still has waiting, by default the signed-in one. */
export const clearQueue = (user = currentUser()) => editQueue((all) => all.filter((record) => record.user !== user));

const change = (id: string, fields: Partial<QueuedRequest>) =>
  editQueue((all) => all.map((record) => (record.id === id ? { ...record, ...fields } : record)));

async function send({ id, method, url, data }: QueuedRequest): Promise<{ access?: string; failure?: unknown }> {
  const { access } = await getTokens();
  const headers = access ? { Authorization: `Bearer ${access}` } : undefined;
  const onSent = () => void change(id, { isSent: true });
  try {
    await exchange({ method, url, data, headers, onSent, timeout: REPLAY_TIMEOUT_MS });
    return { access };
  } catch (failure) {
    return { access, failure };
  }
}

/** Sends one write and says what became of it. */
async function replay(record: QueuedRequest): Promise<Outcome> {
  const isRisky = !isRepeatable(record.method, record.data);
  // The server may have made the record, though the app was closed before the reply: a second try could make it twice.
  if (record.isSent && isRisky) return 'unanswered';
  const first = await send(record);
  if (!first.failure) return 'sent';
  if (wasSent(first.failure) && isRisky) return 'unanswered';
  if (replyStatus(first.failure) !== 401) return isRefusal(first.failure) ? 'refused' : 'later';
  const renewed = await refreshTokens(first.access).catch(() => false);
  if (!renewed || record.user !== currentUser()) return 'later';
  const { failure } = await send(record);
  if (!failure) return 'sent';
  return wasSent(failure) && isRisky ? 'unanswered' : 'later';
}

function backOff({ id, attempts }: QueuedRequest) {
  const delay = RETRY_DELAYS_MS[Math.min(attempts, RETRY_DELAYS_MS.length - 1)] ?? 0;
  return change(id, { attempts: attempts + 1, nextAttemptAt: Date.now() + delay, isSent: false });
}

async function sendDue(): Promise<FlushResult> {
  const now = Date.now();
  const count = { sent: 0, refused: 0, unanswered: 0 };
  const heldBack = new Set<string>();
  for (const record of getQueue().sort((a, b) => a.ts - b.ts)) {
    // Signed out, or removed meanwhile.
    if (!getQueue().some(({ id }) => id === record.id)) continue;
    const isDue = record.nextAttemptAt <= now && !heldBack.has(subject(record.url));
    const outcome = isDue ? await replay(record) : 'later';
    if (outcome !== 'later') {
      await removeFromQueue(record.id);
      count[outcome] += 1;
      continue;
    }
    // One that has failed for good, it seems, no longer holds up the others.
    if (record.attempts < RETRY_DELAYS_MS.length) heldBack.add(subject(record.url));
    if (isDue) await backOff(record);
  }
  const { sent, refused, unanswered } = count;
  const dropped = refused + unanswered;
  if (sent + dropped) for (const tell of deliveryListeners) tell(count);
  return { sent, dropped, left: getPendingCount() };
}

const isOffline = () =>
  getNetworkStateAsync().then(
    ({ isConnected }) => isConnected === false,
    () => false,
  );

/**
 * Sends what is due. Only one run at a time: a call during a run answers at once. So does one without a network, for
 * a try that must fail would only put off the next one.
 */
export async function flushQueue(): Promise<FlushResult> {
  await readQueue();
  const result = (await isOffline()) ? undefined : await unlessRunning('crm_offline_send', sendDue);
  return result ?? { sent: 0, dropped: 0, left: getPendingCount() };
}
