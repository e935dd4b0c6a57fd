/*
 * Pins the rules for the amounts, card rows, badges and titles of an estimate by calling the
 * functions directly, with nothing drawn. Most card cases spread one base record and override what
 * they are about, so its status matters to the badge and subtitle expectations.
 */
import type { EstimateDocument, EstimateItem } from '@/api/docs/estimates';
import { rowText, shownRows } from '@/ui/cards/operationCardModel';
import { buildEstimateCardModel } from './estimateCard';
import { estimateItemAmount } from './estimateItems';
import { itemFigures, statusBadge, withoutExtension } from './estimateTexts';

const estimate: EstimateDocument = { id: '1', title: 'Кровля', status: 'planning' };

// 3 × 0.1 must give exactly 0.3, which `toBe` would refuse for the raw 0.30000000000000004. 1 ×
// 1.005 and 3 × 0.335 look equal on paper, but their floats differ: one rounds down to 1, the
// other up to 1.01.
test.each<[EstimateItem, number | null]>([
  [{ quantity: 3, price: 0.1 }, 0.3],
  [{ quantity: 1, price: 1.005 }, 1],
  [{ quantity: 3, price: 0.335 }, 1.01],
  [{ quantity: 3, price: 5, total: 0 }, 0],
  [{ quantity: 3, price: null, total: null }, null],
])('the amount of %j is %p', (item, amount) => expect(estimateItemAmount(item)).toBe(amount));

// Lines of 990 win over a document's 1000, and the caption says so. Lines that come to 0 leave the
// document's 500 in place.
test.each([
  [1000, 990, { value: 990, caption: 'смета · строки 990,00 ₽' }],
  [1000, 1000, { value: 1000, caption: 'сумма сметы' }],
  [500, 0, { value: 500, caption: 'сумма сметы' }],
  [null, 990, { value: 990, caption: 'сумма сметы' }],
  [null, 0, null],
])('a document of %p with lines of %p shows %j', (total_amount, total, amount) => {
  // A null expectation stays null here; spreading it would make an object with just a sign.
  expect(buildEstimateCardModel({ ...estimate, total_amount }, [{ total }]).amount).toEqual(
    amount && { ...amount, sign: 0 },
  );
});

test('the card draws fifty lines and counts them all', () => {
  // One item has no price and 74 come to 0.30 each: 75 positions, 22.20 in all, one without an
  // amount.
  const items = [{ name: 'Вывоз', quantity: 0, unit: 'т' }, ...Array(74).fill({ quantity: 3, unit: 'м', price: 0.1 })];
  const { sections, summary } = buildEstimateCardModel(estimate, items);
  expect(summary).toEqual({ positions: 75, total: 22.2, noPrice: 1 });
  expect(sections[1]?.title).toBe('Позиции (75)');
  expect(sections[1]?.rows).toHaveLength(50);
  expect(sections[1]?.rows.slice(0, 2)).toEqual([
    { label: '1. Вывоз', value: 'т · без цены', tone: 'muted' },
    { label: '2. позиция', value: '3 м · 0,10 ₽ · 0,30 ₽' },
  ]);
});

test('the passport says what is missing, and links what is there', () => {
  // The slash in the id has to be escaped, or the link would gain a path segment.
  const { sections } = buildEstimateCardModel({ ...estimate, hour_rate: 1500, work_order_id: 'a/b' }, []);
  expect(sections.flatMap(shownRows).map((row) => [row.label, rowText(row), row.href])).toEqual([
    ['Сумма по документу', 'не распознана', undefined],
    ['Загружена', '—', undefined],
    ['Ставка часа', '1 500,00 ₽/ч', undefined],
    ['Объект', 'не привязан', undefined],
    ['Наряд', 'Открыть наряд', '/work-orders/a%2Fb'],
  ]);
});

test('the list and the card have their own words for a status; an unknown one shows as it is', () => {
  expect(statusBadge(estimate).label).toBe('Планирование');
  expect(buildEstimateCardModel(estimate, []).subtitle).toBe('Формируется план');
  expect(buildEstimateCardModel({ ...estimate, status: 'odd' }, []).badge).toEqual({ label: 'odd', tone: 'neutral' });
});

test('the sheet shows the total of an item, else its price', () => {
  expect(itemFigures({ quantity: 2, unit: 'шт', price: 5 })).toBe('2 шт · 5,00 ₽');
  // A total of 0 still wins over the price of 5.
  expect(itemFigures({ quantity: 2, unit: 'шт', price: 5, total: 0 })).toBe('2 шт · 0,00 ₽');
});

test.each([
  ['report.final.xlsx', 'report.final'],
  ['смета.', 'смета.'],
  ['смета', 'смета'],
])('the file %s suggests the title %s', (name, title) => expect(withoutExtension(name)).toBe(title));
