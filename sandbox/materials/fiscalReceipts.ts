/*
 * Registers till receipts from QR data or from fields typed by hand, and gives them back by id.
 * Both ways in end in `register`, which refuses a receipt without a total and returns the stored
 * one when the same marks come again. Sending a receipt twice therefore gives the same id and no
 * second record.
 */
import type { Hono } from 'hono';
import type { FiscalReceipt, ManualReceipt } from '@/api/materials/fiscalReceipts';
import type { FiscalReceiptQr } from '@/api/materials/receiptQr';
import { find, newId } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid } from '../kit/errors';
import type { Subject } from '../subject';
import { good, makeFiscalReceipts, SHOP } from './demo/fiscalReceipts';

const BASE = '/check_receipt/receipts';

/** `known_by` tells a receipt that is sent a second time. */
type Stored = Pick<FiscalReceipt, keyof FiscalReceipt> & { known_by?: string };

/** In place of the tax service's answer: a material, a tool and a service that come to the total. */
function goodsFor(total: number) {
  // The drill takes whatever rounding down leaves over, so the sum is exact: for 1234 a tenth is
  // 123, and 4 * 123 + 619 + 123 = 1234.
  const tenth = Math.floor(total / 10);
  return [good('Саморез 4,2×75', 4, tenth), good('Дрель ударная', 1, total - 5 * tenth), good('Доставка', 1, tenth)];
}

/** Till receipts, from their QR codes or their photos. */
function addFiscalReceipts(api: Hono, db: Db) {
  function register(receipt: Omit<Stored, 'id'>, ...marks: unknown[]) {
    // Also stops NaN, which is what a missing or unreadable total in a QR code turns into.
    if (!(Number.isInteger(receipt.total) && receipt.total > 0)) throw invalid('В чеке нет суммы');
    const known_by = marks.join(' ');
    // Receipts stored without `known_by` never match here, because the joined marks are always a
    // string.
    const known = db.fiscalReceipts.find((row) => row.known_by === known_by);
    if (known) return known;
    const stored = { ...receipt, id: newId('fiscal'), known_by };
    db.fiscalReceipts.push(stored);
    return stored;
  }

  api.post(`${BASE}/`, async (c) => {
    const qr = await c.req.json<FiscalReceiptQr>();
    const total = Number(qr.total);
    const [receipt_date, time] = String(qr.date_time).split('T');
    // Seconds are cut off: '10:45:30' becomes '10:45'. Without a time part the field stays
    // undefined.
    const receipt = { ...SHOP, receipt_date, receipt_time: time?.slice(0, 5), total, goods_list: goodsFor(total) };
    return c.json(register(receipt, qr.fiscal_drive_number, qr.fiscal_document_number, qr.fiscal_sign));
  });
  api.post(`${BASE}/manual`, async (c) => {
    const receipt = await c.req.json<ManualReceipt>();
    const { seller_inn, receipt_date, receipt_time, total, document_number } = receipt;
    return c.json(register(receipt, seller_inn, receipt_date, receipt_time, total, document_number));
  });
  api.post(`${BASE}/by-ids`, async (c) => {
    const { ids } = await c.req.json<{ ids: string[] }>();
    // Unknown ids are passed over without an error, and the order is that of the store, not of the
    // request.
    return c.json(db.fiscalReceipts.filter(({ id }) => ids.includes(id)));
  });
  api.get(`${BASE}/:id`, (c) => c.json(find(db.fiscalReceipts, c.req.param('id'))));
}

/**
 * Adds the collection to the shared `Db` type; the subject's `records` below supplies its first
 * rows.
 */
declare module '../kit/db' {
  interface Db {
    fiscalReceipts: Stored[];
  }
}

export const fiscalReceiptsSubject: Subject = {
  records: () => ({ fiscalReceipts: makeFiscalReceipts() }),
  routes: addFiscalReceipts,
};
