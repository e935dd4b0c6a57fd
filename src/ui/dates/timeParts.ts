/*
 * Turns typed times into hours and minutes and back, and words what is wrong with a text that
 * doesn't read.
 */
import { two } from '@/core/text/format';
import { normalizeTime } from '@/core/text/parse';

export interface TimeParts {
  hours: number;
  minutes: number;
}

const upTo = (count: number) => Array.from({ length: count }, (_, number) => number);

export const HOURS = upTo(24);
export const MINUTES = upTo(60);

/** Reads what `normalizeTime` reads, and also "9:5" as 09:05. */
export function parseTimeParts(text = ''): TimeParts | undefined {
  // A single minute digit gets its zero first: "9:5" becomes "9:05"; other texts pass unchanged.
  const time = normalizeTime(text.trim().replace(/^(\d{1,2}):(\d)$/, '$1:0$2'));
  if (!time) return undefined;
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return { hours, minutes };
}

export const formatTimeParts = ({ hours, minutes }: TimeParts, seconds = false) =>
  `${two(hours)}:${two(minutes)}${seconds ? ':00' : ''}`;

/** What is wrong with a typed time that must be there. */
export function timeProblem(text: string): string | undefined {
  // An unreadable text and a blank one get different messages.
  if (parseTimeParts(text)) return undefined;
  return text.trim() ? 'Формат ЧЧ:ММ' : 'Укажите время';
}
