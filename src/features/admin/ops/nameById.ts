/*
 * Finds a user by id and gives a name to show; an unloaded list, a missing id and an unknown user
 * all end in NONE.
 */
import type { OrgUser } from '@/api/admin/admin';
import type { Id } from '@/api/common/types';
import { NONE } from '@/core/text/format';
import { userDisplayName } from '@/ui/pickers/recipientRefs';

/** Names a user whom a record points to. */
export function nameById(users: readonly OrgUser[] | undefined, id: Id | undefined) {
  const user = users?.find((one) => one.id === id);
  return user ? userDisplayName(user, 'пользователь') : NONE;
}
