/*
 * Serves work plans over HTTP: the plans themselves, their works, the links between works, and the
 * preparation tasks and resources of a work. Handlers find the plan in db.plans by the path and
 * change the stored object in place, then answer with a trimmed copy of a plan or work. Edits to
 * works and links don't move any dates; these change when the schedule route runs. A plan has a
 * status and each work has its own approval status, and the two follow separate tables of allowed
 * steps.
 */
import type { Context, Hono } from 'hono';
import type { NewPlanWork, PlanDependency, WorkPrepTask } from '@/api/docs/plans';
import { bodyOf, find, newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import type { Subject } from '../subject';
import { makePlans } from './demo/plans';
import { makePlan } from './planDraft';
import { inOrder, type StoredPlan, type StoredWork, schedule } from './planSchedule';

/**
 * A status without an entry, such as archived, leads nowhere. Repeating the current status is
 * refused too, since no list names its own key.
 */
const NEXT_STATUSES: Record<string, string[]> = {
  draft: ['review', 'archived'],
  review: ['approved', 'draft', 'archived'],
  approved: ['archived'],
};

/**
 * A rejected work can be submitted again, but no step leads out of approved.
 */
const APPROVAL_STEPS: Record<string, { from: string[]; to: string }> = {
  submit: { from: ['not_submitted', 'rejected'], to: 'submitted' },
  approve: { from: ['submitted'], to: 'approved' },
  reject: { from: ['submitted'], to: 'rejected' },
};

const LONGEST_DAYS = 3650;

/**
 * Cuts the item out of the given array itself, so callers must pass the stored list and not a
 * copy. The route has to name its last parameter "id".
 */
export function remove(c: Context, list: { id: string }[]) {
  list.splice(list.indexOf(find(list, c.req.param('id'))), 1);
  return c.body(null, 204);
}

export function titleIn({ title }: { title?: unknown }) {
  const text = String(title ?? '').trim();
  if (!text) throw invalid('Укажите название');
  return text;
}

/**
 * A missing duration counts as 1 day and a missing quantity as 0, so both pass. The title is
 * checked here but not trimmed in the work.
 */
function checkWork(work: NewPlanWork) {
  titleIn(work);
  const days = work.duration_days ?? 1;
  if (days < 1 || days > LONGEST_DAYS) throw invalid(`Длительность — от 1 до ${LONGEST_DAYS} дней`);
  if ((work.quantity ?? 0) < 0) throw invalid('Объём не может быть отрицательным');
}

const countsOf = (tasks: WorkPrepTask[]) => ({
  prep_tasks_done: tasks.filter(({ done }) => done).length,
  prep_tasks_total: tasks.length,
});

/**
 * Tasks and resources have routes of their own, so a work carries just the task counts. The asked
 * start, not_before, stays internal.
 */
const showWork = ({ tasks, resources, not_before, ...work }: StoredWork) => ({ ...work, ...countsOf(tasks) });

function addPlans(api: Hono, db: Db) {
  const planOf = (c: Context) => find(db.plans, c.req.param('plan'));
  // Looks in the plan of the path unless the caller passes one; edits pass openPlanOf(c) so that a
  // closed plan is refused before the work is looked up.
  const workOf = (c: Context, plan = planOf(c)) => find(plan.works, c.req.param('work'));
  function openPlanOf(c: Context) {
    const plan = planOf(c);
    if (plan.status === 'approved' || plan.status === 'archived') {
      throw new Refusal(409, 'Утверждённый план изменить нельзя');
    }
    return plan;
  }

  const head = ({ works, dependencies, ...plan }: StoredPlan) => ({
    ...plan,
    work_object_title: titleOf(db.objects, plan.work_object_id),
  });
  const show = (plan: StoredPlan) => ({
    ...head(plan),
    works: plan.works.map(showWork),
    dependencies: plan.dependencies,
  });

  api.get('/plans/', (c) =>
    c.json(
      db.plans
        .filter((plan) => plan.organization_id === c.req.query('organization_id'))
        .map((plan) => ({
          ...head(plan),
          works_count: plan.works.length,
          ...countsOf(plan.works.flatMap(({ tasks }) => tasks)),
        })),
    ),
  );
  api.post('/plans/', async (c) => {
    const body = await bodyOf(c);
    const work_object_id = body.work_object_id ? find(db.objects, body.work_object_id).id : null;
    const organization_id = String(body.organization_id);
    return c.json(show(makePlan(db, { title: titleIn(body), organization_id, work_object_id, works: [] })), 201);
  });
  api.get('/plans/:plan', (c) => c.json(show(planOf(c))));
  api.patch('/plans/:plan', async (c) => {
    const body = await bodyOf(c);
    // A status change can't go through openPlanOf, which would refuse the step from approved to
    // archived.
    const plan = 'status' in body ? planOf(c) : openPlanOf(c);
    if ('status' in body && !NEXT_STATUSES[plan.status ?? '']?.includes(String(body.status))) {
      throw new Refusal(409, 'Статус плана уже изменён');
    }
    return c.json(show(Object.assign(plan, body)));
  });
  api.post('/plans/:plan/schedule', (c) => {
    const plan = openPlanOf(c);
    // Without start_date the count begins at the earliest start that a work asked for, or today.
    // With it, that day replaces the asked start of all the works.
    schedule(plan, c.req.query('start_date'));
    return c.json(show(plan));
  });

  api.post('/plans/:plan/works', async (c) => {
    const { works } = openPlanOf(c);
    const body = await c.req.json<NewPlanWork>();
    checkWork(body);
    // The fields after the spread win over the same ones in the body. The number follows that of
    // the last work, so after 7 comes 8, and an empty plan starts at 1.
    const work: StoredWork = {
      ...body,
      id: newId('work'),
      order_no: (works.at(-1)?.order_no ?? 0) + 1,
      not_before: body.start_date,
      status: 'planned',
      approval_status: 'not_submitted',
      tasks: [],
      resources: [],
    };
    works.push(work);
    return c.json(showWork(work), 201);
  });
  api.patch('/plans/:plan/works/:work', async (c) => {
    const work = workOf(c, openPlanOf(c));
    const body = await bodyOf(c);
    checkWork({ ...work, ...body });
    // A new start date is also remembered as the asked one, which the next schedule respects.
    // Without start_date in the body the last argument is false, which Object.assign ignores, so
    // the old wish stays.
    return c.json(showWork(Object.assign(work, body, 'start_date' in body && { not_before: body.start_date })));
  });
  api.delete('/plans/:plan/works/:id', (c) => {
    const plan = openPlanOf(c);
    const id = c.req.param('id');
    // Links at both ends go with the work, so that none is left naming a work that is gone.
    plan.dependencies = plan.dependencies.filter((link) => link.work_from_id !== id && link.work_to_id !== id);
    return remove(c, plan.works);
  });

  api.post('/plans/:plan/dependencies', async (c) => {
    const { works, dependencies } = openPlanOf(c);
    const link = { ...(await c.req.json<Omit<PlanDependency, 'id'>>()), id: newId('link') };
    const [from, to] = [find(works, link.work_from_id).id, find(works, link.work_to_id).id];
    if (Math.abs(link.lag_days) > LONGEST_DAYS) throw invalid(`Задержка — не больше ${LONGEST_DAYS} дней`);
    if (dependencies.some((other) => other.work_from_id === from && other.work_to_id === to)) {
      throw new Refusal(409, 'Такая связь уже есть');
    }
    // Called for its refusal alone, and before the push, so a link that closes a circle never gets
    // stored. With A before B already there, B before A leaves no work free to go first; a work
    // linked to itself fails the same way.
    inOrder(works, [...dependencies, link]);
    dependencies.push(link);
    return c.json(link, 201);
  });
  api.delete('/plans/:plan/dependencies/:id', (c) => remove(c, openPlanOf(c).dependencies));

  const WORK = '/plans/:plan/works/:work';
  // Approval looks at the state of the work and not at that of the plan, so it also runs on an
  // approved plan.
  api.post(`${WORK}/approval`, async (c) => {
    const work = workOf(c);
    const step = APPROVAL_STEPS[String((await bodyOf(c)).action)];
    if (!step) throw invalid('Неизвестное действие');
    if (!step.from.includes(work.approval_status ?? '')) throw new Refusal(409, 'Согласование работы уже изменено');
    work.approval_status = step.to;
    return c.json(showWork(work));
  });

  api.get(`${WORK}/tasks`, (c) => c.json(workOf(c).tasks));
  api.post(`${WORK}/tasks`, async (c) => {
    const task = { id: newId('prep-task'), title: titleIn(await bodyOf(c)), done: false, activated: false };
    workOf(c, openPlanOf(c)).tasks.push(task);
    return c.json(task, 201);
  });
  api.patch(`${WORK}/tasks/:id/done`, async (c) => {
    const task = find(workOf(c).tasks, c.req.param('id'));
    task.done = Boolean((await bodyOf(c)).done);
    return c.json(task);
  });
  api.delete(`${WORK}/tasks/:id`, (c) => remove(c, workOf(c).tasks));

  api.get(`${WORK}/resources`, (c) => c.json(workOf(c).resources));
  api.post(`${WORK}/resources`, async (c) => {
    const body = await bodyOf(c);
    const resource = { id: newId('resource'), category: String(body.category), title: titleIn(body) };
    workOf(c, openPlanOf(c)).resources.push(resource);
    return c.json(resource, 201);
  });
  api.delete(`${WORK}/resources/:id`, (c) => remove(c, workOf(c).resources));
}

/**
 * Adds the plans list to the shared Db type by declaration merging; the records below fill it.
 */
declare module '../kit/db' {
  interface Db {
    plans: StoredPlan[];
  }
}

export const plansSubject: Subject = {
  records: () => ({ plans: makePlans() }),
  routes: addPlans,
};
