import { makeAdmin } from './admin/demo/admin';
import { makeFleet } from './equipment/demo/fleet';
import { makeMaterials, makeWarehouses } from './materials/demo/materials';
import { receiptRules } from './materials/receiptRules';
import { makeMoney, newestFirst } from './money/demo/money';
import { makeCounterparties, makePapers, makeWorkers } from './people/demo/people';
import { makeTimesheet } from './people/demo/timesheet';
import { makeStock } from './stock/demo/stock';
import { makeTools } from './tools/demo/tools';
import { makeBudgets, makeObjectMembers, makeObjects } from './work/demo/objects';
import { makeWorkOrders } from './work/demo/workOrders';

/** A stored record: the client's own types say what each area's records hold. */
export interface Row {
  id: string;
  [field: string]: unknown;
}

export interface User extends Row {
  username: string;
  /** Without one the user can't sign in by password. */
  password: string | null;
  phone_number: string | null;
  role_id: string | null;
  is_blocked: boolean;
}

function makeDb() {
  const db = {
    ...makeAdmin(),
    objects: makeObjects(),
    objectMembers: makeObjectMembers(),
    budgets: makeBudgets(),
    ...makeTimesheet(),
    workOrders: makeWorkOrders(),
    workers: makeWorkers(),
    counterparties: makeCounterparties(),
    ...makePapers(),
    ...makeMoney(),
    materials: makeMaterials(),
    warehouses: makeWarehouses(),
    ...makeStock(),
    ...makeTools(),
    ...makeFleet(),
  };
  // What was received was paid for, by the rules that hold for new receipts.
  const { charge } = receiptRules(db);
  for (const receipt of db.receipts) {
    if (receipt.status === 'confirmed' && !receipt.finance_deferred) charge(receipt, receipt.receipt_date ?? undefined);
  }
  db.operations.sort(newestFirst);
  return db;
}

export type Db = ReturnType<typeof makeDb>;

let made: Db | undefined;

/** All that the sandbox knows. It lives in memory and is the same at every start. */
export function createDb(): Db {
  made ??= makeDb();
  return structuredClone(made);
}
