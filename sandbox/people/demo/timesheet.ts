/*
 * Makes up the demo marks by arithmetic on a person's place and a day's age, so the spread is the
 * same for the same day and crews. makeWorkDays walks the days from oldest to newest and asks
 * markOf for each person's mark. correctOneDay then edits one finished mark in place and hands
 * back its earlier wording as an extra, superseded row. The locked marks and closedMonths both
 * rest on monthAgo(2), so they agree on which month is closed.
 */
import type { WorkDay } from '@/api/people/timesheet';
import type { Row } from '../../kit/db';
import { day, moment, rows } from '../../kit/random';
import { ORG } from '../../kit/settings';
import { makeObjectMembers } from '../../work/demo/objects';
import { amountOf, type Mark } from '../marks';
import { makeWorkers } from './people';

/** The month so many months ago, as YYYY-MM. */
function monthAgo(back: number) {
  // Counts months from year 0, so that going back crosses a year's end: 2024-01 less 2 is 24286,
  // which gives 2023 and remainder 10, hence 2023-11.
  const [year = 0, month = 0] = day(0).split('-').map(Number);
  const months = year * 12 + month - 1 - back;
  return `${Math.floor(months / 12)}-${String((months % 12) + 1).padStart(2, '0')}`;
}

const OFF = { start_time: '00:00:00', end_time: '00:01:00', lunch_minutes: 0 };
const SHIFTS = [
  { start_time: '09:00:00', end_time: '18:00:00', lunch_minutes: 60 },
  { start_time: '08:00:00', end_time: '17:00:00', lunch_minutes: 60 },
  { start_time: '08:00:00', end_time: '20:00:00', lunch_minutes: 90 },
  { start_time: '09:00:00', end_time: '16:30:00', lunch_minutes: 30 },
];

/** This month and the two before it; the oldest is closed, and half of today's marks are still to be made. */
function makeWorkDays(): Mark[] {
  const workers: Row[] = makeWorkers();
  const closed = monthAgo(2);
  // Two whole months and the current one span at most 93 days. Oldest first matters, since
  // correctOneDay takes the last match as the latest day.
  const ages = Array.from({ length: 93 }, (_, index) => 92 - index).filter((age) => day(-age) >= `${closed}-01`);
  const crews = makeObjectMembers();
  // Only neighbours are compared, so this counts on one user's rows standing together.
  const people = crews.filter(({ user_id }, index) => !user_id || crews[index - 1]?.user_id !== user_id);

  const markOf = (member: Row, place: number, age: number): WorkDay[] => {
    const date = day(-age);
    const weekday = new Date(date).getUTCDay();
    // Place 2 at age 4 gives 22: WORKED, with SHIFTS[2]. A remainder of 4 finds no shift and falls
    // back to the first.
    const turn = (place * 5 + age * 3) % 29;
    const worker = workers.find(({ id }) => id === member.worker_id);
    // An archived or blocked worker keeps marks in the closed month alone.
    const gone = !date.startsWith(closed) && (worker?.is_archived || worker?.is_blocked);
    if (gone || weekday === 0 || (weekday === 6 && turn % 3) || (age === 0 && place % 2)) return [];

    const [year = 0, month = 0, dayOfMonth = 0] = date.split('-').map(Number);
    const status = turn === 0 ? 'ABSENCE' : turn === 1 ? 'REST' : 'WORKED';
    const isApproved = date.startsWith(closed) || (age > 5 && turn !== 7);
    const mark: WorkDay = {
      organization_id: ORG,
      ...(worker ? { worker_id: worker.id } : { user_id: String(member.user_id) }),
      day: dayOfMonth,
      month,
      year,
      status,
      ...(status === 'WORKED' ? (SHIFTS[turn % 5] ?? SHIFTS[0]) : OFF),
      object_id: String(member.object_id),
      rate: null,
      payment_type: worker ? String(worker.payment_type) : null,
      is_locked: date.startsWith(closed),
      approval_status: isApproved ? 'approved' : 'pending',
      ...(isApproved && { approved_by_name: 'Гришина Ольга', approved_at: moment(-age + 1, 10) }),
      updated_by_name: 'Кравцов Илья',
    };
    return [{ ...mark, amount: amountOf(mark, worker) }];
  };

  const marks = ages.flatMap((age) => people.flatMap((member, place) => markOf(member, place, age)));
  return rows('mark', [...marks, ...correctOneDay(marks, workers)]);
}

/** The last approved day of an hourly worker was first written down as too long; gives what it said then. */
function correctOneDay(marks: WorkDay[], workers: Row[]): WorkDay[] {
  const worker = workers.find(({ payment_type }) => payment_type === 'per_hour');
  const corrected = marks.findLast(
    (mark) => mark.worker_id === worker?.id && mark.status === 'WORKED' && mark.approval_status === 'approved',
  );
  if (!corrected) return [];
  // Copied before the line below changes the mark, or the old row would carry the correction's
  // reason too.
  const replaced = { ...corrected, end_time: '22:00:00', is_superseded: true };
  Object.assign(corrected, { correction_reason: 'Неверное время ухода', updated_by_name: 'Гришина Ольга' });
  return [{ ...replaced, amount: amountOf(replaced, worker) }];
}

export const makeTimesheet = () => ({ workDays: makeWorkDays(), closedMonths: [monthAgo(2)] });
