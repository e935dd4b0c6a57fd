/*
 * Keeps building sites, the people assigned to them and their budgets. Sites form a tree through
 * parent_id, and a check ahead of the general collection routes keeps that tree free of loops.
 * Budgets store only plans; what was spent is summed from the ledger operations at each reading,
 * so the two can't drift apart. Handlers work on the arrays of db directly.
 */
import type { Hono } from 'hono';
import { bodyOf, collection, find, matches, newId, titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { totalsOf } from '../money/ledger';
import { recipientName } from '../stock/places';
import type { Subject } from '../subject';
import { makeBudgets, makeObjectMembers, makeObjects } from './demo/objects';

/**
 * Without a plan there is nothing to compare with: a plan of 0 gives null, not a division by zero.
 */
const percentOf = (fact: number, plan: number) => (plan ? Math.round((fact / plan) * 100) : null);

/**
 * Judges a percent that is already rounded. Exactly 80 is still 'ok', 81 to 100 is 'warning', and
 * 100.4 counts as 100, so 'over' starts at 101.
 */
function statusOf(percent: number | null) {
  if (percent === null) return 'no_data';
  if (percent > 100) return 'over';
  return percent > 80 ? 'warning' : 'ok';
}

function addObjects(api: Hono, db: Db) {
  const objects: Row[] = db.objects;
  const crewOf = (id: unknown) => db.objectMembers.filter((member) => member.object_id === id);

  // Climbs from id through its parents until it meets top, an empty parent or an unknown id. If
  // object-2 lies in object-1, moving object-1 into object-2 starts at object-2, climbs to
  // object-1 and finds a loop. The climb ends only because the stored tree has no loops itself.
  const isUnder = (id: unknown, top: unknown): boolean =>
    Boolean(id) && (id === top || isUnder(objects.find((object) => object.id === id)?.parent_id, top));

  // Registered before the collection so that it runs ahead of the actual change. A body without
  // parent_id passes, since an empty id is under nothing.
  api.patch('/work_objects/:id', async (c, next) => {
    const { parent_id } = await bodyOf(c);
    if (isUnder(parent_id, c.req.param('id'))) throw new Refusal(409, 'Объект не может входить сам в себя');
    await next();
  });
  collection(api, '/work_objects/', objects, {
    required: { title: 'Укажите название объекта' },
    defaults: { status: 'ACTIVE', is_blocked: false },
    listed: (object, query) => matches(object, query, ['organization_id']),
    // The count is taken from the members at each reading, so adding or removing one needs no
    // update of the object.
    show: (object) => ({
      ...object,
      parent_title: titleOf(objects, object.parent_id),
      responsible_name: recipientName(db, 'worker', object.responsible_id),
      members_count: crewOf(object.id).length,
    }),
  });

  api.get('/work_objects/:id/members', (c) => {
    const members = crewOf(find(objects, c.req.param('id')).id);
    return c.json(
      members.map((member) => {
        // A member has either a worker_id or a user_id, so the name is looked for among workers
        // and staff together.
        const { surname, name } = find<Row>([...db.workers, ...db.users], member.worker_id ?? member.user_id);
        return { ...member, surname, name };
      }),
    );
  });
  api.post('/work_objects/:id/members', async (c) => {
    const object_id = find(objects, c.req.param('id')).id;
    const { worker_id, date_from, date_to } = await bodyOf(c);
    if (!worker_id) throw invalid('Выберите работника');
    // Called for the check alone, so that no member is stored for an unknown worker.
    find<Row>(db.workers, worker_id);
    // The request says date_from and date_to; the stored member has date_start and date_end, like
    // the demo ones.
    db.objectMembers.push({ id: newId('member'), object_id, worker_id, date_start: date_from, date_end: date_to });
    return c.json(null, 201);
  });
  api.delete('/work_objects/:id/members/:member', (c) => {
    // The member is removed from the array in place, by the position of the row that was found.
    db.objectMembers.splice(db.objectMembers.indexOf(find(db.objectMembers, c.req.param('member'))), 1);
    return c.body(null, 204);
  });

  /** What was spent on an object, all in all or on one article, in roubles. */
  const spentOn = (object_id: string, category?: string) =>
    totalsOf(
      db.operations.filter((one) => one.work_object_id === object_id && (!category || one.category === category)),
    ).expense / 100;

  function showBudget(object_id: string) {
    // An object without a budget is treated as one with no total and no lines: its plan is 0,
    // balance and percent are null, and the status is 'no_data'.
    const { total_budget = null, lines = [] } = db.budgets.find((budget) => budget.object_id === object_id) ?? {};
    const plan_total = lines.reduce((total, { amount }) => total + amount, 0);
    // A total set by hand goes before the sum of the lines, even when it is 0; only null or a
    // missing total falls back to the sum.
    const plan = total_budget ?? plan_total;
    const fact_total = spentOn(object_id);
    const percent = percentOf(fact_total, plan);
    return {
      total_budget,
      plan_total,
      fact_total,
      balance: plan ? plan - fact_total : null,
      percent,
      status: statusOf(percent),
      available: true,
      rows: lines.map(({ category, amount }) => {
        // Each article is judged on its own: 552500 spent of 650000 gives 85 and 'warning',
        // whatever the state of the whole budget.
        const fact = spentOn(object_id, category);
        const share = percentOf(fact, amount);
        return { category, plan: amount, fact, percent: share, status: statusOf(share) };
      }),
    };
  }

  api.get('/organizations/:org/objects/:id/budget', (c) => c.json(showBudget(find(objects, c.req.param('id')).id)));
  api.put('/organizations/:org/objects/:id/budget', async (c) => {
    const object_id = find(objects, c.req.param('id')).id;
    const { total_budget, lines } = await c.req.json<Pick<Db['budgets'][number], 'total_budget' | 'lines'>>();
    // The new budget replaces the old one whole, so lines left out of the request are gone. The
    // array itself is replaced too, so other code must read db.budgets afresh and not hold on to
    // it.
    db.budgets = [{ object_id, total_budget, lines }, ...db.budgets.filter((budget) => budget.object_id !== object_id)];
    return c.json(showBudget(object_id));
  });
}

declare module '../kit/db' {
  // These types follow the demo makers, so a field added there appears in db as well.
  interface Db {
    objects: ReturnType<typeof makeObjects>;
    objectMembers: ReturnType<typeof makeObjectMembers>;
    budgets: ReturnType<typeof makeBudgets>;
  }
}

export const objectsSubject: Subject = {
  // The makers run on each call, so every set of records starts from fresh rows.
  records: () => ({ objects: makeObjects(), objectMembers: makeObjectMembers(), budgets: makeBudgets() }),
  routes: addObjects,
  search: (db) => [
    {
      type: 'object',
      rows: db.objects,
      about: ({ address }) => [address],
      path: '/objects/',
    },
  ],
};
