import type { OrgUser } from '@/api/admin';
import type { Loaded } from '@/core/useLoad';
import type { PickerProps } from '@/ui/PickerBox';
import { LoadedSelect } from './LoadedSelect';
import { userLabel } from './userLabel';

/** Picks one of all users, the blocked ones included. */
export const UserSelect = ({ users, ...field }: Omit<PickerProps, 'options'> & { users: Loaded<OrgUser[]> }) => (
  <LoadedSelect {...field} list={users} toOption={(user) => ({ value: user.id, label: userLabel(user, user.id) })} />
);
