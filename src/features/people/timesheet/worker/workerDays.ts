import { countedMarks, WORK_DAY_STATUS_LABELS, type WorkDay, workDayHours } from '@/api/people/timesheet';
import { PAYMENT_TYPE_LABELS, type TimesheetWorker } from '@/api/people/workers';
import { joinParts, labelOf } from '@/core/text/text';
import { lunchText, timesText } from '@/features/people/timesheet/marks/markTexts';

export const newestFirst = (marks: readonly WorkDay[]) =>
  countedMarks(marks).sort((a, b) => b.year - a.year || b.month - a.month || b.day - a.day);

export const workerLine = (worker?: TimesheetWorker) =>
  joinParts([
    worker?.phone_number || 'телефон не указан',
    labelOf({ ...PAYMENT_TYPE_LABELS, per_shift: 'за смену' }, worker?.payment_type, ''),
    worker?.is_archived && 'в архиве',
  ]);

export function dayLine(mark: WorkDay): string {
  if (mark.status !== 'WORKED') return labelOf(WORK_DAY_STATUS_LABELS, mark.status);
  const worked = workDayHours(mark);
  return joinParts([timesText(mark), worked !== null && `${worked} ч`, lunchText(mark)]);
}
