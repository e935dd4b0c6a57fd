/*
 * Checks the rules for drafts, cards and filters as plain functions, with no screen drawn. The
 * cases spread their differences over a shared set of opening fields and a bare act. The opening
 * fields are made for a fixed day, so the expected dates don't depend on when the tests run.
 */
import type { Ks2Document, KsDocument } from '@/api/docs/ksDocuments';
import { rowText } from '@/ui/cards/operationCardModel';
import { buildKsCardModel } from './ksCard';
import { emptyItem, previewText, readCommon, readItems, startFields, withoutItem } from './ksDraft';
import { passesFilters } from './ksTexts';

const line = (name: string, quantity = '', price = '', unit = '') => ({ ...emptyItem(), name, quantity, price, unit });
/**
 * The day stands in for today. The period starts at "01" joined to what follows the day,
 * ".03.2026".
 */
const fields = startFields(undefined, '31.03.2026');
/**
 * Has no status, period, rate, object or lines, so a case adds just what it is about.
 */
const act: Ks2Document = { id: '1', kind: 'ks2', number: '7' };

// 2 × 1000,50 and 1,5 × 100 make 2151, of which 20% is 430,20. A blank rate counts as 20, while a
// typed 0 stays 0. "2о" ends in a letter: the sum before VAT still shows, the other two turn into
// dashes, and no rate is sent.
test.each([
  ['20', '430,20 ₽ · Всего: 2 581,20 ₽', 20],
  [' ', '430,20 ₽ · Всего: 2 581,20 ₽', 20],
  ['0', '0,00 ₽ · Всего: 2 151,00 ₽', 0],
  ['2о', '— · Всего: —', undefined],
])('the VAT text "%s" is previewed as it is saved', (vat, shown, sent) => {
  const lines = [line('Кладка', '2', '1 000,50'), line('Стяжка', '1,5', '100')];
  expect(previewText(lines, vat)).toBe(`Без НДС: 2 151,00 ₽ · НДС: ${shown}`);
  expect(readCommon({ ...fields, vat }).value?.vat_rate).toBe(sent);
});

// A line comes to 0,4 × 0,01 = 0,004, which would round to nothing by itself. Together they make
// 0,008, which rounds to 0,01.
test('the preview is not rounded line by line', () => {
  expect(previewText([line('а', '0,4', '0,01'), line('б', '0,4', '0,01')], '0')).toContain('Без НДС: 0,01 ₽');
});

// Also covers the trimming: " 14 " is sent as "14", and a note of spaces as null.
test('a new document covers this month so far', () => {
  expect(readCommon({ ...fields, contract: ' 14 ', notes: ' ' }).value).toEqual({
    doc_date: '2026-03-31',
    period_start: '2026-03-01',
    period_end: '2026-03-31',
    contract_number: '14',
    contract_date: null,
    vat_rate: 20,
    notes: null,
  });
});

test.each([
  [{ date: '', start: '' }, 'Укажите дату документа'],
  [{ end: '31.02.2026' }, 'Укажите период: с и по'],
  [{ start: '01.04.2026' }, 'Начало периода позже конца'],
  [{ contractDate: 'март' }, 'Дата договора: укажите дату в формате ДД.ММ.ГГГГ'],
  [{ vat: 'нет' }, 'НДС, %: укажите число'],
])('%j stops the save', (typed, error) => {
  expect(readCommon({ ...fields, ...typed })).toEqual({ error });
});

// A line of spaces alone is passed over, which here leaves nothing to send; one with figures but
// no name is refused. Errors count places from 1.
test.each([
  [[line(' ')], 'Добавьте хотя бы одну позицию с наименованием'],
  [[line('а'), line(' ', '2', '3')], 'Позиция 2: укажите наименование'],
  [[line('а'), line('б', 'два')], 'Позиция 2, количество: укажите число'],
  [[line('а', '1', '1,2,3')], 'Позиция 1, цена: укажите число'],
])('wrong lines stop the save (%#)', (lines, error) => {
  expect(readItems(lines)).toEqual({ error });
});

test('a correcting act takes a quantity or a price back', () =>
  expect(readItems([line('Кладка', '-2', '100'), line('Скидка', '1', '-500')]).value).toMatchObject([
    { quantity: -2, price: 100 },
    { quantity: 1, price: -500 },
  ]));

test('empty lines are passed over, and the only line is emptied in place of being removed', () => {
  const named = line(' Кладка ', '', '1,5', ' ');
  // A blank quantity is sent as 0 and a unit of spaces as null.
  expect(readItems([line(''), named]).value).toEqual([{ name: 'Кладка', unit: null, quantity: 0, price: 1.5 }]);
  expect(withoutItem([named], named.id)).toMatchObject([{ name: '', price: '' }]);
});

// An act without a status passes as a draft. The query "кс-2 стяжка" matches across two fields,
// the label of the kind and the name of a line.
test.each([
  [{}, 'draft', '', true],
  [{ status: 'rejected' }, 'draft', '', false],
  [{ items: [{ index: 1, name: 'Стяжка пола' }] }, 'all', 'кс-2 стяжка', true],
  [{ notes: 'Кладка' }, 'all', 'стяжка', false],
])('%j under the filter "%s" and the search "%s"', (some, status, query, passes) => {
  expect(passesFilters({ ...act, ...some }, status, query)).toBe(passes);
});

test.each<[KsDocument, Record<string, string>]>([
  [act, { Период: 'не указан', НДС: 'без НДС' }],
  [
    { ...act, period_start: '2026-03-01', vat_rate: 0 },
    { Период: '01.03.2026 — …', НДС: '0%' },
  ],
  [
    { ...act, items: [{ index: 1, name: 'Кладка', unit: 'м3', quantity: 0, price: 5, amount: 0 }] },
    { '1. Кладка': 'м3 · 5,00 ₽ · 0,00 ₽' },
  ],
  [
    { ...act, kind: 'ks3', items: [{ index: 1, name: 'Кладка', amount_period: 0, amount_total: 9 }] },
    { '1. Кладка': 'период 0,00 ₽ · всего 9,00 ₽' },
  ],
])('the rows of a card, with no link where there is no object (%#)', (document, texts) => {
  const rows = buildKsCardModel(document).sections.flatMap((section) => section.rows);
  expect(Object.fromEntries(rows.map((row) => [row.label, rowText(row)]))).toMatchObject(texts);
  // The bare act has no object id, so no row may carry a link.
  expect(rows.filter(({ href }) => href)).toEqual([]);
});
