/*
 * Gives the staff their list of reports, with filters, creation, editing and the making of acts,
 * and fills the store with demo reports. The common steps come from reportRules with a lookup over
 * all reports. records must run before afterRecords, which turns some of the demo reports into
 * acts by the same convertToAct that the route uses.
 */
import type { Context, Hono } from 'hono';
import type { Auth } from '../account/auth';
import { bodyOf, find, has, matches } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid } from '../kit/errors';
import type { Subject } from '../subject';
import { makeReports, PROCESSED } from './demo/reports';
import {
  addReportSteps,
  convertToAct,
  createReport,
  draft,
  type Report,
  readFields,
  showReport,
  showRow,
} from './reportRules';

/**
 * Built anew on each call, so titles and counts follow the current records; the list and the
 * search both read it.
 */
const rowsOf = (db: Db) => db.workerReports.map((report) => showRow(db, report));

function addReports(api: Hono, db: Db, auth: Auth) {
  const reportOf = (c: Context) => find(db.workerReports, c.req.param('id'));

  api.get('/worker_reports/', (c) => {
    const query = c.req.query();
    return c.json(
      rowsOf(db)
        .filter((row) => matches(row, query, ['author_worker_id']))
        .filter((row) => !query.report_status || row.status === query.report_status)
        .filter((row) =>
          has(
            [row.number, row.work_object_title, row.author_worker_name, row.author_user_name, row.note],
            query.search,
          ),
        ),
    );
  });
  api.post('/worker_reports/', async (c) =>
    c.json(showReport(db, createReport(db, await bodyOf(c), { author_user_id: auth.signedIn(c).id })), 201),
  );
  api.patch('/worker_reports/:id', async (c) => {
    const report = draft(reportOf(c));
    // The body is laid over the present report before the check, so a field left out keeps its
    // value and all three are judged together. Sending a new object alone is refused if the
    // report's order belongs to the old one; sending the order as null as well detaches it.
    return c.json(showReport(db, Object.assign(report, readFields(db, { ...report, ...(await bodyOf(c)) }))));
  });
  api.post('/worker_reports/:id/create-act', async (c) => c.json(convertToAct(db, reportOf(c), await bodyOf(c)), 201));
  addReportSteps(api, db, '/worker_reports/:id', reportOf);
}

/** Open to all, since a worker dictates without a staff token. The sandbox hears the same words in every recording. */
function addSpeech(api: Hono) {
  api.post('/sound_to_text/convert_audio', async (c) => {
    if (!(await bodyOf(c)).file) throw invalid('Запись пуста');
    return c.json({ recognized_text: 'Работы выполнены по проекту, замечаний нет.' });
  });
}

declare module '../kit/db' {
  interface Db {
    workerReports: Report[];
    /** The number of a deleted report isn't given again. */
    workerReportsMade: number;
  }
}

export const reportsSubject: Subject = {
  records: () => {
    const workerReports = makeReports();
    // Numbering goes on from the count of demo reports: after eight of them a new one is ОТЧ-9.
    return { workerReports, workerReportsMade: workerReports.length };
  },
  afterRecords: (db) => {
    // The reports named in PROCESSED must be made as submitted ones: a draft or an already
    // processed one would make convertToAct throw here.
    for (const report of PROCESSED.map((id) => find(db.workerReports, id))) {
      convertToAct(db, report, { doc_date: report.report_date, works_text: report.note });
    }
  },
  publicRoutes: addSpeech,
  routes: addReports,
  search: (db) => [
    {
      type: 'worker_report',
      rows: rowsOf(db),
      title: ({ number }) => number,
      // Names the staff author when the report has no worker for one.
      about: (row) => [row.work_object_title, row.author_worker_name ?? row.author_user_name],
      path: '/worker-reports/',
    },
  ],
};
