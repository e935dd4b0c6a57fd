/*
 * Turns people and the month's marks into the rows of one day, and those rows into text. Marks are
 * first narrowed to the date, then attached to people by a key that both sides can produce, and
 * the result can be filtered by search. Date helpers for stepping days and bounding a month stand
 * alongside. The functions change none of their inputs.
 */
import type { OrgUser } from '@/api/admin/admin';
import {
  earnedBy,
  timesheetWorkerName,
  WORK_DAY_STATUS_LABELS,
  type WorkDay,
  workDayHours,
} from '@/api/people/timesheet';
import type { TimesheetWorker } from '@/api/people/workers';
import { dateRu, hours, isoDay, money } from '@/core/text/format';
import type { DateParts } from '@/core/text/parse';
import { matchesQuery } from '@/core/text/search';
import { joinParts, labelOf } from '@/core/text/text';
import { lunchText, ownerKey, personKey, timesText, waitingText } from '@/features/people/timesheet/marks/markTexts';
import { recordLockReason, type TimesheetPerson } from '@/features/people/timesheet/marks/timesheetRights';
import { parseMarkDate } from '@/features/people/timesheet/marks/workRange';

/** One person on the chosen day. */
export interface DaySheetRow extends TimesheetPerson {
  /**
   * Made by personKey, such as "w-1" for worker 1. It distinguishes staff from workers with the
   * same id.
   */
  key: string;
  title: string;
  /**
   * Absent when the person has no mark that day.
   */
  record?: WorkDay;
  archived?: boolean;
  /** How a worker is paid. */
  paymentType?: string | null;
}

export interface People {
  users: OrgUser[];
  workers: TimesheetWorker[];
}

/**
 * Without a date nothing matches: the day compares unequal to undefined, and the remaining
 * comparisons are not reached.
 */
export const marksOfDay = (marks: readonly WorkDay[], date?: DateParts) =>
  marks.filter(({ day, month, year }) => day === date?.day && month === date.month && year === date.year);

/** Staff, then workers, then those of the archive who have a mark. Of a person's several marks the last one shows. */
export function buildDayRows({ users, workers }: People, marks: readonly WorkDay[]): DaySheetRow[] {
  // ownerKey of a mark and personKey of a person must give the same string for the same person, or
  // the mark would not be found.
  const records = new Map(marks.map((mark) => [ownerKey(mark), mark]));
  const rowOf = (person: Omit<DaySheetRow, 'key' | 'record'>): DaySheetRow => {
    const key = personKey(person);
    return { ...person, key, record: records.get(key) };
  };
  const staff = users.map(({ id, surname, name }) =>
    rowOf({ kind: 'user', id, title: joinParts([surname, name], ' ') || 'Сотрудник' }),
  );
  const offStaff = workers.map((worker) =>
    rowOf({
      kind: 'worker',
      id: worker.id,
      title: timesheetWorkerName(worker),
      archived: worker.is_archived,
      paymentType: worker.payment_type,
    }),
  );
  // Archived workers without a mark are left out entirely, yet one who has a mark must stay, or
  // that mark could not be seen on its day.
  return [
    ...staff,
    ...offStaff.filter(({ archived }) => !archived),
    ...offStaff.filter(({ archived, record }) => archived && record),
  ];
}

/**
 * The query is matched against the stored values, not the displayed line, so status labels are not
 * searched.
 */
export const filterDayRows = (rows: readonly DaySheetRow[], onlyMarked: boolean, query: string) =>
  rows.filter(
    ({ title, record }) =>
      (record || !onlyMarked) &&
      matchesQuery([title, record?.status, record?.start_time, record?.end_time, record?.rate], query),
  );

export function rowTitle({ kind, title, archived }: DaySheetRow): string {
  if (kind === 'user') return title;
  return `${title}${archived ? ' (внештатный, архив)' : ' (внештатный)'}`;
}

/**
 * Keyed by the values of recordLockReason; a mark in a closed period shows only that, even if it
 * is approved as well.
 */
const LOCK_TEXTS = { locked: 'период закрыт', approved: 'утверждено' };

/**
 * Times, hours, lunch and pay are given only for a worked day; other statuses show their label.
 * Zero earnings are left out, and the lock and waiting texts end the line for any status.
 */
export function markLine(mark?: WorkDay): string {
  if (!mark) return 'не отмечено';
  const lock = recordLockReason(mark);
  const earned = earnedBy(mark);
  const said =
    mark.status === 'WORKED'
      ? [timesText(mark), hours(workDayHours(mark)), lunchText(mark), earned ? money(earned) : undefined]
      : [labelOf(WORK_DAY_STATUS_LABELS, mark.status)];
  return joinParts([...said, lock && LOCK_TEXTS[lock], waitingText(mark)]);
}

/** The typed date so many days later; a text that is no date stays. */
export function shiftDate(text: string, days: number): string {
  const date = parseMarkDate(text);
  // Months count from 0 in Date, hence the minus one. A day out of range rolls over: 31.12.2025
  // plus 1 is day 32 of December, which becomes 01.01.2026.
  return date ? dateRu(new Date(date.year, date.month - 1, date.day + days)) : text;
}

/**
 * Day 0 of the following month is the last day of this one: for February 2024, new Date(2024, 2,
 * 0) is 29 February. December works too, as month 12 rolls into the next year.
 */
export const monthBounds = ({ year, month }: DateParts) => ({
  startDate: isoDay(new Date(year, month - 1, 1)),
  endDate: isoDay(new Date(year, month, 0)),
});
