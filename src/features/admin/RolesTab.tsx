/*
 * Lists the roles with a one-line summary, and lets each be edited or blocked. Editing takes two
 * steps: the grantable rights are read again and stored in `rights`, then the form opens and
 * receives them as a prop. A new role uses the rights as they were last read.
 */
import { blockRole, getPermissions, getRoles, type Role } from '@/api/admin/admin';
import { useLoad } from '@/core/screen/useLoad';
import { joinParts } from '@/core/text/text';
import { AdminList } from './AdminList';
import { RoleForm } from './RoleForm';
import { EDIT, lockButton } from './rowButtons';
import { type TabProps, useEdited } from './tabs';

const NO_RIGHTS = 'Не удалось загрузить права';

/**
 * A null organization marks a system role. With null, three permissions and no block, the parts
 * are 'системная роль', 'прав: 3' and false; a count of zero also gives false instead of 'прав:
 * 0'.
 */
function summary({ organization_id, permissions, is_blocked }: Role) {
  const count = permissions?.length ?? 0;
  const owner = organization_id === null ? 'системная роль' : 'роль организации';
  return joinParts([owner, count > 0 && `прав: ${count}`, is_blocked && 'заблокирована']);
}

export function RolesTab(props: TabProps) {
  const roles = useLoad([], getRoles, 'Не удалось загрузить данные');
  const rights = useLoad([], getPermissions, NO_RIGHTS);
  const form = useEdited<Role>(props);
  return (
    <>
      <AdminList
        list={roles}
        emptyText="Ролей нет"
        row={(role) => ({
          title: role.title,
          texts: [summary(role)],
          buttons: [
            {
              ...EDIT,
              // The rights that can be granted are the server's newest.
              change: {
                // If the reading fails, `set` isn't reached and the earlier rights stay.
                send: async () => rights.set(await getPermissions()),
                fail: NO_RIGHTS,
                then: () => form.edit(role),
              },
            },
            lockButton(role, { send: blockRole }),
          ],
        })}
      />
      {form.open && <RoleForm role={form.edited} rights={rights} onSaved={roles.reload} onClose={form.close} />}
    </>
  );
}
