import type { Id, PlaceType, Roubles } from '@/api/common/types';
import type { ReceiptImportItem, ReceiptImportPayload } from '@/api/materials/materialImport';
import type { VatMode } from '@/api/stock/movements';
import { roundKopecks } from '@/core/text/numbers';
import { parseNumber } from '@/core/text/parse';
import type { VatRate } from '@/features/stock/rules/vat';
import { canSendSms, parseRecipient, type RecipientRef } from '@/ui/pickers/recipientRefs';
import type { ReceiptEditorItem } from './receiptItems';
import { isSent, type ReceiptLine, sentQuantity, syncToolInventoryNumbers } from './receiptLines';

// Nothing is checked here: a sheet asks `validateReceiptLines` first.

interface ImportInput<Line> {
  /** All lines; the selected ones are sent. */
  items: readonly Line[];
  place: { type: PlaceType; id: Id };
  /** What the expense is charged to. */
  workObjectId: Id | null;
  docNumber: string | null;
  /** Where tools are registered. */
  toolWarehouseId?: Id | null;
  documentTotal?: Roubles | null;
}

/** The goods of a till receipt, whose prices are final. */
export interface ReceiptImportInput extends ImportInput<ReceiptEditorItem> {
  counterpartyId: Id | null;
  documentType?: string;
  /** Sends again what the server has refused as "DUPLICATE_CONTENT". */
  force?: boolean;
  financeMode: 'single' | 'per_line';
  category: string | null;
  comment: string | null;
  paymentMethod?: 'cash' | 'card';
  receiptId: Id | null;
}

/** The lines of a supplier's document. Without a `documentTotal` their own sum is sent. */
interface DocumentImportInput extends ImportInput<ReceiptLine> {
  documentType: string;
  vatMode: VatMode;
  vatRate: VatRate;
  /** Only the goods are taken in; no expense is posted. */
  financeDeferred: boolean;
  /** The copy that the recognition kept, and the label of the picked file. */
  sourcePath?: string | null;
  fileLabel?: string | null;
  correctionOfId?: Id | null;
  /** Where the tools go at once, and who gets them. */
  toolObjectId?: Id | null;
  issueTo?: RecipientRef | null;
  sendSms?: boolean;
}

/** What both imports send of a line. */
function importItem(line: ReceiptLine, toolObjectId: Id | null | undefined): ReceiptImportItem {
  const item = {
    item_type: line.itemType,
    title: line.title.trim(),
    unit: line.unit.trim() || null,
    quantity: sentQuantity(line),
    price: parseNumber(line.price) ?? null,
    amount: null,
  };
  if (line.itemType === 'material') return item;
  if (line.itemType === 'service') return { ...item, unit: item.unit ?? 'усл.', inventory_number: null, article: null };
  const numbers = syncToolInventoryNumbers(line).inventoryNumbers.map((number) => number.trim());
  return {
    ...item,
    unit: 'шт',
    inventory_number: numbers.find(Boolean) ?? null,
    inventory_numbers: numbers,
    article: line.article.trim() || null,
    assign_object_id: toolObjectId || null,
    keep_on_warehouse: !toolObjectId,
  };
}

const commonFields = (input: ImportInput<ReceiptLine>, items: ReceiptImportItem[]) => ({
  to_location_type: input.place.type,
  to_location_id: input.place.id,
  work_object_id: input.workObjectId || null,
  supplier_doc_number: input.docNumber?.trim() || null,
  movement_date: null,
  tool_warehouse_id: (items.some(({ item_type }) => item_type === 'tool') && input.toolWarehouseId) || null,
  items,
});

export const buildReceiptImportItems = (lines: readonly ReceiptEditorItem[], toolObjectId: Id | null) =>
  lines.filter(isSent).map((line): ReceiptImportItem => {
    const item = importItem(line, toolObjectId);
    if (line.itemType === 'service') return item;
    if (line.itemType === 'tool') return { ...item, existing_tool_id: line.existingToolId };
    // A material of the catalogue keeps its own unit.
    return { ...item, unit: line.existingMaterialId ? null : item.unit, existing_material_id: line.existingMaterialId };
  });

export function buildReceiptImportPayload(input: ReceiptImportInput): ReceiptImportPayload {
  const { place, documentTotal = null } = input;
  return {
    ...commonFields(input, buildReceiptImportItems(input.items, place.type === 'object' ? place.id : null)),
    counterparty_id: input.counterpartyId,
    document_type: input.documentType ?? 'чек',
    force: input.force ?? false,
    finance_mode: input.financeMode,
    expense_category: input.category,
    expense_comment: input.comment,
    payment_method: input.paymentMethod ?? 'cash',
    source_receipt_id: input.receiptId,
    document_total: documentTotal && roundKopecks(documentTotal),
  };
}

export function buildDocumentImportPayload(input: DocumentImportInput): ReceiptImportPayload {
  const recipient = parseRecipient(input.issueTo);
  const issue = {
    issue_recipient_type: recipient?.type ?? null,
    issue_recipient_id: recipient?.id ?? null,
    issue_send_sms: canSendSms(recipient?.type) && Boolean(input.sendSms),
  };
  const items = input.items.filter(isSent).map((line) => ({
    ...importItem(line, input.toolObjectId),
    ...(line.itemType !== 'service' && { vat_rate: input.vatRate }),
    ...(line.itemType === 'tool' && issue),
  }));
  const total = input.documentTotal ?? items.reduce((sum, { price, quantity }) => sum + (price ?? 0) * quantity, 0);
  return {
    ...commonFields(input, items),
    document_type: input.documentType,
    finance_deferred: input.financeDeferred,
    ...(input.sourcePath && { source_files: [{ path: input.sourcePath, name: input.fileLabel || 'документ' }] }),
    document_total: roundKopecks(total) || null,
    correction_of_id: input.correctionOfId ?? null,
    vat_mode: input.vatMode,
    vat_rate: input.vatRate,
  };
}
