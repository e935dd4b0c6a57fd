import { NotKeptError, QueuedOfflineError } from '@/core/server/errors';
import { isOffline } from '@/core/server/transport';
import { useSessionStore } from '@/core/session/sessionStore';
import { enqueue, isBehindOlder, sendAllNow } from './offlineQueue';
import { getQueue, getRefused, getUnanswered, readQueue } from './waitingWrites';
import { barePath, dependsOn, idsInPath, isSameEntry, subject, type Write } from './writeSubjects';

export interface OrderOptions {
  /**
   * For a POST of which the server takes only one: the fields of its body that name the thing, none when its path does.
   * A later one replaces the one that waits.
   */
  onePer?: readonly string[];
  /**
   * For a step that depends on other records than it names: the first words of their paths, such as "materials".
   * A write that may wait and has it, even empty, waits behind all that it would depend on as a step.
   */
  after?: readonly string[];
}

const STILL_WAITING = 'Прежние изменения ещё не отправлены, а это действие от них зависит — повторите, когда они уйдут';
const UNDECIDED =
  'Действие зависит от изменения, которое могло не дойти. Нажмите «Отправить» на главной и решите, что с ним делать';
const JUST_REFUSED = 'Действие не выполнено: сервер отклонил изменение, сделанное перед ним. Проверьте данные';

/** A write that may not wait first sends what does, and fails when a change that it depends on hasn't got through. */
export async function sendWaitingFirst(step: Write, { after }: OrderOptions) {
  await readQueue();
  if (getQueue().length === 0) return;
  const needed = getQueue().filter((write) => dependsOn(step, write, after));
  const { userId } = useSessionStore.getState();
  await sendAllNow();
  const isNeeded = ({ id }: { id: string }) => needed.some((write) => write.id === id);
  // Nothing goes on under the name of somebody who signed in meanwhile.
  if (getQueue().some(isNeeded) || useSessionStore.getState().userId !== userId) {
    throw new NotKeptError(getUnanswered().some(isNeeded) ? UNDECIDED : STILL_WAITING);
  }
  if (getRefused().some(isNeeded)) throw new NotKeptError(JUST_REFUSED);
}

/** A write that may wait joins an older one of the same thing, which would else undo it later, or be refused for it. */
export async function waitBehindOlder(write: Write, { onePer, after }: OrderOptions) {
  const { method, url, data } = write;
  await readQueue();
  const isGone = (older: Write) =>
    older.method === 'delete' && `${barePath(url)}/`.startsWith(`${barePath(older.url)}/`);
  if (getQueue().some((older) => isGone(older) && (older.url !== url || method !== 'delete'))) {
    throw new NotKeptError('Удаление этой записи уже ждёт отправки — изменение не сохранено');
  }
  // New records of one list have nothing to do with each other.
  const isOfRecord = method !== 'post' || idsInPath(url).length > 0;
  const isOlder = (older: Write) =>
    (after !== undefined && dependsOn(write, older, after)) ||
    isSameEntry(older, write, onePer) ||
    (isOfRecord && subject(older.url) === subject(url));
  if (!(await isBehindOlder(isOlder))) return;
  await enqueue(method, url, data, onePer);
  throw new QueuedOfflineError((await isOffline()) ? undefined : 'Изменение сохранено и отправится после предыдущих');
}
