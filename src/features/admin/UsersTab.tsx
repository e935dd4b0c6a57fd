/*
 * Lists the users with a search, and lets each be edited, blocked or unblocked. The search works
 * twice: the text goes to the server with the request, and the rows already loaded are sifted on
 * the device by the same text. The search text belongs to the parent; the roles are read here and
 * handed to the form. Saving a user reloads the list.
 */
import { blockAdminUser, getOrgUsers, getRoles, type OrgUser } from '@/api/admin/admin';
import { useToast } from '@/core/feedback/toasts';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { useSessionStore } from '@/core/session/sessionStore';
import { fullName } from '@/core/text/format';
import { isSameId } from '@/core/text/ids';
import { matchesQuery } from '@/core/text/search';
import { joinParts } from '@/core/text/text';
import { SearchInput } from '@/ui/filters/SearchInput';
import { AdminList } from './AdminList';
import { EDIT, lockButton, type RowButton } from './rowButtons';
import { type TabProps, useEdited } from './tabs';
import { UserForm } from './UserForm';

export function UsersTab(props: TabProps) {
  const { search, onSearch } = props;
  const toast = useToast();
  const me = useSessionStore(({ userId }) => userId);
  // The request gets the trimmed text, so a space typed at the end doesn't change what is asked.
  // The filter on the device and `hasFilter` use the text as typed.
  const typed = search.trim();
  const users = useLoad([], (org) => getOrgUsers(org, typed), 'Не удалось загрузить данные', {
    typed,
    pause: 300,
    sifted: 'typed',
  });
  const roles = useList([], getRoles, 'Не удалось загрузить роли');
  const form = useEdited<OrgUser>(props);

  // One button serves both directions, and `is_blocked` picks the warning: a blocked user is told
  // to regain access, any other to lose it.
  const lock = (user: OrgUser): RowButton => {
    const { name, surname, is_blocked } = user;
    const who = `${name ?? ''} ${surname ?? ''}`;
    const message = is_blocked
      ? `${who} снова сможет входить в систему.`
      : `${who} потеряет доступ ко всем клиентам до разблокировки.`;
    const button = lockButton(user, { send: blockAdminUser, ask: { what: 'пользователя', message } });
    // The user's own row keeps the button but not its action, so nobody can lock themselves out
    // from this list.
    if (!isSameId(user.id, me)) return button;
    const refuse = () => toast('Нельзя заблокировать собственную учётную запись', 'error');
    // The overrides must come after the spread. `change` is cleared so that the blocking request
    // goes away, and a press shows the refusal instead.
    return { ...button, change: undefined, onPress: refuse };
  };

  return (
    <>
      <SearchInput value={search} onChangeText={onSearch} placeholder="Поиск: ФИО, логин, телефон…" />
      <AdminList
        list={users}
        // What is loaded answers at once, the server a little later.
        shows={({ surname, name, username, phone_number, email }) =>
          matchesQuery([fullName([surname, name]), username, phone_number, email], search)
        }
        hasFilter={search !== ''}
        emptyText="Пользователей нет"
        row={(user) => ({
          title: fullName([user.surname, user.name]),
          badges: [user.is_blocked && { label: 'заблокирован', tone: 'danger' }],
          texts: [joinParts([`@${user.username ?? ''}`, user.role_title, user.phone_number])],
          buttons: [{ ...EDIT, onPress: () => form.edit(user) }, lock(user)],
        })}
      />
      {form.open && <UserForm user={form.edited} roles={roles} onSaved={users.reload} onClose={form.close} />}
    </>
  );
}
