import type { OrgUser } from '@/api/admin';
import type { Id } from '@/api/types';
import { NONE } from '@/core/format';
import { userDisplayName } from '@/ui/recipientRefs';

/** Names a user whom a record points to. */
export function nameById(users: readonly OrgUser[] | undefined, id: Id | undefined) {
  const user = users?.find((one) => one.id === id);
  return user ? userDisplayName(user, 'пользователь') : NONE;
}
