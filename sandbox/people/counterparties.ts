/*
 * Serves the counterparties and the documents attached to them. Both lists are handed to the
 * shared collection helper, which is given their paths and rules; the organization's list and the
 * upload of a document have routes of their own. Both work on the arrays in db, so an uploaded
 * document shows up in the document list.
 */
import type { Hono } from 'hono';
import { collection, matches, newId } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { receiveFile } from '../kit/files';
import type { Subject } from '../subject';
import { makeCounterparties, makeCounterpartyDocuments } from './demo/people';

function addCounterparties(api: Hono, db: Db) {
  api.get('/counterparties/organization/:org', (c) =>
    c.json(db.counterparties.filter((row) => matches(row, c.req.query(), []))),
  );
  collection(api, '/counterparties/', db.counterparties, {
    required: { title: 'Укажите название' },
    defaults: { is_archived: false },
    flags: { archive: 'is_archived' },
  });

  // The same array under a looser type, so rows built from an upload's free fields can be pushed
  // into it.
  const documents: Row[] = db.counterpartyDocuments;
  api.post('/counterparty_documents/', async (c) => {
    // The received file's name and address are stored under the names the demo documents use. The
    // type is whatever follows the last dot, so act.v2.pdf gives pdf.
    const { source_file_name, source_file_url, ...fields } = await receiveFile(c);
    const document = {
      ...fields,
      id: newId('document'),
      file_name: source_file_name,
      file_url: source_file_url,
      file_type: source_file_name.split('.').at(-1),
      created_at: new Date().toISOString(),
    };
    documents.push(document);
    return c.json(document, 201);
  });
  collection(api, '/counterparty_documents/', documents, {
    listed: (row, query) => matches(row, query, ['counterparty_id']),
  });
}

declare module '../kit/db' {
  interface Db {
    counterparties: ReturnType<typeof makeCounterparties>;
    counterpartyDocuments: ReturnType<typeof makeCounterpartyDocuments>;
  }
}

export const counterpartiesSubject: Subject = {
  records: () => ({ counterparties: makeCounterparties(), counterpartyDocuments: makeCounterpartyDocuments() }),
  routes: addCounterparties,
  search: (db) => [
    {
      type: 'counterparty',
      rows: db.counterparties,
      // A missing INN yields no "ИНН" text instead of the prefix with nothing after it.
      about: ({ INN, phone }) => [INN && `ИНН ${INN}`, phone],
      path: '/counterparty/',
    },
  ],
};
