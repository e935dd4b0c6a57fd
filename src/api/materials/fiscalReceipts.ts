import type { Id, IsoDate, Kopecks } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asArray, asCreated, asRecord } from '@/core/server/reply';
import type { FiscalReceiptQr } from './receiptQr';

export interface FiscalGood {
  name: string;
  price: Kopecks;
  quantity: number;
  sum: Kopecks;
}

/** A till receipt. Its service knows no organizations, and gives the same id to a receipt that it holds already. */
export interface FiscalReceipt {
  id: Id;
  seller_title?: string | null;
  seller_inn?: string | null;
  seller_phone?: string | null;
  seller_address?: string | null;
  receipt_date?: IsoDate | null;
  receipt_time?: string | null;
  total: Kopecks;
  goods_list?: FiscalGood[] | null;
  document_number?: string | null;
  /** Relative to the server: see `mediaUrl`. */
  photo_url?: string | null;
}

/** A receipt that is known from its photo, not from its QR code. */
export interface ManualReceipt extends Omit<FiscalReceipt, 'id'> {
  source: 'photo';
}

// Every POST here is asked for its reply, so none waits for a connection.

export const createReceipt = (qr: FiscalReceiptQr) =>
  api.post<FiscalReceipt>('check_receipt/receipts/', qr, { timeout: 60_000 }).then(asRecord);

export const createManualReceipt = (receipt: ManualReceipt) =>
  api.post<FiscalReceipt>('check_receipt/receipts/manual', receipt, { timeout: 30_000 }).then(asRecord);

/** Receipts only illustrate other records, which show without them: a failure gives none. */
export async function getReceiptsByIds(ids: readonly Id[]): Promise<FiscalReceipt[]> {
  if (!ids.length) return [];
  return api
    .post('check_receipt/receipts/by-ids', { ids }, { timeout: 30_000, harmless: true })
    .then(asArray<FiscalReceipt>, () => []);
}

/** Null on any failure, likewise. */
export const getReceiptById = (id: Id) =>
  api.get<FiscalReceipt>(path`check_receipt/receipts/${id}`, { timeout: 20_000 }).then(asCreated, () => null);
