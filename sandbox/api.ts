import { Hono } from 'hono';
import { createAuth } from './auth';
import { collection } from './collection';
import { createDb } from './db';
import { answerError, notFound } from './errors';

/** The server's REST interface over records in memory. */
export function createSandbox() {
  const db = createDb();
  const auth = createAuth(db);

  const api = new Hono().basePath('/api');
  api.onError(answerError);
  api.notFound((c) => answerError(notFound(), c));
  auth.addRoutes(api);
  api.use(async (c, next) => {
    auth.signedIn(c);
    await next();
  });

  collection(api, '/directions/', db.directions, {
    required: { title: 'Укажите название' },
    defaults: { is_blocked: false },
    flags: { block: 'is_blocked' },
  });

  return { api, db, auth };
}

export type Sandbox = ReturnType<typeof createSandbox>;
