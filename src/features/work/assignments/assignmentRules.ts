/*
 * Holds the rules for assignments that need no screen: which ones a filter lets through, what text
 * a row shows, and how a typed form becomes a request body. The list uses the first two, the
 * creation sheet the last. All are plain functions of their arguments, so they can be tested
 * without rendering.
 */
import type { AssignmentStatus, WorkAssignment, WorkAssignmentBody } from '@/api/work/assignments';
import { dayRu, money, NONE } from '@/core/text/format';
import { parseNumber } from '@/core/text/parse';
import { type Reading, readDate } from '@/core/text/read';
import { matchesQuery } from '@/core/text/search';
import { joinParts } from '@/core/text/text';

export type AssignmentFilter = 'all' | AssignmentStatus;

/**
 * A missing status counts as `ASSIGNED` for the filter. The search gets the sum and the date as
 * stored, not as the row formats them.
 */
export const filterAssignments = (all: readonly WorkAssignment[], filter: AssignmentFilter, query: string) =>
  all.filter(
    ({ title, person_name, object_title, description, amount, work_date, status }) =>
      (filter === 'all' || filter === (status ?? 'ASSIGNED')) &&
      matchesQuery([title, person_name, object_title, description, amount, work_date, status], query),
  );

/**
 * A sum of zero is left out instead of being shown, and `NONE` stands in when no part has any
 * text.
 */
export const assignmentLine = ({ person_name, object_title, amount, work_date }: WorkAssignment) =>
  joinParts([person_name, object_title, amount ? money(amount) : null, dayRu(work_date)]) || NONE;

/** What the list shows under an assignment's title. */
export const assignmentTexts = (assignment: WorkAssignment) => [assignmentLine(assignment), assignment.description];

/** `doer` is the id of a worker or of a staff user, as `kind` says. */
export type AssignmentDraft = Record<'title' | 'description' | 'amount' | 'object' | 'kind' | 'doer' | 'date', string>;

/** What is sent of the form, or the first thing that is wrong with it. */
export function readAssignment(draft: AssignmentDraft): Reading<Omit<WorkAssignmentBody, 'organization_id'>> {
  const title = draft.title.trim();
  // Rounded before the check, so the limit applies to whole sums: 0,5 becomes 1 and passes, 0,4
  // becomes 0 and is refused. Text that isn't a number counts as 0 and is refused as well.
  const amount = Math.round(parseNumber(draft.amount) ?? 0);
  const doer = draft.doer.trim();
  // Read early but reported last, so that the title, sum and person are complained about first. An
  // empty date is no error and is sent as null.
  const date = readDate(draft.date, 'Дата работы');
  if (!title) return { error: 'Введите, что поручено' };
  if (amount <= 0) return { error: 'Укажите сумму больше нуля' };
  if (!doer) return { error: 'Выберите исполнителя' };
  if (date.error) return { error: date.error };
  return {
    value: {
      title,
      amount,
      description: draft.description.trim() || null,
      object_id: draft.object || null,
      ...(draft.kind === 'user' ? { user_id: doer } : { worker_id: doer }),
      work_date: date.value,
    },
  };
}
