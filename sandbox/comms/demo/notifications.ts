/*
 * Makes the notifications that the first two users start with. Their object ids point at other
 * demo records by number, so those must keep their places.
 */
import { moment, rows } from '../../kit/random';

const NOTIFICATIONS: [user: number, daysAgo: number, isRead: boolean, reason: string, about: string, text: string][] = [
  [1, 1, false, 'TASK_COMPLETED', 'task-1', 'Задача выполнена и ждёт приёмки'],
  [1, 1, false, 'CHAT_MESSAGE', 'chat-1', 'Новое сообщение в чате «Общий чат»'],
  [1, 2, false, 'DEADLINE_SOON', 'task-2', 'Срок задачи истекает завтра'],
  [1, 3, true, 'CHECKPOINT_DONE', 'task-1', 'В задаче пройдена контрольная точка'],
  [1, 5, true, 'FINANCE_CONFIRMED', '', 'Расход на 18 400,00 ₽ подтверждён'],
  [2, 1, false, 'TASK_CREATED', 'task-1', 'Вам назначена новая задача'],
  [2, 3, true, 'CHAT_MESSAGE', 'chat-2', 'Новое сообщение в чате «Снабжение»'],
];

/**
 * An empty subject becomes null. The second number given to moment falls by one with each row,
 * from 16 to 10 now, and an eighteenth row would bring it below zero.
 */
export const makeNotifications = () =>
  rows(
    'notification',
    NOTIFICATIONS.map(([user, daysAgo, is_checked, reason, about, text], index) => ({
      user_id: `user-${user}`,
      is_checked,
      created_at: moment(-daysAgo, 16 - index),
      text,
      reason,
      object_id: about || null,
    })),
  );
