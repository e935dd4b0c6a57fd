/*
 * Pins down how `workerFigures` words a single day and adds up days and payments, including the
 * values that must not count.
 */
import type { WorkDay } from '@/api/people/timesheet';
import { dayLine, daysSummary, paymentsSum } from './workerFigures';

const mark = (fields: Partial<WorkDay>): WorkDay => ({ day: 5, month: 3, year: 2025, status: 'WORKED', ...fields });
const SHIFT = { start_time: '08:00:00', end_time: '17:30:00' };

// The second row lacks an end time, so the status label stands in for the times, and its zero
// amount is left out.
test.each<[Partial<WorkDay>, string]>([
  [{ ...SHIFT, amount: 2000.5 }, '08:00–17:30 · 2000.5 ₽'],
  [{ start_time: '08:00:00', amount: 0 }, 'Работал'],
  [{ status: 'REST' }, 'Отдых'],
  [{ status: 'ABSENCE', start_time: '00:00:00', end_time: '00:01:00' }, 'Отсутствие'],
])('the day %j reads "%s"', (fields, line) => expect(dayLine(mark(fields))).toBe(line));

test('the summary adds what was earned and counts days with times or work; days off alone have none', () => {
  const rest = mark({ status: 'REST' });
  expect(daysSummary([rest, rest])).toBeUndefined();
  // 1500 + 2000.5 gives 3500.5. The second day counts as marked through its times despite its
  // status; the third has neither times nor work, hence 2 of 3.
  expect(daysSummary([mark({ amount: 1500 }), mark({ ...SHIFT, status: 'REST', amount: 2000.5 }), rest])).toEqual({
    accrued: '3\u00a0500,5 ₽',
    marked: 'дней с отметкой: 2 из 3',
  });
});

test('a rejected payment counts in neither sum', () => {
  // The last payment has no amount and must add 0 rather than turn the sum into NaN.
  const payments = [
    { id: '1', amount: 150_000, status: 'accepted' },
    { id: '2', amount: 50_000, status: 'waiting' },
    { id: '3', amount: 20_000, status: 'rejected' },
    { id: '4', status: 'accepted' },
  ];
  expect([paymentsSum(payments, 'accepted'), paymentsSum(payments, 'waiting')]).toEqual([150_000, 50_000]);
});
