import type { Hono } from 'hono';
import type { Db, Row } from '../db';
import { collection, matches, newId } from '../kit/collection';
import { receiveFile } from '../kit/files';

export function addCounterparties(api: Hono, db: Db) {
  api.get('/counterparties/organization/:org', (c) =>
    c.json(db.counterparties.filter((row) => matches(row, c.req.query(), []))),
  );
  collection(api, '/counterparties/', db.counterparties, {
    required: { title: 'Укажите название' },
    defaults: { is_archived: false },
    flags: { archive: 'is_archived' },
  });

  const documents: Row[] = db.counterpartyDocuments;
  api.post('/counterparty_documents/', async (c) => {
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
