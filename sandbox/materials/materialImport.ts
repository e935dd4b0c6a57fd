/*
 * Turns recognised documents and purchase receipts into draft receipts. Recognition answers with a
 * fixed invoice; the confirm route then checks each submitted item, makes one draft of those that
 * pass and reports the rest by index. Lines are written through `putLine` of the receipt rules, so
 * an import obeys the same sums and checks as a line put in by other means. Items are checked
 * before anything is stored, because creating a line may also add a material to the catalogue.
 */
import type { Hono } from 'hono';
import type { ReceiptImportItem, ReceiptImportPayload, RecognizeResult } from '@/api/materials/materialImport';
import type { ReceiptLineBody } from '@/api/materials/receipts';
import { nowIsoLocal } from '@/core/text/format';
import { find, newId } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { recognition } from '../recognition/recognition';
import type { Subject } from '../subject';
import { note } from './approval';
import { SHOP } from './demo/fiscalReceipts';
import { lineFault, type Receipt, receiptRules } from './receiptRules';

const BASE = '/organizations/:org/materials/import';

/** What every supplier's document says here. */
const invoice = (fileName: string, _: unknown, url: string): Partial<RecognizeResult> => ({
  file_name: fileName,
  document_number: 'УПД-418',
  document_type: 'УПД',
  vat_mode: 'exclusive',
  vat_rate: 22,
  document_total: 40687,
  supplier: { title: SHOP.seller_title },
  source_file: { path: url },
  items: [
    { item_type: 'material', title: 'Гипсокартон 12,5 мм', unit: 'шт', quantity: 40, price: 465 },
    { item_type: 'material', title: 'Лента армирующая 50 м', unit: 'рулон', quantity: 12, price: 175 },
    { item_type: 'tool', title: 'Шуруповёрт для гипсокартона', unit: 'шт', quantity: 1, price: 7600 },
    { title: 'Доставка до объекта', unit: 'усл.', quantity: 1, price: 5050 },
  ],
});

/** Makes draft receipts of suppliers' documents and of purchase receipts. */
function addMaterialImport(api: Hono, db: Db) {
  const { show, putLine } = receiptRules(db);
  const materials: Row[] = db.materials;

  /** The material that was chosen, else the catalogue's one of that name; a new one where there is none. */
  function materialFor({ existing_material_id, title, unit }: ReceiptImportItem) {
    // A chosen id takes the place of the title search. The title has to match exactly, and a
    // material added for one item is found by a later item of the same title.
    const known = materials.find((row) =>
      existing_material_id ? row.id === existing_material_id : row.title === title,
    );
    if (known) return known.id;
    const material = { id: newId('material'), title, unit: unit ?? 'шт', is_archived: false };
    materials.push(material);
    return material.id;
  }

  // Called only for items that passed `faultOf`, so a refused item leaves no new material behind.
  // A null price becomes undefined, the form in which a line body leaves it out.
  function lineOf(item: ReceiptImportItem): ReceiptLineBody {
    const { item_type, title, quantity, article, inventory_numbers = [] } = item;
    const priced = { quantity, price: item.price ?? undefined };
    if (item_type === 'material') return { ...priced, item_type, material_id: materialFor(item) };
    if (item_type === 'service') return { ...priced, item_type, title, unit: item.unit ?? 'усл.' };
    return { ...priced, item_type, title, article: article ?? undefined, inventory_numbers };
  }

  // An inventory number may belong to the very tool the item points to, but to no other; empty
  // numbers are not compared. The closing `lineFault` is the check that `putLine` makes too, so no
  // accepted item can stop the draft halfway with that refusal.
  function faultOf(item: ReceiptImportItem) {
    const tools: Row[] = db.tools;
    const taken = item.inventory_numbers?.find((number) =>
      tools.some(({ id, inventory_number }) => number && inventory_number === number && id !== item.existing_tool_id),
    );
    return taken ? `Инвентарный номер ${taken} уже занят` : lineFault(item);
  }

  // The sample invoice adds up: 18600 + 2100 + 7600 + 5050 = 33350 net, and 22% VAT on top makes
  // its total of 40687.
  recognition(api, BASE, invoice);
  api.post(`${BASE}/confirm`, async (c) => {
    const {
      items,
      movement_date: _,
      force,
      correction_of_id,
      source_files = [],
      ...head
    } = await c.req.json<ReceiptImportPayload>();
    // Receipts without a source never count as twins, and a cancelled one no longer blocks its
    // source. `force` lets a second draft through on purpose.
    const twin = db.receipts.find(
      ({ source_receipt_id, status }) =>
        source_receipt_id && source_receipt_id === head.source_receipt_id && status !== 'cancelled',
    );
    if (twin && !force) {
      throw new Refusal(409, { code: 'DUPLICATE_CONTENT', message: `Этот чек уже проведён: ${twin.number}` });
    }
    // The index is the item's position in the request, so the caller can match each fault to its
    // row.
    const errors = items.flatMap((item, index) => {
      const detail = faultOf(item);
      return detail ? [{ index, detail }] : [];
    });
    const taken = items.filter((item) => !faultOf(item));
    // With no acceptable item the answer holds the faults alone and no receipt is made.
    if (taken.length === 0) return c.json({ errors });
    // The order of the spread matters. A supplier in the request wins over the one guessed from
    // the file, while id, number, status and date are set after it and cannot come from the
    // request. The date is the present moment, since `movement_date` is taken out and left unused.
    const receipt: Receipt = {
      // The supplier of a recognised file is known from that file.
      counterparty_id: db.counterparties.find(({ title }) => source_files[0] && title === SHOP.seller_title)?.id,
      ...head,
      id: newId('receipt'),
      number: `ПН-${db.receipts.length + 1}`,
      status: 'draft',
      receipt_date: nowIsoLocal(),
      tool_items: [],
      service_lines: [],
      files: source_files.map(({ path, name }) => ({
        id: path,
        url: path,
        file_name: name,
        file_type: name.split('.').pop(),
      })),
      history: [],
    };
    note(receipt, 'created');
    if (correction_of_id) note(find(db.receipts, correction_of_id), 'correction_created');
    // Materials go into the stock journal under the receipt's id, tools and services into the
    // receipt itself. The whole item is handed on as wishes, which `putLine` keeps for tools only.
    for (const item of taken) putLine(receipt, lineOf(item), { mode: head.vat_mode, wishes: item });
    db.receipts.push(receipt);
    const created = (type: string) => taken.filter(({ item_type }) => item_type === type);
    return c.json({
      receipt_id: receipt.id,
      receipt_number: receipt.number,
      created: created('material'),
      created_tools: created('tool'),
      created_services: created('service'),
      errors,
      total_amount: show(receipt).document_total,
    });
  });
}

export const materialImportSubject: Subject = { routes: addMaterialImport };
