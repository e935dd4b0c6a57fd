import type { Hono } from 'hono';
import type { SearchResult } from '@/api/shell/search';
import { dateRu } from '@/core/text/format';
import { matchesQuery } from '@/core/text/search';
import { joinParts } from '@/core/text/text';
import type { Db, Row } from '../db';
import { titleOf } from '../kit/collection';

interface Kind {
  type: string;
  rows: Row[];
  title: (row: Row) => unknown;
  /** What stands under the title; it is searched too. */
  about: (row: Row) => unknown[];
  /** The address of the record's screen, up to its id. */
  path: string;
}

const titled = ({ title }: Row) => title;
const join = (parts: unknown[], separator?: string) =>
  joinParts(
    parts.map((part) => (part ? String(part) : '')),
    separator,
  );

const kindsOf = (db: Db): Kind[] => [
  {
    type: 'material',
    rows: db.materials,
    title: titled,
    about: ({ article, unit }) => [article, unit],
    path: '/materials?tab=materials&material=',
  },
  {
    type: 'equipment',
    rows: db.equipment,
    title: titled,
    about: ({ inventory_number, registration_number }) => [inventory_number, registration_number],
    path: '/equipment/',
  },
  {
    type: 'tool',
    rows: db.tools,
    title: titled,
    about: ({ inventory_number, article }) => [inventory_number, article],
    path: '/tools/card/',
  },
  {
    type: 'person',
    rows: db.workers,
    title: ({ surname, name, patronymic }) => join([surname, name, patronymic], ' '),
    about: ({ phone_number }) => [phone_number],
    path: '/people/',
  },
  {
    type: 'counterparty',
    rows: db.counterparties,
    title: titled,
    about: ({ INN, phone }) => [INN && `ИНН ${INN}`, phone],
    path: '/counterparty/',
  },
  { type: 'object', rows: db.objects, title: titled, about: ({ address }) => [address], path: '/objects/' },
  {
    type: 'work_order',
    rows: db.workOrders,
    title: titled,
    about: ({ object_id }) => [titleOf(db.objects, object_id)],
    path: '/work-orders/',
  },
  {
    type: 'receipt',
    rows: db.receipts,
    title: ({ number }) => number,
    about: ({ supplier_doc_number, counterparty_id }) => [
      supplier_doc_number,
      titleOf(db.counterparties, counterparty_id),
    ],
    path: '/materials?tab=receipts&receipt=',
  },
  {
    type: 'money',
    rows: db.operations,
    title: ({ comment, category }) => comment || category,
    about: ({ category, transaction_date }) => [category, dateRu(String(transaction_date))],
    path: '/money/',
  },
];

export function addSearch(api: Hono, db: Db) {
  const found = ({ type, rows, title, about, path }: Kind, query: string, limit: number): SearchResult[] =>
    rows
      .map((row) => ({
        type,
        id: row.id,
        title: String(title(row)),
        subtitle: join(about(row)),
        path: `${path}${row.id}`,
      }))
      .filter((result) => matchesQuery([result.title, result.subtitle], query))
      .slice(0, limit);

  api.get('/organizations/:org/search/', (c) => {
    const { q = '', limit_per_type = '5' } = c.req.query();
    return c.json(q.trim() ? kindsOf(db).flatMap((kind) => found(kind, q, Number(limit_per_type))) : []);
  });
}
