import type { WorkDay, WorkDayEntry, WorkDayStatus } from '@/api/people/timesheet';
import { type Reading, readNumber } from '@/core/text/read';
import { shortTime } from '@/features/people/timesheet/marks/markTexts';
import { readShift, type ShiftTexts, USUAL_SHIFT } from '@/features/people/timesheet/marks/workRange';
import type { DaySheetRow } from './daySheet';

/** What the mark editor holds. */
type MarkDraft = ShiftTexts & { status: WorkDayStatus; objectId: string; rate: string; reason: string };

export function draftOf(mark?: WorkDay): MarkDraft {
  // The times of a day off only fill their place: switched to worked, they would be a shift of one minute.
  const shift =
    mark?.status === 'WORKED'
      ? { start: shortTime(mark.start_time), end: shortTime(mark.end_time), lunch: String(mark.lunch_minutes ?? 0) }
      : USUAL_SHIFT;
  return {
    ...shift,
    status: mark?.status ?? 'WORKED',
    objectId: mark?.object_id ?? '',
    rate: String(mark?.rate ?? ''),
    reason: '',
  };
}

/** What both an edit and a correction say of the day. */
export function readEntry(row: DaySheetRow, mark: WorkDay | undefined, draft: MarkDraft): Reading<WorkDayEntry> {
  const shift = readShift(draft.status, draft);
  if (shift.error !== undefined) return shift;
  const rate = readNumber(draft.rate, 'Ставка');
  if (rate.error !== undefined) return rate;
  const payment_type = row.paymentType || mark?.payment_type || null;
  return { value: { ...shift.value, object_id: draft.objectId || null, rate: rate.value, payment_type } };
}
