/*
 * Reads the notifications and marks one or all of them as read. The loaded list is the only state
 * kept here: `all` and `unread` are derived from it on each render. Both ways of marking run
 * through the same action and then change the loaded entries in place of a new read.
 */
import {
  checkNotification,
  getNotifications,
  type InAppNotification,
  notificationsKey,
} from '@/api/comms/notifications';
import { openAddress } from '@/core/screen/addresses';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { useWhileShown } from '@/core/screen/useWhileShown';
import { QueuedOfflineError } from '@/core/server/errors';
import { isUnread, sortNotifications, taskAddress } from './notificationRules';

export type Notifications = ReturnType<typeof useNotifications>;

const readSorted = () => getNotifications().then(sortNotifications);

/** Sends all marks at once and waits for each. A refusal counts before a mark that only waits for a connection. */
async function checkAll(keys: string[], onRefusal: () => unknown) {
  // allSettled lets every mark finish, where Promise.all would give up at the first failure and
  // hide the rest. The async wrapper turns a direct throw into a rejection too.
  const outcomes = await Promise.allSettled(keys.map(async (key) => checkNotification(key)));
  const failures = outcomes.flatMap((outcome) => (outcome.status === 'rejected' ? [outcome.reason] : []));
  // With one mark queued and another answered by a 500, the 500 is thrown, even if it came second.
  // The queued error is thrown only when there is no refusal.
  const refusal = failures.find((failure) => !(failure instanceof QueuedOfflineError));
  if (refusal) onRefusal();
  if (failures.length > 0) throw refusal ?? failures[0];
}

/** The user's notifications, and what can be done with them. */
export function useNotifications() {
  const load = useLoad([], readSorted, 'Не удалось загрузить уведомления', { personal: true });
  const action = useAction();
  const whileShown = useWhileShown();
  const all = load.data ?? [];
  const unread = all.filter(isUnread);

  // Entries keep their places, so one just read moves below the unread ones only at the next read.
  const showRead = (keys: string[]) =>
    load.update((entries) =>
      entries.map((entry) => (keys.includes(notificationsKey(entry)) ? { ...entry, is_checked: true } : entry)),
    );

  const openNotification = async (entry: InAppNotification) => {
    const key = notificationsKey(entry);
    const address = taskAddress(entry);
    const openTask = () => {
      // On a slow line the user may have gone elsewhere by the time the mark is answered.
      if (address) whileShown(() => openAddress(address));
    };
    if (!isUnread(entry)) return openTask();
    await action.run({
      record: key,
      // `finally` opens the task after a refusal too, and still passes the failure on to the
      // action.
      send: () => checkNotification(key).finally(openTask),
      fail: 'Не удалось отметить',
      then: () => showRead([key]),
    });
  };

  const markAllRead = async () => {
    // The keys are fixed before the question is asked, so the number in it is the number of marks
    // sent.
    const keys = unread.map(notificationsKey);
    if (keys.length === 0) return;
    await action.run({
      ask: {
        title: 'Отметить все прочитанными?',
        message: `Непрочитанных: ${keys.length}`,
        confirmText: 'Отметить все',
        cancelText: 'Отмена',
      },
      // After a refusal some of the other marks may have been made, so the list is read again to
      // show which.
      send: () => checkAll(keys, load.reload),
      done: 'Все уведомления прочитаны',
      fail: 'Часть уведомлений не удалось отметить',
      then: () => showRead(keys),
    });
  };

  return { load, all, unread, openNotification, markAllRead };
}
