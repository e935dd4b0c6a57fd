/*
 * Lists the employees of departments, blocks or unblocks them and adds a user to a department.
 * Three sources meet here: the employees themselves, the departments for the form, and the users
 * passed from above, who fill the picker and supply a name where an employee record has none.
 * After a successful addition the employees are read again.
 */
import { blockEmployee, createEmployee, getDepartaments, getEmployees } from '@/api/admin/admin';
import { useForm } from '@/core/screen/useForm';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { joinParts } from '@/core/text/text';
import { opsLock } from '@/features/admin/rowButtons';
import { SaveSheet } from '@/features/admin/SaveSheet';
import type { OpsTabProps } from '@/features/admin/tabs';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { nameById } from './nameById';
import { OpsList } from './OpsList';
import { UserSelect } from './UserSelect';

export function EmployeesTab({ creating, onClose, users, ...search }: OpsTabProps) {
  const employees = useLoad([], () => getEmployees(), 'Не удалось загрузить данные');
  // Loaded by the tab and not by the sheet, so opening the form again finds the departments
  // already there. A failure here concerns the form's picker and leaves the list of employees
  // alone.
  const departments = useList([], getDepartaments, 'Не удалось загрузить отделы');
  // Kept outside the sheet, which is unmounted on closing; a choice made before that is still
  // there when it opens again.
  const form = useForm({ user: '', department: '' });
  const { user, department } = form.values;
  // The title uses the name in the employee record and turns to the users only when surname, name
  // and patronymic are all blank. The lock's message describes the coming change and not the
  // present state: a blocked employee gets the text about access returning, because the button
  // then unblocks. The form needs both ids, and one message covers either missing.
  return (
    <>
      <OpsList
        {...search}
        list={employees}
        users={users}
        placeholder="Поиск: сотрудник, отдел, телефон…"
        fields={(employee) => [
          employee.user_name,
          employee.user_surname,
          employee.user_phone_number,
          employee.departament_title,
        ]}
        row={(employee) => ({
          title:
            joinParts([employee.user_surname, employee.user_name, employee.user_patronymic], ' ') ||
            nameById(users.data, employee.user_id),
          texts: [
            joinParts([employee.departament_title, employee.user_phone_number, employee.is_blocked && 'заблокирован']),
          ],
          buttons: [
            opsLock(
              employee,
              'сотрудника',
              employee.is_blocked ? 'Доступ к работе отдела вернётся.' : 'Сотрудник потеряет доступ к отделу.',
              blockEmployee,
            ),
          ],
        })}
      />
      {creating && (
        <SaveSheet
          title="Сотрудник"
          submit="Добавить"
          fault={user && department ? undefined : 'Выберите сотрудника и отдел'}
          send={() => createEmployee({ user_id: user, departament_id: department })}
          done="Сотрудник добавлен"
          fail="Не удалось добавить сотрудника"
          onSaved={employees.reload}
          onClose={onClose}
        >
          <UserSelect label="Пользователь" required users={users} {...form.pick('user')} />
          <LoadedSelect
            label="Отдел"
            required
            list={departments}
            toOption={({ id, title }) => ({ value: id, label: title })}
            {...form.pick('department')}
          />
        </SaveSheet>
      )}
    </>
  );
}
