import AsyncStorage from '@react-native-async-storage/async-storage';
import { refreshTokens } from './renewal';
import { useSessionStore } from './sessionStore';
import { getTokens } from './tokens';
import { exchange, isRefusal, replyStatus } from './transport';

/**
 * Writes that got no connection. They are kept on the device and sent later, oldest first, one at a time:
 * - a record belongs to the user who made it; only the signed-in user's are sent, counted and dropped at sign-out;
 * - writes to one path, and archiving and unarchiving one record, keep their order over failed tries;
 * - what the server refuses for good is dropped, everything else waits for its next try.
 */
export interface QueuedRequest {
  id: string;
  ts: number;
  method: string;
  /** Path relative to the server base, with its query string. */
  url: string;
  data?: unknown;
  user: string | number;
  attempts: number;
  nextAttemptAt: number;
}

export interface FlushResult {
  sent: number;
  dropped: number;
  left: number;
}

const STORAGE_KEY = 'crm_offline_queue';
const REPLAY_TIMEOUT_MS = 20_000;
export const RETRY_DELAYS_MS = [30_000, 120_000, 600_000, 1_800_000];

let queue: QueuedRequest[] = [];
let loading: Promise<void> | undefined;
let sending = false;
const listeners = new Set<(count: number) => void>();

const currentUser = () => useSessionStore.getState().userId;
const mine = () => queue.filter(({ user }) => user === currentUser());

function load() {
  loading ??= AsyncStorage.getItem(STORAGE_KEY)
    .then((stored) => {
      const records: unknown = JSON.parse(stored ?? '[]');
      if (Array.isArray(records)) queue = [...records, ...queue];
    })
    .catch(() => {});
  return loading;
}

async function change(next: QueuedRequest[]) {
  queue = next;
  for (const tell of listeners) tell(mine().length);
  const stored = next.length
    ? AsyncStorage.setItem(STORAGE_KEY, JSON.stringify(next))
    : AsyncStorage.removeItem(STORAGE_KEY);
  // A device that can't store still sends what it holds in memory.
  await stored.catch(() => {});
}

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

/** Keeps a write of the signed-in user; answers no when nobody is signed in whose it could be. */
export async function enqueue(method: string, url: string, data?: unknown): Promise<boolean> {
  const user = currentUser();
  if (user === undefined) return false;
  const write = { method, url, data: normalise(data) };
  await load();
  const waiting = mine();
  // Repeating a POST makes a second record; any other write repeats only what was asked for last.
  const rivals = method === 'post' ? waiting : waiting.slice(-1);
  if (rivals.some((record) => isSameWrite(record, write))) return true;
  const now = Date.now();
  const id = `${now}-${Math.random().toString(36).slice(2, 8)}`;
  await change([...queue, { ...write, id, ts: now, user, attempts: 0, nextAttemptAt: now }]);
  return true;
}

export const getQueue = () => mine();
export const getPendingCount = () => mine().length;

export const removeFromQueue = (id: string) => change(queue.filter((record) => record.id !== id));

/** Drops what the given user still has waiting, by default the signed-in one. */
export async function clearQueue(user = currentUser()) {
  await load();
  await change(queue.filter((record) => record.user !== user));
}

/** Tells the number of waiting writes after every change; gives the way to stop it. */
export function onQueueChange(listener: (count: number) => void) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

async function send({ method, url, data }: QueuedRequest) {
  const { access } = await getTokens();
  const headers = access ? { Authorization: `Bearer ${access}` } : undefined;
  try {
    await exchange({ method, url, data, headers, timeout: REPLAY_TIMEOUT_MS });
    return { access };
  } catch (failure) {
    return { access, failure };
  }
}

/** Sends one write and says what became of it. */
async function replay(record: QueuedRequest): Promise<'sent' | 'refused' | 'later'> {
  const first = await send(record);
  if (!first.failure) return 'sent';
  if (replyStatus(first.failure) !== 401) return isRefusal(first.failure) ? 'refused' : 'later';
  const renewed = await refreshTokens(first.access);
  if (!renewed || record.user !== currentUser()) return 'later';
  return (await send(record)).failure ? 'later' : 'sent';
}

async function backOff({ id }: QueuedRequest) {
  await change(
    queue.map((record) => {
      if (record.id !== id) return record;
      const attempts = record.attempts + 1;
      const delay = RETRY_DELAYS_MS[Math.min(attempts, RETRY_DELAYS_MS.length) - 1] ?? 0;
      return { ...record, attempts, nextAttemptAt: Date.now() + delay };
    }),
  );
}

async function sendDue(): Promise<FlushResult> {
  const now = Date.now();
  const result = { sent: 0, dropped: 0, left: 0 };
  const heldBack = new Set<string>();
  for (const record of mine().sort((a, b) => a.ts - b.ts)) {
    // Signed out, or removed meanwhile.
    if (record.user !== currentUser() || !queue.some(({ id }) => id === record.id)) continue;
    const outcome = record.nextAttemptAt > now || heldBack.has(subject(record.url)) ? 'not due' : await replay(record);
    if (outcome === 'sent' || outcome === 'refused') {
      await removeFromQueue(record.id);
      result[outcome === 'sent' ? 'sent' : 'dropped'] += 1;
      continue;
    }
    heldBack.add(subject(record.url));
    if (outcome === 'later') await backOff(record);
  }
  return { ...result, left: getPendingCount() };
}

/** Sends what is due. Only one run at a time: a call during a run answers at once. */
export async function flushQueue(): Promise<FlushResult> {
  if (sending) return { sent: 0, dropped: 0, left: getPendingCount() };
  sending = true;
  try {
    await load();
    return await sendDue();
  } finally {
    sending = false;
  }
}
