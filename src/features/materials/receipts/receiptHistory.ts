/*
 * Turns the entries of a receipt's history into text. `entryMeta` makes the heading of an event,
 * and `changeSummary` makes short lines from its changed fields, named by `FIELD_LABELS`. Parts
 * that an entry lacks are left out.
 */
import type { ReceiptHistoryEntry } from '@/api/materials/receipts';
import { PAYMENT_METHOD_LABELS } from '@/api/money/finance';
import { dateRu, NONE } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { receiptStatusLabel } from './documentStatus';

export const FIELD_LABELS = {
  number: 'номер',
  comment: 'комментарий',
  document_type: 'тип документа',
  to_location: 'место прихода',
  counterparty: 'поставщик',
  tool_warehouse: 'склад инструментов',
  receipt_date: 'дата документа',
  supplier_doc_number: '№ накладной поставщика',
  expense_category: 'статья расходов',
  payment_method: 'способ оплаты',
  responsible_user_id: 'ответственный',
  work_object_id: 'объект работ',
};

/** When, who, and from which state to which. */
export const entryMeta = ({ created_at, actor_name, from_status, to_status }: ReceiptHistoryEntry) =>
  joinParts([
    created_at && dateRu(created_at),
    actor_name,
    to_status && joinParts([from_status, to_status].map(receiptStatusLabel), ' → '),
  ]);

/** The first few changes of an event, a line for each. */
export function changeSummary(changes: ReceiptHistoryEntry['changes']) {
  const lines: string[] = [];
  for (const [field, change] of Object.entries(changes ?? {})) {
    // This branch skips the check for three lines at the end of the loop. A reversal that comes
    // third therefore lets one more field in, and the result has four lines.
    if (field === 'reversed_finance') {
      if (Array.isArray(change) && change.length > 0) lines.push(`сторнировано проводок: ${change.length}`);
      continue;
    }
    // A field without a label goes by its own key, as in `size: 0`.
    const label = labelOf(FIELD_LABELS, field);
    const shown = (value: unknown) =>
      field === 'payment_method' ? labelOf(PAYMENT_METHOD_LABELS, String(value ?? '')) : (value ?? NONE);
    // An array of two is read as the old and the new value. Other arrays, objects and null give no
    // line, while a plain 0 or false does.
    if (Array.isArray(change) && change.length === 2) lines.push(`${label}: ${shown(change[0])} → ${shown(change[1])}`);
    else if (typeof change !== 'object' && change !== undefined) lines.push(`${label}: ${shown(change)}`);
    if (lines.length >= 3) break;
  }
  return lines;
}
