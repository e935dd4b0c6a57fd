/*
 * Brings receipts from two sources to common shapes and words them for a comment. Gaps are filled
 * on the way: a missing quantity counts as 1, a missing total as 0, a missing seller gets a fixed
 * name. For the history, a photo without a date takes today's, and an INN that fails its check is
 * sent as null.
 */
import type { FiscalReceipt, ManualReceipt } from '@/api/materials/fiscalReceipts';
import type { ExpenseReceiptRecognition } from '@/api/recognition/expenseReceipts';
import { dayRu, todayIso } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';
import { isValidInn, NO_SELLER, normalizeInn } from '@/features/materials/import/matching';

/** What the tax service knows of a receipt, in the shape of one read from a photo. */
export const scannedReceipt = (receipt: FiscalReceipt): ExpenseReceiptRecognition => ({
  seller_title: receipt.seller_title || NO_SELLER,
  seller_inn: receipt.seller_inn,
  seller_address: receipt.seller_address,
  receipt_date: receipt.receipt_date,
  receipt_time: receipt.receipt_time,
  total: receipt.total ?? 0,
  goods_list: (receipt.goods_list ?? []).map(({ name, price, quantity }) => ({
    name,
    price,
    quantity: quantity ?? 1,
    sum: price * (quantity ?? 1),
  })),
  document_number: receipt.document_number,
  photo_url: receipt.photo_url,
});

/** A receipt read from a photo, as the history of receipts takes it. */
export const photoReceiptBody = (receipt: ExpenseReceiptRecognition): ManualReceipt => ({
  seller_title: receipt.seller_title || NO_SELLER,
  seller_inn: isValidInn(receipt.seller_inn) ? normalizeInn(receipt.seller_inn) : null,
  seller_phone: receipt.seller_phone ?? null,
  seller_address: receipt.seller_address ?? null,
  receipt_date: receipt.receipt_date || todayIso(),
  receipt_time: receipt.receipt_time ?? null,
  total: receipt.total ?? 0,
  goods_list: (receipt.goods_list ?? []).map(({ name, price, quantity, sum }) => ({
    name: name ?? '',
    price: price ?? 0,
    quantity: quantity ?? 1,
    sum: sum ?? 0,
  })),
  source: 'photo',
  document_number: receipt.document_number ?? null,
  photo_url: receipt.photo_url ?? null,
});

function receiptText({ seller_title, receipt_date, vat_amount, vat_rate }: ExpenseReceiptRecognition) {
  // Without a rate the tax is still named, just with no percentage.
  const rate = isGiven(vat_rate) ? ` ${vat_rate}%` : '';
  // 2000 kopecks at 20 give "в т.ч. НДС 20% 20.00 ₽"; a zero or missing amount leaves the tax out.
  const vat = vat_amount ? `в т.ч. НДС${rate} ${(vat_amount / 100).toFixed(2)} ₽` : '';
  // The inner list is joined first, so the colon appears only if something follows it.
  return joinParts(['Чек', joinParts([seller_title?.trim(), dayRu(receipt_date), vat], ', ')], ': ');
}

/** A comment that names the receipt, once. */
export function commentWithReceipt(comment: string, receipt: ExpenseReceiptRecognition) {
  const text = receiptText(receipt);
  // The same receipt yields the same text, so a second call returns the comment untouched.
  return comment.includes(text) ? comment : joinParts([comment.trim(), text]);
}
