/*
 * Checks how writes behave once the connection drops: how they show over records read earlier,
 * which later writes they hold back or replace, and what goes out afterwards. Each test starts a
 * fresh app, makes the server drop one kind of request, then looks at the queue or at the merged
 * record.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import { getOrgUsers } from '@/api/admin/admin';
import { createDependency, getPlan } from '@/api/docs/plans';
import { flushQueue, getQueue } from '@/core/queue/offlineQueue';
import { withWaiting } from '@/core/queue/waitingRecords';
import { QueuedOfflineError } from '@/core/server/errors';
import { delegateTask, getTaskById, miniTaskAction, patchTaskStatus } from './tasks';
import { deleteJournalEntry } from './workJournal';
import { addObjectMember, budgetPlan, getObjectBudget, setObjectBudget } from './workObjects';
import { addTeamMember } from './workOrders';

const ORG = 'org-1';
/**
 * A queued write still rejects for its caller; this error tells it from one that failed for good.
 */
const waits = (write: Promise<unknown>) => expect(write).rejects.toThrow(QueuedOfflineError);

test('a task shows its waiting tick and delegation, and is not finished past the tick', async () => {
  const server = await freshApp(OWNER);
  // Read for its side effect: the app learns the staff names, one of which the waiting delegation
  // is shown with.
  await getOrgUsers(ORG);
  const held = await getTaskById('task-3');
  server.fail('PATCH', { drop: true }, Infinity);
  await waits(miniTaskAction(held?.mini_tasks?.[0]?.id ?? '', 'complete'));
  // Refused because of the waiting tick, with a message of its own, and not queued.
  await expect(patchTaskStatus('task-3', 'complete')).rejects.toThrow(/^Прежние изменения/);
  await waits(delegateTask('task-3', 'user-1'));

  const shown = withWaiting(held);
  expect(shown).toMatchObject({ executor_id: 'user-1', executor_name: expect.stringContaining('Воронцов') });
  // Only the first item was ticked; the second must stay open.
  expect(shown?.mini_tasks?.map(({ completed_at }) => Boolean(completed_at))).toEqual([true, false]);
});

test('a budget that waited is what the next one starts from, also once it has gone out', async () => {
  const server = await freshApp(OWNER);
  const held = await getObjectBudget(ORG, 'object-2');
  const plan = { total_budget: 900, lines: [{ category: 'щебень', amount: 777 }] };
  server.fail('PUT', { drop: true });
  await waits(setObjectBudget(ORG, 'object-2', plan));
  const shown = withWaiting(held);
  await flushQueue();
  // `shown` was merged before the flush, while `budgetPlan` runs after it with the queue sent. The
  // 777 is the sum of the lines, not the overall 900.
  expect([budgetPlan(ORG, 'object-2', shown), shown?.plan_total]).toEqual([plan, 777]);
});

const worker = { person_type: 'worker', worker_id: 'worker-1' } as const;

test.each<[string, (day: number) => Promise<unknown>]>([
  ['member of a team', (day) => addTeamMember('order-1', { ...worker, is_foreman: day > 1 })],
  [
    'link of two works',
    async (lag_days) => {
      const [work_from_id = '', work_to_id = ''] = (await getPlan('plan-2'))?.works?.map(({ id }) => id) ?? [];
      return createDependency('plan-2', { work_from_id, work_to_id, lag_days });
    },
  ],
])('the same %s waits once, as it was entered last', async (_, enter) => {
  const server = await freshApp(OWNER);
  server.fail('POST', { drop: true }, Infinity);
  await waits(enter(1));
  // Kept before the second entry, to prove that the later data replaced it: `is_foreman` goes from
  // false to true, the lag from 1 day to 2.
  const first = getQueue()[0]?.data;
  await waits(enter(2));
  expect(getQueue()).toHaveLength(1);
  expect(getQueue()[0]?.data).not.toEqual(first);
});

test("a worker's second period in an object's crew waits beside the first", async () => {
  const server = await freshApp(OWNER);
  // An empty crew, so that no period already there can clash with the new ones.
  server.db.objectMembers.splice(0);
  // Two drops, one for each addition; the flush then gets through.
  server.fail('POST', { drop: true }, 2);
  for (const date_from of ['2040-01-01', '2040-03-01']) {
    await waits(addObjectMember('object-1', { ...worker, date_from, date_to: null }));
  }
  expect(await flushQueue()).toEqual({ sent: 2, dropped: 0, left: 0 });
});

test('a row that is deleted again after another is not refused later', async () => {
  const server = await freshApp(OWNER);
  server.fail('DELETE', { drop: true }, Infinity);
  // Three deletions of two entries: the repeated one must not take a second place in the queue.
  for (const id of ['entry-1', 'entry-2', 'entry-1']) await waits(deleteJournalEntry(ORG, id));
  expect(getQueue()).toHaveLength(2);
});
