import { useEffect, useEffectEvent, useState } from 'react';
import type { Id } from '@/api/common/types';
import {
  addSubWork,
  addTeamMember,
  confirmWorkOrderExecution,
  type ExecutionStatus,
  getWorkOrderDetail,
  removeTeamMember,
  setTeamMemberForeman,
  type TeamMember,
  updateWorkOrder,
  type WorkOrder,
} from '@/api/work/workOrders';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { useLoad } from '@/core/screen/useLoad';
import { EXECUTION_LABELS } from './orderRules';

const EXECUTION_COMMENTS = { confirmed: 'Подтверждено', rejected: 'Отклонено из мобильного приложения' };

export type Orders = ReturnType<typeof useLoad<WorkOrder[]>>;
export type OpenOrder = ReturnType<typeof useOpenOrder>;

/** The one order that is unfolded in the list, and all that can be done to it. It lives outside the reused rows. */
export function useOpenOrder(orders: Orders) {
  const [id, setId] = useState<Id>('');
  const detail = useLoad([id], () => getWorkOrderDetail(id), 'Не удалось загрузить наряд', { enabled: id !== '' });
  const form = useForm({ worker: '', subWork: '' });
  const [asForeman, setAsForeman] = useState(false);
  const action = useAction();

  const takeDetail = useEffectEvent((read: WorkOrder) =>
    orders.update((all) => all.map((order) => (order.id === read.id ? { ...order, ...read } : order))),
  );
  useEffect(() => {
    if (detail.data) takeDetail(detail.data);
  }, [detail.data]);

  const toggleForeman = (member: TeamMember) =>
    action.run({
      send: () => setTeamMemberForeman(id, member.id, !member.is_foreman),
      fail: 'Не удалось изменить бригаду',
      then: detail.reload,
    });

  const removeMember = (member: TeamMember) =>
    action.run({
      ask: {
        title: 'Убрать из бригады?',
        message: 'Участник будет снят с наряда.',
        confirmText: 'Убрать',
        destructive: true,
      },
      send: () => removeTeamMember(id, member.id),
      done: 'Участник убран',
      fail: 'Не удалось убрать участника',
      then: () => {
        detail.update((order) => order && { ...order, team: order.team?.filter((one) => one.id !== member.id) });
        return detail.reload();
      },
    });

  const addMember = () =>
    action.run({
      send: () => addTeamMember(id, { person_type: 'worker', worker_id: form.values.worker, is_foreman: asForeman }),
      done: 'Участник добавлен',
      fail: 'Не удалось добавить',
      then: () => {
        form.put({ worker: '' });
        setAsForeman(false);
        return detail.reload();
      },
    });

  const addWork = () =>
    action.run({
      send: () => addSubWork(id, { title: form.values.subWork.trim() }),
      done: 'Подработа добавлена',
      fail: 'Не удалось добавить',
      then: () => {
        form.put({ subWork: '' });
        return detail.reload();
      },
    });

  const toggleClosed = (order: WorkOrder) => {
    const status = order.status === 'OPEN' ? 'CLOSED' : 'OPEN';
    return action.run({
      send: () => updateWorkOrder(id, { status }),
      done: status === 'CLOSED' ? 'Наряд закрыт' : 'Наряд открыт',
      fail: 'Не удалось изменить',
      then: orders.reload,
    });
  };

  const answerExecution = (status: ExecutionStatus) =>
    action.run({
      send: () => confirmWorkOrderExecution(id, { status, comment: EXECUTION_COMMENTS[status] }),
      done: `Исполнение ${EXECUTION_LABELS[status]}`,
      fail: 'Не удалось изменить',
    });

  return {
    id,
    toggle: (order: WorkOrder) => setId(order.id === id ? '' : order.id),
    detail,
    form,
    asForeman,
    setAsForeman,
    busy: action.busy !== undefined,
    toggleForeman,
    removeMember,
    addMember,
    addWork,
    toggleClosed,
    answerExecution,
  };
}
