import type { OrgUser } from '@/api/admin';
import type { Loaded } from '@/core/useLoad';
import { LoadedSelect } from '@/ui/LoadedSelect';
import type { PickerProps } from '@/ui/PickerBox';
import { userDisplayName } from '@/ui/recipientRefs';

/** Picks one of all users, the blocked ones included. */
export const UserSelect = ({ users, ...field }: Omit<PickerProps, 'options'> & { users: Loaded<OrgUser[]> }) => (
  <LoadedSelect
    {...field}
    list={users}
    toOption={(user) => ({ value: user.id, label: userDisplayName(user, user.id) })}
  />
);
