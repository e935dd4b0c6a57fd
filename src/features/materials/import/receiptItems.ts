/*
 * Turns the goods of a recognized or fiscal till receipt into lines for the editor, and reads the
 * receipt's total and number. A good's type is settled first, because it decides whether materials
 * or tools are searched for a match and which unit is the default. Amounts arrive in kopecks and
 * leave in roubles.
 */
import type { Id, Roubles } from '@/api/common/types';
import type { Material } from '@/api/materials/materials';
import type { FiscalReceiptQr } from '@/api/materials/receiptQr';
import type { ExpenseReceiptRecognition } from '@/api/recognition/expenseReceipts';
import type { Tool } from '@/api/tools/tools';
import { typedRoubles } from '@/core/text/format';
import { itemTypeOf } from './classifyItem';
import { matchMaterial, matchToolByInventory } from './matching';
import { type ReceiptLine, syncToolInventoryNumbers } from './receiptLines';

/** A `FiscalReceipt` has this shape too. */
type TillReceipt = ExpenseReceiptRecognition;

/** One editable line of a till receipt's goods. */
export interface ReceiptEditorItem extends ReceiptLine {
  /**
   * The position keeps two goods of one name apart: «0:Цемент» and «1:Цемент».
   */
  key: string;
  /** Null lets the server make a new material. */
  existingMaterialId: Id | null;
  /** A registered tool with the same inventory number. */
  existingToolId: Id | null;
}

export function buildReceiptItems(
  { goods_list }: TillReceipt,
  materials: readonly Pick<Material, 'id' | 'title' | 'unit'>[],
  tools: readonly Pick<Tool, 'id' | 'inventory_number'>[] = [],
): ReceiptEditorItem[] {
  return (goods_list ?? []).map((good, position) => {
    const title = good.name ?? '';
    const itemType = itemTypeOf(good.item_type, title);
    // Only the list that suits the type is searched, so a line is never tied to both a material
    // and a tool.
    const material = itemType === 'material' ? matchMaterial(title, materials) : null;
    const tool = itemType === 'tool' ? matchToolByInventory(tools, good.inventory_number) : null;
    // The receipt gives one inventory number at most, and this call widens the list to one field
    // per piece. A missing or zero quantity becomes 1.
    return syncToolInventoryNumbers({
      key: `${position}:${title}`,
      title,
      itemType,
      unit: itemType === 'service' ? 'усл.' : material?.unit?.trim() || 'шт',
      quantity: String(good.quantity || 1),
      price: typedRoubles(good.price),
      existingMaterialId: material?.id ?? null,
      existingToolId: tool?.id ?? null,
      inventoryNumbers: itemType === 'tool' ? [good.inventory_number ?? ''] : [],
      article: good.article ?? '',
      selected: true,
    });
  });
}

export const receiptTotalRub = ({ total }: TillReceipt): Roubles => (total ?? 0) / 100;

/** The number printed on the receipt, else what its QR code knows it by. */
export function receiptDocNumber({ document_number }: TillReceipt, qr?: FiscalReceiptQr | null) {
  // A fiscal document number is used only along with its drive number; if either is missing, there
  // is no fallback name.
  const hasFiscal = qr?.fiscal_document_number && qr.fiscal_drive_number;
  const fiscal = hasFiscal ? `ФД ${qr.fiscal_document_number} ФН ${qr.fiscal_drive_number}` : null;
  return document_number?.trim() || fiscal;
}
