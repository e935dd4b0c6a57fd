/*
 * Turns work days and payments into the sums and short texts that the portal's tabs show. The
 * functions are pure, and a missing amount counts as zero.
 */
import { WORK_DAY_STATUS_LABELS, type WorkDay } from '@/api/people/timesheet';
import type { WorkerPayment } from '@/api/people/workerPortal';
import { two } from '@/core/text/format';
import { sumOf } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';

/**
 * Both ends are needed: a lone start time doesn't count as times.
 */
const hasTimes = ({ start_time, end_time }: WorkDay) => Boolean(start_time && end_time);

export function daysSummary(days: WorkDay[]) {
  const accrued = sumOf(days, ({ amount }) => Number(amount) || 0);
  // A day with both times and work counts once.
  const marked = days.filter((day) => hasTimes(day) || day.status === 'WORKED').length;
  if (!accrued && !marked) return undefined;
  return {
    accrued: `${accrued.toLocaleString('ru-RU', { maximumFractionDigits: 3 })} ₽`,
    marked: `дней с отметкой: ${marked} из ${days.length}`,
  };
}

export const dayDate = ({ day, month, year }: WorkDay) => `${two(day)}.${two(month)}.${year}`;

export function dayLine(day: WorkDay) {
  // Cuts '08:00:00' to '08:00'. A missing time puts the word "undefined" into this text, so it may
  // be shown only after `hasTimes` has passed.
  const times = `${day.start_time?.slice(0, 5)}–${day.end_time?.slice(0, 5)}`;
  // A day off is stored as its first minute, which nobody worked.
  const isDayOff = day.status !== 'WORKED' && times === '00:00–00:01';
  const status = labelOf(WORK_DAY_STATUS_LABELS, day.status, '');
  return joinParts([hasTimes(day) && !isDayOff ? times : status, Number(day.amount) ? `${day.amount} ₽` : '']);
}

/**
 * Payments of another status add 0.
 */
export const paymentsSum = (payments: WorkerPayment[], status: 'accepted' | 'waiting') =>
  sumOf(payments, (payment) => (payment.status === status ? Number(payment.amount) || 0 : 0));
