/*
 * Serves the page that a worker opens by a personal link, from sign-in to their own marks, tools,
 * materials, payments, reports and document photos. addSignIn registers the sign-in routes and
 * returns signedIn, which the other routes call to learn whose records they may touch. Records are
 * then narrowed to that worker's id before anything is looked up by an id from the path. The
 * tokens live in memory inside addSignIn, so they are gone when the process restarts.
 */
import { randomUUID } from 'node:crypto';
import type { Context, Hono } from 'hono';
import { phoneDigits } from '../account/auth';
import { checklistOf } from '../docs/idDocuments';
import { bodyOf, find, titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { settings } from '../kit/settings';
import { showMovement } from '../stock/journal';
import { reversalOf } from '../stock/movements';
import type { Subject } from '../subject';
import { toolRules } from '../tools/toolRules';
import { dateOf } from './marks';
import { addReportSteps, createReport, receiveFrame, showReport, showRow } from './reportRules';

const BASE = '/public/worker/:link';

/** The id of the worker behind a request. */
type SignedIn = (c: Context) => string;

/** The page has tokens of its own: each opens one worker's link, and a staff token opens none. */
function addSignIn(api: Hono, db: Db): SignedIn {
  // Token to worker id. A new sign-in adds an entry and leaves earlier ones working.
  const tokens = new Map<string, string>();

  // Runs on signed-in requests too, through signedIn, so blocking or archiving a worker shuts the
  // page at once even for a token already given out.
  function byLink(c: Context) {
    const worker = db.workers.find(({ view_token }) => view_token === c.req.param('link'));
    if (!worker) throw new Refusal(404, 'Ссылка недействительна или устарела');
    if (worker.is_blocked || worker.is_archived) throw new Refusal(403, 'Доступ закрыт — обратитесь к руководителю');
    return worker;
  }

  function byPhone(c: Context, phone: unknown) {
    const worker = byLink(c);
    const digits = phoneDigits(phone);
    // Without the test for no digits, a missing phone could match a worker who has none written
    // down.
    if (!digits || digits !== phoneDigits(worker.phone_number)) {
      throw new Refusal(400, 'Номер не совпадает с телефоном работника');
    }
    return worker;
  }

  // Answers before sign-in, so it picks out the name and payment type and leaves the rest of the
  // worker's record behind.
  api.get(BASE, (c) => {
    const { surname, name, patronymic, payment_type } = byLink(c);
    return c.json({ worker: { surname, name, patronymic, payment_type } });
  });
  api.post(`${BASE}/send_code`, async (c) => {
    byPhone(c, (await bodyOf(c)).phone);
    return c.json(settings.smsCodeInReply ? { dev_code: settings.smsCode } : {});
  });
  // Takes the phone again because the server keeps nothing from send_code; the code is compared
  // with the same setting that send_code may show.
  api.post(`${BASE}/verify_code`, async (c) => {
    const { phone, code } = await bodyOf(c);
    const { id } = byPhone(c, phone);
    if (code !== settings.smsCode) throw new Refusal(400, 'Неверный код');
    const access_token = randomUUID();
    tokens.set(access_token, id);
    return c.json({ access_token });
  });

  // The link is checked first, so a dead link answers 404 or 403 before 401. The token must belong
  // to this very link's worker: one gained through another link maps to another id, and an unknown
  // one maps to undefined.
  return (c) => {
    const { id } = byLink(c);
    const token = c.req.header('Authorization')?.replace('Bearer ', '') ?? '';
    if (tokens.get(token) !== id) throw new Refusal(401, 'Войдите по коду из SMS');
    return id;
  };
}

/**
 * Sorts the given array in place, so callers pass a fresh one from filter or map, never the
 * store's own. Dates are compared as text, which is right for year-first dates. Inside, dateOf is
 * the parameter and hides the imported function.
 */
const newestFirst = <T>(list: T[], dateOf: (item: T) => unknown) =>
  list.sort((a, b) => String(dateOf(b)).localeCompare(String(dateOf(a))));

function addOwnRecords(api: Hono, db: Db, signedIn: SignedIn) {
  const issues: Row[] = db.toolIssues;
  const issuesTo = (id: string) => issues.filter((row) => row.recipient_type === 'worker' && row.recipient_id === id);

  api.get(`${BASE}/timesheet`, (c) => {
    const id = signedIn(c);
    const marks = db.workDays.filter(({ worker_id }) => worker_id === id);
    return c.json({ work_days: newestFirst(marks, dateOf) });
  });
  api.get(`${BASE}/tool_issues`, (c) =>
    c.json(
      issuesTo(signedIn(c))
        .filter(({ status }) => status === 'waiting')
        .map(({ id, tool_id, comment }) => ({ id, tool_name: titleOf(db.tools, tool_id), comment })),
    ),
  );
  api.post(`${BASE}/tool_issues/:id/respond`, async (c) => {
    // Sought among this worker's issues alone, so the id of somebody else's issue finds nothing.
    const issue = find(issuesTo(signedIn(c)), c.req.param('id'));
    const { response, comment } = await bodyOf(c);
    // Needed before the answer is reduced to a boolean, where a misspelt response would pass for a
    // refusal of the tool.
    if (response !== 'accepted' && response !== 'declined') throw invalid('Неизвестный ответ');
    toolRules(db).answer(issue, response === 'accepted', comment);
    return c.json(null);
  });
  api.get(`${BASE}/materials`, (c) => {
    const id = signedIn(c);
    // Leaves what still counts as handed over: neither a reversal nor an issue that has since been
    // reversed.
    const issued = db.movements
      .filter((row) => row.posted && row.movement_type === 'issue' && !row.reversal_of_id)
      .filter((row) => row.recipient_type === 'worker' && row.recipient_id === id && !reversalOf(db, row))
      .map((row) => {
        // The fields are named one by one so that the rest of the movement doesn't reach the
        // worker.
        const { id, material_title, quantity, unit, movement_date, work_object_title, comment } = showMovement(db, row);
        return { id, material_title, quantity, unit, movement_date, work_object_title, comment };
      });
    return c.json(newestFirst(issued, (row) => row.movement_date));
  });
  api.get(`${BASE}/payments`, (c) => {
    const id = signedIn(c);
    const payments = db.operations
      .filter((row) => row.counterparty_worker_id === id && row.transaction_status !== 'cancelled')
      .map(({ id, amount, transaction_status: status, transaction_date, category, comment }) => ({
        id,
        amount,
        status,
        transaction_date,
        category,
        comment,
      }));
    return c.json(newestFirst(payments, (row) => row.transaction_date));
  });
}

function addOwnWork(api: Hono, db: Db, signedIn: SignedIn) {
  // Once an order leaves OPEN or the worker leaves its team, its drafts and its place in the
  // report form go with it.
  const ordersOf = (id: string) =>
    db.workOrders.filter(({ status, team }) => status === 'OPEN' && team.some(({ worker_id }) => worker_id === id));
  const reportsOf = (id: string) => db.workerReports.filter(({ author_worker_id }) => author_worker_id === id);

  // Both document routes pass through here, so a document that is no longer a draft is neither
  // listed nor given photos.
  function draftsOf(c: Context) {
    const order = find(ordersOf(signedIn(c)), c.req.param('order'));
    return db.idDocuments.filter(({ work_order_id, status }) => work_order_id === order.id && status === 'draft');
  }

  // Must be registered before the `/reports/:id` routes below, which would otherwise take
  // "report_options" for an id. The worker's own objects come first; the stable sort keeps the
  // store's order within both groups.
  api.get(`${BASE}/reports/report_options`, (c) => {
    const worker = signedIn(c);
    const isMine = (id: string) => db.objectMembers.some((row) => row.object_id === id && row.worker_id === worker);
    return c.json({
      objects: db.objects
        .filter(({ status }) => status !== 'COMPLETED')
        .map(({ id, title }) => ({ id, title, mine: isMine(id) }))
        .sort((a, b) => Number(b.mine) - Number(a.mine)),
      orders: ordersOf(worker).map(({ id, title, object_id }) => ({
        id,
        title,
        object_id,
        object_title: titleOf(db.objects, object_id),
      })),
    });
  });
  api.get(`${BASE}/reports`, (c) => c.json(reportsOf(signedIn(c)).map((report) => showRow(db, report))));
  api.post(`${BASE}/reports`, async (c) => {
    const author_worker_id = signedIn(c);
    const body = await bodyOf(c);
    // The result is dropped: the call is there to refuse an order that isn't open or isn't this
    // worker's, which createReport doesn't check.
    if (body.work_order_id) find(ordersOf(author_worker_id), body.work_order_id);
    return c.json(showReport(db, createReport(db, body, { author_worker_id })), 201);
  });
  // The shared steps see reports through this lookup alone, so a worker can't open, change or send
  // another's.
  addReportSteps(api, db, `${BASE}/reports/:id`, (c) => find(reportsOf(signedIn(c)), c.req.param('id')));

  api.get(`${BASE}/orders/:order/documents`, (c) =>
    c.json(
      draftsOf(c).map(({ id, type_title, number, doc_date, photos }) => ({
        id,
        type_title,
        number,
        doc_date,
        checklist: checklistOf(photos),
      })),
    ),
  );
  api.post(`${BASE}/orders/:order/documents/:id/photos`, async (c) => {
    // The act is found before the upload is read, so a request for a wrong document stops before
    // its file is taken in.
    const act = find(draftsOf(c), c.req.param('id'));
    act.photos.push(await receiveFrame(c));
    return c.json(null, 201);
  });
}

/**
 * signedIn has to be made once and shared, since the tokens it knows are held inside that one
 * call.
 */
export const portalSubject: Subject = {
  publicRoutes: (api, db) => {
    const signedIn = addSignIn(api, db);
    addOwnRecords(api, db, signedIn);
    addOwnWork(api, db, signedIn);
  },
};
