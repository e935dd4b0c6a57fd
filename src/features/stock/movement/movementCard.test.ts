/*
 * Checks the card model built from a movement: its badge, its amount and its rows. The helpers lay
 * small changes over one receipt, so a case names only the fields that matter to it, and the rows
 * are compared as the card would print them.
 */
import type { MaterialMovement, MovementDetail } from '@/api/stock/movements';
import { rowText, shownRows } from '@/ui/cards/operationCardModel';
import { buildMovementCardModel } from './movementCard';

const RECEIPT = {
  id: 'm1',
  movement_type: 'receipt',
  material_id: 'a/1',
  material_title: 'Песок',
  quantity: 3,
} as const;
const REVERSAL = { movement_id: 'm2', movement_type: 'receipt', reason: 'ошибка' } as const;

const model = (movement: Partial<MaterialMovement> = {}, rest: Partial<MovementDetail> = {}) =>
  buildMovementCardModel({ movement: { ...RECEIPT, ...movement }, ...rest });

/**
 * Maps each label to its text, or to a pair of text and address when the row is a link. Rows that
 * the card hides are left out by shownRows.
 */
const rows = (...detail: Parameters<typeof model>) =>
  Object.fromEntries(
    model(...detail)
      .sections.flatMap(shownRows)
      .map((row) => [row.label, row.href ? [rowText(row), row.href] : rowText(row)]),
  );

// The order of precedence matters here: a reversal whose finance failed is still badged as a
// reversal, and a finance status on a receipt gives no badge at all.
test.each<[Partial<MaterialMovement>, Partial<MovementDetail>, string | null]>([
  [{ movement_type: 'sale', sale_finance_status: 'failed', reversal_of_id: 'm0' }, {}, 'Сторно warning'],
  [{}, { reversal: REVERSAL }, 'Сторнировано danger'],
  [{ movement_type: 'sale', sale_finance_status: 'failed' }, {}, 'Ошибка проводки danger'],
  [{ movement_type: 'sale', sale_finance_status: 'partial' }, {}, 'Проводится warning'],
  [{ movement_type: 'sale', sale_finance_status: 'none' }, {}, 'Проводится neutral'],
  [{ sale_finance_status: 'posted' }, {}, null],
])('the badge of %j %j', (movement, rest, expected) => {
  const { badge } = model(movement, rest);
  expect(badge && `${badge.label} ${badge.tone}`).toBe(expected);
});

// With no amount the sum is worked out: 3 × 500 = 1500. A stored 0 is kept, though the transfer's
// price would give 15, and a margin of 0 is still captioned.
test.each<[Partial<MaterialMovement>, object | null]>([
  [{}, null],
  [{ price: 500 }, { value: 1500, sign: 1, caption: null }],
  [
    { amount: -1500, reversal_of_id: 'm0' },
    { value: -1500, sign: -1, caption: null },
  ],
  [
    { movement_type: 'transfer', amount: 0, price: 5 },
    { value: 0, sign: 0, caption: null },
  ],
  [
    { movement_type: 'sale', amount: 9, margin_amount: 0 },
    { value: 9, sign: 1, caption: 'маржа 0,00 ₽' },
  ],
])('the amount of %j', (movement, expected) => expect(model(movement).amount).toEqual(expected));

// A dash marks a row whose value is null; rows with an undefined value, such as the cost or the
// places, are absent.
test('a bare movement shows only the rows that always stand', () => {
  expect(rows()).toEqual({
    Материал: ['Песок', '/materials?tab=materials&material=a%2F1'],
    Операция: 'Поступление',
    Количество: '3',
    Цена: '—',
    Сумма: '—',
    НДС: '—',
    'Сумма с НДС': '—',
    'Дата документа': '—',
    Проведено: '—',
    'Документ поступления': 'Движение без документа',
    'Исходное движение (сторно)': '—',
    'Компенсирующее движение': '—',
  });
});

test('a sale leads to its place, document and postings', () => {
  const sale: Partial<MaterialMovement> = {
    movement_type: 'sale',
    vat_rate: 0,
    cost_amount: 10,
    cost_source: 'location_avg',
    from_location_type: 'warehouse',
    from_location_id: 'w1',
    from_location_name: 'База',
    to_location_name: 'Двор',
  };
  // Amounts of postings are in kopecks, so 250_000 reads as 2 500,00 ₽. The second posting has no
  // amount and a broken link, so it gets the default label and no address.
  const finance_transactions = [
    { id: 't1', amount: 250_000, category: 'Выручка', transaction_status: 'waiting' },
    { id: 't2', link_broken: true },
  ];
  const document = { id: 's1', kind: 'material_sale_doc', number: 'РН-1' };
  expect(rows(sale, { document, finance_transactions, reversal: REVERSAL })).toMatchObject({
    Себестоимость: '10,00 ₽ · средняя цена места',
    НДС: '0% · 0,00 ₽',
    Откуда: ['База', '/places/warehouse/w1'],
    Куда: 'Двор',
    'Документ продажи': ['РН-1', '/materials?tab=sales&sale=s1'],
    'Компенсирующее движение': ['Поступление · ошибка', '/materials/movements/m2'],
    Выручка: ['2 500,00 ₽ · ожидает', '/money/t1'],
    Проводка: 'проводка не найдена',
  });
});
