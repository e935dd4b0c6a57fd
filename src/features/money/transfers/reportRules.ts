/*
 * Turns the report form and a checked receipt into request bodies, and prepares receipt ids and
 * labels for display. Both readers trim the texts, convert amounts to kopecks and stop at the
 * first wrong field, so the caller gets either one error text or a complete value.
 */
import type { FiscalReceipt, ManualReceipt } from '@/api/materials/fiscalReceipts';
import type { FundsReport, FundsReportBody } from '@/api/money/transfers';
import type { ExpenseReceiptRecognition } from '@/api/recognition/expenseReceipts';
import { type Reading, readAmount } from '@/core/text/read';
import { photoReceiptBody } from '@/features/money/receipt/receiptRules';

/** How many receipts are looked up for the thumbnails. */
const MOST_RECEIPTS = 200;

/**
 * Ids become strings before the Set, so 7 and '7' count as one. Blanks are dropped before the cut
 * and take up none of the places.
 */
export const receiptIdsOf = (reports: readonly FundsReport[]) =>
  [...new Set(reports.flatMap(({ receipts }) => receipts ?? []).map((id) => String(id ?? '')))]
    .filter(Boolean)
    .slice(0, MOST_RECEIPTS);

export const receiptLabel = ({ seller_title }: FiscalReceipt) => `Чек: ${seller_title || 'без названия'}`;

export function readReport(
  typed: { title: string; amount: string; text: string },
  attached: readonly Pick<FiscalReceipt, 'id'>[],
): Reading<FundsReportBody> {
  const title = typed.title.trim();
  const funds_amount = readAmount(typed.amount).value;
  const text = typed.text.trim();
  if (!title) return { error: 'Укажите название отчёта' };
  // Refuses zero as well as an unreadable amount, with one text for both.
  if (!funds_amount) return { error: 'Укажите сумму' };
  if (!text) return { error: 'Добавьте описание трат' };
  const receipts = attached.map(({ id }) => id);
  // Without receipts the key is left out entirely instead of being sent as an empty list.
  return { value: { title, funds_amount, text, comment: null, ...(receipts.length ? { receipts } : {}) } };
}

/** A recognised receipt with the seller and the total that the user has checked. */
export function readReviewedReceipt(
  typed: { seller: string; total: string },
  recognised: ExpenseReceiptRecognition,
): Reading<ManualReceipt> {
  const seller_title = typed.seller.trim();
  const total = readAmount(typed.total).value;
  if (!seller_title) return { error: 'Укажите продавца' };
  if (!total) return { error: 'Укажите сумму чека' };
  // The typed seller and total override the recognised ones. Recognised details that came back
  // blank are sent as null, not as empty strings.
  return {
    value: {
      ...photoReceiptBody({ ...recognised, seller_title, total }),
      seller_inn: recognised.seller_inn || null,
      seller_address: recognised.seller_address || null,
      receipt_time: recognised.receipt_time || null,
      document_number: recognised.document_number || null,
    },
  };
}
