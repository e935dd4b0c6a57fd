/*
 * Serves a company's tools: the register, their issues to people, their movements and their
 * documents. Handlers read the request, find the row in the arrays of db, let a rule from
 * toolRules change it, and mostly answer with a copy enriched by names and totals. Those arrays
 * are shared state, so a change made through a link is seen at once by the signed-in routes.
 * Derived values such as the residual price are worked out at each reading and not stored. The
 * link page is registered apart from the other routes, through publicRoutes.
 */
import type { Hono } from 'hono';
import { DAY_MS } from '@/core/text/days';
import { roundKopecks } from '@/core/text/numbers';
import { bodyOf, collection, find, matches, newId, titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { addDocumentFiles, receiveFile } from '../kit/files';
import { pageOf } from '../kit/lists';
import { placeName, recipientName } from '../stock/places';
import type { Subject } from '../subject';
import { makeTools } from './demo/tools';
import { type Place, toolRules } from './toolRules';

const BASE = '/organizations/:org/tools';

/**
 * The mean length of a month, 30.4375 days, so write-off steps don't fall on calendar dates.
 */
const MONTH_MS = (365.25 / 12) * DAY_MS;

/** What is left of a price that is written off in equal parts, month by month. */
function residualOf({ price, useful_life_months, commissioned_at }: Row) {
  // A missing or zero price, life or start date gives null, meaning "not known", which differs
  // from 0, "fully written off". It also keeps the division below from meeting a zero.
  if (!price || !useful_life_months || !commissioned_at) return null;
  const months = Math.floor((Date.now() - Date.parse(String(commissioned_at))) / MONTH_MS);
  // The spent share is held between 0 and 1: a start date in the future leaves the full price, and
  // a tool past its life is worth 0. With a price of 12000, a life of 24 months and 6 whole months
  // gone, the share is 0.25 and 9000 is left.
  return roundKopecks(Number(price) * (1 - Math.min(Math.max(0, months / Number(useful_life_months)), 1)));
}

/** The page behind the link of an SMS: open to whoever holds the link. */
function addPublicTools(api: Hono, db: Db) {
  const tools: Row[] = db.tools;
  const issues: Row[] = db.toolIssues;
  const { answer, showIssue } = toolRules(db);
  const byLink = (token: unknown) => {
    const found = issues.find((row) => row.link_token === token);
    if (!found) throw new Refusal(404, 'Ссылка недействительна или устарела');
    return found;
  };
  // The recipient may be a user of the staff and not a worker; then no worker has that id and the
  // token is null.
  const show = (row: Row) => ({
    ...showIssue(row),
    tool_inventory_number: find(tools, row.tool_id).inventory_number,
    worker_view_token: db.workers.find(({ id }) => id === row.recipient_id)?.view_token ?? null,
  });
  api.get('/public/tools/my/:token', (c) => c.json(show(byLink(c.req.param('token')))));
  api.post('/public/tools/issues/:id/confirm', async (c) => {
    const { token, response, comment } = await bodyOf(c);
    const row = byLink(token);
    // The token must belong to the very issue named in the path, so a link to one tool can't
    // answer for another.
    if (row.id !== c.req.param('id')) throw new Refusal(403, 'Ссылка выдана на другой инструмент');
    // Only the exact word 'confirm' accepts the tool; any other response reaches the rule as
    // false.
    answer(row, response === 'confirm', comment);
    return c.json(show(row));
  });
}

function addTools(api: Hono, db: Db) {
  const tools: Row[] = db.tools;
  const issues: Row[] = db.toolIssues;
  const movements: Row[] = db.toolMovements;
  const documents: Row[] = db.toolDocuments;
  const rules = toolRules(db);
  const { placeOf, put, log, issue, answer, takeBack, move, showIssue } = rules;

  // A place is a pair of type and id. Anything else gives null, which lets showMovement fall back
  // to the person's name.
  const nameOf = (place: unknown) => (Array.isArray(place) ? placeName(db, place[0], place[1]) : null);
  const of = (rows: Row[], tool: Row) => rows.filter((row) => row.tool_id === tool.id);
  const inStock = (tool: Row) => ['warehouse', 'object'].includes(String(tool.current_location_kind));

  /** A person stands for the place at their end of an issue or a return. */
  function showMovement(row: Row) {
    const person = recipientName(db, row.recipient_type, row.recipient_id);
    return {
      ...row,
      from_location_name: nameOf(row.from) ?? person,
      to_location_name: nameOf(row.to) ?? person,
      recipient_name: person,
      created_by_name: recipientName(db, 'user', row.created_by_id),
    };
  }

  // Gathers what a tool card shows from issues, receipts and documents. It returns a new object,
  // so the stored tool keeps only its own fields.
  function show(tool: Row) {
    const active = rules.openIssueOf(tool);
    // A tool that is not in stock has no place of its own: both parts are null, and the open issue
    // tells who has it.
    const [type, id] = inStock(tool) ? placeOf(tool) : [null, null];
    // Receipts point at tools, not the other way round, so the source is found by looking through
    // the items of each receipt. Items without tool_ids are skipped.
    const receipt = db.receipts.find(({ tool_items }) =>
      tool_items.some(({ tool_ids }) => tool_ids?.includes(tool.id)),
    );
    // The stored fields are spread first so that the derived ones win, as when a photo document
    // replaces the tool's photo_url. The object named by the open issue goes before the one where
    // the tool lies. The last movement is the first one found, which needs the newest movements at
    // the head of the array.
    return {
      ...tool,
      current_location_type: type,
      current_location_id: id,
      current_location_name: placeName(db, type, id),
      current_work_object_title: titleOf(db.objects, active?.work_object_id ?? (type === 'object' && id)),
      current_recipient_name: active ? showIssue(active).recipient_name : null,
      photo_url: of(documents, tool).find(({ kind }) => kind === 'photo')?.source_file_url ?? tool.photo_url,
      has_certificate: of(documents, tool).some(({ kind }) => kind === 'certificate'),
      active_issue: active ? showIssue(active) : null,
      source_document: receipt && {
        ...receipt,
        counterparty_name: titleOf(db.counterparties, receipt.counterparty_id),
      },
      cost_total: tool.price,
      residual_value: residualOf(tool),
      documents_count: of(documents, tool).length,
      movements_count: of(movements, tool).length,
      issued_count: of(issues, tool).length,
      last_movement_at: of(movements, tool)[0]?.movement_date ?? null,
    };
  }

  api.get(`${BASE}/movements`, (c) => {
    // The page is cut before the names are added, so only rows that are sent get looked up.
    const found = movements.filter((row) => matches(row, c.req.query(), ['tool_id']));
    return c.json(pageOf(found, c.req.query()).map(showMovement));
  });
  api.get(`${BASE}/balances`, (c) => {
    const { tool_id } = c.req.query();
    // Tools in someone's hands are left out. Each remaining tool is a line of its own with
    // quantity 1, hence its own price as the average.
    const lying = tools.filter((tool) => inStock(tool) && (!tool_id || tool.id === tool_id));
    return c.json(
      lying.map((tool) => ({
        tool_id: tool.id,
        tool_title: tool.title,
        inventory_number: tool.inventory_number,
        location_type: tool.current_location_type,
        location_id: tool.current_location_id,
        location_name: nameOf(placeOf(tool)),
        quantity: 1,
        avg_price: tool.price,
      })),
    );
  });
  api.get(`${BASE}/issues`, (c) =>
    c.json(issues.filter((row) => matches(row, c.req.query(), ['tool_id'])).map(showIssue)),
  );
  api.get(`${BASE}/issues/:id/history`, (c) => c.json(find(issues, c.req.param('id')).history));
  api.post(`${BASE}/issues/:id/respond`, async (c) => {
    const { response, comment } = await bodyOf(c);
    // The word here is 'accept', while the link page sends 'confirm'; both end in the same rule.
    answer(find(issues, c.req.param('id')), response === 'accept', comment);
    return c.json(null);
  });
  api.post(`${BASE}/issues/:id/return`, async (c) => {
    takeBack(find(issues, c.req.param('id')), await bodyOf(c));
    return c.json(null);
  });
  api.post(`${BASE}/:id/issues`, async (c) =>
    c.json(showIssue(issue(find(tools, c.req.param('id')), await bodyOf(c))), 201),
  );
  api.post(`${BASE}/:id/move`, async (c) => {
    const tool = find(tools, c.req.param('id'));
    // The destination is taken out of the body, and all the rest goes to the rule as details of
    // the movement.
    const { to_location_type, to_location_id, ...details } = await bodyOf(c);
    move(tool, [to_location_type, to_location_id], details);
    return c.json(show(tool));
  });
  api.patch(`${BASE}/:id/status`, async (c) => {
    const tool = find(tools, c.req.param('id'));
    const { status, comment } = await bodyOf(c);
    // Any status other than 'retired' is handled as a breakdown.
    if (status === 'retired') rules.retire(tool, comment);
    else rules.breakDown(tool, comment);
    return c.json(null);
  });
  // A new tool comes into a warehouse first; from there it goes to an object or to a person.
  api.post(`${BASE}/`, async (c) => {
    // These four fields steer the first steps of the tool and are kept out of its row.
    const { warehouse_id, assign_object_id, issue_recipient_type, issue_recipient_id, ...fields } = await bodyOf(c);
    const recipient = issue_recipient_id
      ? { recipient_type: issue_recipient_type, recipient_id: issue_recipient_id }
      : undefined;
    if (!fields.title) throw new Refusal(400, 'Укажите название');
    // The recipient is checked before anything is stored, so a refusal here leaves no half-made
    // tool behind.
    if (recipient) rules.refuseStranger(recipient);
    const tool: Row = { ...fields, id: newId('tool') };
    const store: Place = ['warehouse', warehouse_id ?? null];
    // The tool needs a place before it can move on, so it is put into the warehouse and its
    // receipt logged first. If both an object and a person are given, it goes to the object and
    // then to the person.
    put(tool, store);
    tools.unshift(tool);
    log(tool, 'receipt', { to: store, price: tool.price, amount: tool.price });
    if (assign_object_id) move(tool, ['object', assign_object_id]);
    if (recipient) issue(tool, recipient);
    return c.json(show(tool), 201);
  });
  collection(api, `${BASE}/`, tools, {
    // The query calls the field tool_status, the row calls it status; without a value every tool
    // is listed.
    listed: (tool, { tool_status }) => !tool_status || tool.status === tool_status,
    show,
  });

  api.post('/tool_documents/', async (c) => {
    // The new id is written after the received fields, so it wins over an id among them.
    const made = { ...(await receiveFile(c)), id: newId('tool-document') };
    documents.push(made);
    return c.json(made, 201);
  });
  // The changes come as form fields, not JSON, and are merged into the stored row.
  api.patch('/tool_documents/:id', async (c) =>
    c.json(Object.assign(find(documents, c.req.param('id')), await c.req.parseBody())),
  );
  collection(api, '/tool_documents/', documents, { listed: (row, query) => matches(row, query, ['tool_id', 'kind']) });
}

/**
 * Adds the arrays returned by makeTools to the type of db, so a new array there is typed here
 * without further work.
 */
declare module '../kit/db' {
  interface Db extends ReturnType<typeof makeTools> {}
}

export const toolsSubject: Subject = {
  records: makeTools,
  publicRoutes: (api, db) => {
    addPublicTools(api, db);
    addDocumentFiles(api, '/tool_documents', db.toolDocuments);
  },
  routes: addTools,
  search: (db) => [
    {
      type: 'tool',
      rows: db.tools,
      about: ({ inventory_number, article }) => [inventory_number, article],
      path: '/tools/card/',
    },
  ],
};
