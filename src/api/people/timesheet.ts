import { download } from '@/api/common/download';
import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { waitingBodies } from '@/core/queue/waitingRecords';
import { getQueue, type QueuedRequest } from '@/core/queue/waitingWrites';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asArray, asCreated, asList, asNothing, asRecord } from '@/core/server/reply';
import { two } from '@/core/text/format';
import { type PersonName, personName, type TimesheetWorker } from './workers';

export const WORK_DAY_STATUS_LABELS = { WORKED: 'Работал', REST: 'Отдых', ABSENCE: 'Отсутствие' } as const;

export type WorkDayStatus = keyof typeof WORK_DAY_STATUS_LABELS;

/** What is said of a person's day; a day that wasn't worked travels as 00:00:00 to 00:01:00. */
export interface WorkDayEntry {
  status: WorkDayStatus;
  /** HH:MM:SS */
  start_time: string;
  end_time: string;
  lunch_minutes: number;
  object_id?: Id | null;
  rate?: Roubles | null;
  /** As that of a worker. */
  payment_type?: string | null;
}

export interface WorkDayBody extends WorkDayEntry {
  organization_id: Id;
  day: number;
  /** 1 to 12 */
  month: number;
  year: number;
  reason?: string;
}

/** Whose mark it is: that of an off-staff worker or of a staff user. */
export type NewWorkDay = WorkDayBody & ({ worker_id: Id } | { user_id: Id });

/** Changes a mark that is approved or whose month is closed. */
export type WorkDayCorrection = WorkDayEntry & { reason: string };

/** The mark of one person for one day. */
export interface WorkDay extends Partial<WorkDayEntry> {
  /** Some records carry `_id` instead. */
  id?: Id;
  _id?: Id;
  organization_id?: Id;
  worker_id?: Id | null;
  user_id?: Id | null;
  day: number;
  month: number;
  year: number;
  status: WorkDayStatus;
  /** What the day earned. */
  amount?: Roubles | null;
  approval_status?: string | null;
  approved_by_name?: string | null;
  approved_at?: string | null;
  correction_reason?: string | null;
  updated_by_name?: string | null;
  /** The month is closed. */
  is_locked?: boolean;
  is_superseded?: boolean;
  deleted_at?: string | null;
  /** Not the server's: what of it waits on the device. Its `amount` is then still the old one, or none. */
  waiting?: 'change' | 'deletion';
}

const MARKS = 'timesheet_service/work_days/';

/** An edit shows in a mark by itself, a correction goes to a path of its own. */
function amend(mark: WorkDay): WorkDay {
  const id = workDayId(mark);
  if (!id) return mark;
  const own = path`timesheet_service/work_days/${id}`;
  const last = getQueue().findLast(({ url }) => url === own || url.startsWith(`${own}/`) || url.startsWith(`${own}?`));
  if (!last) return mark;
  const correction = waitingBodies<WorkDayCorrection>(`${own}/correction`).at(-1);
  return { ...mark, ...correction, waiting: last.method === 'delete' ? 'deletion' : 'change' };
}

/** A new mark that waits on the device; it has no id yet. */
export const waitingMark = (mark: NewWorkDay): WorkDay => ({ ...mark, waiting: 'change' });

export const waitingMarks = (writes: QueuedRequest[]) => waitingBodies<NewWorkDay>(MARKS, writes).map(waitingMark);

export const getTimesheetWorkers = remembered((org: Id, archived: boolean = false, search?: string) =>
  api
    .get(path`timesheet_workers/organization/${org}`, { params: { archived, search: search || undefined } })
    .then(asList<TimesheetWorker>),
);

/** Two lists as one; of a worker in both, the first list's record stays. */
export const mergeTimesheetWorkers = (first: TimesheetWorker[], second: TimesheetWorker[]) => [
  ...first,
  ...second.filter(({ id }) => first.every((worker) => worker.id !== id)),
];

/** Active and archived workers. */
export const getAllTimesheetWorkers = async (org: Id, search?: string) => {
  const [active, archived] = await Promise.all([
    getTimesheetWorkers(org, false, search),
    getTimesheetWorkers(org, true, search),
  ]);
  return mergeTimesheetWorkers(active, archived);
};

export const getTimesheetWorker = (id: Id) => api.get<TimesheetWorker>(path`timesheet_workers/${id}`).then(asCreated);

export const timesheetWorkerName = (worker: PersonName & Pick<TimesheetWorker, 'phone_number'>) =>
  personName(worker) || worker.phone_number || 'Работник';

interface WorkDayFilters {
  workerId?: Id;
  objectId?: Id;
  startDate?: IsoDate;
  endDate?: IsoDate;
}

export const getWorkDays = (organization_id: Id, { workerId, objectId, startDate, endDate }: WorkDayFilters = {}) =>
  api
    .get(MARKS, {
      amend,
      params: {
        organization_id,
        worker_id: workerId || undefined,
        object_id: objectId || undefined,
        start_date: startDate || undefined,
        end_date: endDate || undefined,
      },
    })
    .then(asList<WorkDay>);

/** Whatever is written of a day is paid by the worker's rate of that moment. */
const AFTER_RATE = { what: ['Работник'], same: ['worker_id'] };

/** A day takes one mark, of a worker or of a staff user. */
const AFTER_SAME_DAY = ['worker_id', 'user_id'].map((person) => ({
  what: ['Отметка в табеле'],
  same: [person, 'day', 'month', 'year'],
}));

/** One that the server is expected to refuse is sent `now`, not kept. */
export const createWorkDay = (mark: NewWorkDay, { now = false } = {}) =>
  api
    .post<WorkDay>(MARKS, mark, {
      waits: now ? undefined : 'Отметка в табеле',
      onePer: ['worker_id', 'user_id', 'day', 'month', 'year'],
      after: [...AFTER_SAME_DAY, AFTER_RATE],
      amend,
    })
    .then(asCreated);

export const updateWorkDay = (id: Id, mark: WorkDayBody) =>
  api
    .patch(path`timesheet_service/work_days/${id}`, mark, {
      waits: 'Отметка в табеле',
      after: [{ what: ['Исправление табеля'] }, AFTER_RATE],
    })
    .then(asNothing);

export const approveWorkDay = (id: Id) =>
  api.post<WorkDay>(path`timesheet_service/work_days/${id}/approve`).then(asRecord);

export const correctWorkDay = (id: Id, correction: WorkDayCorrection) =>
  api
    .post<WorkDay>(path`timesheet_service/work_days/${id}/correction`, correction, {
      waits: 'Исправление табеля',
      after: [{ what: ['Отметка в табеле'] }, AFTER_RATE],
      onePer: [],
    })
    .then(asRecord);

/** The server keeps a deleted mark in its history, with the reason. */
export const deleteWorkDay = (id: Id, reason?: string) =>
  api
    .delete(path`timesheet_service/work_days/${id}`, {
      waits: 'Отметка в табеле',
      params: { reason: reason || undefined },
    })
    .then(asNothing);

export const getWorkDayHistory = (id: Id) =>
  api.get(path`timesheet_service/work_days/${id}/history`).then(asArray<unknown>);

/** Closes a month or opens it again, now or not at all; the reply tells how many marks that locked or unlocked. */
export const setTimesheetPeriod = (action: 'close' | 'reopen', year: number, month: number, reason?: string) =>
  api
    .post<{ updated: number }>(
      path`timesheet_service/work_days/periods/${action}`,
      { year, month, reason: reason || undefined },
      { after: [{ what: ['Отметка в табеле', 'Исправление табеля'], same: ['year', 'month'] }] },
    )
    .then(asRecord);

export const downloadTimesheetXlsx = (org: Id, date_from: IsoDate, date_to: IsoDate, object_id?: Id) =>
  download(path`organizations/${org}/timesheet/export`, {
    params: { date_from, date_to, object_id },
    timeout: 120_000,
  });

/**
 * The marks that count. The server also lists those that a correction replaced and those that were deleted: whatever
 * shows or sums marks must leave them out, else a corrected day is paid twice.
 */
export const countedMarks = <Mark extends Pick<WorkDay, 'is_superseded' | 'deleted_at'>>(marks: readonly Mark[]) =>
  marks.filter((mark) => !mark.is_superseded && !mark.deleted_at);

/** What a mark's day earned; unknown while a change of the mark waits. */
export const earnedBy = ({ amount, waiting }: WorkDay): Roubles | undefined =>
  waiting ? undefined : Number(amount) || 0;

export const workDayId = ({ id, _id }: WorkDay) => id || _id;

export const workDayKey = ({ id, _id, year, month, day, user_id }: WorkDay) =>
  id || _id || [year, month, day, user_id].join('-');

export const formatWorkDayDate = ({ day, month, year }: Pick<WorkDay, 'day' | 'month' | 'year'>) =>
  [day, month, year].map(two).join('.');

/** The minutes since midnight of an HH:MM; NaN when it doesn't read. */
export const minutesOf = (time?: string | null) => {
  const [hours = Number.NaN, minutes = Number.NaN] = (time ?? '').split(':').map(Number.parseFloat);
  return hours * 60 + minutes;
};

/** Hours worked, to one decimal; null when none can be told. */
export function workDayHours({
  status,
  start_time,
  end_time,
  lunch_minutes,
}: Pick<WorkDay, 'status' | 'start_time' | 'end_time' | 'lunch_minutes'>): number | null {
  if (status !== 'WORKED') return null;
  const end = minutesOf(end_time);
  // An end at midnight is the end of the day.
  const worked = (end === 0 ? 24 * 60 : end) - minutesOf(start_time) - Math.max(0, Number(lunch_minutes) || 0);
  return worked > 0 ? Math.round(worked / 6) / 10 : null;
}
