/*
 * Serves as-built acts: their fields, status, signatories, photos and remarks, and their sending
 * as a document. Stored acts hold neither sums nor the titles of linked records; show works these
 * out for every reply, so a handler changes the stored act first and shows it afterwards. The
 * routes come in three groups that share db.idDocuments. The sending routes start from the shown
 * act, since the document needs its titles.
 */
import type { Context, Hono } from 'hono';
import { roundKopecks, sumRoubles } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';
import type { Auth } from '../account/auth';
import { postMessage } from '../comms/messages';
import { bodyOf, find, matches, newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { sendDocx } from '../kit/docx';
import { invalid, notFound } from '../kit/errors';
import { storeFile } from '../kit/files';
import { taxed } from '../kit/vat';
import { receiveFrame } from '../people/reportRules';
import { consumptionOf } from '../stock/consumption';
import type { Subject } from '../subject';
import { makeActs } from './demo/idDocuments';
import { ACT_TYPES, type Act, makeAct } from './idDocuments';

const ONE = '/id_documents/:id';
/**
 * The whole list of what a create or a patch may write. Status, signatories and photos change
 * through their own routes, and other names in a body are ignored.
 */
const TEXTS = ['work_object_id', 'doc_date', 'works_text', 'materials_text', 'notes'];

/**
 * Missing, null and blank values all become null, while a 0 stays as the text 0.
 */
const textOf = (value: unknown) => String(value ?? '').trim() || null;

/**
 * The short form for lists: the nested lists are taken out and the object's title is added.
 */
function showRow(db: Db, { items, signatories, photos, comments, revisions, ...act }: Act) {
  return { ...act, work_object_title: titleOf(db.objects, act.work_object_id) };
}

/**
 * The full form of an act. Remarks and revisions stay out of it, as they are read through routes
 * of their own.
 */
function show(db: Db, act: Act) {
  const lines = act.items.map((item) => ({
    item,
    ...taxed(item.quantity, item.price, item.vat_rate ?? null, act.vat_mode),
  }));
  // Totals add up what taxed gives for each line under the act's vat_mode. The amount of a single
  // item below is plain quantity by price in either mode: 320 pieces at 180 show 57,600.
  const sum = (field: 'amount' | 'vat_amount' | 'amount_with_vat') => sumRoubles(lines, (line) => line[field]);
  return {
    ...showRow(db, act),
    work_order_title: titleOf(db.workOrders, act.work_order_id),
    items: lines.map(({ item }) => ({ ...item, amount: roundKopecks(item.quantity * item.price) })),
    items_count: lines.length,
    items_total: sum('amount'),
    vat_total: sum('vat_amount'),
    total_with_vat: sum('amount_with_vat'),
    signatories: act.signatories,
    photos: act.photos,
  };
}

/** The fields that a user writes, as far as they are sent. */
function readFields(db: Db, body: Record<string, unknown>) {
  if (body.work_object_id) find(db.objects, body.work_object_id);
  // Names that are absent from the body are left out of the result, so a patch keeps their old
  // values. A name sent blank is there with null and clears the field.
  return Object.fromEntries(TEXTS.filter((name) => name in body).map((name) => [name, textOf(body[name])]));
}

function addActs(api: Hono, db: Db) {
  const actOf = (c: Context) => find(db.idDocuments, c.req.param('id'));

  // This route and autofill must be registered before the one with :id, which would otherwise take
  // "types" and "autofill" for ids.
  api.get('/id_documents/types', (c) => c.json(ACT_TYPES));
  api.get('/id_documents/autofill', (c) => {
    const { id } = find(db.objects, c.req.query('work_object_id'));
    // Gathers the finished sub-works of every work order on the object. With none finished the
    // text is an empty string, not null.
    const works = db.workOrders
      .filter(({ object_id }) => object_id === id)
      .flatMap(({ sub_works }) => sub_works.filter(({ is_done }) => is_done));
    const listed = (rows: { title: string }[]) => rows.map(({ title }) => title).join('; ');
    return c.json({
      works_text: listed(works),
      materials_text: listed(consumptionOf(db, { work_object_id: id }).groups ?? []),
    });
  });
  api.get('/id_documents/', (c) => {
    const acts = db.idDocuments.filter((act) => matches(act, c.req.query(), ['organization_id']));
    return c.json({ items: acts.map((act) => showRow(db, act)) });
  });
  api.post('/id_documents/', async (c) => {
    const body = await bodyOf(c);
    const type = ACT_TYPES.find(({ id }) => id === body.type_id);
    if (!type) throw invalid('Выберите тип акта');
    return c.json(show(db, makeAct(db, readFields(db, body), type)), 201);
  });
  api.get(ONE, (c) => c.json(show(db, actOf(c))));
  // readFields runs to its end before anything is assigned, so a body that it rejects leaves the
  // act untouched.
  api.patch(ONE, async (c) => c.json(show(db, Object.assign(actOf(c), readFields(db, await bodyOf(c))))));
  api.post(`${ONE}/status`, async (c) => {
    const act = actOf(c);
    const { status } = await bodyOf(c);
    if (status !== 'draft' && status !== 'signed') throw invalid('Неизвестный статус');
    // A revision marks the step into signed. Asking for signed twice adds one revision, while
    // going back to draft and signing again adds a second.
    if (status === 'signed' && act.status !== status) {
      act.revisions.push({ id: newId('revision'), created_at: new Date().toISOString() });
    }
    act.status = status;
    return c.json(show(db, act));
  });
  api.get(`${ONE}/revisions`, (c) => c.json(actOf(c).revisions));

  api.patch(`${ONE}/signatories`, async (c) => {
    const act = actOf(c);
    const body = await bodyOf(c);
    // Types without signatory_questions, such as free and ks2, have no slots, so any signatory is
    // refused for them.
    const slots = ACT_TYPES.find(({ id }) => id === act.type_id)?.signatory_questions;
    const slot_key = slots?.find((slot) => slot.slot_key === body.slot_key)?.slot_key;
    if (!slot_key) throw invalid('У этого типа акта нет такого подписанта');
    const [full_name, position, signed_date] = [body.full_name, body.position, body.signed_date].map(textOf);
    if (!full_name || !position) throw invalid('Укажите ФИО и должность');
    const others = act.signatories.filter((signatory) => signatory.slot_key !== slot_key);
    // One signatory per slot: a new entry replaces the old one and moves to the end of the list. A
    // blank signed_date is stored as null, which stands for not signed yet.
    act.signatories = [...others, { slot_key, full_name, position, signed_date }];
    return c.json(show(db, act));
  });
  api.post(`${ONE}/photos`, async (c) => {
    const act = actOf(c);
    const photo = await receiveFrame(c);
    act.photos.push(photo);
    return c.json(photo, 201);
  });
  api.delete(`${ONE}/photos/:photo`, (c) => {
    const { photos } = actOf(c);
    const index = photos.findIndex(({ id }) => id === c.req.param('photo'));
    // Without this check an index of -1 would make splice remove the last photo.
    if (index < 0) throw notFound();
    photos.splice(index, 1);
    return c.body(null, 204);
  });
}

function addRemarks(api: Hono, db: Db, auth: Auth) {
  // Gives the stored array itself, so a push to it changes the act.
  const remarksOf = (c: Context) => find(db.idDocuments, c.req.param('id')).comments;
  const nameOf = (c: Context) => {
    const { name, surname } = find(db.users, auth.signedIn(c).id);
    return `${name} ${surname}`;
  };

  api.get(`${ONE}/comments`, (c) => c.json(remarksOf(c)));
  api.post(`${ONE}/comments`, async (c) => {
    const text = textOf((await bodyOf(c)).text);
    if (!text) throw invalid('Напишите замечание');
    const remark = { id: newId('remark'), text, status: 'open', author_name: nameOf(c) };
    remarksOf(c).push(remark);
    return c.json(remark, 201);
  });
  api.post(`${ONE}/comments/:remark/resolve`, (c) => {
    const remark = remarksOf(c).find(({ id }) => id === c.req.param('remark'));
    if (!remark) throw notFound();
    // Resolving twice is harmless: the second call returns the remark with the name of whoever
    // resolved it first.
    if (remark.status === 'open') Object.assign(remark, { status: 'resolved', resolved_by_name: nameOf(c) });
    return c.json(remark);
  });
}

function addSending(api: Hono, db: Db, auth: Auth) {
  const actOf = (c: Context) => show(db, find(db.idDocuments, c.req.param('id')));
  function docx(c: Context) {
    const { type_title, number, work_object_title, doc_date, works_text, materials_text, signatories } = actOf(c);
    const signing = signatories.map(({ position, full_name }) => joinParts([position, full_name], ' '));
    // Empty fields leave no blank line, because filter drops them before the document is made.
    const lines = [`${type_title} № ${number}`, work_object_title, doc_date, works_text, materials_text, ...signing];
    return sendDocx(c, lines.filter(Boolean).map(String));
  }

  api.get(`${ONE}/docx`, docx);
  // No mail leaves the sandbox. As the server does, it tells of a refused address inside a good reply.
  api.post(`${ONE}/send-email`, async (c) => {
    // The result is not used; the call is there for the lookup of the act, which comes before the
    // addresses are checked.
    actOf(c);
    const { emails } = await bodyOf(c);
    if (!Array.isArray(emails) || emails.length === 0) throw invalid('Укажите адрес');
    // Finds the first address that does not fit. The test below compares with undefined because an
    // empty string is a wrong address too, yet falsy.
    const wrong = emails.find((address) => !/^[^@]+@[^@]+\.[^@]+$/.test(address));
    return c.json({ error: wrong === undefined ? null : `Неверный адрес: ${wrong}` });
  });
  api.post(`${ONE}/send-chat`, async (c) => {
    const { type_title, number } = actOf(c);
    const { chat_id } = await bodyOf(c);
    // Reuses the download handler, so the chat gets the same document as the docx route gives.
    const content = await docx(c).blob();
    const attachment_name = `Акт ${number}.docx`;
    const attachment_url = storeFile(new File([content], attachment_name, { type: content.type }));
    const message = { text: `${type_title} № ${number}`, attachment_url, attachment_name };
    return c.json(postMessage(db, chat_id, auth.signedIn(c).id, message), 201);
  });
}

export const idDocumentsSubject: Subject = {
  records: () => ({ idDocuments: makeActs() }),
  routes: (api, db, auth) => {
    addActs(api, db);
    addRemarks(api, db, auth);
    addSending(api, db, auth);
  },
  // Acts of type ks2 are left out of the search, though the list route still reads them from the
  // same array.
  search: (db) => [
    {
      type: 'id_document',
      rows: db.idDocuments.filter(({ type_code }) => type_code !== 'ks2'),
      title: ({ number }) => number,
      about: ({ works_text, work_object_id }) => [works_text, titleOf(db.objects, work_object_id)],
      path: '/id-documents/',
    },
  ],
};
