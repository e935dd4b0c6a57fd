import { useState } from 'react';
import { getTaskById } from '@/api/work/tasks';
import { EmptyState, ErrorState, LoadingScreen } from '@/core/feedback/StateViews';
import { addressOf } from '@/core/screen/addresses';
import { useLoad } from '@/core/screen/useLoad';
import { useSessionStore } from '@/core/session/sessionStore';
import { goBack } from '@/features/shell/goBack';
import { PageShell } from '@/features/shell/PageShell';
import { canEditTask } from '@/features/work/tasks/taskRules';
import { useViewer } from '@/features/work/tasks/useViewer';
import { useParam } from '@/ui/hooks/useParams';
import { TaskForm } from './TaskForm';

const CLOSED = 'Редактировать может только создатель, пока задача не завершена и не заблокирована.';

export function TaskEditScreen() {
  const id = useParam('id') ?? '';
  const organizationId = useSessionStore((session) => session.organizationId);
  const viewer = useViewer();
  const load = useLoad([], () => getTaskById(id), 'Не удалось загрузить задачу', {
    about: id,
    fixedError: true,
    personal: true,
  });
  const task = load.data;
  const mayEdit = task !== undefined && task !== null && canEditTask(task, viewer);
  // What was typed outlasts the right to save it, which a colleague may have ended meanwhile.
  const [isOpened, setOpened] = useState(false);
  if (mayEdit && !isOpened) setOpened(true);
  const back = () => goBack(addressOf('/tasks/[id]', { id }));

  const content = () => {
    if (!task && load.error) return <ErrorState text={load.error} onRetry={load.reload} />;
    if (!task || !organizationId) return <ErrorState text="Задача не найдена" />;
    if (!mayEdit && !isOpened) return <EmptyState text={CLOSED} />;
    return (
      <TaskForm
        mode="edit"
        initial={task}
        renew={load.renew}
        obstacle={mayEdit ? undefined : CLOSED}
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
