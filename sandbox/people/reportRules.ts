/*
 * Holds the rules of a report that the staff's routes and the worker's page share. A report starts
 * as a draft, may be edited and given photos while it is one, becomes submitted when its required
 * frames are there, and processed when an act is made from it. draft() guards the editing steps
 * and convertToAct the last one. addReportSteps mounts the common routes and gets reports through
 * the caller's own lookup, so the caller decides who may see which.
 */
import type { Context, Hono } from 'hono';
import { type ActPhoto, checklistOf, makeActFromReport } from '../docs/idDocuments';
import { find, newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, notFound, Refusal } from '../kit/errors';
import { receiveFile } from '../kit/files';
import { day } from '../kit/random';
import { recipientName } from '../stock/places';

type Author = { author_worker_id?: string; author_user_id?: string };
type Body = Record<string, unknown>;

export type Report = Author & {
  id: string;
  number: string;
  status: string;
  report_date: string;
  work_object_id: string;
  work_order_id: string | null;
  note: string | null;
  photos: (ActPhoto & { is_video: boolean })[];
  converted_document_number?: string;
};

/**
 * Anything falsy, an empty text included, is stored as null.
 */
const textOf = (value: unknown) => (value ? String(value) : null);

/** A report as a list shows it. */
export function showRow(db: Db, { photos, ...report }: Report) {
  // Both counts cover required slots alone: with three required, two of them filled and an
  // optional one filled, the row says 2 of 3.
  const required = checklistOf(photos).filter((slot) => slot.required);
  return {
    ...report,
    work_object_title: titleOf(db.objects, report.work_object_id),
    work_order_title: titleOf(db.workOrders, report.work_order_id),
    no_order: !report.work_order_id,
    author_worker_name: recipientName(db, 'worker', report.author_worker_id),
    author_user_name: recipientName(db, 'user', report.author_user_id),
    filled_count: required.filter((slot) => slot.filled).length,
    required_count: required.length,
    photos_count: photos.length,
  };
}

export const showReport = (db: Db, report: Report) => ({
  ...showRow(db, report),
  checklist: checklistOf(report.photos),
  photos: report.photos,
});

/**
 * Returns just these three fields, with ids taken from the records found, so a caller may merge
 * the result into a report without letting a status or an author in from the body. An order that
 * names no object fits any object.
 */
export function readFields(db: Db, { work_object_id, work_order_id, note }: Body) {
  if (!work_object_id) throw invalid('Выберите объект');
  const object = find(db.objects, work_object_id);
  const order = work_order_id ? find(db.workOrders, work_order_id) : undefined;
  if (order?.object_id && order.object_id !== object.id) throw new Refusal(400, 'Наряд относится к другому объекту');
  return { work_object_id: object.id, work_order_id: order?.id ?? null, note: textOf(note) };
}

export function createReport(db: Db, body: Body, author: Author): Report {
  // Checked before the counter moves, so a refused body uses up no number. The counter, unlike the
  // list's length, doesn't fall on deletion: after five reports and one deletion the next is still
  // ОТЧ-6.
  const fields = readFields(db, body);
  db.workerReportsMade += 1;
  const number = `ОТЧ-${db.workerReportsMade}`;
  const report = {
    id: newId('report'),
    number,
    status: 'draft',
    report_date: day(0),
    photos: [],
    ...fields,
    ...author,
  };
  db.workerReports.unshift(report);
  return report;
}

/**
 * Gives the report back so that it can be wrapped round a lookup.
 */
export function draft(report: Report) {
  if (report.status !== 'draft') throw new Refusal(409, 'Отчёт уже отправлен');
  return report;
}

/** Takes in an uploaded frame of a report or of an act. */
export async function receiveFrame(c: Context): Promise<Report['photos'][number]> {
  const { file, title, checklist_slot } = await c.req.parseBody();
  const { source_file_url: photo_url } = await receiveFile(c);
  // A form field may also come as plain text or be absent, hence the Blob test before the type is
  // read.
  const is_video = file instanceof Blob && file.type.startsWith('video/');
  if (is_video && checklist_slot !== 'video') throw new Refusal(400, 'В этот кадр можно загрузить только фото');
  return { id: newId('photo'), title: textOf(title), checklist_slot: textOf(checklist_slot), photo_url, is_video };
}

export function convertToAct(db: Db, report: Report, { doc_date, works_text, materials_text }: Body) {
  // With draft and processed both refused, a report is converted once, and after it was submitted.
  if (report.status === 'draft') throw new Refusal(409, 'Сначала отправьте отчёт');
  if (report.status === 'processed') throw new Refusal(409, 'Акт по этому отчёту уже создан');
  // Comes before the status changes, so if it throws the report can still be converted. Videos
  // stay with the report and don't go into the act.
  const act = makeActFromReport(db, {
    work_object_id: report.work_object_id,
    work_order_id: report.work_order_id,
    doc_date: textOf(doc_date) ?? day(0),
    works_text: textOf(works_text),
    materials_text: textOf(materials_text),
    photos: report.photos.filter(({ is_video }) => !is_video),
  });
  Object.assign(report, { status: 'processed', converted_document_number: act.number });
  return act;
}

/** What the staff and a worker do alike with the report at `path`; `reportOf` finds it among those that they may see. */
export function addReportSteps(api: Hono, db: Db, path: string, reportOf: (c: Context) => Report) {
  api.get(path, (c) => c.json(showReport(db, reportOf(c))));
  api.delete(path, (c) => {
    // indexOf compares by identity, so reportOf must return the stored object itself. A copy would
    // give -1, and splice(-1, 1) would remove the last report in the list.
    db.workerReports.splice(db.workerReports.indexOf(draft(reportOf(c))), 1);
    return c.body(null, 204);
  });
  api.post(`${path}/submit`, (c) => {
    const report = draft(reportOf(c));
    // Empty optional slots don't hold a report back.
    const missing = checklistOf(report.photos).filter(({ required, filled }) => required && !filled);
    if (missing.length) throw new Refusal(400, `Не хватает кадров: ${missing.map(({ label }) => label).join(', ')}`);
    report.status = 'submitted';
    return c.json(showReport(db, report));
  });
  api.post(`${path}/photos`, async (c) => {
    // This is the report's own array, so the push below changes the stored report. A sent report
    // is refused before the upload is read.
    const { photos } = draft(reportOf(c));
    const photo = await receiveFrame(c);
    photos.push(photo);
    return c.json(photo, 201);
  });
  api.delete(`${path}/photos/:photo`, (c) => {
    const report = draft(reportOf(c));
    const index = report.photos.findIndex(({ id }) => id === c.req.param('photo'));
    // Without this stop, -1 would make splice remove the last photo.
    if (index < 0) throw notFound();
    report.photos.splice(index, 1);
    return c.body(null, 204);
  });
}
