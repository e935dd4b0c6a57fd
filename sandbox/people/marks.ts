import type { WorkDay } from '@/api/people/timesheet';
import type { Row } from '../kit/db';

/** The timesheet's mark of one person for one day. */
export type Mark = Omit<WorkDay, 'id'> & { id: string };

/** Neither replaced by a correction nor deleted. */
export const isStanding = (mark: WorkDay) => !mark.is_superseded && !mark.deleted_at;

const two = (value: number) => String(value).padStart(2, '0');

/** YYYY-MM-DD */
export const dateOf = ({ year, month, day }: Pick<WorkDay, 'year' | 'month' | 'day'>) =>
  `${year}-${two(month)}-${two(day)}`;

const minutes = (time = '') => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5));

export const hoursOf = ({ status, start_time, end_time, lunch_minutes = 0 }: WorkDay) =>
  status === 'WORKED' ? Math.max(0, minutes(end_time) - minutes(start_time) - lunch_minutes) / 60 : 0;

/** What a day earned: by the hour or by the shift; piecework and staff users earn elsewhere. */
export function amountOf(mark: WorkDay, worker?: Row): number | null {
  const rate = Number(mark.rate ?? worker?.hourly_rate ?? 0);
  if (!worker || !rate || worker.payment_type === 'piecework') return null;
  return mark.status === 'WORKED' ? Math.round(rate * (worker.payment_type === 'per_hour' ? hoursOf(mark) : 1)) : 0;
}
