/*
 * Checks how filter values become chip texts and query parameters, and what they start from. Three
 * specs cover the variants: options with a default, a parameter named unlike its key, and no
 * parameter at all.
 */
import { activeFilterEntries, type FilterSpec, filterChipLabel, initialFilterValues, toQuery } from './filterSpecs';

const STATUS: FilterSpec = {
  key: 'status',
  label: 'Статус',
  axis: 'status',
  control: 'select',
  apiParam: 'status',
  options: [
    { value: '', label: 'Все' },
    { value: 'confirmed', label: 'Подтверждены' },
  ],
  defaultValue: 'confirmed',
};
const NUMBER: FilterSpec = { key: 'number', label: '№', axis: 'doc', control: 'text', apiParam: 'q' };
const LOCAL: FilterSpec = { key: 'local', label: 'Имя', axis: 'who', control: 'text' };
const SPECS = [STATUS, NUMBER, LOCAL];

// Each row gives the values, then the expected chips and query. Blanks around a text survive in
// the chip but not in the query: ' 7 ' is sent as q=7. An unknown option falls back to its raw
// value.
test.each([
  ['nothing set', {}, [], {}],
  ['blank values', { status: '', number: '  ', local: null }, [], {}],
  ['a known option', { status: 'confirmed' }, ['Статус: Подтверждены'], { status: 'confirmed' }],
  ['an unknown option', { status: 'lost' }, ['Статус: lost'], { status: 'lost' }],
  [
    'in the order of the specs, sent without the blanks around',
    { number: ' 7 ', status: 'x' },
    ['Статус: x', '№:  7 '],
    { status: 'x', q: '7' },
  ],
  ['one that the server does not know', { local: 'Иван' }, ['Имя: Иван'], {}],
  ['a value without a spec', { other: '1' }, [], {}],
])('%s', (_, values, chips, query) => {
  expect(activeFilterEntries(values, SPECS).map(({ spec, value }) => filterChipLabel(spec, value))).toEqual(chips);
  expect(toQuery(values, SPECS)).toEqual(query);
});

test('a blank value has no chip, and every filter starts with its default or none', () => {
  expect([filterChipLabel(STATUS, null), filterChipLabel(STATUS, ' ')]).toEqual([null, null]);
  // A missing default becomes null, so each spec has a key in the result.
  expect(initialFilterValues(SPECS)).toEqual({ status: 'confirmed', number: null, local: null });
});
