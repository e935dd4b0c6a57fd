/*
 * Shows the filtered tasks as rows that open the task's card when pressed. The list takes the
 * state of the reading from "load" and its rows from "shown", which the parent has already
 * filtered and sorted, so nothing is sifted here. Each row turns a task into texts through the
 * shared helpers for names, status and tone.
 */
import type { Task } from '@/api/work/tasks';
import { openAddress } from '@/core/screen/addresses';
import type { Loaded } from '@/core/screen/useLoad';
import { NONE, readMoment } from '@/core/text/format';
import { useTheme } from '@/core/theme/theme';
import { taskStatusLabel } from '@/features/work/tasks/taskRules';
import { creatorName, executorName, statusTone } from '@/features/work/tasks/taskTexts';
import { LoadedList } from '@/ui/lists/LoadedList';
import { RecordRow } from '@/ui/lists/RecordRow';

/**
 * Made once for the module and shared by the rows. The day has two digits, as in "05 мая".
 */
const dayAndMonth = new Intl.DateTimeFormat('ru-RU', { day: '2-digit', month: 'long' });

function TaskRow({ task }: { task: Task }) {
  const { colors } = useTheme();
  const tone = statusTone(task);
  // A missing deadline gives no moment, and the row then says "без срока".
  const deadline = readMoment(task.deadline);
  return (
    <RecordRow
      title={task.title}
      titleLines={2}
      badges={[{ label: taskStatusLabel(task), tone, style: !tone && { backgroundColor: colors.bgSecondary } }]}
      texts={[
        `${creatorName(task) || NONE} → ${executorName(task) || NONE}`,
        deadline ? `до ${dayAndMonth.format(deadline)}` : 'без срока',
      ]}
      textLines={1}
      label={`Задача: ${task.title}`}
      onPress={() => openAddress('/tasks/[id]', { id: task.id })}
    />
  );
}

export function TaskList({ load, shown, hasFilter }: { load: Loaded<Task[]>; shown: Task[]; hasFilter: boolean }) {
  return (
    <LoadedList
      load={load}
      data={shown}
      keyExtractor={({ id }) => String(id)}
      renderItem={(task) => <TaskRow task={task} />}
      hasFilter={hasFilter}
      emptyText="Задач пока нет"
      emptyHint="Создайте задачу кнопкой «＋ Задача»"
    />
  );
}
