import type { OrgUser } from '@/api/admin/admin';
import type { Choices } from '@/core/screen/useList';
import type { PickerProps } from '@/ui/fields/PickerBox';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { userDisplayName } from '@/ui/pickers/recipientRefs';

/** Picks one of all users, the blocked ones included. */
export const UserSelect = ({ users, ...field }: Omit<PickerProps, 'options'> & { users: Choices<OrgUser> }) => (
  <LoadedSelect
    {...field}
    list={users}
    toOption={(user) => ({ value: user.id, label: userDisplayName(user, user.id) })}
  />
);
