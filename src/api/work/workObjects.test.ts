/*
 * Runs the calls for objects, crews and budgets against the sandbox server with the connection up.
 * Each test writes something and reads it back, so it also covers what the server adds or renames
 * on the way.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import { detailFromError } from '@/core/server/errors';
import {
  addObjectMember,
  createWorkObject,
  getObjectBudget,
  getObjectMembers,
  getWorkObject,
  getWorkObjects,
  removeObjectMember,
  setObjectBudget,
  updateWorkObject,
} from './workObjects';

test('an object finds its place in the tree, but never under itself', async () => {
  await freshApp(OWNER);
  const id = (await createWorkObject({ organization_id: 'org-1', title: 'Секция А', parent_id: 'object-2' }))?.id ?? '';
  // Neither value was sent: the title comes from the parent and the status is the server's
  // default.
  expect(await getWorkObject(id)).toMatchObject({ parent_title: 'Корпус 1', status: 'ACTIVE' });
  // The new object hangs under `object-2`, so the circle runs through a chain and not through a
  // direct parent. Had the update passed, `circle` would be undefined and the next check would
  // fail.
  const circle = await updateWorkObject('object-1', { parent_id: id }).catch((failure) => detailFromError(failure, ''));
  expect(circle).toBe('Объект не может входить сам в себя');

  await updateWorkObject(id, { status: 'COMPLETED' });
  expect((await getWorkObjects('org-1')).find((object) => object.id === id)).toMatchObject({ status: 'COMPLETED' });
});

test('a worker joins the crew for a period and leaves it', async () => {
  await freshApp(OWNER);
  // Reads anew on each call, so it shows the crew before and after the removal.
  const crew = async () => (await getObjectMembers('object-10')).map(({ surname, date_end }) => [surname, date_end]);
  await addObjectMember('object-10', {
    person_type: 'worker',
    worker_id: 'worker-1',
    date_from: '2026-01-10',
    date_to: '2026-02-10',
  });
  // What was written as `date_to` is read as `date_end`.
  expect(await crew()).toEqual([['Абрамов', '2026-02-10']]);
  expect(await getWorkObject('object-10')).toMatchObject({ members_count: 1 });
  // Removal takes the id of the membership, not `worker-1`.
  await removeObjectMember('object-10', (await getObjectMembers('object-10'))[0]?.id ?? '');
  expect(await crew()).toEqual([]);
});

test('a saved budget comes back with what was spent on it', async () => {
  const server = await freshApp(OWNER);
  // Takes a real accepted expense from the sandbox's data, so the budget has something spent
  // against it.
  const spent = server.db.operations.findLast(
    (one) => one.transaction_type === 'expense' && one.transaction_status === 'accepted' && one.work_object_id,
  );
  const object = spent?.work_object_id ?? '';
  const category = spent?.category ?? '';
  // A plan of 1 rouble is meant to lie below the expense, which makes the status "over".
  const budget = await setObjectBudget('org-1', object, { total_budget: null, lines: [{ category, amount: 1 }] });
  expect(budget).toMatchObject({ total_budget: null, plan_total: 1, status: 'over', rows: [{ category, plan: 1 }] });
  // Operations are stored in hundredths of a rouble, the budget in roubles. Others may share the
  // category, hence "at least".
  expect(budget.rows[0]?.fact).toBeGreaterThanOrEqual((spent?.amount ?? 0) / 100);
  expect(await getObjectBudget('org-1', object)).toEqual(budget);
});
