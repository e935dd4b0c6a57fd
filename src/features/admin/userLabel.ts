/*
 * Makes a user's label from the full name, else the username, else the caller's word, and looks it
 * up by id, with NONE when nobody matches.
 */
import type { OrgUser } from '@/api/admin';
import type { Id } from '@/api/types';
import { NONE } from '@/core/format';
import { joinParts } from '@/core/text';

export const userLabel = ({ surname, name, patronymic, username }: OrgUser, nameless: string) =>
  joinParts([surname, name, patronymic], ' ') || username || nameless;

/** Names a user whom a record points to. */
export function nameById(users: readonly OrgUser[] | undefined, id: Id | undefined) {
  const user = users?.find((one) => one.id === id);
  return user ? userLabel(user, 'пользователь') : NONE;
}
