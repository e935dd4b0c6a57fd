import type { Id } from '@/api/common/types';
import type { FiscalReceipt } from '@/api/materials/fiscalReceipts';
import type { FiscalReceiptQr } from '@/api/materials/receiptQr';
import type { ExpenseBody } from '@/api/money/finance';
import type { ExpenseReceiptRecognition } from '@/api/recognition/expenseReceipts';
import { typedRoubles } from '@/core/text/format';
import type { ReceiptEditorItem } from '@/features/materials/import/receiptItems';
import { commentWithReceipt } from '@/features/money/receipt/receiptRules';
import type { RecipientRef } from '@/ui/pickers/recipientRefs';

export type FinanceMode = 'single' | 'per_line';

/** A receipt that was read in the sheet, with what was made of it. */
export interface ReadReceipt {
  data: ExpenseReceiptRecognition;
  qr?: FiscalReceiptQr;
  lines: ReceiptEditorItem[];
  /** The counterparty that stands for its seller, and how that was come by. */
  seller?: { ref: RecipientRef; by: 'inn' | 'title' | 'created' };
  folded?: boolean;
}

/** What the expense sheet holds; texts are as typed, and empty where nothing is chosen. */
export interface ExpenseDraft {
  amount: string;
  category: string;
  objectId: Id;
  payment: ExpenseBody['payment_method'];
  recipient: RecipientRef | null;
  comment: string;
  financeMode: FinanceMode;
  receipt?: ReadReceipt;
  /** The receipt in the history of receipts. One read from a photo gets there when it is first sent. */
  receiptId: Id | null;
}

/** Empty, or the expense of a receipt whose goods aren't taken into stock. */
export const newExpense = (linked?: FiscalReceipt): ExpenseDraft => ({
  amount: linked ? String((linked.total ?? 0) / 100) : '',
  category: '',
  objectId: '',
  payment: 'cash',
  recipient: null,
  comment: linked?.seller_title ? `Чек: ${linked.seller_title}` : '',
  financeMode: 'single',
  receiptId: linked?.id ?? null,
});

/** Fills the expense from a receipt. A payee that came with the receipt before goes with it. */
export function withReceipt(draft: ExpenseDraft, receipt: ReadReceipt, receiptId: Id | null): ExpenseDraft {
  const { total } = receipt.data;
  const picked = draft.recipient === draft.receipt?.seller?.ref ? null : draft.recipient;
  return {
    ...draft,
    amount: typedRoubles(total) || draft.amount,
    comment: commentWithReceipt(draft.comment, receipt.data),
    recipient: receipt.seller?.ref ?? picked,
    receipt,
    receiptId,
  };
}

/** Whether sending takes goods into stock, in place of a plain expense. */
export const postsGoods = ({ receipt }: ExpenseDraft) => Boolean(receipt?.lines.some(({ selected }) => selected));
