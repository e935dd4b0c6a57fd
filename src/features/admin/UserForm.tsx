/*
 * Creates a user or edits one, with the same personal fields and role picker for both; the login
 * and password fields appear for a new user alone. What is typed passes through `toSignUp` before
 * it is checked or sent. An existing user is read again by `useRecord`, and the form is filled
 * from that answer.
 */
import { createAdminUser, getOrgUser, type OrgUser, type Role, updateAdminUser } from '@/api/admin/admin';
import { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { useRecord } from '@/core/screen/useRecord';
import { readPhone } from '@/core/text/read';
import { LoginFields } from '@/features/entry/LoginFields';
import { emptyAccount, toSignUp } from '@/features/entry/newAccount';
import { PersonFields } from '@/features/entry/PersonFields';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { SaveSheet } from './SaveSheet';

/**
 * '' stands for no role in the form and turns into null on sending.
 */
const emptyUser = { ...emptyAccount, role: '' };

/**
 * Spreading `emptyUser` first supplies the fields that a stored user doesn't fill here, such as
 * the password. Nulls become '', as the text fields work on strings.
 */
const textsOf = (user: OrgUser) => ({
  ...emptyUser,
  name: user.name ?? '',
  surname: user.surname ?? '',
  patronymic: user.patronymic ?? '',
  phone: user.phone_number ?? '',
  email: user.email ?? '',
  role: user.role_id ?? '',
});

/** What keeps a new user from being created; of several faults the first. */
function newUserFault(typed: typeof emptyUser) {
  // Checks the converted values and not the raw ones, since the conversion is also what the
  // request is built from.
  const { name, surname, username, password, phone_number, email } = toSignUp(typed);
  if (!name || !surname) return 'Укажите имя и фамилию';
  if (!username) return 'Укажите логин';
  // Five characters are refused, six pass.
  if (password.length < 6) return 'Пароль — минимум 6 символов';
  if (!phone_number) return 'Укажите телефон';
  return email ? undefined : 'Укажите email';
}

interface UserFormProps {
  /** None for a new one. */
  user?: OrgUser;
  roles: Choices<Role>;
  onSaved: () => unknown;
  onClose: () => void;
}

export function UserForm({ user, roles, ...sheet }: UserFormProps) {
  const stored = useRecord(user, getOrgUser);
  const form = useForm(stored.data ? textsOf(stored.data) : emptyUser);
  // The login and password are split off so that `changes` doesn't carry them: an update never
  // sends them, and creating adds them back.
  const { username, password, ...profile } = toSignUp(form.values);
  // The number already stored is passed along for `readPhone` to take into account. Its `error` is
  // the fault when editing; a new user is checked by `newUserFault` instead.
  const phone = readPhone(form.values.phone, { stored: stored.data?.phone_number });
  // `phone_number` must follow the spread, because it replaces the one in `profile`. An unread
  // phone is sent as '', and an empty role as null.
  const changes = { ...profile, phone_number: phone.value ?? '', role_id: form.values.role || null };
  return (
    <SaveSheet
      {...sheet}
      title={user ? 'Пользователь: правка' : 'Новый пользователь'}
      submit={user ? 'Сохранить' : 'Создать'}
      load={stored}
      fault={user ? phone.error : newUserFault(form.values)}
      send={(organization_id) =>
        user ? updateAdminUser(user.id, changes) : createAdminUser({ ...changes, username, password, organization_id })
      }
      done={user ? 'Пользователь обновлён' : 'Пользователь создан'}
      fail="Не удалось сохранить"
    >
      <PersonFields text={form.text} />
      {!user && <LoginFields text={form.text} />}
      <LoadedSelect
        label="Роль"
        placeholder="без роли"
        list={roles}
        toOption={({ id, title }) => ({ value: id, label: title })}
        // A colleague may have given one that was made since the list was read.
        unlisted={stored.data?.role_title ?? undefined}
        {...form.pick('role')}
      />
    </SaveSheet>
  );
}
