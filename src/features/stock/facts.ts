import { createStore, type StoreApi } from 'zustand';
import type { InventoryCountLine } from '@/api/inventory';
import type { Id } from '@/api/types';
import { parseNumber } from '@/core/parse';

/** What was typed since the last save, by the line's id. */
export type TypedFacts = Record<Id, string>;

const typedFacts = new Map<Id, StoreApi<TypedFacts>>();

/**
 * The typed facts of a count. They outlive its screen, so that a step back doesn't cost an hour's counting; and they
 * stand outside React's state, so that a keystroke doesn't draw a thousand rows anew.
 */
export function factsOf(countId: Id): StoreApi<TypedFacts> {
  const facts = typedFacts.get(countId) ?? createStore<TypedFacts>(() => ({}));
  typedFacts.set(countId, facts);
  return facts;
}

/** What a line's field shows: the typed text, else the saved fact. */
export const factText = ({ id, fact_quantity }: InventoryCountLine, typed: TypedFacts) =>
  typed[id] ?? String(fact_quantity ?? '');

/** Typed, but not a number. */
export const isWrong = (text: string) => text.trim() !== '' && parseNumber(text) === undefined;

/** What is sent for every line; a blank stands for the quantity by the books. */
export const readFacts = (lines: readonly InventoryCountLine[], typed: TypedFacts) =>
  lines.map((line) => ({ id: line.id, fact_quantity: parseNumber(factText(line, typed)) ?? line.book_quantity }));
