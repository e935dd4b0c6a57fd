/*
 * These tests draw `useForm` over a stored record, change fields through what the hook returns,
 * and then draw it again with a newer state of that record. Each compares `values`, where touched
 * fields must keep the user's change and untouched ones must follow the record.
 */
import { act, renderHook } from '@testing-library/react-native';
import { useForm } from './useForm';

const stored = { rate: '500', forRent: false, rights: ['read', 'pay'], lines: [{ id: 'a', count: 1 }] };
type Stored = typeof stored;
type Form = ReturnType<typeof useForm<Stored>>;

/**
 * Gives `put` a function instead of finished lines, so the count is set in whatever lines the form
 * holds by then.
 */
const counted = (id: string, count: number) => (lines: Stored['lines']) =>
  lines.map((line) => (line.id === id ? { ...line, count } : line));

// Each row holds a name, the user's change, what the record gets meanwhile and what the form must
// then show. Typing '500' over a stored '500' leaves the field untouched, so it follows to '700'.
test.each<[string, (form: Form) => void, Partial<Stored>, Partial<Stored>]>([
  ['an untouched field', () => {}, { rate: '700' }, { rate: '700' }],
  ['a typed one', (form) => form.text('rate').onChangeText('600'), { rate: '700' }, { rate: '600' }],
  ['one left as it was', (form) => form.text('rate').onChangeText('500'), { rate: '700' }, { rate: '700' }],
  ['a tick', (form) => form.tick('forRent').onChange(true), { forRent: false }, { forRent: true }],
  [
    'one tick of a list',
    (form) => form.tick('rights', 'pay').onChange(false),
    { rights: ['read', 'pay', 'sign'] },
    { rights: ['read', 'sign'] },
  ],
  [
    'one line of several',
    (form) => form.put({ lines: counted('a', 5) }),
    {
      lines: [
        { id: 'b', count: 7 },
        { id: 'a', count: 2 },
      ],
    },
    {
      lines: [
        { id: 'b', count: 7 },
        { id: 'a', count: 5 },
      ],
    },
  ],
  [
    'a line that others removed, beside one that they added',
    (form) => form.put({ lines: counted('a', 5) }),
    { lines: [{ id: 'b', count: 7 }] },
    {
      lines: [
        { id: 'b', count: 7 },
        { id: 'a', count: 5 },
      ],
    },
  ],
])('over a newer state of its record, %s', (_, change, newer, expected) => {
  const { result, rerender } = renderHook(useForm<Stored>, { initialProps: stored });
  act(() => change(result.current));
  rerender({ ...stored, ...newer });
  // `expected` is spread last, so it wins over `newer` for the same field.
  expect(result.current.values).toEqual({ ...stored, ...newer, ...expected });
});

test('a number that a record has in place of a text is read as one', () => {
  // `JSON.parse` returns `any`, which lets the number past the type that asks for a string.
  const { result } = renderHook(useForm<{ title: string }>, { initialProps: JSON.parse('{ "title": 12 }') });
  expect(result.current.values.title.trim()).toBe('12');
});

test('a field that is put back is untouched again', () => {
  const { result, rerender } = renderHook(useForm<Stored>, { initialProps: stored });
  // Unticking and ticking again gives ['pay', 'read'], not the stored order, and that must still
  // count as unchanged.
  for (const on of [false, true]) act(() => result.current.tick('rights', 'read').onChange(on));
  for (const rate of ['5', '500']) act(() => result.current.put({ rate }));
  rerender({ ...stored, rate: '700', rights: ['pay'] });
  expect(result.current.values).toEqual({ ...stored, rate: '700', rights: ['pay'] });
});
