import { dayExists, parseDate } from '@/core/text/parse';
import { isoDate } from '@/core/text/text';
import { formatTimeParts, parseTimeParts, timeProblem } from './timeParts';

/** A moment as its two fields show it: DD.MM.YYYY and HH:MM. */
export interface MomentTexts {
  date: string;
  time: string;
}

/** Takes apart YYYY-MM-DD with or without a time; a zone is passed over, the time stays as written. */
export function splitMoment(value: string, defaultTime: string): MomentTexts {
  const found = /^(\d{4})-(\d{2})-(\d{2})(?:[T ](\d{2}:\d{2}))?/.exec(value);
  if (!found) return { date: '', time: defaultTime };
  const [, year, month, day, time = defaultTime] = found;
  return { date: `${day}.${month}.${year}`, time };
}

function dateProblem(text: string) {
  const date = parseDate(text);
  if (!date) return 'Формат ДД.ММ.ГГГГ';
  return dayExists(date) ? undefined : 'Такой даты нет';
}

/** The local moment as YYYY-MM-DDTHH:MM:00; the empty text when the date is empty or one of both doesn't read. */
export function joinMoment({ date, time }: MomentTexts): string {
  const day = !dateProblem(date) && isoDate(date);
  const parts = parseTimeParts(time);
  return day && parts ? `${day}T${formatTimeParts(parts, true)}` : '';
}

/** What doesn't read in each of both; without a date there is no moment, whatever the time. */
export const momentProblems = ({ date, time }: MomentTexts) =>
  date.trim() ? { date: dateProblem(date), time: timeProblem(time) } : {};
