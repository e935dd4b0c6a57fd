/*
 * Lists the signed-in user's notifications and marks single ones as read. Records are stored flat,
 * and both routes pass them through shown, which nests them as the client gets them.
 */
import type { Context, Hono } from 'hono';
import type { Auth } from '../account/auth';
import { find } from '../kit/collection';
import type { Db } from '../kit/db';
import type { Subject } from '../subject';
import { makeNotifications } from './demo/notifications';

type Notification = ReturnType<typeof makeNotifications>[number];

const shown = ({ id, is_checked, created_at, text, reason, object_id }: Notification) => ({
  _id: id,
  is_checked,
  created_at,
  notification_data: {
    notification_text: text,
    notification_reason: reason,
    notification_send_time: created_at,
    object_id,
  },
});

function addNotifications(api: Hono, db: Db, auth: Auth) {
  // The filtered array is new but its records are the stored ones, so the change made by the patch
  // route lasts.
  const own = (c: Context) => db.notifications.filter(({ user_id }) => user_id === auth.signedIn(c).id);
  api.get('/notifications_service/notifications/', (c) => c.json(own(c).map(shown)));
  // The search covers the user's own records, so another user's id counts as not found. The
  // request body isn't read: the call itself means read, and repeating it changes nothing.
  api.patch('/notifications_service/notifications/:id', (c) =>
    c.json(shown(Object.assign(find(own(c), c.req.param('id')), { is_checked: true }))),
  );
}

declare module '../kit/db' {
  interface Db {
    notifications: Notification[];
  }
}

export const notificationsSubject: Subject = {
  records: () => ({ notifications: makeNotifications() }),
  routes: addNotifications,
};
