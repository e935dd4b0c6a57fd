import { replaceAddress } from '@/core/screen/addresses';
import { useNeedsOrganization } from '@/core/screen/organization';
import { useSessionStore } from '@/core/session/sessionStore';
import { goBack } from '@/features/shell/goBack';
import { PageShell } from '@/features/shell/PageShell';
import { useViewer } from '@/features/work/tasks/useViewer';
import { TaskForm } from './TaskForm';

export function TaskCreateScreen() {
  const organizationId = useSessionStore((session) => session.organizationId);
  const { userId } = useViewer();
  useNeedsOrganization();
  if (!organizationId) return null;
  return (
    <PageShell title="Новая задача" maxWidth={900}>
      <TaskForm
        mode="create"
        organizationId={organizationId}
        userId={userId}
        onSaved={(id) => (id ? replaceAddress('/tasks/[id]', { id }) : replaceAddress('/tasks'))}
        onCancel={() => goBack('/tasks')}
      />
    </PageShell>
  );
}
