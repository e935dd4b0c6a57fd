/*
 * Lets the user fill in and send a new assignment. The fields write to a form owned by the parent,
 * `create` has `readAssignment` turn its strings into a request body, and either the first fault
 * is shown or the body is sent with the organization's id. After a save `onCreated` lets the
 * parent refresh its list. The person is picked from the workers or typed as a user id, depending
 * on the chosen kind.
 */
import { type TimesheetWorker, workerOption } from '@/api/people/workers';
import { createAssignment } from '@/api/work/assignments';
import type { WorkObject } from '@/api/work/workObjects';
import type { useForm } from '@/core/screen/useForm';
import type { Choices } from '@/core/screen/useList';
import { useSessionStore } from '@/core/session/sessionStore';
import { DateField, NumberField, TextField } from '@/ui/fields/fields';
import { labelOptions } from '@/ui/fields/options';
import { FilterChips } from '@/ui/filters/FilterChips';
import { CreatableSelect } from '@/ui/pickers/CreatableSelect';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { type AssignmentDraft, readAssignment } from './assignmentRules';

const DOER_KINDS = labelOptions({ worker: 'Табельный работник', user: 'Сотрудник' });

interface AssignmentSheetProps {
  /**
   * Owned by the parent because the kind and the date have to outlast this sheet and serve the
   * next assignment.
   */
  form: ReturnType<typeof useForm<AssignmentDraft>>;
  objects: Choices<WorkObject>;
  workers: Choices<TimesheetWorker>;
  onCreated: () => unknown;
  onClose: () => void;
}

export function AssignmentSheet({ form, objects, workers, onCreated, onClose }: AssignmentSheetProps) {
  // Without an organization there is nobody to create the assignment for, so the submit button is
  // off.
  const hasOrganization = useSessionStore((session) => Boolean(session.organizationId));
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved: onCreated });
  const { kind } = form.values;

  // Both kinds keep their id in the one field `doer`. It is emptied on a switch, or a worker's id
  // would be sent as `user_id`. Pressing the chip that is already chosen keeps the person.
  const changeKind = (next: string) => {
    if (next !== kind) form.put({ kind: next, doer: '' });
  };
  const create = () => {
    // The reading holds either a value or an error. Without a value the error is shown and no
    // request is made.
    const { value: body, error: fault } = readAssignment(form.values);
    if (!body) return setError(fault);
    return run({
      // `body` has no organization of its own by its type, so the spread can't replace the one
      // given here.
      send: (organization_id) => createAssignment({ organization_id, ...body }),
      done: 'Поручение создано',
      fail: 'Не удалось создать',
    });
  };

  return (
    <FormSheet {...sheet} title="Новое поручение" submit="Создать" onSubmit={create} disabled={!hasOrganization}>
      <TextField
        {...form.text('title')}
        label="Что поручено"
        required
        placeholder="например: вывезти мусор с объекта"
      />
      <TextField {...form.text('description')} label="Описание / объём" multiline />
      <NumberField {...form.text('amount')} label="Сумма, ₽" required />
      <ObjectPicker {...form.pick('object')} list={objects} placeholder="не указан" />
      <FilterChips options={DOER_KINDS} value={kind} onChange={changeKind} padded={false} />
      {kind === 'user' ? (
        <TextField {...form.text('doer')} label="ID сотрудника" required autoCapitalize="none" autoCorrect={false} />
      ) : (
        <CreatableSelect
          {...form.pick('doer')}
          label="Кому поручить"
          required
          placeholder="Выберите работника"
          list={workers}
          toOption={workerOption}
          kind="worker"
          createLabel="Создать человека"
        />
      )}
      <DateField {...form.text('date')} label="Дата работы" />
    </FormSheet>
  );
}
