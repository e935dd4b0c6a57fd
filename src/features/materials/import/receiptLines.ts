import type { Roubles } from '@/api/common/types';
import type { ReceiptItemType } from '@/api/materials/materialImport';
import type { VatMode } from '@/api/stock/movements';
import { roundKopecks } from '@/core/text/numbers';
import { parseNumber } from '@/core/text/parse';
import { readNumber } from '@/core/text/read';
import { computeLine, type VatRate } from '@/features/stock/rules/vat';

/** A bought line under review, from a supplier's document or from a till receipt; its texts are as typed. */
export interface ReceiptLine {
  title: string;
  itemType: ReceiptItemType;
  unit: string;
  quantity: string;
  /** Per unit; empty when there is none. */
  price: string;
  article: string;
  /** Of a tool: one per piece, and an empty one asks the server for a number. */
  inventoryNumbers: string[];
  selected: boolean;
}

interface ReceiptAmounts {
  net: Roubles;
  vat: Roubles;
  gross: Roubles;
}

/** Every piece gets a field for its number, so a mistyped quantity must not be believed. */
const MOST_TOOL_PIECES = 500;

const numberOf = (value: string | number) => parseNumber(String(value)) ?? 0;

export function calcReceiptLine(
  quantity: string | number,
  price: string | number,
  rate: VatRate,
  mode?: VatMode | null,
): ReceiptAmounts {
  const { amountExVat, vatAmount, amountWithVat } = computeLine(numberOf(quantity), numberOf(price), rate, mode);
  return { net: amountExVat, vat: vatAmount, gross: amountWithVat };
}

export function receiptTotals(lines: readonly ReceiptAmounts[]): ReceiptAmounts {
  const sumOf = (field: keyof ReceiptAmounts) => lines.reduce((sum, line) => roundKopecks(sum + line[field]), 0);
  return { net: sumOf('net'), vat: sumOf('vat'), gross: sumOf('gross') };
}

export const selectedReceiptTotal = (lines: readonly ReceiptLine[]) =>
  roundKopecks(
    lines.reduce(
      (sum, { selected, quantity, price }) => sum + (selected ? numberOf(quantity) * numberOf(price) : 0),
      0,
    ),
  );

const toolPieces = (quantity: string) => Math.max(1, Math.trunc(numberOf(quantity)));

/** Gives a tool line one inventory number per piece; those entered keep their places. */
export function syncToolInventoryNumbers<Line extends ReceiptLine>(line: Line): Line {
  if (line.itemType !== 'tool') return line;
  const length = Math.min(toolPieces(line.quantity), MOST_TOOL_PIECES);
  return { ...line, inventoryNumbers: Array.from({ length }, (_, piece) => line.inventoryNumbers[piece] ?? '') };
}

/** Tools go in whole pieces; a tool or a service without a quantity is one. */
export function sentQuantity({ itemType, quantity }: ReceiptLine) {
  if (itemType === 'tool') return toolPieces(quantity);
  return numberOf(quantity) || (itemType === 'service' ? 1 : 0);
}

/** Whether an import takes the line. The `index` of a refused item counts these lines only. */
export const isSent = (line: ReceiptLine) => line.selected && line.title.trim() !== '' && sentQuantity(line) > 0;

function lineFault(line: ReceiptLine) {
  // A line with neither a title nor a price is an empty one: leaving it out loses nothing.
  if (!line.title.trim()) return line.price.trim() ? 'Укажите наименование' : undefined;
  // A tool or a service without a quantity would be charged as one, while the shown total leaves it out.
  const rule = { required: true, positive: line.itemType === 'material' };
  // A supplier's document may hold a discount as a line of its own.
  const price = readNumber(line.price, 'Цена', { signed: true });
  const fault = readNumber(line.quantity, 'Количество', rule).error ?? price.error;
  if (fault || line.itemType !== 'tool' || toolPieces(line.quantity) <= MOST_TOOL_PIECES) return fault;
  return `В одной строке — не больше ${MOST_TOOL_PIECES} единиц инструмента`;
}

/** Names the first selected line that an import would drop or misread, by its place among all lines; else null. */
export function validateReceiptLines(lines: readonly ReceiptLine[]) {
  for (const [place, line] of lines.entries()) {
    const fault = line.selected && lineFault(line);
    if (fault) return `Строка ${place + 1}. ${fault}`;
  }
  return null;
}
