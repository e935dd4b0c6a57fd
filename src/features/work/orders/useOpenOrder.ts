import { useEffect, useEffectEvent, useState } from 'react';
import type { Id } from '@/api/common/types';
import { getWorkOrderDetail, type WorkOrder } from '@/api/work/workOrders';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { useLoad } from '@/core/screen/useLoad';

export type Orders = ReturnType<typeof useLoad<WorkOrder[]>>;
export type OpenOrder = ReturnType<typeof useOpenOrder>;

/** The state of the one order that is unfolded in the list. It lives outside the rows, which are reused. */
export function useOpenOrder(orders: Orders) {
  const [id, setId] = useState<Id>('');
  const detail = useLoad([id], () => getWorkOrderDetail(id), 'Не удалось загрузить наряд', { enabled: id !== '' });
  const form = useForm({ worker: '', subWork: '' });
  const [asForeman, setAsForeman] = useState(false);
  const { run, busy, sending } = useAction();

  // The list may come without teams and sub-works, by which it is searched.
  const putIntoList = useEffectEvent((read: WorkOrder) =>
    orders.update((all) => all.map((order) => (order.id === read.id ? { ...order, ...read } : order))),
  );
  useEffect(() => {
    if (detail.data) putIntoList(detail.data);
  }, [detail.data]);

  return {
    id,
    toggle: (order: WorkOrder) => setId(order.id === id ? '' : order.id),
    detail,
    form,
    asForeman,
    setAsForeman,
    run,
    busy: busy !== undefined,
    /** Also while one member of the team is changed. */
    sending,
    reloadList: orders.reload,
  };
}
