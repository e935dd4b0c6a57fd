import { Hono } from 'hono';
import { addAccount, addEntry } from './account/account';
import { createAuth } from './account/auth';
import { addAdmin } from './admin/admin';
import { createDb } from './db';
import { addEquipment } from './equipment/equipment';
import { answerError, notFound } from './kit/errors';
import { addFiles } from './kit/files';
import { addMaterials } from './materials/materials';
import { addCounterpartyServices } from './money/counterpartyServices';
import { addMoney } from './money/money';
import { addCounterparties } from './people/counterparties';
import { addTimesheet } from './people/timesheet';
import { addWorkers } from './people/workers';
import { addImports } from './recognition/imports';
import { addRecognition } from './recognition/recognition';
import { addSearch } from './shell/search';
import { addPublicTools, addTools } from './tools/tools';
import { addObjects } from './work/objects';
import { addWorkOrders } from './work/workOrders';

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
