import type { WorkDay } from '@/api/people/timesheet';
import type { TimesheetPerson } from './timesheetRights';

/** Keeps a user and a worker apart even where their ids are alike. */
export const personKey = ({ kind, id }: TimesheetPerson) => `${kind === 'worker' ? 'w' : 'u'}-${id}`;

/** The key of the person whose mark it is. */
export function ownerKey({ worker_id, user_id }: Pick<WorkDay, 'worker_id' | 'user_id'>): string | undefined {
  if (worker_id) return personKey({ kind: 'worker', id: worker_id });
  return user_id ? personKey({ kind: 'user', id: user_id }) : undefined;
}

/** HH:MM */
export const shortTime = (time?: string | null) => (time ?? '').slice(0, 5);

export const timesText = ({ start_time, end_time }: WorkDay) => `${shortTime(start_time)}–${shortTime(end_time)}`;

const WAITING_TEXTS = { change: 'ждёт отправки', deletion: 'удаление ждёт отправки' };

export const waitingText = ({ waiting }: WorkDay) => waiting && WAITING_TEXTS[waiting];

export const lunchText = ({ lunch_minutes }: WorkDay) => (lunch_minutes ? `обед ${lunch_minutes} мин` : undefined);
