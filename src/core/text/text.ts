import { NONE, two } from './format';
import { inKopecks, type Kopecks } from './numbers';
import { parseDate, parseNumber } from './parse';

/** A text that may be missing, or be a number. */
export const textOf = (value: unknown) => String(value ?? '');

/** Joins what there is of some texts: "Бетон · м³". */
export const joinParts = (parts: (string | number | null | undefined | false)[], separator = ' · ') =>
  parts.filter((part) => part || part === 0).join(separator);

/** What was typed into a field after `sent` went out of it: that stays when the reply comes. */
export const typedSince = (sent: string, now: string) =>
  now.startsWith(sent) ? now.slice(sent.length).trimStart() : now;

/** The label of a code; a code that the app doesn't know yet shows as it is. */
export const labelOf = (labels: Readonly<Record<string, string>>, code: string | null | undefined, none = NONE) =>
  code ? (labels[code] ?? code) : none;

/** A typed DD.MM.YYYY as the server wants it, YYYY-MM-DD. */
export function isoDate(text: string): string | undefined {
  const date = parseDate(text);
  return date && `${String(date.year).padStart(4, '0')}-${two(date.month)}-${two(date.day)}`;
}

/** A typed amount of roubles in kopecks. */
export function toKopecks(text: string): Kopecks | undefined {
  const roubles = parseNumber(text);
  return roubles === undefined ? undefined : inKopecks(roubles);
}

/** "warehouse:17" as its type and its id. */
export function splitRef(ref: string): [type: string, id: string] {
  const colon = ref.indexOf(':');
  return colon < 0 ? [ref, ''] : [ref.slice(0, colon), ref.slice(colon + 1)];
}
