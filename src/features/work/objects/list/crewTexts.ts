/*
 * Texts for a member of an object's crew: the name, taken from the best source at hand, and the
 * period.
 */
import { type TimesheetWorker, workerOption } from '@/api/people/workers';
import type { ObjectMember } from '@/api/work/workObjects';
import { joinParts } from '@/core/text/text';

export function memberName(member: ObjectMember, workers: readonly TimesheetWorker[]): string {
  const own = joinParts([member.surname, member.name], ' ');
  if (own) return own;
  const worker = workers.find(({ id }) => id === member.worker_id);
  if (worker) return workerOption(worker).label;
  return member.user_id ? 'Пользователь системы' : 'Участник';
}

/**
 * Either end may be missing: with just an end date the text is "по 2025-01-31".
 */
export const memberPeriod = ({ date_start, date_end }: ObjectMember) =>
  joinParts([date_start && `с ${date_start}`, date_end && `по ${date_end}`], ' ') || 'весь период объекта';
