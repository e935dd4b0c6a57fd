/*
 * Checks how typed text becomes a value or an error, first reader by reader, then with several
 * readings together and inside a form. The last test covers rounding and display.
 */
import { act, renderHook } from '@testing-library/react-native';
import { useForm } from '@/core/screen/useForm';
import { dayRu, isoDay, quantityText, signedKopecks } from './format';
import { roundKopecks } from './numbers';
import { readAll, readDate, readNumber, readPhone } from './read';

// A minus fails under an empty rule because the minimum is 0 unless `signed` is set. A rule's own
// `error` replaces the whole message, label included.
test.each([
  [' ', {}, { value: null }],
  ['0', { required: true, min: 0 }, { value: 0 }],
  ['1 250,5', {}, { value: 1250.5 }],
  ['', { required: true }, { error: 'Цена: укажите число' }],
  ['12р', {}, { error: 'Цена: укажите число' }],
  ['0', { positive: true }, { error: 'Цена: укажите число больше нуля' }],
  ['1,5', { whole: true }, { error: 'Цена: укажите целое число' }],
  ['-1', {}, { error: 'Цена: не меньше 0' }],
  ['-1', { signed: true }, { value: -1 }],
  ['101', { max: 100, error: 'До ста' }, { error: 'До ста' }],
])('the number "%s" under %j reads %j', (text, rule, reading) => {
  expect(readNumber(text, 'Цена', rule)).toEqual(reading);
});

// 2024 is a leap year and 2025 is not, so the 29th passes once. A two-digit year fails earlier, as
// a wrong format.
test.each([
  ['', {}, { value: null }],
  ['29/2/2024', {}, { value: '2024-02-29' }],
  ['29.02.2025', {}, { error: 'Срок: такой даты нет' }],
  ['01.02.24', {}, { error: 'Срок: укажите дату в формате ДД.ММ.ГГГГ' }],
  ['', { required: true, error: 'Укажите срок' }, { error: 'Укажите срок' }],
])('the date "%s" under %j reads %j', (text, rule, reading) => {
  expect(readDate(text, 'Срок', rule)).toEqual(reading);
});

// The last row returns before normalizing, which would have cut the text down to "9995".
test.each([
  [' ', {}, { value: null }],
  ['8 (999) 000-00-00', {}, { value: '+79990000000' }],
  ['нет', {}, { error: 'Укажите телефон' }],
  ['', { required: true }, { error: 'Укажите телефон' }],
  ['999 доб. 5', { stored: '999 доб. 5' }, { value: '999 доб. 5' }],
])('the phone "%s" under %j reads %j', (text, rule, reading) => expect(readPhone(text, rule)).toEqual(reading));

// "А" reads well, and "Б" comes before "В" in the object, so its error wins.
test('of several wrong fields the first is told, and no value is given', () => {
  const readings = { a: readNumber('1', 'А'), b: readNumber('x', 'Б'), c: readDate('x', 'В') };
  expect(readAll(readings)).toEqual({ error: 'Б: укажите число' });
});

test('a form marks what does not read, and gives the values once all do', () => {
  const { result } = renderHook(() => useForm({ price: 'x', due: '', note: '' }));
  let typed: { price: number; due: string | null } | undefined;
  const save = () => {
    // Taken from `result.current` at the time of the call: values captured once outside `save`
    // would still hold "x" at the second save.
    const { read, values } = result.current;
    typed = read({ price: readNumber(values.price, 'Цена', { required: true }), due: readDate(values.due, 'Срок') });
  };
  act(save);
  expect([typed, result.current.text('price').error]).toEqual([undefined, 'Цена: укажите число']);
  act(() => result.current.put({ price: '2,5' }));
  act(save);
  expect(typed).toEqual({ price: 2.5, due: null });
});

test('sums, quantities and days as they are shown', () => {
  // In floating point 1.005 lies just below the half and 3 * 0.335 just above it, so they round
  // apart.
  expect([roundKopecks(1.005), roundKopecks(3 * 0.335)]).toEqual([1, 1.01]);
  // The tiny negative rounds to minus zero, which a template prints as "0".
  expect([quantityText(0.1 + 0.2, 'м³'), quantityText(-1e-12), quantityText(null, 'шт')]).toEqual(['0.3 м³', '0', '—']);
  // A direction that is passed in overrides the amount's own sign.
  expect([signedKopecks(-30000), signedKopecks(5), signedKopecks(5, false)]).toEqual([
    '− 300,00 ₽',
    '+ 0,05 ₽',
    '− 0,05 ₽',
  ]);
  // The day is cut from the text, so 23:30 UTC stays on the 1st even in Moscow.
  expect([dayRu('2026-03-01T23:30:00Z'), dayRu(null)]).toEqual(['01.03.2026', '']);
  // Five past midnight in Moscow is still the previous day in UTC; the device's clock decides.
  expect(isoDay(new Date(2026, 0, 1, 0, 5))).toBe('2026-01-01');
});
