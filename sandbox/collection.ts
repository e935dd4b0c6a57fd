import type { Hono } from 'hono';
import type { Row } from './db';
import { invalid, notFound } from './errors';

interface CollectionOptions {
  /** Fields that a new record must hold, with the text of the refusal. */
  required?: Record<string, string>;
  /** Fields that a new record gets when they aren't sent. */
  defaults?: Record<string, unknown>;
  /** Flags that are set and taken back by commands: { block: 'is_blocked' } serves PATCH …/block and …/unblock. */
  flags?: Record<string, string>;
}

let made = 0;
export const newId = (prefix: string) => {
  made += 1;
  return `${prefix}-new-${made}`;
};

export function find(rows: Row[], id: string | undefined): Row {
  const row = rows.find((candidate) => candidate.id === id);
  if (!row) throw notFound();
  return row;
}

/** The plain resource: listed, read, created, changed and flagged. `path` ends in "/" where the server's does. */
export function collection(app: Hono, path: string, rows: Row[], options: CollectionOptions = {}) {
  const { required = {}, defaults = {}, flags = {} } = options;
  const one = `${path.replace(/\/$/, '')}/:id`;
  const prefix = path.replace(/\/$/, '').split('/').at(-1) ?? 'row';

  const check = (body: Record<string, unknown>, fields: string[]) => {
    for (const field of fields) if (!String(body[field] ?? '').trim()) throw invalid(required[field] ?? field);
  };

  app.get(path, (c) => c.json(rows));
  app.get(one, (c) => c.json(find(rows, c.req.param('id'))));
  app.post(path, async (c) => {
    const body = await c.req.json();
    check(body, Object.keys(required));
    const row = { ...defaults, ...body, id: newId(prefix), created_at: new Date().toISOString() };
    rows.unshift(row);
    return c.json(row, 201);
  });
  app.patch(one, async (c) => {
    const row = find(rows, c.req.param('id'));
    const body = await c.req.json();
    check(
      body,
      Object.keys(required).filter((field) => field in body),
    );
    return c.json(Object.assign(row, body, { id: row.id }));
  });
  for (const [command, field] of Object.entries(flags)) {
    for (const on of [true, false]) {
      app.patch(`${one}/${on ? '' : 'un'}${command}`, (c) => {
        find(rows, c.req.param('id'))[field] = on;
        return c.json(null);
      });
    }
  }
}
