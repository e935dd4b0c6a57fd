import { textOf } from './text';

type Field = string | number | null | undefined;

// Single spaces, by far the most, are passed over: long lists are searched at every pause in typing.
const fold = (text: string) =>
  text
    .toLowerCase()
    .replace(/ё/g, 'е')
    .replace(/\s{2,}|[^\S ]/g, ' ');

export const normalizeSearch = (text: string) => fold(text).trim();

/** Whether every word of the query stands somewhere in the fields, in any order. */
export function matchesQuery(fields: Field[], query: string): boolean {
  const wanted = normalizeSearch(query);
  if (!wanted) return true;
  const text = fold(fields.filter((field) => field || field === 0).join(' '));
  return wanted.split(' ').every((word) => text.includes(word));
}

/** Whether the query stands in one of the fields as one piece, in any case; "ё" is a letter of its own. */
export function containsQuery(fields: Field[], query: string): boolean {
  const wanted = query.trim().toLowerCase();
  return !wanted || fields.some((field) => textOf(field).toLowerCase().includes(wanted));
}
