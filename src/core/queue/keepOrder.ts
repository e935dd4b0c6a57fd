import { NotKeptError, QueuedOfflineError } from '@/core/server/errors';
import { isOffline } from '@/core/server/transport';
import { useSessionStore } from '@/core/session/sessionStore';
import { goesBehind, needs, type OrderOptions, stepNeeds } from './dependence';
import { enqueue, isBehindOlder, sendAllNow, tellHoldUp } from './offlineQueue';
import { getQueue, getRefused, getUnanswered, type QueuedRequest, readQueue } from './waitingWrites';
import { barePath, type WriteContent } from './writeSubjects';

const STILL_WAITING = 'Прежние изменения ещё не отправлены, а это действие от них зависит — повторите, когда они уйдут';
const UNDECIDED = 'Действие зависит от изменения, которое могло не дойти: сначала решите, что с ним делать';
const AFTER_DECISION = 'Изменение сохранено. Оно уйдёт, когда вы решите, что делать с прежним: то могло не дойти';
const JUST_REFUSED = 'Действие не выполнено: сервер отклонил изменение, сделанное перед ним. Проверьте данные';

/** A step first sends the waiting writes that it needs, and fails when one of them hasn't got through. */
export async function sendWaitingFirst(step: WriteContent, order: OrderOptions) {
  await readQueue();
  const needed = getQueue().filter((write) => stepNeeds(step, write, order));
  if (needed.length === 0) return;
  const { userId } = useSessionStore.getState();
  await sendAllNow();
  const left = (writes: QueuedRequest[]) => writes.filter(({ id }) => needed.some((write) => write.id === id));
  const [waiting, refused] = [left(getQueue()), left(getRefused())];
  // Without a network, the step would fail anyway.
  if (waiting.length + refused.length > 0 && !(await isOffline())) tellHoldUp([...waiting, ...refused]);
  // Nothing goes on under the name of somebody who signed in meanwhile.
  if (waiting.length > 0 || useSessionStore.getState().userId !== userId) {
    throw new NotKeptError(left(getUnanswered()).length > 0 ? UNDECIDED : STILL_WAITING);
  }
  if (refused.length > 0) throw new NotKeptError(JUST_REFUSED);
}

/** A write that may wait joins an older one that it would else undo, or be refused for. */
export async function waitBehindOlder(write: WriteContent, order: OrderOptions & { waits?: string }) {
  const { method, url, data } = write;
  await readQueue();
  const isGone = (older: WriteContent) =>
    older.method === 'delete' && `${barePath(url)}/`.startsWith(`${barePath(older.url)}/`);
  const deletion = getQueue().find((older) => isGone(older) && (older.url !== url || method !== 'delete'));
  if (deletion) {
    tellHoldUp([deletion]);
    throw new NotKeptError('Удаление этой записи уже ждёт отправки — изменение не сохранено');
  }
  if (!(await isBehindOlder((older) => goesBehind(write, older, order)))) return;
  await enqueue(method, url, data, order);
  if (getUnanswered().some((older) => needs(write, older, order))) throw new QueuedOfflineError(AFTER_DECISION);
  throw new QueuedOfflineError((await isOffline()) ? undefined : 'Изменение сохранено и отправится после предыдущих');
}
