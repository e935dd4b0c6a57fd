/*
 * Draws two lists that belong to one work, preparation tasks and resources, each with a way to add
 * and remove records. Both sections get their list, form and action from the caller, so typed text
 * and the busy state live outside them. A press hands `action.run` the request, the text for a
 * failure and a `then` step for after the request. An addition clears the field and reads the list
 * anew, while a tick or a removal first changes the loaded list and then reads it.
 */
import type { ComponentProps, PropsWithChildren } from 'react';
import { Text, View } from 'react-native';
import {
  createWorkResource,
  createWorkTask,
  deleteWorkResource,
  deleteWorkTask,
  RESOURCE_CATEGORIES,
  setWorkTaskDone,
  type WorkPrepTask,
  type WorkResource,
} from '@/api/docs/plans';
import type { useLoad } from '@/core/screen/useLoad';
import { joinParts, typedSince } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { IconButton } from '@/ui/controls/IconButton';
import { RetryLine } from '@/ui/controls/RetryLine';
import { TickBox } from '@/ui/controls/TickBox';
import { PrimaryButton, SelectField, TextField } from '@/ui/fields/fields';
import type { TextFieldProps } from '@/ui/fields/TextField';
import { ListedRecord } from '@/ui/lists/ListedRecord';
import type { PlanEditing } from './planEditing';
import type { NeedsForm } from './planForms';
import { resourceText } from './planTexts';

/**
 * `load` and `update` are left out, so a section can read the plan but has no way to change it
 * through its props. `Item` ties the list to the kind of record it holds.
 */
interface NeedsProps<Item> extends Omit<PlanEditing, 'load' | 'update'> {
  workId: string;
  list: ReturnType<typeof useLoad<Item[]>>;
  form: NeedsForm;
}

/** Shows a change at once, since the read after it may fail, as it does while the change waits for a connection. */
function showChange<Item>(list: NeedsProps<Item>['list'], change: (items: Item[]) => Item[]) {
  list.update(change);
  return list.reload();
}

export function PrepTasks({ plan, workId, frozen, action, list, form }: NeedsProps<WorkPrepTask>) {
  const styles = useStyles();
  // The action is shared by the whole card, so a step begun elsewhere on it also turns off the
  // remove buttons here.
  const busy = action.busy !== undefined;

  const addTask = () => {
    // Kept untrimmed, because `typedSince` later compares it with the field. The trimmed copy is
    // only for sending.
    const typed = form.values.task;
    const title = typed.trim();
    // A blank field sends nothing and shows no error.
    if (!title) return;
    return action.run({
      key: 'add',
      send: () => createWorkTask(plan.id, workId, { title }),
      fail: 'Не удалось добавить задачу',
      then: () => {
        // The function form gets the field's text at the time of the answer, not of the press.
        // With "Каски " sent and "Каски Страховочные пояса" in the field by then, "Страховочные
        // пояса" remains.
        form.put({ task: (now) => typedSince(typed, now) });
        return list.reload();
      },
    });
  };
  // `done` is the state wanted, not an order to flip, so sending it twice ends in the same state.
  const toggleTask = (id: string, done: boolean) =>
    action.run({
      record: id,
      send: () => setWorkTaskDone(plan.id, workId, id, done),
      fail: 'Не удалось отметить задачу',
      // Only `done` of the matching task is replaced. `activated` stays as it was loaded until the
      // read brings a newer value.
      then: () => showChange(list, (tasks) => tasks.map((task) => (task.id === id ? { ...task, done } : task))),
    });
  const removeTask = (id: string) =>
    action.run({
      record: id,
      send: () => deleteWorkTask(plan.id, workId, id),
      fail: 'Не удалось удалить задачу',
      then: () => showChange(list, (tasks) => tasks.filter((task) => task.id !== id)),
    });

  return (
    <View style={styles.section}>
      <Text style={styles.heading} role="heading">
        Задачи подготовки
      </Text>
      <RetryLine text={list.error} onRetry={list.reload} padded={false} />
      {list.data?.map(({ id, title, done, activated }) => (
        <Removable key={id} id={id} label="Удалить задачу" disabled={busy} onPress={() => removeTask(id)}>
          <TickBox
            label={joinParts([title, activated && 'активна'])}
            checked={Boolean(done)}
            color="#2E7D32"
            onChange={(checked) => void toggleTask(id, checked)}
          />
        </Removable>
      ))}
      {!frozen && (
        <AddRow
          {...form.text('task')}
          label="Новая задача"
          placeholder="что подготовить"
          action={action}
          onAdd={addTask}
        />
      )}
    </View>
  );
}

export function Resources({ plan, workId, frozen, action, list, form }: NeedsProps<WorkResource>) {
  const styles = useStyles();
  const busy = action.busy !== undefined;

  // Works as `addTask` does, with the chosen category sent beside the title.
  const addResource = () => {
    const typed = form.values.resource;
    const title = typed.trim();
    if (!title) return;
    return action.run({
      key: 'add',
      send: () => createWorkResource(plan.id, workId, { category: form.values.category, title }),
      fail: 'Не удалось добавить ресурс',
      then: () => {
        // Only the title is cleared. The category stays chosen, so several resources of one kind
        // can be added in a row.
        form.put({ resource: (now) => typedSince(typed, now) });
        return list.reload();
      },
    });
  };
  const removeResource = (id: string) =>
    action.run({
      record: id,
      send: () => deleteWorkResource(plan.id, workId, id),
      fail: 'Не удалось удалить ресурс',
      then: () => showChange(list, (resources) => resources.filter((resource) => resource.id !== id)),
    });

  return (
    <View style={styles.section}>
      <Text style={styles.heading} role="heading">
        Ресурсы
      </Text>
      <RetryLine text={list.error} onRetry={list.reload} padded={false} />
      {list.data?.map((resource) => (
        <Removable
          key={resource.id}
          id={resource.id}
          label="Удалить ресурс"
          disabled={busy}
          onPress={() => removeResource(resource.id)}
        >
          <Text style={styles.text}>{resourceText(resource)}</Text>
        </Removable>
      ))}
      {!frozen && (
        <>
          <SelectField {...form.pick('category')} label="Категория" options={RESOURCE_CATEGORIES} />
          <AddRow
            {...form.text('resource')}
            label="Ресурс"
            placeholder="например: бригада 3 чел."
            action={action}
            onAdd={addResource}
          />
        </>
      )}
    </View>
  );
}

/**
 * `icon` is fixed by `Removable`, and `id` goes to `ListedRecord`; what is left passes straight to
 * the button.
 */
type RemovableProps = PropsWithChildren<{ id: string } & Omit<ComponentProps<typeof IconButton>, 'icon'>>;

/**
 * `disabled` reaches only the close button. The children keep their own behaviour, so a tick box
 * in the row still answers while another step runs.
 */
function Removable({ id, children, ...button }: RemovableProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <View style={styles.fill}>{children}</View>
      <ListedRecord id={id}>
        <IconButton {...button} icon="close" color={colors.textSecondary} />
      </ListedRecord>
    </View>
  );
}

interface AddRowProps extends TextFieldProps, Pick<PlanEditing, 'action'> {
  onAdd: () => unknown;
}

/** Goes on taking text while it sends. */
function AddRow({ action, onAdd, ...field }: AddRowProps) {
  // Only the button is turned off while a step runs. The field stays open, which is why the add
  // handlers clear it with `typedSince` instead of emptying it.
  const styles = useStyles();
  return (
    <View style={styles.addRow}>
      <TextField {...field} style={styles.fill} onSubmitEditing={onAdd} />
      <PrimaryButton title="Добавить" variant="secondary" disabled={action.busy !== undefined} onPress={onAdd} />
    </View>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  section: { gap: 4 },
  heading: { marginTop: 4, fontSize: fonts.md, fontWeight: '700', color: colors.text },
  row: { flexDirection: 'row', alignItems: 'center' },
  addRow: { flexDirection: 'row', alignItems: 'flex-end', gap: 8, marginTop: 4 },
  fill: { flex: 1 },
  text: { fontSize: fonts.md, color: colors.text },
}));
