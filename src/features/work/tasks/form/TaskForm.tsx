import { useState } from 'react';
import { ScrollView } from 'react-native';
import { getOrgUsers } from '@/api/admin/admin';
import type { Id } from '@/api/common/types';
import { getTaskTypes, type Task } from '@/api/work/tasks';
import { LockableFields } from '@/core/screen/LockableFields';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { PRIORITY_OPTIONS, staffOptions } from '@/features/work/tasks/taskTexts';
import { TextLine } from '@/ui/cards/TextLine';
import { RetryLine } from '@/ui/controls/RetryLine';
import { FieldError } from '@/ui/fields/FieldError';
import { DateTimeField, PrimaryButton, SearchableSelectField, SelectField, TextField } from '@/ui/fields/fields';
import { ChecklistFields } from './ChecklistFields';
import { saveEditedTask, saveNewTask } from './saveTask';
import {
  checklistFault,
  checklistOf,
  draftFault,
  draftOf,
  MOMENT_LABELS,
  type MomentName,
  type UnreadMoments,
} from './taskDraft';

type TaskFormProps = ({ mode: 'create'; initial?: undefined } | { mode: 'edit'; initial: Task }) & {
  organizationId: Id;
  userId?: Id;
  /** Why it can't be saved any more. */
  obstacle?: string;
  /** Leaves the form. Gets no id when the save waits for a connection, or the server tells none. */
  onSaved: (id?: Id) => void;
  onCancel: () => void;
};

export function TaskForm({ mode, initial, organizationId, userId, obstacle, onSaved, onCancel }: TaskFormProps) {
  const styles = useStyles();
  const isNew = mode === 'create';
  const users = useList([], getOrgUsers, 'Не удалось загрузить сотрудников', { enabled: isNew });
  const types = useLoad([], getTaskTypes, 'Не удалось загрузить типы задач');
  const form = useForm(draftOf(initial, userId));
  const [rows, setRows] = useState(() => checklistOf(initial));
  const [unread, setUnread] = useState<UnreadMoments>({});
  const [error, setError] = useState<string>();
  const action = useAction();
  const busy = action.busy !== undefined;

  const markCreated = (key: string) =>
    setRows((before) => before.map((row) => (row.key === key ? { ...row, created: true } : row)));

  const save = () => {
    const fault = draftFault(form.values, unread) ?? checklistFault(rows);
    if (fault) return setError(fault);
    const typed = { organization_id: organizationId, draft: form.values, rows };
    return action.run<Id | undefined>({
      send: () => (initial ? saveEditedTask(initial.id, typed, markCreated) : saveNewTask(typed, userId)),
      done: isNew ? 'Задача создана' : 'Задача сохранена',
      fail: 'Не удалось сохранить задачу',
      showError: setError,
      then: (id, lead) => lead.out(() => onSaved(id)),
    });
  };

  const moment = (name: MomentName) => ({
    label: MOMENT_LABELS[name],
    value: form.values[name],
    onChangeText: (value: string, problem?: string) => {
      form.put({ [name]: value });
      setUnread((before) => ({ ...before, [name]: problem }));
    },
  });
  const typeOptions = (types.data ?? [])
    .filter(({ is_blocked }) => !is_blocked)
    .map(({ id, title }) => ({ value: String(id), label: title }));

  return (
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
      <LockableFields locked={busy} style={styles.fields}>
        {isNew ? (
          <SearchableSelectField
            label="Исполнитель"
            required
            placeholder="выберите сотрудника"
            searchPlaceholder="Поиск сотрудника…"
            options={staffOptions(users.data)}
            {...form.pick('executor')}
          />
        ) : (
          <TextLine text="Исполнитель меняется делегированием из карточки задачи." kind="muted" />
        )}
        <RetryLine text={users.error} onRetry={users.reload} padded={false} />
        <TextField label="Название" required placeholder="коротко: что нужно сделать" {...form.text('title')} />
        <TextField label="Описание" multiline placeholder="детали, критерии приёмки" {...form.text('text')} />
        <SelectField
          label="Тип"
          // A type that was blocked since is no longer offered, but the task keeps it.
          unlisted={initial?.type_title ?? undefined}
          options={[{ value: '', label: 'Без типа' }, ...typeOptions]}
          {...form.pick('type')}
        />
        <RetryLine text={types.error} onRetry={types.reload} padded={false} />
        <SelectField label="Приоритет" options={PRIORITY_OPTIONS} {...form.pick('priority')} />
        <DateTimeField required {...moment('deadline')} />
        <DateTimeField {...moment('checkpoint')} />
        <DateTimeField {...moment('checkbox')} />
        <ChecklistFields rows={rows} onChange={setRows} />
      </LockableFields>
      <FieldError text={obstacle ?? error} />
      <PrimaryButton
        title={isNew ? 'Создать задачу' : 'Сохранить'}
        loading={busy}
        disabled={obstacle !== undefined}
        onPress={save}
      />
      <PrimaryButton title="Отмена" variant="secondary" wayOut disabled={busy} onPress={onCancel} />
    </ScrollView>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  page: { gap: sizes.gap, padding: sizes.screenPadding, paddingTop: 4 },
  fields: { gap: sizes.gap },
}));
