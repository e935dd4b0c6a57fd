/*
 * Turns a typed period and the marks of work days into a report table: a row for a person, a cell
 * for a day, and totals by row, by day and over the whole. The period is first laid out as day
 * keys; the marks are then filtered by those keys, grouped by person and folded into cells. Both
 * steps build their keys with the same helper, and a key in another form would match nothing. The
 * totals take finished rows, so a narrowed list of rows gives narrowed totals.
 */
import type { OrgUser } from '@/api/admin/admin';
import type { Id, Roubles } from '@/api/common/types';
import {
  countedMarks,
  earnedBy,
  timesheetWorkerName,
  WORK_DAY_STATUS_LABELS,
  type WorkDay,
  type WorkDayStatus,
  workDayHours,
} from '@/api/people/timesheet';
import type { TimesheetWorker } from '@/api/people/workers';
import { daysBetween } from '@/core/text/days';
import { hours, NONE, two } from '@/core/text/format';
import { isSameId } from '@/core/text/ids';
import { sumKnown, sumOf } from '@/core/text/numbers';
import { type DateParts, parseDate } from '@/core/text/parse';
import { joinParts, labelOf } from '@/core/text/text';
import { ownerKey, personKey } from '@/features/people/timesheet/marks/markTexts';
import { sortByTitle } from '@/ui/lists/titleSort';

/**
 * Limits the days laid out, not the period that may be typed: 90 days give 62 columns and a set
 * truncated flag.
 */
export const MAX_REPORT_DAYS = 62;

export const WORK_DAY_STATUS_LETTERS: Record<WorkDayStatus, string> = { WORKED: '', REST: 'В', ABSENCE: 'П' };

export interface ReportDay {
  day: number;
  month: number;
  /** 2025-5-1 */
  key: string;
}

export interface ReportRange {
  days: ReportDay[];
  /** The period goes on after these days. */
  truncated: boolean;
}

/** One person's marks of one day. */
export interface ReportDayCell {
  hours: number;
  /**
   * Each status stands once, in the order in which the marks brought it.
   */
  statuses: WorkDayStatus[];
}

export interface TimesheetReportRow {
  key: string;
  name: string;
  /**
   * Keyed like ReportDay.key. A day without counted marks has no entry, which is different from a
   * cell with 0 hours.
   */
  byDay: Map<string, ReportDayCell>;
  totalHours: number;
  /** Unknown while a change of one of the marks waits. */
  totalAmount?: Roubles;
}

export interface ReportTotals {
  hours: number;
  amount?: Roubles;
  people: number;
}

/** Names by the keys of their people. */
type Names = ReadonlyMap<string, string>;

/**
 * Month and day are not padded, so keys serve for equality and lookup; as text, 2025-10-1 would
 * sort before 2025-5-1.
 */
const dayKey = ({ year, month, day }: DateParts) => `${year}-${month}-${day}`;
/**
 * Local time. Date counts months from 0 and rolls extra days over, so 31 January with later = 1
 * becomes 1 February.
 */
const midnight = ({ year, month, day }: DateParts, later = 0) => new Date(year, month - 1, day + later);
/**
 * Keeps one decimal, 7.25 becoming 7.3, and cuts the binary tails that sums of tenths leave.
 */
const roundHours = (value: number) => Math.round(value * 10) / 10;

/** The days of a typed period; none when a date doesn't read or the end lies before the start. */
export function buildReportRange(dateFrom: string, dateTo: string): ReportRange | undefined {
  const from = parseDate(dateFrom);
  const to = parseDate(dateTo);
  if (!from || !to) return undefined;
  // Both ends count: 1 to 3 May is 2 + 1 = 3 days, and equal dates give 1. An end one day before
  // the start gives 0.
  const length = daysBetween(midnight(from), midnight(to)) + 1;
  if (length < 1) return undefined;
  const days = Array.from({ length: Math.min(length, MAX_REPORT_DAYS) }, (_, later) => {
    const date = midnight(from, later);
    const [day, month] = [date.getDate(), date.getMonth() + 1];
    return { day, month, key: dayKey({ year: date.getFullYear(), month, day }) };
  });
  return { days, truncated: length > MAX_REPORT_DAYS };
}

/**
 * On equal keys the later entry wins, so users would override workers; personKey gets the kind
 * along with the id.
 */
export const buildNames = (workers: readonly TimesheetWorker[], users: readonly OrgUser[]): Names =>
  new Map([
    ...workers.map((worker) => [personKey({ kind: 'worker', id: worker.id }), timesheetWorkerName(worker)] as const),
    ...users.map(({ id, surname, name, username, email }) => {
      const title = joinParts([surname, name], ' ') || username || email || 'Пользователь';
      return [personKey({ kind: 'user', id }), title] as const;
    }),
  ]);

/**
 * Returns a new cell and leaves the old one as it was. Unknown hours add 0, but the status is
 * still kept: 4 h and 3.5 h, both WORKED, give 7.5 and a single WORKED.
 */
const withMark = (cell: ReportDayCell | undefined, mark: WorkDay): ReportDayCell => ({
  hours: roundHours((cell?.hours ?? 0) + (workDayHours(mark) ?? 0)),
  statuses: [...new Set([...(cell?.statuses ?? []), mark.status])],
});

export function buildTimesheetRows(
  marks: readonly WorkDay[],
  names: Names,
  dayKeys: readonly string[],
  objectId?: Id,
): TimesheetReportRow[] {
  const period = new Set(dayKeys);
  const people = new Map<string, WorkDay[]>();
  for (const mark of countedMarks(marks)) {
    const person = ownerKey(mark);
    // Without an objectId the marks of all objects pass. A mark without an owner has no row to go
    // to and is left out.
    if (!person || !period.has(dayKey(mark)) || (objectId && !isSameId(mark.object_id, objectId))) continue;
    people.set(person, [...(people.get(person) ?? []), mark]);
  }

  // Only people with at least one remaining mark get a row. Hours are summed from the rounded
  // cells, so a row agrees with what its cells show, while the amount comes from the marks
  // themselves.
  const rows = [...people].map(([key, own]) => {
    const byDay = new Map<string, ReportDayCell>();
    // Several marks of one day meet in one cell, since each is added to what the map already
    // holds.
    for (const mark of own) byDay.set(dayKey(mark), withMark(byDay.get(dayKey(mark)), mark));
    return {
      key,
      name: names.get(key) ?? 'Без имени',
      byDay,
      totalHours: roundHours(sumOf([...byDay.values()], (cell) => cell.hours)),
      totalAmount: sumKnown(own, earnedBy),
    };
  });
  return sortByTitle(rows, ({ name }) => name, 'title_asc');
}

export const reportTotals = (rows: readonly TimesheetReportRow[]): ReportTotals => ({
  hours: roundHours(sumOf(rows, ({ totalHours }) => totalHours)),
  amount: sumKnown(rows, ({ totalAmount }) => totalAmount),
  people: rows.length,
});

/** The hours of each day that has any. */
export function byDayTotals(rows: readonly TimesheetReportRow[]): Map<string, number> {
  const totals = new Map<string, number>();
  // Days whose cells hold only rest or absence stay out of the map, so a lookup there gives
  // undefined and not 0.
  for (const [day, cell] of rows.flatMap(({ byDay }) => [...byDay])) {
    if (cell.hours > 0) totals.set(day, roundHours((totals.get(day) ?? 0) + cell.hours));
  }
  return totals;
}

export const dayTitle = ({ day, month }: ReportDay) => `${two(day)}.${two(month)}`;

/** A day in the matrix. */
export function cellText(cell?: ReportDayCell): string {
  if (!cell) return '·';
  // Hours win over letters: 8 hours beside a REST mark show as 8. Without hours, REST and ABSENCE
  // together read В/П, and a lone WORKED, whose letter is empty, falls to the bullet.
  if (cell.hours > 0) return String(cell.hours);
  const letters = cell.statuses.map((status) => WORK_DAY_STATUS_LETTERS[status]);
  return joinParts(letters, '/') || '•';
}

/** A day in a person's card. */
export function chipText(cell: ReportDayCell): string {
  if (cell.hours > 0) return hours(cell.hours);
  const labels = cell.statuses.map((status) => labelOf(WORK_DAY_STATUS_LABELS, status, ''));
  return joinParts(labels, ', ') || NONE;
}
