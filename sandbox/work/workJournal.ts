/*
 * Serves a journal of dated work entries over HTTP: list, add and delete. The three routes share
 * one array, db.workJournal, which records() fills at the start and the interface merge below adds
 * to Db. A new entry passes the checks of its object, description and date in turn before anything
 * is stored.
 */
import type { Hono } from 'hono';
import type { WorkJournalEntryBody } from '@/api/work/workJournal';
import { find, newId } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid } from '../kit/errors';
import type { Subject } from '../subject';
import { makeWorkJournal } from './demo/workJournal';

const PATH = '/organizations/:org/work-journal/';

function addWorkJournal(api: Hono, db: Db) {
  const entriesOf = (object?: string) => db.workJournal.filter(({ work_object_id }) => work_object_id === object);

  // The filter gives a new array, so sorting it leaves the stored order alone.
  api.get(PATH, (c) => c.json(entriesOf(c.req.query('work_object_id')).sort((a, b) => b.number - a.number)));
  api.post(PATH, async (c) => {
    const { section = null, contractor = null, ...body } = await c.req.json<WorkJournalEntryBody>();
    const object = find(db.objects, body.work_object_id);
    if (!body.description?.trim()) throw invalid('Опишите выполненные работы');
    if (Number.isNaN(Date.parse(body.entry_date))) throw invalid('Укажите дату записи');
    // Numbers run per object and start at 1; after 1, 2 and 5 comes 6. Deleting the highest entry
    // frees its number for the next one.
    const number = Math.max(0, ...entriesOf(object.id).map((entry) => entry.number)) + 1;
    // The body is spread first, so an id or number sent by the client cannot replace those made
    // here.
    const entry = { ...body, section, contractor, id: newId('entry'), number };
    db.workJournal.push(entry);
    return c.json(entry, 201);
  });
  api.delete(`${PATH}:id`, (c) => {
    db.workJournal.splice(db.workJournal.indexOf(find(db.workJournal, c.req.param('id'))), 1);
    return c.body(null, 204);
  });
}

declare module '../kit/db' {
  interface Db {
    workJournal: ReturnType<typeof makeWorkJournal>;
  }
}

export const workJournalSubject: Subject = {
  records: () => ({ workJournal: makeWorkJournal() }),
  routes: addWorkJournal,
};
