import type { Id, IsoDate, Kopecks } from '@/api/common/types';
import type { LocalFile } from '@/core/files/files';
import { path } from '@/core/server/path';
import { recognizeFile } from './recognition';

/** A purchase receipt as the server read it from its photo; what it couldn't read is missing. */
export interface ExpenseReceiptRecognition {
  seller_title?: string | null;
  seller_inn?: string | null;
  seller_phone?: string | null;
  seller_address?: string | null;
  receipt_date?: IsoDate | null;
  receipt_time?: string | null;
  total?: Kopecks | null;
  vat_amount?: Kopecks | null;
  vat_rate?: number | null;
  document_number?: string | null;
  photo_url?: string | null;
  goods_list?: RecognizedGood[] | null;
}

export interface RecognizedGood {
  name?: string | null;
  quantity?: number | null;
  price?: Kopecks | null;
  sum?: Kopecks | null;
  /** "material", "tool" or "service". */
  item_type?: string | null;
  inventory_number?: string | null;
  article?: string | null;
}

/** Reads the photo of a purchase receipt; fails when there is nothing to read on it. */
export async function recognizeExpenseReceipt(
  org: Id,
  file: LocalFile,
  signal?: AbortSignal,
): Promise<ExpenseReceiptRecognition> {
  const base = path`organizations/${org}/expense_receipts`;
  const found = await recognizeFile<ExpenseReceiptRecognition>(base, file, 5, signal);
  if (!found.result) throw new Error(found.error || 'Не удалось распознать чек');
  return found.result;
}
