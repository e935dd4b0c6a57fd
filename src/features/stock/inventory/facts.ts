import { createStore, type StoreApi } from 'zustand';
import type { Id } from '@/api/common/types';
import type { InventoryCount, InventoryCountLine } from '@/api/stock/inventory';
import { useSessionStore } from '@/core/session/sessionStore';
import { parseNumber } from '@/core/text/parse';

/** What was typed and not saved yet, by the line's id. */
type TypedFacts = Record<Id, string>;

export interface Facts {
  typed: TypedFacts;
  /** The count as the newest save left it. */
  saved?: InventoryCount;
  /** The step that is under way: "save", "post" or "cancel". */
  busy?: string;
}

const allFacts = new Map<string, StoreApi<Facts>>();

/**
 * The facts that a user enters into a count. They outlive its screen, so that a step back doesn't cost an hour's
 * counting; and they stand outside React's state, so that a keystroke doesn't draw a thousand rows anew.
 */
export function factsOf(countId: Id): StoreApi<Facts> {
  const key = `${useSessionStore.getState().userId} ${countId}`;
  const facts = allFacts.get(key) ?? createStore<Facts>(() => ({ typed: {} }));
  allFacts.set(key, facts);
  return facts;
}

/** Takes up the reply to a save. What was typed while it was under way stays. */
export const takeSaved = (facts: StoreApi<Facts>, saved: InventoryCount, sent: TypedFacts) =>
  facts.setState(({ typed }) => ({
    typed: Object.fromEntries(Object.entries(typed).filter(([id, text]) => text !== sent[id])),
    saved,
  }));

/** What a line's field shows: the typed text, else the saved fact. */
export const factText = ({ id, fact_quantity }: InventoryCountLine, typed: TypedFacts) =>
  typed[id] ?? String(fact_quantity ?? '');

/** What the counter sees of a count: each line by the books and in its field. */
export const factsSeen =
  (typed: TypedFacts) =>
  ({ lines = [] }: InventoryCount) =>
    lines.map((line) => [line.id, line.book_quantity, factText(line, typed)]);

/** Typed, but not a number. */
export const isWrong = (text: string) => text.trim() !== '' && parseNumber(text) === undefined;

/** What is sent for every line; a blank stands for the quantity by the books. */
export const readFacts = (lines: readonly InventoryCountLine[], typed: TypedFacts) =>
  lines.map((line) => ({ id: line.id, fact_quantity: parseNumber(factText(line, typed)) ?? line.book_quantity }));
