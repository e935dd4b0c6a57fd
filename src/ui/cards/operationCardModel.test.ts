/*
 * Pins down which rows a card shows and with what text, and how an amount reads beside its sign.
 */
import { amountText, type CardRow, rowText, shownRows } from './operationCardModel';

const onPress = () => {};

test.each<[row: Omit<CardRow, 'label'>, shown: string | undefined]>([
  [{ value: 'Бетон' }, 'Бетон'],
  [{ value: null }, '—'],
  [{ value: '' }, '—'],
  [{ value: null, emptyText: 'Нет документа' }, 'Нет документа'],
  [{ value: null, emptyText: '' }, '—'],
  [{}, undefined],
  [{ emptyText: 'Нет документа' }, undefined],
  [{ href: '/objects/7' }, '—'],
  [{ onPress }, '—'],
])('a row with %j shows %s', (row, shown) => {
  // A row that is left out gives an empty list, which the table writes as undefined.
  const rows = shownRows({ key: 'main', title: 'Что', rows: [{ label: 'Документ', ...row }] });
  expect(rows.map(rowText)).toEqual(shown === undefined ? [] : [shown]);
});

test.each([
  [-1234.5, -1, '− 1 234,50 ₽'],
  [1234567.5, 1, '+ 1 234 567,50 ₽'],
  [-20, 1, '+ 20,00 ₽'],
  [0, 0, '0,00 ₽'],
  [-5.5, 0, '-5,50 ₽'],
] as const)('%d with sign %d reads "%s"', (value, sign, text) => {
  // Russian number formatting groups digits with non-breaking spaces, so every space is made plain
  // before comparing.
  expect(amountText({ value, sign }).replace(/\s/g, ' ')).toBe(text);
});
