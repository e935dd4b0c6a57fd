/*
 * Reads the rooms of a user within an organization, and the message history of one room. Both
 * requests ask for unblocked entries only, and `asList` shapes the replies.
 */
import type { Id } from '@/api/common/types';
import { api } from '@/core/server/http';
import { asList } from '@/core/server/reply';

export interface Chat {
  id: Id;
  title?: string | null;
  creator_name?: string | null;
  creator_surname?: string | null;
}

/** A message as the history gives it and as the room's socket brings it. */
export interface ChatMessage {
  id?: Id | null;
  user_id: Id;
  user_name?: string | null;
  user_surname?: string | null;
  text?: string | null;
  image_url?: string | null;
  record_url?: string | null;
  attachment_url?: string | null;
  attachment_name?: string | null;
  created_at?: string;
}

export const getChats = (organization_id: Id, user_id: Id) =>
  api.get('chats/', { params: { organization_id, is_blocked: false, user_id } }).then(asList<Chat>);

/**
 * An absent date becomes '', which `Date.parse` turns into NaN, and `|| 0` makes that 0. So
 * undated messages sort as if from 1970 and the comparator gets no NaN.
 */
const postedAt = ({ created_at = '' }: ChatMessage) => Date.parse(created_at) || 0;

/** The history of a room, oldest first. */
export const getChatMessages = (chat_id: Id) =>
  api
    .get('chat_messages/', { params: { is_blocked: false, chat_id } })
    .then(asList<ChatMessage>)
    .then((messages) => messages.sort((a, b) => postedAt(a) - postedAt(b)));
