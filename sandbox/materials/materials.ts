import type { Hono } from 'hono';
import type { Db } from '../db';
import { addInventory } from '../stock/inventory';
import { addJournal } from '../stock/journal';
import { addCatalogue, addReferences, addStock } from '../stock/stock';
import { addMaterialImport } from './materialImport';
import { addReceipts } from './receipts';
import { addReturns } from './returns';
import { addSales } from './sales';

/** Materials, what lies where, and the documents that move it. */
export function addMaterials(api: Hono, db: Db) {
  addReceipts(api, db);
  addReturns(api, db);
  addMaterialImport(api, db);
  addSales(api, db);
  addInventory(api, db);
  addStock(api, db);
  addReferences(api, db);
  addJournal(api, db);
  // Its addresses take any word after "materials/" for an id, so it comes last.
  addCatalogue(api, db);
}
