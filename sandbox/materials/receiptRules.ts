/*
 * Holds the rules for a receipt's lines, sums and expense, bound to one database by
 * `receiptRules`. Tools and services live in arrays on the receipt, while materials are rows of
 * the shared stock journal tied to it by id, and the functions here hide that split. Totals are
 * not stored: `show` adds them up from the lines on each call, and `charge` takes its amount from
 * there. A line is changed by finding it with `lineAt` and handing its place to `putLine`.
 */
import type { ReceiptImportItem } from '@/api/materials/materialImport';
import type {
  MaterialReceipt,
  ReceiptHeader,
  ReceiptLineBody,
  ReceiptServiceLine,
  ReceiptToolLine,
} from '@/api/materials/receipts';
import type { VatMode } from '@/api/stock/movements';
import { dayRu } from '@/core/text/format';
import { inKopecks, isGiven, sumRoubles } from '@/core/text/numbers';
import { newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, notFound } from '../kit/errors';
import { taxed } from '../kit/vat';
import { enter, isReversed, reversalOf } from '../money/ledger';
import { showMovement } from '../stock/journal';
import type { Movement } from '../stock/movements';
import { placeName } from '../stock/places';
import type { ApprovedDocument } from './approval';

/** What an import said of its tools, kept until the document is confirmed. */
type ToolWishes = Pick<
  ReceiptImportItem,
  'existing_tool_id' | 'assign_object_id' | 'issue_recipient_type' | 'issue_recipient_id'
>;

export type ToolLine = ReceiptToolLine & { wishes?: ToolWishes };

/** A receipt keeps its tools and services itself; its materials are entries of the stock journal. */
export type Receipt = Omit<MaterialReceipt, 'status' | 'items' | 'tool_items'> &
  ApprovedDocument & { tool_items: ToolLine[]; service_lines: ReceiptServiceLine[] };

/**
 * The nulls are written out so that a line rewritten without a price also loses the sums it had
 * before.
 */
const NO_SUMS = { price: null, amount: null, vat_amount: null, amount_with_vat: null };

type LineSums = { quantity?: number | null; price?: number | null };
type LineOptions = { at?: number; mode?: VatMode; wishes?: ToolWishes };

export function receiptRules(db: Db) {
  const materialsOf = ({ id }: Receipt) =>
    db.movements.filter(
      (row) => row.receipt_document_id === id && row.movement_type === 'receipt' && !row.reversal_of_id,
    );

  // Joins the three kinds of line for the totals and the count. `items` holds materials only;
  // tools and services stay in the receipt's own fields.
  function show(receipt: Receipt) {
    const items = materialsOf(receipt).map((row) => showMovement(db, row));
    const lines = [...items, ...receipt.tool_items, ...receipt.service_lines];
    const total = (field: 'amount' | 'vat_amount' | 'amount_with_vat') => sumRoubles(lines, (line) => line[field]);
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
    // Document totals are in roubles and the ledger takes kopecks, hence the conversion below. The
    // id of the new operation is kept on the receipt, as `refund` finds the expense by it.
    const { id, number, counterparty_id, work_object_id, payment_method, settlement_mode } = receipt;
    if (!work_object_id) return;
    const expense = {
      amount: inKopecks(show(receipt).document_total),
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

  // The expense stays in the ledger and a reversing entry is added, unless it already has one. The
  // link is cleared in either case, so a second call finds nothing to reverse.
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

  /** Gives what has changed, as the history tells it. */
  function change(receipt: Receipt, header: ReceiptHeader) {
    // Taken once before and once after the change, as the readable values the history shows.
    // Fields outside this list, such as the VAT mode, are changed without being told.
    const told = () => ({
      receipt_date: dayRu(receipt.receipt_date),
      document_type: receipt.document_type ?? null,
      comment: receipt.comment ?? null,
      tool_warehouse: titleOf(db.warehouses, receipt.tool_warehouse_id),
      work_object_id: titleOf(db.objects, receipt.work_object_id),
    });
    const before: Record<string, unknown> = told();
    // Has to be read before the header is assigned, as the old mode decides how the old sums are
    // understood.
    const wasInclusive = receipt.vat_mode === 'inclusive';
    Object.assign(receipt, header);
    // Movements carry copies of the head, so they have to be brought in line with it here.
    for (const line of materialsOf(receipt)) Object.assign(line, headOf(receipt));
    for (const line of [...materialsOf(receipt), ...receipt.tool_items, ...receipt.service_lines]) {
      if (!line.price) continue;
      // The price that the supplier printed stays; it is read by the new mode and rate.
      const quantity = line.quantity ?? 1;
      // In inclusive mode the printed price is found from the gross sum: 2 pieces at 244 with VAT
      // were printed as 122. Switched to exclusive at 22%, that 122 becomes the net price and the
      // gross sum 297.68. Lines with no price, or a price of zero, were skipped above.
      const printed = wasInclusive ? (line.amount_with_vat ?? 0) / quantity : line.price;
      Object.assign(line, taxed(quantity, printed, receipt.vat_rate ?? null, receipt.vat_mode));
    }
    // Gives pairs of old and new values for what differs, such as comment: [null, 'text']; an
    // empty object means there is nothing to tell.
    const pairs = Object.entries(told()).filter(([field, value]) => value !== before[field]);
    return Object.fromEntries(pairs.map(([field, value]) => [field, [before[field], value]]));
  }

  // Tools and services are each counted from zero. Materials need no index, as they are found by
  // their id.
  function renumber({ tool_items, service_lines }: Receipt) {
    for (const lines of [tool_items, service_lines]) {
      for (const [place, line] of lines.entries()) line.line_index = place;
    }
  }

  /** Adds a line, or writes it over the one `at` that place among its kind. Its price is without VAT unless told. */
  function putLine(receipt: Receipt, line: ReceiptLineBody, { at, mode, wishes }: LineOptions = {}) {
    const { item_type, quantity, price } = line;
    const fault = lineFault(line);
    if (fault) throw invalid(fault);
    // The rate comes from the receipt but the mode does not: the caller has to pass it.
    const sums = isGiven(price) ? taxed(quantity, price, receipt.vat_rate ?? null, mode) : NO_SUMS;
    const write = <Line>(lines: Line[], make: (old?: Line) => Line) => {
      // For a material `at` is a place in the whole stock journal, not among this receipt's lines;
      // `lineAt` gives it in that form. Without it the place is one past the end, so the line is
      // appended and there is no old one.
      const place = at ?? lines.length;
      lines[place] = make(lines[place]);
    };
    if (item_type === 'tool') {
      const { title, article, inventory_numbers } = line;
      const tool = { line_index: 0, title, article, inventory_numbers, quantity, tool_ids: [], ...sums };
      // Tool wishes from an import survive an edit that brings none of its own, while the list of
      // tool ids starts empty again.
      write(receipt.tool_items, (old) => ({ ...tool, wishes: wishes ?? old?.wishes }));
    } else if (item_type === 'service') {
      write(receipt.service_lines, (old) => ({ ...old, title: line.title, unit: line.unit, quantity, ...sums }));
    } else {
      // An overwritten movement keeps its id, so references such as "material:movement-7" stay
      // valid; the rest is made anew and unposted.
      write<Movement>(db.movements, (old) => ({
        id: old?.id ?? newId('movement'),
        movement_type: 'receipt',
        posted: false,
        material_id: line.material_id,
        quantity,
        ...headOf(receipt),
        created_by_name: 'Воронцов Андрей',
        ...sums,
      }));
    }
    renumber(receipt);
  }

  /** Finds a line by its kind and its key: "material:movement-7", "tool:0". */
  function lineAt(receipt: Receipt, ref: string) {
    const [kind, key] = ref.split(':');
    // Any kind other than tool or service is looked up among the receipt's materials, so another
    // receipt's movement is not found even with a correct id.
    const own = kind === 'tool' ? receipt.tool_items : kind === 'service' ? receipt.service_lines : undefined;
    const lines: LineSums[] = own ?? db.movements;
    const line = own ? own[Number(key)] : materialsOf(receipt).find(({ id }) => id === key);
    if (!line) throw notFound();
    const at = lines.indexOf(line);
    // Uses the place found above, so it must be called before anything else adds to or removes
    // from that list.
    const remove = () => {
      lines.splice(at, 1);
      renumber(receipt);
    };
    return { kind, at, line, remove };
  }

  return { materialsOf, show, change, putLine, lineAt, charge, refund };
}

/**
 * Returns the message of the first fault, or undefined when the line is fine. A missing quantity
 * is a fault, but a missing price or a price of zero is not.
 */
export function lineFault({ quantity, price }: LineSums) {
  if (!quantity || quantity < 0) return 'Количество должно быть больше нуля';
  return price && price < 0 ? 'Цена не может быть отрицательной' : undefined;
}
