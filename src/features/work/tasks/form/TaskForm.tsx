import { useState } from 'react';
import { ScrollView } from 'react-native';
import { getOrgUsers } from '@/api/admin/admin';
import type { Id } from '@/api/common/types';
import { getTaskTypes, type Task } from '@/api/work/tasks';
import { LockableFields } from '@/core/screen/LockableFields';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { useList } from '@/core/screen/useList';
import { useSave } from '@/core/screen/useSave';
import { createStyles } from '@/core/theme/theme';
import { PRIORITY_OPTIONS, staffOptions } from '@/features/work/tasks/taskTexts';
import { TextLine } from '@/ui/cards/TextLine';
import { RetryLine } from '@/ui/controls/RetryLine';
import { FieldError } from '@/ui/fields/FieldError';
import { DateTimeField, PrimaryButton, SelectField, TextField } from '@/ui/fields/fields';
import { LoadedSelect } from '@/ui/pickers/LoadedSelect';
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
  withoutRepeats,
} from './taskDraft';

type TaskFormProps = (
  | { mode: 'create'; initial?: undefined; renew?: undefined }
  | { mode: 'edit'; initial: Task; renew: () => Promise<unknown> }
) & {
  organizationId: Id;
  userId?: Id;
  /** Why it can't be saved any more. */
  obstacle?: string;
  /** Leaves the form. Gets no id when the save waits for a connection, or the server tells none. */
  onSaved: (id?: Id) => void;
  onCancel: () => void;
};

export function TaskForm(props: TaskFormProps) {
  const { mode, initial, renew, organizationId, userId, obstacle, onSaved, onCancel } = props;
  const styles = useStyles();
  const isNew = mode === 'create';
  const users = useList([], getOrgUsers, 'Не удалось загрузить сотрудников', { enabled: isNew });
  const types = useList([], getTaskTypes, 'Не удалось загрузить типы задач');
  const form = useForm(draftOf(initial, userId));
  const checklist = useForm({ rows: checklistOf(initial) });
  const rows = withoutRepeats(checklist.values.rows, initial);
  const [unread, setUnread] = useState<UnreadMoments>({});
  const [error, setError] = useState<string>();
  const action = useAction();

  const markCreated = (key: string) =>
    checklist.put({ rows: (held) => held.map((row) => (row.key === key ? { ...row, created: true } : row)) });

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
  const saving = useSave(renew, () => (obstacle ? undefined : save()));
  const busy = action.busy !== undefined || saving.waits;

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
          <LoadedSelect
            label="Исполнитель"
            required
            placeholder="выберите сотрудника"
            searchPlaceholder="Поиск сотрудника…"
            list={{ ...users, data: users.data && staffOptions(users.data) }}
            toOption={(user) => user}
            {...form.pick('executor')}
          />
        ) : (
          <TextLine text="Исполнитель меняется делегированием из карточки задачи." kind="muted" />
        )}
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
        <ChecklistFields rows={rows} onChange={(changed) => checklist.put({ rows: changed })} />
      </LockableFields>
      <FieldError text={obstacle ?? error} />
      <PrimaryButton
        title={isNew ? 'Создать задачу' : 'Сохранить'}
        loading={busy}
        disabled={obstacle !== undefined}
        onPress={saving.run}
      />
      <PrimaryButton title="Отмена" variant="secondary" wayOut disabled={busy} onPress={onCancel} />
    </ScrollView>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  page: { gap: sizes.gap, padding: sizes.screenPadding, paddingTop: 4 },
  fields: { gap: sizes.gap },
}));
