/*
 * Follows an order through the sandbox server: creation, team, sub-works, card and the verdict on
 * its execution. The second test cuts the connection and compares which changes of an order are
 * queued.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import { getQueue } from '@/core/queue/offlineQueue';
import {
  addSubWork,
  addTeamMember,
  confirmWorkOrderExecution,
  createWorkOrder,
  getWorkOrderCard,
  getWorkOrderDetail,
  getWorkOrders,
  removeTeamMember,
  setTeamMemberForeman,
  updateWorkOrder,
} from './workOrders';

test('an order gets its team and sub-works, and its card counts them and their cost', async () => {
  const server = await freshApp(OWNER);
  const created = await createWorkOrder({
    organization_id: 'org-1',
    title: 'Отделка подъезда',
    object_id: 'object-2',
    total_budget: 900000,
  });
  const id = created?.id ?? '';
  expect((await getWorkOrders('org-1', { object_id: 'object-2' })).map((order) => order.id)).toContain(id);

  await addTeamMember(id, { person_type: 'worker', worker_id: 'worker-1', is_foreman: false });
  await addTeamMember(id, { person_type: 'worker', worker_id: 'worker-2', is_foreman: false });
  // The team's own ids come only from the detail; adding a member returns nothing.
  const [first, second] = (await getWorkOrderDetail(id)).team ?? [];
  // Both joined as ordinary members, so the card's `responsible_name` below comes from this step.
  await setTeamMemberForeman(id, first?.id ?? '', true);
  await removeTeamMember(id, second?.id ?? '');
  await addSubWork(id, { title: 'Грунтовка' });

  const card = await getWorkOrderCard(id);
  expect(card).toMatchObject({ responsible_name: 'Абрамов Сергей', team_count: 1, sub_works_total: 1 });
  expect(card.payroll_cost).toBeGreaterThan(0);
  // Compared loosely, as costs may have fractions.
  expect(card.margin).toBeCloseTo(900000 - card.cost_total);

  await confirmWorkOrderExecution(id, { status: 'rejected' });
  // Compared as text to show that an omitted comment is sent as an explicit null.
  expect(server.calls.at(-1)?.body).toBe('{"execution_status":"rejected","execution_comment":null}');
  expect(await getWorkOrderDetail(id)).toMatchObject({ execution_status: 'rejected' });
});

test('an edit of an order waits for a connection, a step of its life does not', async () => {
  const server = await freshApp(OWNER);
  // One drop for each of the three changes below.
  server.fail('PATCH', { drop: true }, 3);
  await expect(confirmWorkOrderExecution('1', { status: 'rejected' })).rejects.toThrow();
  await expect(updateWorkOrder('1', { status: 'CLOSED' })).rejects.toThrow();
  await expect(updateWorkOrder('1', { title: 'Кровля' })).rejects.toThrow();
  // All three were rejected, so only the queue tells them apart: the new title waits, while the
  // verdict and the closing are gone.
  expect(getQueue().map(({ data }) => data)).toEqual([{ title: 'Кровля' }]);
});
