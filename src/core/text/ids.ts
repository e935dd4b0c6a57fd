/** The server sends an id as a text in one reply and as a number in another. */
export type AnyId = string | number | null | undefined;

/** A missing id is the same as no other, not even another missing one. */
export const isSameId = (a: AnyId, b: AnyId) => String(a ?? '') !== '' && String(a) === String(b ?? '');

let added = 0;

/** Names a line that a form adds, which has no id yet. */
export function newKey() {
  added += 1;
  return `added ${added}`;
}
