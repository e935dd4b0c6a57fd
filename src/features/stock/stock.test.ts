/*
 * Checks the rules for typed facts and the card model of a count without drawing a screen. Typed
 * text is kept by line id, apart from the saved lines, and the two are joined when facts are shown
 * or sent.
 */
import type { InventoryCountLine } from '@/api/stock/inventory';
import { factsOf, factText, isWrong, readFacts, takeSaved } from '@/features/stock/inventory/facts';
import { buildInventoryCardModel } from '@/features/stock/inventory/inventoryCard';

const line = (id: string, fact_quantity: number | null = null): InventoryCountLine => ({
  id,
  material_title: `Материал ${id}`,
  book_quantity: 10,
  fact_quantity,
});

// The line is saved with 7 and has 10 in the books. Clearing the field sends the book quantity 10,
// not the saved 7, while a typed 0 is a real fact.
test.each([
  ['', 10],
  ['  ', 10],
  ['12,5', 12.5],
  ['1 250', 1250],
  ['0', 0],
])('a fact typed as "%s" is sent as %s', (text, fact_quantity) => {
  expect(isWrong(text)).toBe(false);
  expect(readFacts([line('a', 7)], { a: text })).toEqual([{ id: 'a', fact_quantity }]);
});

test('a word is no fact, and a saved fact stays where nothing was typed', () => {
  expect(['12x', 'много', '1,2,3'].map(isWrong)).toEqual([true, true, true]);
  // Typed text wins over the saved 1.5 of line c. A saved zero is shown as 0, and only a missing
  // fact as an empty field.
  expect([line('a'), line('b', 0), line('c', 1.5)].map((one) => factText(one, { c: '2' }))).toEqual(['', '0', '2']);
  expect(readFacts([line('b', 0)], {})).toEqual([{ id: 'b', fact_quantity: 0 }]);
});

test('a save takes only what it sent; what was typed meanwhile stays', () => {
  const facts = factsOf('count');
  facts.setState({ typed: { a: '1', b: '2' } });
  const count = { id: 'count', number: '1', status: 'draft', location_type: 'warehouse', location_id: '1' } as const;
  takeSaved(facts, count, { a: '1', b: '20' });
  // The sent 1 still matches what is typed for a, so it is dropped. For b the save sent 20 but the
  // field now holds 2, so it stays typed.
  expect(factsOf('count').getState()).toEqual({ typed: { b: '2' }, saved: count });
});

test('a count says what differs from the books', () => {
  const model = buildInventoryCardModel({
    id: '1',
    number: 'ИНВ-1',
    status: 'draft',
    location_type: 'warehouse',
    location_id: '1',
    shortage_total: 0,
    surplus_total: 3,
    lines: [{ ...line('a', 8), delta: -2 }, { ...line('b', 10), delta: 0 }, line('c')],
  });
  const [passport, rows] = model.sections;
  expect(rows?.rows).toEqual([
    { label: 'Материал a', value: 'учёт 10 · факт 8 · расхождение -2', tone: 'danger' },
    { label: 'Материал b', value: 'учёт 10 · факт 10', tone: undefined },
    { label: 'Материал c', value: 'учёт 10 · факт не введён', tone: undefined },
  ]);
  // A shortage of zero gives null, so that the row falls back to its empty text, while the surplus
  // of 3 is shown.
  expect(passport?.rows.filter(({ emptyText }) => emptyText === 'нет').map(({ value }) => value)).toEqual([null, '3']);
});
