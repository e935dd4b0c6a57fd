/*
 * Checks how recognised values are merged into a form. The table runs one rule per row, giving the
 * recognised values, the options, the fields that should be filled and the conflicts; the last
 * test follows the values through to the user's consent.
 */
import { applyConflictValues, applyRecognizedFields, type MergeOptions } from './mergeFields';

/**
 * The trailing blank and the null are on purpose: texts are compared trimmed but kept as typed,
 * and null becomes ''.
 */
const form = { title: 'Цемент ', unit: 'шт', article: null, comment: '' };

test.each<[string, object, MergeOptions | undefined, string[], object]>([
  ['empty fields are filled with texts', { article: 1042, comment: ' 25 кг ' }, undefined, ['article', 'comment'], {}],
  ['typed ones stay', { title: 'Клей', unit: 'мешок' }, undefined, [], { title: 'Клей', unit: 'мешок' }],
  ['a default counts as empty', { unit: 'мешок' }, { defaults: { unit: 'шт' } }, ['unit'], {}],
  ['the same text is no conflict', { title: ' Цемент' }, undefined, [], {}],
  ['what the form lacks is left out', { colour: 'серый', article: '  ' }, undefined, [], {}],
  ['only some may change', { article: 'ЦМ', comment: 'x' }, { onlyFields: ['comment'] }, ['comment'], {}],
  [
    'two on one field: the first fills it',
    { description: 'Серый', note: 'Белый' },
    { mapping: { description: 'comment', note: 'comment' } },
    ['comment'],
    { comment: 'Белый' },
  ],
])('%s', (_, recognized, options, filled, conflictValues) => {
  const merged = applyRecognizedFields(form, { ...recognized }, options);
  // `toMatchObject` would accept surplus keys in `conflictValues`; the `conflicts` array has to
  // match in full and rules them out.
  expect(merged).toMatchObject({ filled, conflictValues, conflicts: Object.keys(conflictValues) });
  // Whatever was not filled must come out as it went in, fields in conflict included.
  const untouched = Object.entries(form).filter(([field]) => !filled.includes(field));
  expect(merged.values).toMatchObject(Object.fromEntries(untouched.map(([field, text]) => [field, text ?? ''])));
});

test('filled values are trimmed texts, and a typed one stays until the user agrees', () => {
  const { values, conflictValues } = applyRecognizedFields(form, { title: 'Клей', article: 1042, comment: ' 25 кг ' });
  expect(values).toEqual({ title: 'Цемент ', unit: 'шт', article: '1042', comment: '25 кг' });
  expect(conflictValues).toEqual({ title: 'Клей' });
  expect(applyConflictValues(values, conflictValues)).toEqual({ ...values, title: 'Клей' });
});
