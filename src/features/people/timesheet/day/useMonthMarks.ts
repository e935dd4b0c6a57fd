/*
 * Loads the marks of a month, lets callers patch them in place and creates the one-tap mark for a
 * row. A patch goes through update on the loaded data, so the rows change at once, while reload
 * fetches the truth again. The quick mark uses both: a sent mark is shown directly, and some
 * failures teach the hook that its data is out of date.
 */
import type { Id } from '@/api/common/types';
import { countedMarks, getWorkDays, type WorkDay } from '@/api/people/timesheet';
import { useToast } from '@/core/feedback/toasts';
import { useLocks } from '@/core/screen/locks';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { detailFromError } from '@/core/server/errors';
import type { DateParts } from '@/core/text/parse';
import { sendMark, withMark, withoutDay } from '@/features/people/timesheet/marks/heldMarks';
import { canQuickMarkFor } from '@/features/people/timesheet/marks/timesheetRights';
import { BAD_DATE, buildQuickMarkPayload, isMonthLocked } from '@/features/people/timesheet/marks/workRange';
import { type DaySheetRow, monthBounds } from './daySheet';

interface Month {
  marks: WorkDay[];
  /**
   * Whether new marks are refused for this month.
   */
  closed: boolean;
}

async function readMonth(org: Id, date?: DateParts): Promise<Month> {
  // Without a valid date no request is made, and the month counts as open and empty.
  if (!date) return { marks: [], closed: false };
  const marks = countedMarks(await getWorkDays(org, monthBounds(date)));
  return { marks, closed: isMonthLocked(marks, date.year, date.month) };
}

/** Puts in what a change has come to, so that it shows whether or not the month can be read again. */
export interface ShowChange {
  mark: (mark: WorkDay) => void;
  deletion: (mark: WorkDay) => void;
  period: (closed: boolean) => void;
}

/** The marks of the chosen date's whole month, since only they tell whether it is closed; and the quick mark. */
export function useMonthMarks(date?: DateParts) {
  const toast = useToast();
  const { run } = useAction();
  const locks = useLocks();
  // Names one person on one day, such as "mark:w-1:2025-3-5". The action and the marking check
  // must build it the same way, or a row would not show that it is being sent.
  const lockOf = (row: DaySheetRow) => `mark:${row.key}:${date?.year}-${date?.month}-${date?.day}`;
  // Year and month identify the load, since one result serves all days in it; the day is passed
  // only as version.
  const month = useLoad([date?.year, date?.month], (org) => readMonth(org, date), 'Не удалось загрузить табель', {
    version: date?.day,
  });
  const { update, reload } = month;

  const show: ShowChange = {
    mark: (mark) => update((before) => ({ ...before, marks: withMark(before.marks, mark) })),
    deletion: (mark) => update((before) => ({ ...before, marks: withoutDay(before.marks, mark) })),
    // Sets is_locked on each loaded mark too, because the editor takes the lock from the mark and
    // not from closed.
    period: (closed) =>
      update(({ marks }) => ({ closed, marks: marks.map((mark) => ({ ...mark, is_locked: closed })) })),
  };

  // Doubles as the failure text and as a source of news. It looks for fixed Russian phrases in the
  // error detail, so these must match the server's wording.
  const learnFrom = (failure: unknown) => {
    const text = detailFromError(failure, 'Не удалось создать отметку');
    // The month was closed elsewhere; recording it stops the list from taking further marks.
    if (text.includes('Период закрыт')) update((before) => ({ ...before, closed: true }));
    // Someone has already marked that day, so the month is read again to show it.
    if (text.includes('уже существует')) void reload();
    return text;
  };

  // The date and the rights are checked before anything is sent, each with its own toast.
  const quickMark = (row: DaySheetRow) => {
    if (!date) return toast(BAD_DATE, 'error');
    if (!canQuickMarkFor(row)) return toast('Недостаточно прав для быстрой отметки', 'error');
    return run({
      record: lockOf(row),
      send: async (org) => {
        // When sendMark gives back nothing, the month is reloaded instead. The reload is not
        // awaited, so it does not hold up the action.
        if (!(await sendMark(buildQuickMarkPayload(org, row, date, row.paymentType), show.mark))) void reload();
      },
      done: `Отметка 09:00–18:00 создана: ${row.title}`,
      queued: 'Нет сети — отметка сохранена и отправится при связи',
      fail: learnFrom,
    });
  };

  return {
    month,
    show,
    quickMark,
    /** Whether the quick mark of a row is being sent. */
    marking: (row: DaySheetRow) => lockOf(row) in locks,
  };
}
