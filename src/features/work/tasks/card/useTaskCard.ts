import { getOrgUsers } from '@/api/admin/admin';
import type { Id } from '@/api/common/types';
import { getTaskById, getTaskComments, getTaskSpectators } from '@/api/work/tasks';
import { type Change, useAction } from '@/core/screen/useAction';
import { useList } from '@/core/screen/useList';
import { useLoad } from '@/core/screen/useLoad';
import { useReloadOnReturn } from '@/ui/hooks/useReloadOnReturn';

async function readTask(id: Id) {
  const task = await getTaskById(id);
  if (!task) throw new Error('The reply holds no task');
  return task;
}

/** What a task's card shows, and the one lock of all its writes. */
export function useTaskCard(id: Id) {
  const fixed = { fixedError: true };
  const task = useLoad([], () => readTask(id), 'Не удалось загрузить задачу', { about: id, ...fixed, personal: true });
  const comments = useLoad([{ task_id: id }], () => getTaskComments(id), 'Не удалось загрузить комментарии', {
    ...fixed,
    personal: true,
  });
  const spectators = useLoad(
    [{ task_id: id }],
    (org) => getTaskSpectators(org, id),
    'Не удалось загрузить наблюдателей',
    fixed,
  );
  const users = useList([], getOrgUsers, 'Не удалось загрузить сотрудников', fixed);
  const action = useAction();

  const reload = () => Promise.all([task.reload(), comments.reload(), spectators.reload(), users.reload()]);
  useReloadOnReturn(reload);

  /** Runs a write and reads the card anew. */
  const change = (write: Change<void>) =>
    action.run({
      ...write,
      then: (reply, lead) => {
        write.then?.(reply, lead);
        return reload();
      },
    });

  return {
    id,
    task,
    comments,
    spectators,
    users,
    reload,
    change,
    run: action.run,
    busy: action.busy !== undefined,
    /** Also while one item of the checklist is changed. */
    isChanging: action.sending || task.outdated.length > 0,
  };
}

export type TaskCard = ReturnType<typeof useTaskCard>;

export type TaskSheet = 'decline' | 'delegate' | 'spectator';
