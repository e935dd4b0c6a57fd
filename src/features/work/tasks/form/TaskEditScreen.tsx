import { getTaskById, type Task } from '@/api/work/tasks';
import { EmptyState, ErrorState, LoadingScreen } from '@/core/feedback/StateViews';
import { withWaiting } from '@/core/queue/offlineQueue';
import { addressOf } from '@/core/screen/addresses';
import { useLoad } from '@/core/screen/useLoad';
import { path } from '@/core/server/path';
import { useSessionStore } from '@/core/session/sessionStore';
import { goBack } from '@/features/shell/goBack';
import { PageShell } from '@/features/shell/PageShell';
import { canEditTask } from '@/features/work/tasks/taskRules';
import { useViewer } from '@/features/work/tasks/useViewer';
import { useParam } from '@/ui/hooks/useParams';
import { TaskForm } from './TaskForm';

/** A save sends every field and row, so it would undo an edit that still waits for a connection. */
const asItWillBe = (task: Task): Task => ({
  ...withWaiting(path`tasks/${task.id}`, task),
  mini_tasks: task.mini_tasks?.map((item) => withWaiting(path`mini_tasks/${item.id}`, item)),
});

export function TaskEditScreen() {
  const id = useParam('id') ?? '';
  const organizationId = useSessionStore((session) => session.organizationId);
  const viewer = useViewer();
  const load = useLoad([id], () => getTaskById(id), 'Не удалось загрузить задачу', {
    fixedError: true,
    personal: true,
  });
  const task = load.data;
  const back = () => goBack(addressOf('/tasks/[id]', { id }));

  const content = () => {
    if (!task && load.error) return <ErrorState text={load.error} onRetry={load.reload} />;
    if (!task || !organizationId) return <ErrorState text="Задача не найдена" />;
    if (!canEditTask(task, viewer)) {
      return <EmptyState text="Редактировать может только создатель, пока задача не завершена и не заблокирована." />;
    }
    return (
      <TaskForm
        mode="edit"
        initial={asItWillBe(task)}
        organizationId={organizationId}
        userId={viewer.userId}
        onSaved={back}
        onCancel={back}
      />
    );
  };

  if (load.loading) return <LoadingScreen />;
  return (
    <PageShell title="Редактирование задачи" maxWidth={900} backMode="history" backTo="/tasks" backLabel="Задачи">
      {content()}
    </PageShell>
  );
}
