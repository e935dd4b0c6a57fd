/*
 * Serves uploaded estimates and turns them into plans, with the parse merely simulated. An upload
 * or a reparse stores the estimate as parsing with a due time, and no timer runs: the next request
 * that reads the estimate finishes the parse through caughtUp. Handlers therefore reach a stored
 * estimate through caughtUp, save for deletion. Once there are items, worksOf turns them into
 * works for a new plan.
 */
import type { Context, Hono } from 'hono';
import type { EstimateItem } from '@/api/docs/estimates';
import { find, newId } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import type { Subject } from '../subject';
import { makeEstimates, parsed, type StoredEstimate } from './demo/estimates';
import { makePlan, type WorkDraft } from './planDraft';
import { remove, titleIn } from './plans';

const PARSE_MS = 2000;

/** The form of an upload. No file is really read: one that holds something and has the right ending counts as read. */
export async function receiveDocument(c: Context, ending: RegExp) {
  const { file, ...fields } = await c.req.parseBody();
  if (!file || typeof file === 'string' || Array.isArray(file)) throw invalid('Приложите файл');
  // A wrong ending or an empty file is not refused here. The upload is accepted, and the parse
  // fails later because readable is false.
  return { fields, name: file.name, readable: file.size > 0 && ending.test(file.name) };
}

/** A work for each item, one after another; a dearer one takes longer. */
export const worksOf = (items: EstimateItem[]): WorkDraft[] =>
  items.map(({ title, quantity, unit, total }) => ({
    title: title ?? '',
    days: 1 + Math.ceil((total ?? 0) / 80_000),
    quantity,
    unit,
  }));

/**
 * Made anew for each parse, since due counts from the moment of the call.
 */
const parsing = () => ({ status: 'parsing', items: [], error_message: null, due: Date.now() + PARSE_MS });

/** Time does its work when somebody looks. */
function caughtUp(estimate: StoredEstimate) {
  // Clearing due keeps a finished parse from running again over later changes, such as the status
  // plan_ready. An estimate without due is left as it is, so the demo one in parsing stays there
  // until a reparse.
  if (estimate.due && estimate.due <= Date.now())
    Object.assign(estimate, parsed(estimate.readable), { due: undefined });
  return estimate;
}

/**
 * Keeps the two simulation fields out of replies, and the items too, which have their own route.
 */
const show = ({ items, readable, due, ...estimate }: StoredEstimate) => estimate;

function addEstimates(api: Hono, db: Db) {
  const estimateOf = (c: Context) => caughtUp(find(db.estimates, c.req.param('id')));

  api.get('/estimate_documents/', (c) => {
    const own = db.estimates.filter(({ organization_id }) => organization_id === c.req.query('organization_id'));
    return c.json(own.map(caughtUp).map(show));
  });
  api.post('/estimate_documents/', async (c) => {
    const { fields, name, readable } = await receiveDocument(c, /\.(xlsx?|docx?)$/i);
    const hour_rate = fields.hour_rate ? Number(fields.hour_rate) : null;
    // Written as a negated >= so that NaN is refused as well: text that is no number would slip
    // past a plain < 0. An empty field is null and passes.
    if (!((hour_rate ?? 0) >= 0)) throw invalid('Стоимость часа не может быть отрицательной');
    const estimate: StoredEstimate = {
      id: newId('estimate'),
      organization_id: String(fields.organization_id),
      title: titleIn(fields),
      source_file_name: name,
      total_amount: null,
      hour_rate,
      work_object_id: fields.work_object_id ? find(db.objects, fields.work_object_id).id : null,
      work_order_id: fields.work_order_id ? find(db.workOrders, fields.work_order_id).id : null,
      created_at: new Date().toISOString(),
      readable,
      ...parsing(),
    };
    db.estimates.unshift(estimate);
    return c.json(show(estimate), 201);
  });
  api.get('/estimate_documents/:id', (c) => c.json(show(estimateOf(c))));
  api.delete('/estimate_documents/:id', (c) => remove(c, db.estimates));
  api.get('/estimate_documents/:id/items', (c) => c.json(estimateOf(c).items));
  api.post('/estimate_documents/:id/reparse', (c) => c.json(show(Object.assign(estimateOf(c), parsing()))));
  api.post('/estimate_documents/:id/generate_plan', (c) => {
    const estimate = estimateOf(c);
    const { title, organization_id, work_object_id, items } = estimate;
    // Items are empty both while a parse is under way and after it failed, so either state is
    // refused.
    if (items.length === 0) throw new Refusal(409, 'Смета ещё не разобрана');
    const plan_id = makePlan(db, { title, organization_id, work_object_id, works: worksOf(items) }).id;
    Object.assign(estimate, { status: 'plan_ready', plan_id });
    return c.json({ plan_id });
  });
}

declare module '../kit/db' {
  interface Db {
    estimates: StoredEstimate[];
  }
}

export const estimatesSubject: Subject = {
  records: () => ({ estimates: makeEstimates() }),
  routes: addEstimates,
};
