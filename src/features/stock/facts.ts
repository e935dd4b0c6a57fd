import type { InventoryCountLine } from '@/api/inventory';
import { parseNumber } from '@/core/parse';

/** What is typed beside each line, by the line's id. */
export type FactTexts = Record<string, string>;

export const factTexts = (lines: readonly InventoryCountLine[]): FactTexts =>
  Object.fromEntries(lines.map(({ id, fact_quantity }) => [id, fact_quantity === null ? '' : String(fact_quantity)]));

/** Typed, but not a number. */
export const isWrong = (text = '') => text.trim() !== '' && parseNumber(text) === undefined;

/** What is sent for every line; a blank stands for the quantity by the books. */
export const readFacts = (lines: readonly InventoryCountLine[], texts: FactTexts) =>
  lines.map(({ id, book_quantity }) => ({ id, fact_quantity: parseNumber(texts[id] ?? '') ?? book_quantity }));
