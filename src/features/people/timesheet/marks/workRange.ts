/*
 * Turns what is typed for a mark into the fields that the server takes, or into an error text to
 * show. `readShift` is the way in for a typed mark: it passes a worked day through
 * `normalizeWorkRange`, which in turn reads the lunch. `buildQuickMarkPayload` skips the parsing
 * and fills a whole mark from constants. Nothing here keeps state.
 */
import type { Id } from '@/api/common/types';
import { minutesOf, type NewWorkDay, type WorkDay, type WorkDayBody, type WorkDayStatus } from '@/api/people/timesheet';
import { type DateParts, normalizeTime, parseDate } from '@/core/text/parse';
import { type Reading, readDate } from '@/core/text/read';
import type { TimesheetPerson } from './timesheetRights';

export const START_TIME_PRESETS = ['08:00', '09:00', '10:00', '12:00'];
/**
 * '00:00' is midnight at the end of the shift; `normalizeWorkRange` turns it into 23:59.
 */
export const END_TIME_PRESETS = ['17:00', '18:00', '19:00', '20:00', '00:00'];

/**
 * Written with seconds, since a quick mark is sent without passing through `normalizeTime`.
 */
export const QUICK_MARK_START_TIME = '09:00:00';
export const QUICK_MARK_END_TIME = '18:00:00';
export const QUICK_MARK_LUNCH_MINUTES = 60;

export const BAD_DATE = 'Дата в формате ДД.ММ.ГГГГ';

/** The times of a mark as they are typed. */
export type ShiftTexts = { start: string; end: string; lunch: string };

export const USUAL_SHIFT: ShiftTexts = { start: '09:00', end: '18:00', lunch: '0' };

export type WorkRangeResult = Reading<{ start: string; end: string; lunchMinutes: number }>;

const MINUTES_A_DAY = 1440;

/** The typed day of a mark; one that its month doesn't have, such as 31.02, is none. */
export const parseMarkDate = (text: string) => (readDate(text, 'Дата').value ? parseDate(text) : undefined);

/**
 * An empty text counts as no lunch, because `Number('')` is 0. More than four digits are refused
 * before the value is looked at, so '01440' isn't a whole number here, though '1440' passes.
 */
export function parseLunchMinutes(text: string): Reading<number> {
  if (!/^\d{0,4}$/.test(text.trim())) return { error: 'Обед: укажите целое число минут' };
  const value = Number(text);
  return value > MINUTES_A_DAY ? { error: 'Обед не может превышать 1440 минут' } : { value };
}

/** A shift lies within one day: a leaving at midnight is stored as its last minute. */
export function normalizeWorkRange(arrival: string, leaving: string, lunch = ''): WorkRangeResult {
  const start = normalizeTime(arrival);
  if (!start) return { error: 'Приход: время в формате ЧЧ:ММ, например 9:00' };
  const left = normalizeTime(leaving);
  if (!left) return { error: 'Уход: время в формате ЧЧ:ММ, например 18:00' };
  const pause = parseLunchMinutes(lunch);
  // Compared with undefined, which also tells the type checker that `pause.value` is there below.
  if (pause.error !== undefined) return pause;

  // Only the leaving is moved. An arrival at 00:00 stays, so 00:00 to 00:00 is a shift of 1439
  // minutes, while 23:59 to 00:00 has no length and is refused.
  const end = left === '00:00:00' ? '23:59:00' : left;
  const length = minutesOf(end) - minutesOf(start);
  if (length <= 0) return { error: 'Время ухода должно быть позже времени прихода' };
  // Some working time must remain: from 9:00 to 18:00 is 540 minutes, so a lunch of 539 passes and
  // 540 doesn't.
  if (pause.value >= length) return { error: 'Обед должен быть меньше длительности смены' };
  return { value: { start, end, lunchMinutes: pause.value } };
}

type Shift = Pick<WorkDayBody, 'start_time' | 'end_time' | 'status' | 'lunch_minutes'>;

/** What a mark sends of its times. Those of a day that wasn't worked are fixed, whatever the hidden fields hold. */
export function readShift(status: WorkDayStatus, { start, end, lunch }: ShiftTexts): Reading<Shift> {
  // The typed texts aren't even read here, so a mistake left in a hidden field can't block a day
  // of rest.
  if (status !== 'WORKED') return { value: { start_time: '00:00:00', end_time: '00:01:00', status, lunch_minutes: 0 } };
  const range = normalizeWorkRange(start, end, lunch);
  if (range.error !== undefined) return range;
  const { value } = range;
  return { value: { start_time: value.start, end_time: value.end, status, lunch_minutes: value.lunchMinutes } };
}

/** Whose mark a new one is. */
export const markOwner = ({ kind, id }: TimesheetPerson) => (kind === 'worker' ? { worker_id: id } : { user_id: id });

/**
 * An empty payment type is sent as null. `markOwner` adds either `worker_id` or `user_id`, never
 * both.
 */
export const buildQuickMarkPayload = (
  organization_id: Id,
  person: TimesheetPerson,
  date: DateParts,
  paymentType?: string | null,
  lunchMinutes = QUICK_MARK_LUNCH_MINUTES,
): NewWorkDay => ({
  organization_id,
  ...date,
  start_time: QUICK_MARK_START_TIME,
  end_time: QUICK_MARK_END_TIME,
  status: 'WORKED',
  object_id: null,
  rate: null,
  payment_type: paymentType || null,
  lunch_minutes: lunchMinutes,
  ...markOwner(person),
});

/**
 * Judges only by the marks it is given: a month with none among them counts as open.
 */
export const isMonthLocked = (marks: readonly WorkDay[], year: number, month: number) =>
  marks.some((mark) => mark.is_locked && mark.year === year && mark.month === month);
