import type { Id } from '@/api/common/types';
import {
  countedMarks,
  createWorkDay,
  formatWorkDayDate,
  getWorkDays,
  type NewWorkDay,
  type WorkDay,
  waitingMark,
  workDayId,
} from '@/api/people/timesheet';
import { QueuedOfflineError } from '@/core/server/errors';
import { two } from '@/core/text/format';
import { ownerKey } from './markTexts';

type Day = Pick<WorkDay, 'worker_id' | 'user_id' | 'day' | 'month' | 'year'>;

const isSameDay = (a: Day, b: Day) => ownerKey(a) === ownerKey(b) && formatWorkDayDate(a) === formatWorkDayDate(b);

/** A mark as the server has it now; a correction may have put another in its place. */
export async function readMark(mark: WorkDay, org: Id) {
  const date = [mark.year, two(mark.month), two(mark.day)].join('-');
  const marks = await getWorkDays(org, { workerId: mark.worker_id ?? undefined, startDate: date, endDate: date });
  return countedMarks(marks).findLast((other) => isSameDay(other, mark));
}

export const withoutDay = (marks: readonly WorkDay[], day: Day) => marks.filter((mark) => !isSameDay(mark, day));

/** The marks with this one in place of what its person's day had. */
export const withMark = (marks: readonly WorkDay[], mark: WorkDay) => [...withoutDay(marks, mark), mark];

/** Whether the server has a mark for that person's day, and so takes no new one. */
export const isMarked = (marks: readonly WorkDay[], day: Day) =>
  marks.some((mark) => isSameDay(mark, day) && workDayId(mark) && mark.waiting !== 'deletion');

/** The marks with the new ones that wait on the device. */
export const withWaitingMarks = (marks: readonly WorkDay[], waiting: readonly WorkDay[]) =>
  waiting.reduce((all, mark) => (isMarked(all, mark) ? all : withMark(all, mark)), marks);

/**
 * Sends a new mark and gives it to `show`, also when it only waits: it leaves the queue before the marks are read again,
 * and its day must not look free in between. Answers whether there was one to show.
 */
export async function sendMark(body: NewWorkDay, show: (mark: WorkDay) => void, options?: { now: boolean }) {
  const mark = await createWorkDay(body, options).catch((failure) => {
    if (failure instanceof QueuedOfflineError) show(waitingMark(body));
    throw failure;
  });
  if (mark) show(mark);
  return Boolean(mark);
}
