import { type InAppNotification, notificationDate } from '@/api/comms/notifications';
import { compareCodes } from '@/core/text/order';

export const isUnread = ({ is_checked }: InAppNotification) => is_checked !== true;

const dateOf = (entry: InAppNotification) => notificationDate(entry) ?? '';

/** Unread ones first, and the newest first within each group. */
export const sortNotifications = (entries: readonly InAppNotification[]) =>
  [...entries].sort((a, b) => Number(isUnread(b)) - Number(isUnread(a)) || compareCodes(dateOf(b), dateOf(a)));

/** The address of the task that a notification is about; those about anything else open nothing. */
export function taskAddress({ notification_data: data }: InAppNotification): string | undefined {
  const isOfTask = /TASK|DEADLINE|CHECKBOX|CHECKPOINT/.test(data?.notification_reason ?? '');
  return isOfTask && data?.object_id ? `/tasks/${encodeURIComponent(data.object_id)}` : undefined;
}
