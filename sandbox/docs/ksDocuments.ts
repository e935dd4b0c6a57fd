/*
 * Serves КС-2 acts and the КС-3 certificates that sum them up. Both kinds live in one array and
 * pass through build, which checks a body and returns a complete document or throws before
 * anything is stored. Lines and summaries are stored, while totals and the object's title are
 * added by show for each reply. Changing and deleting go through draftOf, which lets drafts alone
 * pass.
 */
import type { Context, Hono } from 'hono';
import type { Ks2Body, Ks3Body } from '@/api/docs/ksDocuments';
import { dayRu, money } from '@/core/text/format';
import { newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { sendDocx } from '../kit/docx';
import { invalid, notFound, Refusal } from '../kit/errors';
import type { Subject } from '../subject';
import { makeKsDocuments } from './demo/ksDocuments';
import { actLines, type KsHead, ksNumber, type StoredKs, summarize, totalsOf } from './ksSums';

type Body = Ks2Body & Ks3Body & { work_object_id?: string };
/**
 * What the server decides. A body cannot set these, save that a new document takes its object from
 * the body once that object is found.
 */
type Identity = Pick<KsHead, 'id' | 'number' | 'status' | 'work_object_id'>;

const BASE = '/organizations/:org/ks_documents';
/**
 * The pattern lets ks2 and ks3 through; any other kind matches no route.
 */
const OF_KIND = `${BASE}/:kind{ks[23]}`;
const LABELS = { ks2: 'КС-2', ks3: 'КС-3' };

/** The document that a body makes, or its refusal. */
function build(db: Db, kind: string, { id, number, status, work_object_id }: Identity, body: Body): StoredKs {
  const { items = [], included_document_ids = [], ...fields } = body;
  // The identity comes after the fields, so a status or number sent in the body is overwritten.
  const head = { ...fields, id, number, status, work_object_id };
  if (!head.doc_date || !head.period_start || !head.period_end) throw invalid('Укажите дату и отчётный период');
  // The dates are compared as text, which is right for year-month-day strings. A period of a
  // single day passes.
  if (head.period_start > head.period_end) throw invalid('Начало периода позже конца');
  // A null rate passes both comparisons; the demo has a draft without VAT.
  if (head.vat_rate < 0 || head.vat_rate > 100) throw invalid('Ставка НДС — от 0 до 100');

  if (kind === 'ks2') {
    if (items.length === 0) throw invalid('В акте нет позиций');
    if (items.some((line) => line.quantity < 0 || line.price < 0)) {
      throw invalid('Количество и цена не могут быть отрицательными');
    }
    return { ...head, kind, items: actLines(items) };
  }
  if (db.ksDocuments.some((act) => included_document_ids.includes(act.id) && act.work_object_id !== work_object_id)) {
    throw new Refusal(400, 'Акт КС-2 относится к другому объекту');
  }
  const summary = summarize(head, db.ksDocuments, included_document_ids);
  if (summary.items.length === 0) throw new Refusal(400, 'За отчётный период нет актов КС-2');
  return { ...head, kind: 'ks3', ...summary };
}

function addKsDocuments(api: Hono, db: Db) {
  // The same array that build reads through db, so it has to be changed in place, never replaced.
  const documents = db.ksDocuments;
  const show = (document: StoredKs) => ({
    ...document,
    ...totalsOf(document),
    work_object_title: titleOf(db.objects, document.work_object_id),
  });
  function documentOf(c: Context) {
    // Both must match: the id of a certificate under /ks2/ is not found.
    const found = documents.find(({ kind, id }) => kind === c.req.param('kind') && id === c.req.param('id'));
    if (!found) throw notFound();
    return found;
  }
  function draftOf(c: Context, refusal: string) {
    const document = documentOf(c);
    if (document.status !== 'draft') throw new Refusal(409, refusal);
    return document;
  }
  function nextNumber(kind: string) {
    const serials = documents.filter((other) => other.kind === kind).map(({ number }) => Number(number.slice(2)));
    // Takes the highest serial, not the count, so deleting from the middle causes no duplicate: 1,
    // 2 and 4 give 5. The 0 makes the first number 1 when there are none of the kind.
    return ksNumber(kind, Math.max(0, ...serials) + 1);
  }

  api.get(`${BASE}/`, (c) => {
    const { kind, work_object_id } = c.req.query();
    const listed = documents.filter(
      (document) => document.kind === kind && (!work_object_id || document.work_object_id === work_object_id),
    );
    return c.json(listed.map(show));
  });
  api.post(OF_KIND, async (c) => {
    const kind = c.req.param('kind');
    const body = await c.req.json<Body>();
    const object = db.objects.find(({ id }) => id === body.work_object_id);
    if (!object) throw invalid('Объект не найден');
    const identity = { id: newId(kind), number: nextNumber(kind), status: 'draft', work_object_id: object.id };
    const document = build(db, kind, identity, body);
    documents.unshift(document);
    return c.json(show(document), 201);
  });
  api.get(`${OF_KIND}/:id`, (c) => c.json(show(documentOf(c))));
  api.patch(`${OF_KIND}/:id`, async (c) => {
    const body = await c.req.json<Body>();
    const draft = draftOf(c, 'Изменить можно только черновик');
    // The draft serves as its own identity and so keeps its id, number and object. The body must
    // again bring the dates and, for an act, the lines, since build does not fall back on the
    // stored ones.
    return c.json(show(Object.assign(draft, build(db, draft.kind, draft, body))));
  });
  api.delete(`${OF_KIND}/:id`, (c) => {
    // draftOf returns the stored object itself or throws, so indexOf finds it and splice never
    // gets -1.
    documents.splice(documents.indexOf(draftOf(c, 'Удалить можно только черновик')), 1);
    return c.body(null, 204);
  });
  api.get(`${OF_KIND}/:id/docx`, (c) => {
    const { kind, number, doc_date, work_object_title, items, total } = show(documentOf(c));
    return sendDocx(c, [
      `${LABELS[kind]} № ${number} от ${dayRu(doc_date)}`,
      `Объект: ${work_object_title}`,
      ...items.map(({ index, name }) => `${index}. ${name}`),
      `Всего с НДС: ${money(total)}`,
    ]);
  });
}

declare module '../kit/db' {
  interface Db {
    ksDocuments: StoredKs[];
  }
}

export const ksDocumentsSubject: Subject = {
  records: () => ({ ksDocuments: makeKsDocuments() }),
  routes: addKsDocuments,
};
