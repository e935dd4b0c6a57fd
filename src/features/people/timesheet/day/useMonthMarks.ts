import type { Id } from '@/api/common/types';
import { countedMarks, createWorkDay, getWorkDays, type WorkDay, workDayKey } from '@/api/people/timesheet';
import { useToast } from '@/core/feedback/toasts';
import { useLocks } from '@/core/screen/locks';
import { useAction } from '@/core/screen/useAction';
import { useLoad } from '@/core/screen/useLoad';
import { detailFromError } from '@/core/server/errors';
import type { DateParts } from '@/core/text/parse';
import { canQuickMarkFor } from '@/features/people/timesheet/marks/timesheetRights';
import { BAD_DATE, buildQuickMarkPayload, isMonthLocked } from '@/features/people/timesheet/marks/workRange';
import { type DaySheetRow, monthBounds } from './daySheet';

interface Month {
  marks: WorkDay[];
  closed: boolean;
}

async function readMonth(org: Id, date?: DateParts): Promise<Month> {
  if (!date) return { marks: [], closed: false };
  const marks = countedMarks(await getWorkDays(org, monthBounds(date)));
  return { marks, closed: isMonthLocked(marks, date.year, date.month) };
}

const withMark = (month: Month, mark: WorkDay): Month => ({
  ...month,
  marks: [...month.marks.filter((other) => workDayKey(other) !== workDayKey(mark)), mark],
});

/** The marks of the chosen date's whole month, since only they tell whether it is closed; and the quick mark. */
export function useMonthMarks(date?: DateParts) {
  const toast = useToast();
  const { run } = useAction();
  const locks = useLocks();
  const lockOf = (row: DaySheetRow) => `mark:${row.key}:${date?.year}-${date?.month}-${date?.day}`;
  const month = useLoad([date?.year, date?.month], (org) => readMonth(org, date), 'Не удалось загрузить табель', {
    version: date?.day,
  });
  const { update, reload } = month;

  const learnFrom = (failure: unknown) => {
    const text = detailFromError(failure, 'Не удалось создать отметку');
    if (text.includes('Период закрыт')) update((before) => ({ ...before, closed: true }));
    if (text.includes('уже существует')) void reload();
    return text;
  };

  const quickMark = (row: DaySheetRow) => {
    if (!date) return toast(BAD_DATE, 'error');
    if (!canQuickMarkFor(row)) return toast('Недостаточно прав для быстрой отметки', 'error');
    return run({
      lock: lockOf(row),
      send: async (org) => {
        const mark = await createWorkDay(buildQuickMarkPayload(org, row, date, row.paymentType));
        if (mark) update((before) => withMark(before, mark));
        else void reload();
      },
      done: `Отметка 09:00–18:00 создана: ${row.title}`,
      queued: 'Нет сети — отметка сохранена и отправится при связи',
      fail: learnFrom,
    });
  };

  return {
    month,
    quickMark,
    /** Whether the quick mark of a row is being sent. */
    marking: (row: DaySheetRow) => lockOf(row) in locks,
  };
}
