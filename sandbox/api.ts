/*
 * Builds the server over records in memory. The demo is made once per process: subjects add their
 * records in order, each able to read what earlier ones made, and then get a second pass over the
 * whole. Each sandbox gets its own copy, its own sessions and its own routes.
 */
import { Hono } from 'hono';
import type { UpgradeWebSocket } from 'hono/ws';
import { createAuth } from './account/auth';
import { subjects } from './areas';
import type { Db } from './kit/db';
import { answerError, answerUnknownPath } from './kit/errors';
import { addFiles } from './kit/files';
import { reseed } from './kit/random';
import { addSearch } from './shell/search';
import type { AddSocket } from './subject';

function makeDemo() {
  // It is whole once every subject has added what it declares.
  const db = {} as Db;
  for (const subject of subjects) {
    reseed();
    const records = subject.records?.(db) ?? {};
    // `Object.assign` would silently replace records of the same name, so a clash stops the start
    // instead.
    const taken = Object.keys(records).find((name) => name in db);
    if (taken) throw new Error(`Two subjects keep records under the name "${taken}"`);
    Object.assign(db, records);
  }
  for (const subject of subjects) {
    reseed();
    subject.afterRecords?.(db);
  }
  return db;
}

let demo: Db | undefined;

/** The server's interface over records in memory, the same at every start. With `upgrade` it serves websockets too. */
export function createSandbox(upgrade?: UpgradeWebSocket) {
  demo ??= makeDemo();
  // Without the copy, changes made in one sandbox would show up in the next.
  const db = structuredClone(demo);
  const auth = createAuth(db);

  const api = new Hono().basePath('/api');
  api.onError(answerError);
  api.notFound(answerUnknownPath);

  auth.addRoutes(api);
  addFiles(api);
  const addSocket: AddSocket = (path, connect) => upgrade && api.get(path, upgrade(connect));
  for (const subject of subjects) {
    subject.publicRoutes?.(api, db, auth);
    subject.sockets?.(addSocket, db, auth);
  }

  // Handlers run in the order of registration, so routes added above answer without a token, and
  // those below are reached only if `signedIn` doesn't throw.
  api.use(async (c, next) => {
    auth.signedIn(c);
    await next();
  });
  addSearch(api, () => subjects.flatMap((subject) => subject.search?.(db) ?? []));
  for (const subject of subjects) subject.routes?.(api, db, auth);

  return { api, db, auth };
}
