/*
 * Checks the stock line and the reading of the material form without drawing anything. Balances go
 * through aggregateStock into stockLine, and form texts go through materialTexts into
 * readMaterial, so each pair is tested as it is used together.
 */
import type { StockBalance } from '@/api/stock/stock';
import { aggregateStock, stockLine } from './catalogueRules';
import { materialTexts, readMaterial } from './materialForm';

const AT = { material_id: 'm', material_title: 'Песок', location_type: 'warehouse', location_id: 'w' } as const;
/**
 * The sum is 0.30000000000000004 in floating point, so the line reads 0.3 only if the quantity is
 * rounded.
 */
const SAND = { id: 'm', title: 'Песок', unit: 'т', total_balance: 0.1 + 0.2 };

// A zero price is still a price and gives a sum of 0,00, while a null price gives no sum at all.
// In the last case 0.1 × 100 + 3 × 10 makes 40, and the row without a price counts only towards
// the 0.3 in transit.
test.each<[Partial<StockBalance>[], string]>([
  [[], 'т · остаток 0.3'],
  [[{ quantity: 2, avg_price: null }], 'т · остаток 0.3'],
  [[{ quantity: 2, avg_price: 0 }], 'т · остаток 0.3 · на сумму 0,00 ₽'],
  [[{ material_id: 'other', quantity: 2, avg_price: 5 }], 'т · остаток 0.3'],
  [
    [
      { quantity: 0.1, is_transit: true, avg_price: 100 },
      { quantity: 0.2, is_transit: true },
      { quantity: 3, avg_price: 10 },
    ],
    'т · остаток 0.3 (в т.ч. в пути 0.3) · на сумму 40,00 ₽',
  ],
])('the balances %j read "%s"', (rows, line) => {
  const stock = aggregateStock(rows.map((row) => ({ ...AT, quantity: 0, ...row })));
  expect(stockLine(SAND, stock.get('m'))).toBe(line);
});

// The minimum of 0 is the delicate one: it must come back as 0, not as an empty field.
test('a material that is opened and saved stays as it was', () => {
  const fields = {
    title: 'Песок',
    unit: 'мешок',
    comment: 'мытый',
    article: 'П-1',
    photo_url: '/media/a.jpg',
    certificate_number: 'RU.1',
    certificate_valid_until: '2026-02-01',
    certificate_url: '/media/b.pdf',
    min_quantity: 0,
  };
  expect(readMaterial(materialTexts({ id: 'm', ...fields })).value).toEqual(fields);
});

test.each([
  [{ title: ' ' }, { error: 'Укажите название' }],
  [{ minQuantity: '1 000,5' }, { value: { min_quantity: 1000.5 } }],
  [{ minQuantity: 'много' }, { error: 'Минимальный остаток: укажите число' }],
  [{ validUntil: '1-2-2026' }, { value: { certificate_valid_until: '2026-02-01' } }],
  [{ validUntil: '31.02.2026' }, { error: 'Действует до: такой даты нет' }],
])('the entries %j give %j', (typed, reading) => {
  // Only the named parts of the reading are compared, so each case lists just what it is about.
  expect(readMaterial({ ...materialTexts(SAND), ...typed })).toMatchObject(reading);
});
