/*
 * Holds the text helpers to exact results through two tables. A row of the first pairs a function
 * with its expected value, and the call is made inside the test itself, so a throw fails that row
 * alone and the others still run. Results are compared by content, since some are objects or
 * arrays. Rows with a "Z" depend on the zone: 23:30 UTC is 02:30 of the next day in Moscow, while
 * the same clock time without a zone keeps its day. The second table searches one fixed record.
 */
import { path } from '@/core/server/path';
import { dateRu, dateTimeRu, fullName, hours, kopecks, money } from './format';
import { normalizePhone, normalizeTime, parseDate, parseNumber } from './parse';
import { matchesQuery } from './search';
import { isoDate, joinParts, labelOf, splitRef, toKopecks } from './text';

/**
 * Turns a throw into a plain value, so that one row can hold a refused id beside an accepted one:
 * the empty id must throw, while 0, though falsy too, must give "a/0/b".
 */
function attempt<T>(run: () => T) {
  try {
    return run();
  } catch {
    return 'refused';
  }
}

// The tests run in Moscow's time zone.
test.each<[() => unknown, unknown]>([
  [() => money(1234567.5), '1 234 567,50 ₽'],
  [() => money(-1234.5), '-1 234,50 ₽'],
  [() => money(0.125), '0,13 ₽'],
  [() => money(-0.125), '-0,13 ₽'],
  [() => money(1.005), '1,00 ₽'],
  [() => money(-0.001), '-0,00 ₽'],
  [() => money(100), '100,00 ₽'],
  [() => money('12.5', '$'), '12,50 $'],
  [() => money(''), '0,00 ₽'],
  [() => money('abc'), '—'],
  [() => money(null), '—'],
  [() => kopecks(123456), '1 234,56 ₽'],
  [() => kopecks(undefined), '—'],
  [() => hours(0), '0 ч'],
  [() => hours(0.1 + 0.2), '0,30000000000000004 ч'],
  [() => hours('7.50'), '7,50 ч'],
  [() => hours(null), '—'],
  [() => dateRu('2026-12-26'), '26.12.2026'],
  [() => dateRu('2026-12-26T23:30:00Z'), '27.12.2026'],
  [() => dateRu('2026-12-26T23:30:00.123456'), '26.12.2026'],
  [() => dateRu('нет'), '—'],
  [() => dateTimeRu('2026-12-26T09:05:00'), '26.12.2026 09:05'],
  [() => fullName([null, 'Илья', '']), 'Илья'],
  [() => fullName(['']), '—'],
  [() => parseNumber(' 1\u00a0234,50 '), 1234.5],
  [() => parseNumber('-12 345 678'), -12345678],
  [() => parseNumber('1 5'), undefined],
  [() => parseNumber('2,5 000'), undefined],
  [() => parseNumber('.5'), 0.5],
  [() => parseNumber('1e3'), 1000],
  [() => parseNumber('1,2,3'), undefined],
  [() => parseNumber('12x'), undefined],
  [() => parseNumber(' '), undefined],
  [() => parseNumber('1e999'), undefined],
  [() => parseDate('1/2-2024'), { day: 1, month: 2, year: 2024 }],
  [() => parseDate('31.02.2024'), { day: 31, month: 2, year: 2024 }],
  [() => parseDate('01.02.24'), undefined],
  [() => parseDate('32.01.2024'), undefined],
  [() => normalizeTime('9'), '09:00:00'],
  [() => normalizeTime('930'), '09:30:00'],
  [() => normalizeTime('9 30'), '09:30:00'],
  [() => normalizeTime('09:30:15'), '09:30:00'],
  [() => normalizeTime('24:00'), undefined],
  [() => normalizeTime('9:5'), undefined],
  [() => normalizeTime('12345'), undefined],
  [() => normalizePhone('8 (999) 000-00-00'), '+79990000000'],
  [() => normalizePhone('+7 999 000 00 00'), '+79990000000'],
  [() => normalizePhone('9990000000'), '+79990000000'],
  [() => normalizePhone('79990000000'), '79990000000'],
  [() => isoDate('1.2.2024'), '2024-02-01'],
  [() => toKopecks('1 234,35'), 123435],
  [() => toKopecks('12x'), undefined],
  [() => splitRef('warehouse:17'), ['warehouse', '17']],
  [() => joinParts(['Бетон', null, 0, '']), 'Бетон · 0'],
  [() => labelOf({ sale: 'Продажа' }, 'new_code'), 'new_code'],
  [() => path`a/${'1/../2?x'}/b`, 'a/1%2F..%2F2%3Fx/b'],
  [() => path`a/${'..'}/b`, 'a/%252E%252E/b'],
  [() => ['', 0].map((id) => attempt(() => path`a/${id}/b`)), ['refused', 'a/0/b']],
])('%s', (run, result) => expect(run()).toEqual(result));

// Words may stand in any order and in different fields: "елка" is found in "Ёлка" because both
// sides are lowercased and ё becomes е. "елкапетр" is a single word, and the blanks between the
// joined fields keep it from matching. The number 12 is searched as text, and a blank query finds
// everything.
test.each([
  ['ЕЛКА петр', true],
  ['елкапетр', false],
  ['12', true],
  ['  ', true],
])('the search for "%s" finds the record: %s', (query, found) =>
  expect(matchesQuery(['Петров', undefined, 'ООО «Ёлка»', 12], query)).toBe(found),
);
