/*
 * Orders a worker's marks and puts the worker and each day into one line of text, as plain
 * functions without state.
 */
import { WORK_DAY_STATUS_LABELS, type WorkDay, workDayHours } from '@/api/people/timesheet';
import { PAYMENT_TYPE_LABELS, type TimesheetWorker } from '@/api/people/workers';
import { joinParts, labelOf } from '@/core/text/text';
import { lunchText, timesText, waitingText } from '@/features/people/timesheet/marks/markTexts';

/**
 * Sorts a copy, since sort works in place and the given list is readonly. The month decides only
 * within equal years, the day within equal months.
 */
export const newestFirst = (marks: readonly WorkDay[]) =>
  [...marks].sort((a, b) => b.year - a.year || b.month - a.month || b.day - a.day);

/**
 * The spread comes first, so the wording for per_shift given here wins over the shared label.
 */
export const workerLine = (worker?: TimesheetWorker) =>
  joinParts([
    worker?.phone_number || 'телефон не указан',
    labelOf({ ...PAYMENT_TYPE_LABELS, per_shift: 'за смену' }, worker?.payment_type, ''),
    worker?.is_archived && 'в архиве',
  ]);

export function dayLine(mark: WorkDay): string {
  const worked = workDayHours(mark);
  const said =
    mark.status === 'WORKED'
      ? [timesText(mark), worked !== null && `${worked} ч`, lunchText(mark)]
      : [labelOf(WORK_DAY_STATUS_LABELS, mark.status)];
  return joinParts([...said, waitingText(mark)]);
}
