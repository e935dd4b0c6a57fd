/*
 * Pins down how bought goods travel from a scanned receipt or a supplier's document to the request
 * that imports them. Goods are classified and matched to known materials, tools and sellers,
 * become editable lines whose numbers stay text as typed, are checked and summed, and are at last
 * turned into a payload. The cases share small builders that start from a valid line, so a row
 * names just the fields its rule depends on. Most expectations are tables of input and result, and
 * several rows sit right at a limit, such as 500 and 501 tools.
 */
import type { FiscalReceipt } from '@/api/materials/fiscalReceipts';
import { parseReceiptQr } from '@/api/materials/receiptQr';
import { classifyReceiptItem } from './classifyItem';
import { buildDocumentImportPayload, buildReceiptImportItems, buildReceiptImportPayload } from './importPayload';
import { counterpartySuggestion, matchCounterparty } from './matching';
import { buildReceiptItems, type ReceiptEditorItem, receiptDocNumber, receiptTotalRub } from './receiptItems';
import {
  calcReceiptLine,
  receiptTotals,
  selectedReceiptTotal,
  syncToolInventoryNumbers,
  validateReceiptLines,
} from './receiptLines';

type Typed = Partial<ReceiptEditorItem>;

/**
 * The base line passes validation and is sent as it stands: 2 × 10 of a titled, selected material.
 * The override is spread last, so a case changes one field and a failure points at that field
 * alone.
 */
const line = (typed?: Typed): ReceiptEditorItem => ({
  key: '0',
  title: 'Цемент',
  itemType: 'material',
  unit: 'кг',
  quantity: '2',
  price: '10',
  article: '',
  inventoryNumbers: [],
  existingMaterialId: null,
  existingToolId: null,
  selected: true,
  ...typed,
});
/**
 * The unit stays «кг» here, which lets the payload cases show that a tool is sent in «шт» whatever
 * its line says.
 */
const tool = (typed?: Typed) => line({ title: 'Дрель', itemType: 'tool', ...typed });

test('lines are read as typed, and summed to kopecks', () => {
  // The first line adds VAT on top: 2 × 100.5 = 201 net, 44.22 VAT, 245.22 gross. The second holds
  // VAT inside its price: 1000 × 0.122 = 122 gross, of which 22 is VAT and 100 net. The third has
  // a quantity that isn't a number, so it counts as zero.
  const lines = [
    calcReceiptLine('2', '100,5', 22),
    calcReceiptLine('1 000', 0.122, 22, 'inclusive'),
    calcReceiptLine('два', '5', 22),
  ];
  expect(receiptTotals(lines)).toEqual({ net: 301, vat: 66.22, gross: 367.22 });
  // Floating point makes 3 × 0.1 come to 0.30000000000000004, so the sum needs its rounding to
  // equal 0.3. The unselected line would have added 20, and the one without a price adds nothing.
  expect(
    selectedReceiptTotal([line({ quantity: '3', price: '0,1' }), line({ selected: false }), line({ price: '' })]),
  ).toBe(0.3);
});

// A title is matched in any letter case, but the unit «час» makes a service just in lower case.
// The disc for a grinder stays a material although its title mentions a tool and its unit is the
// hour, and «Пиломатериал» must not be taken for a «Пила».
test.each([
  ['Доставка цемента', 'кг', 'service'],
  ['Диск отрезной для болгарки', 'час', 'material'],
  ['ПЕРФОРАТОР', '', 'tool'],
  ['Пила цепная', 'шт', 'tool'],
  ['Пиломатериал', 'м³', 'material'],
  ['Вызов мастера', 'час', 'service'],
  ['Вызов мастера', 'Час', 'material'],
])('«%s» in «%s» is a %s', (title, unit, type) => expect(classifyReceiptItem(title, unit)).toBe(type));

// The first seller carries the INN of one record and the title of another, and the INN wins. In
// the second the leading zero is dropped before comparing, since the stored number 274062111 can't
// hold it. The third INN is unknown, so the title decides once case, quotes and blanks are evened
// out. A title of quotation marks alone leaves nothing to compare.
test.each([
  [
    { seller_inn: '77 01-234567', seller_title: 'Бетон' },
    { id: 'a', by: 'inn' },
  ],
  [{ seller_inn: '0274062111' }, { id: 'b', by: 'inn' }],
  [
    { seller_inn: '5001112223', seller_title: ' ооо  "стройбаза"' },
    { id: 'a', by: 'title' },
  ],
  [{ seller_inn: '0000000000', seller_title: '«»' }, null],
])('the seller %j', (seller, match) => {
  const known = [
    { id: 'none', title: '' },
    { id: 'a', title: 'ООО «СтройБаза»', INN: 7701234567 },
    { id: 'b', title: 'Бетон', INN: 274062111 },
  ];
  expect(matchCounterparty(seller, known)).toEqual(match);
});

// Twelve digits, counted after blanks are removed, mean an entrepreneur. Eleven digits are no
// valid INN, so the field is left empty and the type falls back to legal. Without a title nothing
// is proposed, even when the INN is valid.
test.each([
  [
    ' ИП Орлов ',
    '0123 4567 8901',
    { title: 'ИП Орлов', inn: '012345678901', entityType: 'entrepreneur', phone: '', address: '' },
  ],
  ['База', '12345678901', { title: 'База', inn: '', entityType: 'legal', phone: '', address: '' }],
  [' ', '7701234567', null],
])('«%s» with the INN %s is proposed', (seller_title, seller_inn, suggestion) =>
  expect(counterpartySuggestion({ seller_title, seller_inn })).toEqual(suggestion),
);

test('the goods of a receipt become lines, tied to what is known', () => {
  // Prices of goods come in kopecks, so 250 becomes the text «2.5», while a price of 0 becomes an
  // empty field. The first good has no quantity and gets 1.
  const goods_list = [
    { name: 'ЦЕМЕНТ «М500»', price: 250 },
    { name: 'Шуруповёрт', item_type: 'tool', quantity: 3, inventory_number: 'ин-1 ' },
    { name: 'Доставка', item_type: 'other', price: 0 },
  ];
  // The inventory number «ин-1 » finds the tool «ИН-1» because both are trimmed and lowercased for
  // the comparison, yet the line keeps the text as it came. Three pieces give three fields, two of
  // them empty.
  expect(
    buildReceiptItems(
      { goods_list },
      [{ id: 'm', title: 'Цемент М500', unit: 'кг ' }],
      [{ id: 't', inventory_number: 'ИН-1' }],
    ),
  ).toMatchObject([
    { key: '0:ЦЕМЕНТ «М500»', unit: 'кг', quantity: '1', price: '2.5', existingMaterialId: 'm', inventoryNumbers: [] },
    { itemType: 'tool', unit: 'шт', existingToolId: 't', inventoryNumbers: ['ин-1 ', '', ''] },
    { itemType: 'service', unit: 'усл.', price: '' },
  ]);
});

test('a receipt is named by its number, else by its QR code', () => {
  // The blank number counts as missing, which sends the lookup on to the QR code. The total is in
  // kopecks: 750 is 7.5 roubles.
  const receipt: FiscalReceipt = { id: '1', total: 750, document_number: ' ' };
  const qr = parseReceiptQr('t=20250305T1430&s=7.5&fn=99&i=12&fp=34');
  expect([
    receiptDocNumber({ document_number: ' 5 ' }, qr),
    receiptDocNumber(receipt, qr),
    receiptDocNumber(receipt),
  ]).toEqual(['5', 'ФД 12 ФН 99', null]);
  expect(receiptTotalRub(receipt)).toBe(7.5);
});

// A fraction is cut, not rounded, so 1.9 is one piece. A negative or missing quantity still leaves
// one field. Shrinking drops numbers from the end, and a huge quantity stops at 500 fields: the
// two entered and 498 empty ones.
test.each([
  ['3', ['A', 'B', '']],
  ['1,9', ['A']],
  ['-2', ['A']],
  ['', ['A']],
  ['10000000', ['A', 'B', ...Array(498).fill('')]],
])('the numbers of «%s» tools', (quantity, numbers) =>
  expect(syncToolInventoryNumbers(tool({ quantity, inventoryNumbers: ['A', 'B'] })).inventoryNumbers).toEqual(numbers),
);

test.each<[Typed, string | null]>([
  [{ quantity: '1 000', price: '' }, null],
  [{ quantity: '' }, 'Строка 2. Количество: укажите число'],
  [{ quantity: '0' }, 'Строка 2. Количество: укажите число больше нуля'],
  [{ price: '1о' }, 'Строка 2. Цена: укажите число'],
  [{ title: 'Скидка', price: '-500' }, null],
  [{ title: ' ' }, 'Строка 2. Укажите наименование'],
  [{ title: '', price: '' }, null],
  [{ itemType: 'service', quantity: '' }, 'Строка 2. Количество: укажите число'],
  [{ itemType: 'service', quantity: '0' }, null],
  [{ itemType: 'service', quantity: '-1' }, 'Строка 2. Количество: не меньше 0'],
  [{ itemType: 'tool', quantity: 'три' }, 'Строка 2. Количество: укажите число'],
  [{ itemType: 'tool', quantity: '500' }, null],
  [{ itemType: 'tool', quantity: '501' }, 'Строка 2. В одной строке — не больше 500 единиц инструмента'],
])('a line %j is checked', (typed, error) =>
  expect(validateReceiptLines([line({ selected: false, quantity: '' }), line(typed)])).toBe(error),
);

// An array given to toMatchObject must agree in length, so an empty one proves that the line was
// left out. For 2.7 tools two pieces are sent: the third number is dropped, the blank first one
// stays as an empty place, and «B» is the first real number. A line tied to a known material sends
// no unit of its own.
test.each<[Typed, object[]]>([
  [{ selected: false }, []],
  [{ title: ' ' }, []],
  [{ quantity: '0' }, []],
  [{ existingMaterialId: 'm', price: '' }, [{ unit: null, price: null, existing_material_id: 'm' }]],
  [{ itemType: 'service', quantity: '', unit: ' ' }, [{ quantity: 1, unit: 'усл.', article: null }]],
  [{ itemType: 'tool', quantity: '0' }, [{ quantity: 1, inventory_number: null, inventory_numbers: [''] }]],
  [
    { itemType: 'tool', quantity: '2,7', inventoryNumbers: [' ', ' B ', 'C'], existingToolId: 't' },
    [
      {
        quantity: 2,
        unit: 'шт',
        inventory_number: 'B',
        inventory_numbers: ['', 'B'],
        existing_tool_id: 't',
        keep_on_warehouse: true,
      },
    ],
  ],
])('a line %j is sent', (typed, items) => expect(buildReceiptImportItems([line(typed)], null)).toMatchObject(items));

/**
 * Both kinds of payload start from the same place, which is an object, and the same tool
 * warehouse. The constant assertion keeps «object» a literal type, and the padded number shows
 * that it is trimmed.
 */
const head = { place: { type: 'object', id: 'o' }, workObjectId: 'e', docNumber: ' 7 ', toolWarehouseId: 'w' } as const;

test("the tools of a till receipt go to the place's object", () => {
  const input = {
    ...head,
    counterpartyId: 'c',
    financeMode: 'single',
    category: null,
    comment: null,
    receiptId: 'r',
  } as const;
  const body = buildReceiptImportPayload({ ...input, items: [tool()], documentTotal: 0.1 + 0.2 });
  expect(body).toMatchObject({
    document_type: 'чек',
    payment_method: 'cash',
    force: false,
    source_receipt_id: 'r',
    tool_warehouse_id: 'w',
    document_total: 0.3,
    items: [{ assign_object_id: 'o', keep_on_warehouse: false }],
  });
  // Searching the serialized text covers the body and its items at once: a till receipt must carry
  // no VAT field at any depth.
  expect(JSON.stringify(body)).not.toContain('vat_');
  // The single tool is unselected, so no tool warehouse is named. A till receipt given without a
  // total sends null and doesn't add up its lines.
  expect(buildReceiptImportPayload({ ...input, items: [line(), tool({ selected: false })] })).toMatchObject({
    tool_warehouse_id: null,
    document_total: null,
  });
});

test("a supplier's document carries its VAT, its file and the issue of its tools", () => {
  const input = {
    ...head,
    documentType: 'Накладная',
    vatMode: 'inclusive',
    vatRate: 22,
    financeDeferred: true,
    sendSms: true,
  } as const;
  // Only the first line has a price, so the total worked out from the lines is 3 × 0.1, rounded to
  // 0.3.
  const items = [line({ quantity: '3', price: '0,1' }), tool({ price: '' }), line({ itemType: 'service', price: '' })];
  const body = buildDocumentImportPayload({ ...input, items, issueTo: 'worker:5', sourcePath: '/a.pdf' });
  expect(body).toMatchObject({
    supplier_doc_number: '7',
    document_total: 0.3,
    source_files: [{ path: '/a.pdf', name: 'документ' }],
  });
  // The service goes without a VAT rate because of its type, not its empty price: the tool has no
  // price either and still carries 22.
  expect(body.items.map(({ vat_rate }) => vat_rate)).toEqual([22, 22, undefined]);
  // Issuing the tool to a person takes the place of assigning it to the object. The recipient's id
  // is what follows the colon in «worker:5».
  expect(body.items[1]).toMatchObject({ assign_object_id: null, issue_recipient_id: '5', issue_send_sms: true });

  // A «user» recipient gets no SMS although the input asks for one. With no price on any line the
  // total is null, not 0.
  const unpriced = buildDocumentImportPayload({ ...input, items: [tool({ price: '' })], issueTo: 'user:5' });
  expect(unpriced).toMatchObject({ document_total: null, items: [{ issue_send_sms: false }] });
  expect(unpriced).not.toHaveProperty('source_files');
  // A total given by the caller wins over the 0.3 that the lines add up to.
  expect(buildDocumentImportPayload({ ...input, items, documentTotal: 99 }).document_total).toBe(99);
});
