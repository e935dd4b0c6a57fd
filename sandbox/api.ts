import { Hono } from 'hono';
import { addAccount, addEntry } from './account';
import { addAdmin } from './admin';
import { createAuth } from './auth';
import { addCounterparties } from './counterparties';
import { addCounterpartyServices } from './counterpartyServices';
import { createDb } from './db';
import { addEquipment } from './equipment';
import { answerError, notFound } from './errors';
import { addFiles } from './files';
import { addImports } from './imports';
import { addMaterials } from './materials';
import { addMoney } from './money';
import { addObjects } from './objects';
import { addRecognition } from './recognition';
import { addSearch } from './search';
import { addTimesheet } from './timesheet';
import { addPublicTools, addTools } from './tools';
import { addWorkers } from './workers';
import { addWorkOrders } from './workOrders';

/** The server's REST interface over records in memory. */
export function createSandbox() {
  const db = createDb();
  const auth = createAuth(db);

  const api = new Hono().basePath('/api');
  api.onError(answerError);
  api.notFound((c) => answerError(notFound(), c));
  auth.addRoutes(api);
  addEntry(api, db, auth);
  addFiles(api, db);
  addPublicTools(api, db);
  api.use(async (c, next) => {
    auth.signedIn(c);
    await next();
  });

  addAccount(api, db, auth);
  addAdmin(api, db, auth);
  addObjects(api, db);
  addTimesheet(api, db, auth);
  addWorkOrders(api, db);
  addSearch(api, db);
  addTools(api, db);
  addEquipment(api, db, auth);
  addCounterparties(api, db);
  addCounterpartyServices(api, db);
  addMoney(api, db, auth);
  addMaterials(api, db);
  addWorkers(api, db, auth);
  addRecognition(api);
  addImports(api, db);

  return { api, db, auth };
}

export type Sandbox = ReturnType<typeof createSandbox>;
