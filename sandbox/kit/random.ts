import { DAY_MS } from '@/core/text/days';
import { two } from '@/core/text/format';

// The demo organization is made from small lists. The same seed gives the same organization at every start.
const SEED = 20260101;
let seed = SEED;

/** Each subject starts anew, so that more records of one don't change those of another. */
export function reseed() {
  seed = SEED;
}

/** A number from 0 up to 1. */
function chance() {
  seed = (seed * 16807) % 2147483647;
  return seed / 2147483647;
}

export const between = (from: number, to: number) => from + Math.floor(chance() * (to - from + 1));

export function pick<T>(list: readonly T[]): T {
  const item = list[between(0, list.length - 1)];
  if (item === undefined) throw new Error('Nothing to pick from');
  return item;
}

/** A day as YYYY-MM-DD, counted from today: -7 was a week ago. */
export const day = (offset: number) => new Date(Date.now() + offset * DAY_MS).toISOString().slice(0, 10);

/** A moment of such a day, without a zone: YYYY-MM-DDTHH:MM:00. */
export const moment = (offset: number, hour = 9, minute = 0) => `${day(offset)}T${two(hour)}:${two(minute)}:00`;

export const rows = <T extends object>(prefix: string, list: readonly T[]): (T & { id: string })[] =>
  list.map((item, index) => ({ id: `${prefix}-${index + 1}`, ...item }));
