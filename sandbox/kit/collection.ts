import type { Context, Hono } from 'hono';
import { matchesQuery } from '@/core/text/search';
import type { Row } from './db';
import { invalid, notFound } from './errors';

interface CollectionOptions {
  /** Fields that a new record must hold, with the text of the refusal. */
  required?: Record<string, string>;
  /** Fields that a new record gets when they aren't sent. */
  defaults?: Record<string, unknown>;
  /** Flags that are set and taken back by commands: { block: 'is_blocked' } serves PATCH …/block and …/unblock. */
  flags?: Record<string, string>;
  /** Whether a record belongs into the list that was asked for; all do unless told otherwise. */
  listed?: (row: Row, query: Record<string, string>) => boolean;
  /** What a reply shows of a record: titles of the records it points to, sums. */
  show?: (row: Row) => object;
}

let made = 0;
export const newId = (prefix: string) => {
  made += 1;
  return `${prefix}-new-${made}`;
};

export function find<T extends { id: string }>(rows: T[], id: unknown): T {
  const row = rows.find((candidate) => candidate.id === id);
  if (!row) throw notFound();
  return row;
}

/** The title of a record that another one points to. */
export const titleOf = (rows: Row[], id: unknown) => rows.find((row) => row.id === id)?.title ?? null;

/** For `listed`: the filters "archived=true|false" and equal fields, such as work_object_id=…, as far as they are sent. */
export const matches = (row: Row, query: Record<string, string>, fields: string[]) =>
  (query.archived === undefined || String(Boolean(row.is_archived)) === query.archived) &&
  fields.every((field) => !query[field] || String(row[field]) === query[field]);

/** Whether a record holds every word that was searched for, by the rule of the app's own filters. */
export const has = (fields: unknown[], query = '') =>
  matchesQuery(
    fields.map((field) => String(field ?? '')),
    query,
  );

export const bodyOf = async (c: Context): Promise<Record<string, unknown>> =>
  (await c.req.json().catch(() => null)) ?? {};

/** The plain resource: listed, read, created, changed, deleted and flagged. `path` ends in "/" where the server's does. */
export function collection(app: Hono, path: string, rows: Row[], options: CollectionOptions = {}) {
  const { required = {}, defaults = {}, flags = {}, listed = () => true, show = (row) => row } = options;
  const one = `${path.replace(/\/$/, '')}/:id`;
  const prefix = path.replace(/\/$/, '').split('/').at(-1) ?? 'row';

  const check = (body: Record<string, unknown>, fields: string[]) => {
    for (const field of fields) if (!String(body[field] ?? '').trim()) throw invalid(required[field] ?? field);
  };

  // A word in the place of an id, as in "materials/balances", is another address: later routes get their turn.
  const onOne = (method: string, answer: (c: Context, row: Row) => Response | Promise<Response>) =>
    app.on(method, one, (c, next) => {
      const id = c.req.param('id') ?? '';
      return /-\d/.test(id) || rows.some((row) => row.id === id) ? answer(c, find(rows, id)) : next();
    });

  app.get(path, (c) => c.json(rows.filter((row) => listed(row, c.req.query())).map(show)));
  onOne('GET', (c, row) => c.json(show(row)));
  app.post(path, async (c) => {
    const body = await bodyOf(c);
    check(body, Object.keys(required));
    const row = { ...structuredClone(defaults), ...body, id: newId(prefix), created_at: new Date().toISOString() };
    rows.unshift(row);
    return c.json(show(row), 201);
  });
  onOne('PATCH', async (c, row) => {
    const body = await bodyOf(c);
    check(
      body,
      Object.keys(required).filter((field) => field in body),
    );
    return c.json(show(Object.assign(row, body, { id: row.id })));
  });
  onOne('DELETE', (c, row) => {
    rows.splice(rows.indexOf(row), 1);
    return c.body(null, 204);
  });
  for (const [command, field] of Object.entries(flags)) {
    for (const on of [true, false]) {
      app.patch(`${one}/${on ? '' : 'un'}${command}`, (c) => {
        Object.assign(find(rows, c.req.param('id')), { [field]: on });
        return c.json(null);
      });
    }
  }
}
