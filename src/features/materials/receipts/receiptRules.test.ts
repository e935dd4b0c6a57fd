/*
 * Checks the receipt rules without a screen or a server: reading filters, counting figures,
 * preparing header and line bodies, following a line into a later state and wording the history.
 * Expectations use `toEqual`, which treats a key that holds undefined as absent; the line cases
 * count on that for values that stay as stored.
 */
import {
  editorLines,
  type HeaderDraft,
  headerDraft,
  laterLine,
  NEW_LINE,
  type ReceiptLineDraft,
  readHeader,
  readLine,
} from './receiptEdits';
import { receiptFilterSpecs, receiptQuery } from './receiptFilters';
import { changeSummary } from './receiptHistory';
import { receiptFigures } from './receiptTexts';

test('filters that are blank or do not read narrow nothing', () => {
  // `2024` is no full date, the number is only spaces and the supplier is null, so two of the five
  // values reach the query.
  const values = { dateFrom: '1.2.2024', dateTo: '2024', number: '  ', status: 'draft', counterparty: null };
  expect(receiptQuery(values, receiptFilterSpecs([]))).toEqual({ start_date: '2024-02-01', status: 'draft' });
});

test('tools count by the piece, services not at all, and lines without a price are named', () => {
  // It has neither a price nor an amount, so both of its uses below land in the note as lines
  // without a price.
  const material = { id: '1', material_id: '1', material_title: 'Песок', quantity: 2 };
  const { items, note } = receiptFigures({
    id: '1',
    number: 'ПН-1',
    items: [material, material],
    tool_items: [{ line_index: 0, title: 'Дрель', quantity: 3, amount: 900 }],
    service_lines: [{ title: 'Доставка', amount: 50 }],
  });
  // The two material lines count once each, whatever their quantity, and the tool line counts its
  // 3 pieces: 2 + 3 = 5. The service's 50 stays out of the sum, which is 900.
  expect(items.map(({ value }) => value)).toEqual(['5', '900,00 ₽', '900,00 ₽']);
  expect(note).toBe('Без НДС · без цены: 2 поз. — в сумму не входят');
});

test.each<[Partial<HeaderDraft>, object]>([
  [{ workObjectId: null, toolWarehouseId: null }, {}],
  [
    { workObjectId: 'object-2', toolWarehouseId: 'warehouse-1' },
    { work_object_id: 'object-2', tool_warehouse_id: 'warehouse-1' },
  ],
])('of a header with %j only what is chosen is sent', (chosen, sent) => {
  // The draft keeps the date of this receipt, so its stored moment is sent back unchanged.
  const receipt = { id: '1', number: '', receipt_date: '2024-02-01T12:00:00' };
  const { value } = readHeader({ ...headerDraft(receipt), ...chosen }, receipt);
  expect(JSON.parse(JSON.stringify(value))).toEqual({
    receipt_date: '2024-02-01T12:00:00',
    document_type: 'Накладная',
    comment: null,
    vat_mode: 'exclusive',
    vat_rate: null,
    ...sent,
  });
});

// Б has no index and stands second, so its zero-based place 1 is used.
test('a service without an index is named by its place', () => {
  const lines = editorLines({ id: '1', number: '', service_lines: [{ title: 'А', line_index: 4 }, { title: 'Б' }] });
  expect(lines.map(({ ref }) => ref)).toEqual(['service:4', 'service:1']);
});

/**
 * Each letter becomes a tool whose index is its place in the text: `АБ` gives `tool:0` and
 * `tool:1`.
 */
const toolsOf = (titles: string, price = 1) => ({
  id: '1',
  number: '',
  tool_items: [...titles].map((title, line_index) => ({ line_index, title, quantity: 1, price })),
});

// Each earlier tool must still stand in its place under its title. When `АБВ` becomes `АВ`,
// `tool:0` is still А, but `tool:1` is now В, so nothing is returned. `АА` to `А` fails because
// `tool:1` is gone. The later state has price 2 and the earlier one 1, which shows whose draft
// came back.
test.each([
  ['АБ', 'АБ', true],
  ['АБ', 'АБВ', true],
  ['АБ', 'Б', false],
  ['АА', 'А', false],
  ['АБВ', 'АВ', false],
])('the first tool of %s is surely the first of %s: %s', (before, now, isSure) =>
  expect(laterLine('tool:0', toolsOf(before), toolsOf(now, 2))?.draft.price).toBe(isSure ? '2' : undefined),
);

// The columns are the typed values, the expected reading and, where given, what the form started
// from, each laid over `NEW_LINE`. The crane starts with price 2500 and ends blank, so null is
// sent to take it away. The bare `{}` fails on the material and not on the quantity, because a new
// line already has quantity 1.
test.each<[Partial<ReceiptLineDraft>, object, Partial<ReceiptLineDraft>?]>([
  [{ quantity: '0' }, { error: 'Количество должно быть больше нуля' }],
  [{}, { error: 'Выберите материал из справочника' }],
  [{ itemType: 'service', title: ' ' }, { error: 'Укажите название услуги' }],
  [{ materialId: '7', price: 'сто' }, { error: 'Цена за единицу: укажите число' }],
  [
    { itemType: 'service', title: 'Скидка', price: '-500' },
    { value: { item_type: 'service', title: 'Скидка', unit: 'усл.', quantity: 1, price: -500 } },
  ],
  [
    { ref: 'service:0', itemType: 'service', title: 'Кран', unit: 'час' },
    { value: { item_type: 'service', title: 'Кран', unit: 'час', quantity: 1, price: null } },
    { price: '2500' },
  ],
  [
    { materialId: '7', quantity: '1,5', price: '0' },
    { value: { item_type: 'material', material_id: '7', quantity: 1.5, price: 0 } },
  ],
  [
    { ref: 'tool:0', itemType: 'tool', title: ' Дрель ', inventoryNumbers: ' А-1 ,, А-2,' },
    { value: { item_type: 'tool', title: 'Дрель', quantity: 1, inventory_numbers: ['А-1', 'А-2'] } },
  ],
])('the line %j', (typed, reading, start = {}) =>
  expect(readLine({ ...NEW_LINE, ...typed }, { ...NEW_LINE, ...start })).toEqual(reading),
);

// In the second row `d` is cut after three lines. In the third the reversal is the third line and
// doesn't end the loop, so `c` still follows.
test.each<[Record<string, unknown>, string[]]>([
  [{ comment: ['старый', null], odd: {}, none: null, size: 0 }, ['комментарий: старый → —', 'size: 0']],
  [{ a: 1, b: 2, c: 3, d: 4 }, ['a: 1', 'b: 2', 'c: 3']],
  [{ a: 1, b: 2, reversed_finance: [1, 2], c: 3, d: 4 }, ['a: 1', 'b: 2', 'сторнировано проводок: 2', 'c: 3']],
  [{ reversed_finance: [] }, []],
])('the changes %j', (changes, lines) => expect(changeSummary(changes)).toEqual(lines));
