/*
 * Fetches the in-app notifications, marks one as read, and picks out what a screen needs from a
 * record whose fields may all be absent. The helpers are pure and take one notification each.
 */
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asNothing } from '@/core/server/reply';

export interface InAppNotification {
  _id?: string | null;
  id?: string | null;
  is_checked?: boolean | null;
  created_at?: string | null;
  notification_data?: {
    notification_text?: string | null;
    /** The server's code of the event. */
    notification_reason?: string | null;
    notification_send_time?: string | null;
    /** The record that it is about. */
    object_id?: string | number | null;
  } | null;
}

export const getNotifications = () => api.get('notifications_service/notifications/').then(asList<InAppNotification>);

/** Marks a notification as read. */
export const checkNotification = (id: string) =>
  api.patch(path`notifications_service/notifications/${id}`, undefined, { waits: 'Уведомление' }).then(asNothing);

/**
 * Prefers `_id`, then `id`. With neither the key is '', so such records would share one key.
 */
export const notificationsKey = ({ _id, id }: InAppNotification) => _id ?? id ?? '';

export const notificationText = ({ notification_data }: InAppNotification) =>
  notification_data?.notification_text ?? '(без текста)';

/**
 * The send time wins over the creation time; null from either ends as undefined.
 */
export const notificationDate = ({ notification_data, created_at }: InAppNotification) =>
  notification_data?.notification_send_time ?? created_at ?? undefined;
