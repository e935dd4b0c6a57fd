import type {
  MaterialReceipt,
  ReceiptHeader,
  ReceiptLineBody,
  ReceiptServiceLine,
  ReceiptToolLine,
} from '@/api/materials/receipts';
import { roundKopecks } from '@/core/text/numbers';
import { newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, notFound } from '../kit/errors';
import { taxed } from '../kit/vat';
import { enter, isReversed, reversalOf } from '../money/ledger';
import { showMovement } from '../stock/journal';
import type { Movement } from '../stock/movements';
import { placeName } from '../stock/places';
import type { ApprovedDocument } from './approval';

/** A receipt keeps its tools and services itself; its materials are entries of the stock journal. */
export type Receipt = Omit<MaterialReceipt, 'status' | 'items'> &
  ApprovedDocument & { tool_items: ReceiptToolLine[]; service_lines: ReceiptServiceLine[] };

export function receiptRules(db: Db) {
  const materialsOf = ({ id }: Receipt) =>
    db.movements.filter(
      (row) => row.receipt_document_id === id && row.movement_type === 'receipt' && !row.reversal_of_id,
    );

  function show(receipt: Receipt) {
    const items = materialsOf(receipt).map((row) => showMovement(db, row));
    const lines = [...items, ...receipt.tool_items, ...receipt.service_lines];
    const total = (field: 'amount' | 'vat_amount' | 'amount_with_vat') =>
      roundKopecks(lines.reduce((sum, line) => sum + (line[field] ?? 0), 0));
    return {
      ...receipt,
      counterparty_name: titleOf(db.counterparties, receipt.counterparty_id),
      to_location_name: placeName(db, receipt.to_location_type, receipt.to_location_id),
      items,
      items_count: lines.length,
      total_net: total('amount'),
      total_vat: total('vat_amount'),
      document_total: total('amount_with_vat'),
    };
  }

  /** Charges the expense to the receipt's object; without one the goods come in alone. */
  function charge(receipt: Receipt, moment?: string) {
    const { id, number, counterparty_id, work_object_id, payment_method, settlement_mode } = receipt;
    if (!work_object_id) return;
    const expense = {
      amount: Math.round(show(receipt).document_total * 100),
      transaction_type: 'expense',
      operation_source: 'materials',
      settlement_status: settlement_mode === 'credit' ? 'unpaid' : 'paid',
      category: receipt.expense_category ?? 'Стройматериалы',
      comment: `Материалы по ${number}`,
      payment_method,
      counterparty_id,
      work_object_id,
      target_level: 'object',
      target_id: work_object_id,
      created_by: 'user-1',
      document: { kind: 'material_receipt', id, title: 'Поступление материалов', number },
    } as const;
    receipt.finance_transaction_id = enter(db.operations, expense, moment).id;
  }

  function refund(receipt: Receipt, reason: string) {
    const expense = db.operations.find(({ id }) => id === receipt.finance_transaction_id);
    if (expense && !isReversed(db.operations, expense)) enter(db.operations, reversalOf(expense, reason));
    receipt.finance_transaction_id = null;
  }

  /** What the lines of the stock journal have from the head of their receipt. */
  const headOf = (receipt: Receipt) => ({
    movement_date: receipt.receipt_date,
    receipt_document_id: receipt.id,
    counterparty_id: receipt.counterparty_id,
    to_location_type: receipt.to_location_type,
    to_location_id: receipt.to_location_id,
    work_object_id: receipt.work_object_id,
  });

  function change(receipt: Receipt, header: ReceiptHeader) {
    Object.assign(receipt, header);
    for (const line of materialsOf(receipt)) Object.assign(line, headOf(receipt));
    for (const line of [...materialsOf(receipt), ...receipt.tool_items, ...receipt.service_lines]) {
      if (line.price) Object.assign(line, taxed(line.quantity ?? 1, line.price, receipt.vat_rate ?? null));
    }
  }

  function addLine(receipt: Receipt, line: ReceiptLineBody) {
    const { item_type, quantity, price } = line;
    if (!(quantity > 0)) throw invalid('Количество должно быть больше нуля');
    const sums = price === undefined ? {} : taxed(quantity, price, receipt.vat_rate ?? null);
    const line_index = Math.max(-1, ...receipt[item_type === 'tool' ? 'tool_items' : 'service_lines'].map(indexOf)) + 1;
    if (item_type === 'tool') {
      const { title, article, inventory_numbers } = line;
      receipt.tool_items.push({ line_index, title, article, inventory_numbers, quantity, tool_ids: [], ...sums });
    } else if (item_type === 'service') {
      receipt.service_lines.push({ line_index, title: line.title, unit: line.unit, quantity, ...sums });
    } else {
      const entry: Movement = {
        id: newId('movement'),
        movement_type: 'receipt',
        posted: false,
        material_id: line.material_id,
        quantity,
        ...headOf(receipt),
        created_by_name: 'Воронцов Андрей',
        ...sums,
      };
      db.movements.push(entry);
    }
  }

  /** Gives the way to remove a line. `ref` names its kind and its key: "material:movement-7", "tool:0". */
  function removal(receipt: Receipt, ref: string) {
    const [kind, key] = ref.split(':');
    const lines = kind === 'tool' ? receipt.tool_items : kind === 'service' ? receipt.service_lines : db.movements;
    const index = lines.findIndex((line) => String('posted' in line ? line.id : line.line_index) === key);
    if (index < 0) throw notFound();
    return () => lines.splice(index, 1);
  }

  return { materialsOf, show, change, addLine, removal, charge, refund };
}

const indexOf = ({ line_index }: { line_index?: number | null }) => line_index ?? 0;
