/*
 * Gathers the subjects of chats, messages, notifications, calls and device tokens into one array,
 * so an importer takes them together.
 */
import type { Subject } from '../subject';
import { callsSubject } from './calls';
import { chatsSubject } from './chats';
import { deviceTokensSubject } from './deviceTokens';
import { messagesSubject } from './messages';
import { notificationsSubject } from './notifications';

export const comms: Subject[] = [
  chatsSubject,
  messagesSubject,
  notificationsSubject,
  callsSubject,
  deviceTokensSubject,
];
