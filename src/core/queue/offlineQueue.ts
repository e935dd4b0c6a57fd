import { detailFromError, NotKeptError } from '@/core/server/errors';
import { refreshTokens } from '@/core/server/renewal';
import { exchange, hasJustAnswered, isOffline, isRefusal, mayHaveArrived, replyStatus } from '@/core/server/transport';
import { useSessionStore } from '@/core/session/sessionStore';
import { unlessRunning } from '@/core/session/tabStorage';
import { getTokens } from '@/core/session/tokens';
import { isNeededFirst, isSameEntry, needs, type OrderOptions } from './dependence';
import { namesFor } from './knownNames';
import {
  editQueue,
  getPendingCount,
  getQueue,
  getRefused,
  isWaiting,
  type QueuedRequest,
  readQueue,
} from './waitingWrites';
import { subject, type WriteContent } from './writeSubjects';

/*
 * Writes that got no connection wait on the device and are sent later, oldest first, one at a time:
 * - each belongs to the user who made it;
 * - a write counts as kept only once the device has stored it;
 * - PUT, PATCH and DELETE of one record, its archiving and unarchiving among them, always keep their order;
 * - POSTs to one path, and writes that depend on each other, keep their order until the older one was answered and yet
 *   failed a few times;
 * - a write leaves only when the server has just taken or refused something: while it is out of reach or out of order,
 *   no write is risked, and none counts as failing;
 * - a run ends at the first write that can't leave or gets no reply, which is due again once the server takes or refuses
 *   anything;
 * - a run ends for want of a sign-in, too, which puts nothing off;
 * - a POST that may have arrived is never repeated by itself: it stays until its user sends it again or deletes it.
 *   Only one with an idempotency key goes again, since the server takes that once. What depends on it waits as well;
 * - a DELETE of a record that is gone counts as delivered: an earlier try may have arrived;
 * - a later entry for the same thing replaces the one that waits;
 * - no step overtakes a change of a record that it names, nor one that its endpoint declares by `after`;
 * - what the server refuses for good is never sent again and holds up nothing, but stays with the reason until its user
 *   removes it; everything else waits for its next try.
 */

export {
  getPendingCount,
  getQueue,
  getRefused,
  getUnanswered,
  onQueueChange,
  type QueuedRequest,
  readQueue,
} from './waitingWrites';

export interface FlushResult {
  sent: number;
  dropped: number;
  left: number;
}

const SENDING = 'crm_offline_send';
const REPLAY_TIMEOUT_MS = 20_000;
export const RETRY_DELAYS_MS = [30_000, 120_000, 600_000, 1_800_000];

/** How many writes a run delivered, how many the server refused, and how many it left for the user to decide. */
type Delivery = Record<'sent' | 'refused' | 'unanswered', number>;

/** What became of one write; after the last three it is tried again. */
type Outcome = 'sent' | { refusal: string } | 'unanswered' | 'failed' | 'noReply' | 'signedOut';

type DeliveryListener = (count: Delivery) => void;

const deliveryListeners = new Set<DeliveryListener>();

/** Tells what became of the waiting writes that went out; gives the way to stop it. */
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

/** Authentication paths, and the writes whose body carries a password: these are never kept. */
export const isAuthPath = (url = '') =>
  /(^|\/)(users\/refresh|users\/signin|users\/login|auth\/|oauth\/|users\/signup|users\/reset_password_sms\/verify|users\/reset_password\/)/i.test(
    url,
  );

/** Whether carrying a write out twice does no harm. */
export const isRepeatable = (method: string, data: unknown) =>
  method !== 'post' || (typeof data === 'object' && data !== null && Boolean(Reflect.get(data, 'idempotency_key')));

/** Keeps a write of the signed-in user; fails with a `NotKeptError` when it isn't kept. */
export async function enqueue(
  method: string,
  url: string,
  data?: unknown,
  { waits: kind, onePer, after }: OrderOptions & { waits?: string } = {},
) {
  const user = currentUser();
  if (user === undefined) return;
  const write = { method, url, data: normalise(data) };
  const add = (all: QueuedRequest[]) => {
    const mine = all.filter((record) => record.user === user && !record.refusal);
    const replaced = mine.findLast((record) => isSameEntry(record, write, onePer));
    if (replaced?.isSent) {
      if (replaced.isUnanswered) tellHoldUp([replaced]);
      throw new NotKeptError('Прежняя запись об этом уже ушла на сервер, но ответа на неё нет — новая не сохранена');
    }
    const waiting = mine.filter((record) => record !== replaced);
    // An equal POST may be meant as a second record, so the user must hear that there won't be one.
    if (method === 'post' && waiting.some((record) => isSameWrite(record, write))) {
      throw new NotKeptError('Такое же изменение уже ждёт отправки — второе не сохранено');
    }
    // A row stays while its deletion waits, and may be deleted again after other changes.
    const last = waiting.findLast((record) => method !== 'delete' || record.url === url);
    if (last && isSameWrite(last, write)) return all;
    const now = Date.now();
    const id = `${now}-${Math.random().toString(36).slice(2, 8)}`;
    // With `isSent` there from the start, even a full storage has room to set it.
    const behind = waiting.filter((record) => needs(write, record, { after })).map((record) => record.id);
    const known = { kind, behind, ...namesFor(write) };
    const kept = { ...write, ...known, id, ts: now, user, attempts: 0, nextAttemptAt: now, isSent: false };
    return [...all.filter((record) => record !== replaced), kept];
  };
  if (!(await editQueue(add, { onlyStored: true }))) {
    throw new NotKeptError('Изменение не отправлено и не сохранено: на устройстве нет места');
  }
}

/**
 * Whether an older write of the same record still waits: a newer one must then wait behind it, else the older one
 * would undo it later. The older ones come due, since the user is at work on that record.
 */
export async function isBehindOlder(isOfRecord: (older: QueuedRequest) => boolean): Promise<boolean> {
  const isOlder = (record: QueuedRequest) => isWaiting(record) && isOfRecord(record);
  let found = false;
  await editQueue((all) => {
    found = all.some(isOlder);
    return found ? all.map((record) => (isOlder(record) ? { ...record, nextAttemptAt: 0 } : record)) : all;
  });
  return found;
}

export const removeFromQueue = (id: string) => editQueue((all) => all.filter((record) => record.id !== id));

/** Drops what the given user still has waiting, by default the signed-in one. */
export const clearQueue = (user = currentUser()) => editQueue((all) => all.filter((record) => record.user !== user));

const withFields = (id: string, fields: Partial<QueuedRequest>) => (all: QueuedRequest[]) =>
  all.map((record) => (record.id === id ? { ...record, ...fields } : record));

async function send({ method, url, data }: WriteContent): Promise<{ access?: string; failure?: unknown }> {
  const { access } = await getTokens();
  const headers = access ? { Authorization: `Bearer ${access}` } : undefined;
  try {
    await exchange({ method, url, data, headers, timeout: REPLAY_TIMEOUT_MS });
    return { access };
  } catch (failure) {
    return { access, failure };
  }
}

const refusalOf = (failure: unknown) => ({
  refusal: detailFromError(failure, `Сервер не назвал причину (HTTP ${replyStatus(failure)})`),
});

/** Whether the server works by now. When it hasn't just shown that, a question that changes nothing finds it out. */
async function isServerThere() {
  if (!hasJustAnswered()) await send({ method: 'get', url: 'users/me' });
  return hasJustAnswered();
}

/** Sends one write and says what became of it. */
async function replay(record: QueuedRequest): Promise<Outcome> {
  const isRisky = !isRepeatable(record.method, record.data);
  const outcomeOf = (failure: unknown): Outcome => {
    if (!failure) return 'sent';
    if (isRisky && mayHaveArrived(failure)) return 'unanswered';
    // The server has just answered another call: an error speaks against this write alone, even a gateway's.
    return replyStatus(failure) ? 'failed' : 'noReply';
  };
  // Stored before it leaves: an app that is closed the next moment must not send it again at its next start.
  if (isRisky && !(await editQueue(withFields(record.id, { isSent: true }), { onlyStored: true }))) return 'failed';
  // Replaced by a later entry in the meantime.
  if (!getQueue().some(({ id }) => id === record.id)) return 'failed';
  const { access, failure } = await send(record);
  // A 404 without a reason may come from something else than the server.
  if (record.method === 'delete' && replyStatus(failure) === 404 && detailFromError(failure, '')) return 'sent';
  if (replyStatus(failure) !== 401) return isRefusal(failure) ? refusalOf(failure) : outcomeOf(failure);
  try {
    if (!(await refreshTokens(access)) || record.user !== currentUser()) return 'signedOut';
  } catch {
    // A renewal that fails says nothing against the write.
    return 'noReply';
  }
  return outcomeOf((await send(record)).failure);
}

/**
 * A try ahead of its time doesn't put the next one off. Once the line lives, the next one follows soon, however often
 * it was found dead before.
 */
function nextTry({ attempts, failures = 0, nextAttemptAt }: QueuedRequest, outcome: Outcome) {
  const now = Date.now();
  const earlier = outcome === 'noReply' ? attempts : failures;
  const next = now + (RETRY_DELAYS_MS[Math.min(earlier, RETRY_DELAYS_MS.length - 1)] ?? 0);
  if (nextAttemptAt > now) return { nextAttemptAt: Math.min(nextAttemptAt, next) };
  return { attempts: attempts + 1, failures: failures + Number(outcome === 'failed'), nextAttemptAt: next };
}

function settle(record: QueuedRequest, outcome: Outcome) {
  if (outcome === 'sent') return removeFromQueue(record.id);
  if (typeof outcome === 'object') return editQueue(withFields(record.id, outcome));
  // The server hasn't seen it: it goes out with the next sign-in.
  if (outcome === 'signedOut') return editQueue(withFields(record.id, { isSent: false }));
  const marks =
    outcome === 'unanswered' ? { isUnanswered: true } : { isSent: false, wasAnswered: outcome === 'failed' };
  return editQueue(withFields(record.id, { ...nextTry(record, outcome), ...marks }));
}

/** Marks the POSTs that were under way when an earlier run was cut short, and answers their number. */
async function markCutShort() {
  const cutShort = getQueue().filter(
    ({ method, data, isSent, isUnanswered }) => isSent && !isUnanswered && !isRepeatable(method, data),
  );
  for (const { id } of cutShort) await editQueue(withFields(id, { isUnanswered: true }));
  return cutShort.length;
}

/** How many runs have ended for want of a reply. */
let silentRuns = 0;

/** Which writes go before their time: all, or those that were put off for want of a reply. */
type Ahead = 'all' | 'cutOff';

async function sendDue(ahead?: Ahead): Promise<FlushResult> {
  const now = Date.now();
  const isDue = ({ nextAttemptAt, wasAnswered }: QueuedRequest) =>
    nextAttemptAt <= now || ahead === 'all' || (ahead === 'cutOff' && !wasAnswered);
  // What has failed this often will never get through, it seems, nor will a later change of the same record.
  const hasChance = ({ id, method, url }: QueuedRequest) =>
    !passed.some(
      (one) =>
        (one.failures ?? 0) >= RETRY_DELAYS_MS.length &&
        (one.id === id || (method !== 'post' && subject(one.url) === subject(url))),
    );
  const holdsUp = (older: QueuedRequest, write: QueuedRequest) => {
    const isSameSubject = subject(older.url) === subject(write.url);
    if (isSameSubject && write.method !== 'post') return true;
    if (write.behind?.includes(older.id)) return older.isUnanswered || hasChance(older);
    if (!isSameSubject && !isNeededFirst(write, older)) return false;
    // What doesn't need it isn't kept behind one that waits for its user, or for another itself.
    const isKeptBack = older.isUnanswered || passed.some(({ id }) => older.behind?.includes(id));
    return isKeptBack ? !isDue(older) : hasChance(older);
  };

  await readQueue();
  const count: Delivery = { sent: 0, refused: 0, unanswered: await markCutShort() };
  // Without a network a try must fail, and would only put off the next one.
  const waiting = (await isOffline()) ? [] : getQueue();
  const passed: QueuedRequest[] = [];
  for (const { id } of waiting) {
    const record = getQueue().find((write) => write.id === id);
    // Signed out, or removed meanwhile.
    if (!record) continue;
    if (record.isUnanswered || !isDue(record) || passed.some((older) => holdsUp(older, record))) {
      passed.push(record);
      continue;
    }
    const outcome = (await isServerThere()) ? await replay(record) : 'noReply';
    await settle(record, outcome);
    if (outcome === 'failed') passed.push(record);
    if (outcome === 'signedOut') break;
    if (outcome !== 'failed' && outcome !== 'noReply') count[typeof outcome === 'object' ? 'refused' : outcome] += 1;
    if (outcome === 'noReply' || outcome === 'unanswered') {
      silentRuns += 1;
      break;
    }
  }
  if (Object.values(count).some(Boolean)) for (const tell of deliveryListeners) tell(count);
  return { sent: count.sent, dropped: count.refused, left: getPendingCount() };
}

/**
 * Sends what is due, or `atOnce` all that may safely be sent. Only one run at a time: a call during a run answers
 * without waiting for it.
 */
export async function flushQueue({ atOnce = false } = {}): Promise<FlushResult> {
  await readQueue();
  const result = await unlessRunning(SENDING, () => sendDue(atOnce ? 'all' : undefined));
  return result ?? { sent: 0, dropped: 0, left: getPendingCount() };
}

let quietUntil = 0;

/**
 * For the time when the server has answered something: the line is back, so what got no reply needn't wait on. Where
 * that gets none again, only its own path is dead, and it isn't tried at every answer.
 */
export async function sendAfterAnswer() {
  const now = Date.now();
  const isReady = ({ isUnanswered, nextAttemptAt, wasAnswered }: QueuedRequest) =>
    !isUnanswered && (nextAttemptAt <= now || (!wasAnswered && quietUntil <= now));
  if (!getQueue().some(isReady)) return;
  const before = silentRuns;
  await unlessRunning(SENDING, () => sendDue(quietUntil <= now ? 'cutOff' : undefined));
  if (silentRuns !== before) quietUntil = Date.now() + (RETRY_DELAYS_MS[0] ?? 0);
}

/** Sends all that may safely be sent, after the run that is under way, unless that one finds the line dead. */
export async function sendAllNow() {
  const before = silentRuns;
  while (silentRuns === before && !(await unlessRunning(SENDING, () => sendDue('all')))) {
    await new Promise((go) => setTimeout(go, 100));
  }
}

/** The writes for which their user was refused a step. */
const heldUpSteps = new Set<string>();

/** The writes that their user may give up: refused, unanswered, not taken by the server so far, or in a step's way. */
export const getUndecided = () => [
  ...getQueue().filter(
    ({ id, isUnanswered, attempts, wasAnswered }) =>
      isUnanswered || wasAnswered || attempts >= RETRY_DELAYS_MS.length || heldUpSteps.has(id),
  ),
  ...getRefused(),
];

const holdUpListeners = new Set<() => void>();

/** Tells when a step was refused because of writes that can then be decided on; gives the way to stop it. */
export function onHoldUp(listener: () => void) {
  holdUpListeners.add(listener);
  return () => {
    holdUpListeners.delete(listener);
  };
}

export function tellHoldUp(writes: readonly QueuedRequest[]) {
  for (const { id } of writes) heldUpSteps.add(id);
  for (const tell of holdUpListeners) tell();
}

/** The user gives a write up: what was shown with it is out of date, as after a delivery. */
export async function discard(id: string) {
  await removeFromQueue(id);
  for (const tell of deliveryListeners) tell({ sent: 0, refused: 0, unanswered: 0 });
}

/** The user has found that an unanswered POST didn't arrive: it goes out again. */
export async function sendAgain(id: string): Promise<FlushResult> {
  const release = withFields(id, { isSent: false, isUnanswered: false, nextAttemptAt: 0 });
  await editQueue((all) => (all.some((record) => record.id === id && record.isUnanswered) ? release(all) : all));
  return flushQueue({ atOnce: true });
}
