/*
 * Lists the departments with a button to block each, and creates new ones in a form. There is no
 * editing here, so the form opens straight from the parent's `creating` flag. After a save,
 * `departments.reload` is handed to the form as `onSaved` to bring the list up to date.
 */
import { blockDepartament, createDepartament, getDepartaments, getOrgUsers } from '@/api/admin/admin';
import { useForm } from '@/core/screen/useForm';
import { useList, useSheetLists } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { fullName } from '@/core/text/format';
import { TextField } from '@/ui/fields/fields';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
import { AdminList } from './AdminList';
import { lockButton } from './rowButtons';
import { SaveSheet } from './SaveSheet';
import type { TabProps } from './tabs';

export function DepartmentsTab({ creating, onClose }: TabProps) {
  const departments = useLoad([], getDepartaments, 'Не удалось загрузить данные');
  // The same function that `DepartmentForm` gives to `useList`; keep the two alike if the
  // directors ever come from another request.
  useSheetLists(getOrgUsers);
  return (
    <>
      <AdminList
        list={departments}
        emptyText="Отделов нет"
        row={(department) => ({
          title: department.title,
          texts: [department.text],
          buttons: [{ ...lockButton(department, { send: blockDepartament }), label: 'Заблокировать' }],
        })}
      />
      {creating && <DepartmentForm onSaved={departments.reload} onClose={onClose} />}
    </>
  );
}

/**
 * Mounted while `creating` is true and unmounted on closing, so each opening starts with empty
 * fields. The callbacks pass unchanged to `SaveSheet`.
 */
function DepartmentForm(sheet: { onSaved: () => unknown; onClose: () => void }) {
  const users = useList([], getOrgUsers, 'Не удалось загрузить пользователей');
  const form = useForm({ title: '', text: '', director: '' });
  const { title, text, director } = form.values;
  // This object is both what is checked and what is sent. With the title " Sales " and a text of
  // spaces it holds "Sales" and '', and the '' makes `every(Boolean)` false, so the fault is
  // shown. A field added here becomes required as well, unless the check is changed.
  const department = { title: title.trim(), text: text.trim(), director_id: director };
  return (
    <SaveSheet
      {...sheet}
      title="Новый отдел"
      submit="Создать"
      fault={Object.values(department).every(Boolean) ? undefined : 'Укажите название, описание и руководителя'}
      send={() => createDepartament(department)}
      done="Отдел создан"
      fail="Не удалось создать отдел"
    >
      <TextField label="Название" required {...form.text('title')} />
      <TextField label="Описание" required multiline {...form.text('text')} />
      <LoadedSelect
        label="Руководитель"
        required
        list={users}
        toOption={({ id, surname, name }) => ({ value: id, label: fullName([surname, name]) })}
        {...form.pick('director')}
      />
    </SaveSheet>
  );
}
