/*
 * Holds the starting values of three forms and turns typed text into the data to send. `readWork`
 * and `readLink` give either a value or the first error, so a caller can show that error and send
 * nothing. The last day of a work is not typed but derived from its start and duration.
 */
import { type NewPlanWork, type PlanDependency, RESOURCE_CATEGORIES } from '@/api/docs/plans';
import type { useForm } from '@/core/screen/useForm';
import { type Reading, readDate, readNumber } from '@/core/text/read';

export const EMPTY_WORK = { title: '', duration: '1', start: '', quantity: '', unit: '' };
export const EMPTY_LINK = { from: '', to: '', lag: '0' };
export const EMPTY_NEEDS = { task: '', category: String(RESOURCE_CATEGORIES[0].value), resource: '' };

export type WorkForm = ReturnType<typeof useForm<typeof EMPTY_WORK>>;
export type LinkForm = ReturnType<typeof useForm<typeof EMPTY_LINK>>;
export type NeedsForm = ReturnType<typeof useForm<typeof EMPTY_NEEDS>>;

/** Counted in UTC, where no day is shorter than another. Nothing when the day lies outside the calendar. */
function lastDay(start: string, duration: number) {
  // A date without a time is parsed as UTC midnight, which the UTC getters and setters below rely
  // on.
  const date = new Date(start);
  // The first day counts: 3 days from 5 March end on the 7th, and 2.5 days on the 6th, since 1.5
  // is floored to 1.
  date.setUTCDate(date.getUTCDate() + Math.floor(duration - 1));
  // A huge duration makes the date invalid and the year NaN. Both comparisons then fail, and
  // `toISOString`, which would throw, is not reached.
  const year = date.getUTCFullYear();
  return year >= 1 && year <= 9999 ? date.toISOString().slice(0, 10) : undefined;
}

export function readWork(typed: typeof EMPTY_WORK): Reading<NewPlanWork> {
  const title = typed.title.trim();
  if (!title) return { error: 'Укажите название работы' };
  const duration = readNumber(typed.duration, 'Длительность');
  const start = readDate(typed.start, 'Начало');
  const quantity = readNumber(typed.quantity, 'Объём');
  const error = duration.error ?? start.error ?? quantity.error;
  if (error) return { error };
  const duration_days = duration.value ?? 1;
  // `null` means that no start was given, `undefined` that the end can't be written as a date.
  // Only the latter is an error.
  const end_date = start.value ? lastDay(start.value, duration_days) : null;
  if (end_date === undefined) return { error: 'Длительность: слишком большое число' };
  const unit = typed.unit.trim() || null;
  return { value: { title, duration_days, start_date: start.value, end_date, quantity: quantity.value, unit } };
}

export function readLink({ from, to, lag }: typeof EMPTY_LINK): Reading<Omit<PlanDependency, 'id'>> {
  if (!from || !to) return { error: 'Выберите обе работы' };
  if (from === to) return { error: 'Работа не может зависеть от себя' };
  const { value, error } = readNumber(lag, 'Задержка', { signed: true });
  return error ? { error } : { value: { work_from_id: from, work_to_id: to, lag_days: value ?? 0 } };
}
