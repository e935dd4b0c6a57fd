import type { Context, Hono } from 'hono';
import type { WSEvents } from 'hono/ws';
import type { Auth } from './account/auth';
import type { Db } from './kit/db';
import type { SearchKind } from './kit/search';

type Routes = (api: Hono, db: Db, auth: Auth) => void;

/** Serves a websocket. `connect` runs for each connection, and refuses one by throwing. */
export type AddSocket = (path: string, connect: (c: Context) => WSEvents) => void;

/** What one subject of an area brings to the sandbox. An area is a list of them. */
export interface Subject {
  /** Its demo records, as plain data. `db` holds those of the subjects before it. */
  records?: (db: Db) => Partial<Db>;
  /** Runs when all subjects have made their records: for what its own leave behind among the others'. */
  afterRecords?: (db: Db) => void;
  /** Routes for signed-in users. */
  routes?: Routes;
  /** Routes that need no bearer. */
  publicRoutes?: Routes;
  /** Websockets carry no bearer either: they check their token with `auth.byToken`. */
  sockets?: (add: AddSocket, db: Db, auth: Auth) => void;
  search?: (db: Db) => SearchKind[];
}
