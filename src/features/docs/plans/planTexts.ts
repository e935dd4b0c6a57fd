/*
 * Turns plans, works and resources into the short texts and badges that screens show, and into
 * items for the chart. Small helpers give an empty text when there is nothing to tell, and
 * `joinParts` drops such parts from the line. The same texts feed `workSeen` and `planSeen`, so
 * rewording a line also changes what those two return.
 */
import {
  APPROVAL_STATUS_LABELS,
  PLAN_STATUS_LABELS,
  type Plan,
  type PlanWork,
  type PrepTaskCounts,
  RESOURCE_CATEGORIES,
  WORK_STATUS_LABELS,
  type WorkResource,
} from '@/api/docs/plans';
import { dateRu, dayRu } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import type { BadgeProps, BadgeTone } from '@/ui/controls/Badge';
import type { GanttItem } from './ganttLayout';

/**
 * A status not listed here gets an undefined tone.
 */
const TONES: Record<string, BadgeTone> = { review: 'warning', approved: 'success' };

export const statusOf = (plan: Plan) => plan.status || 'draft';

export function planBadges(plan: Plan): BadgeProps[] {
  const status = { label: labelOf(PLAN_STATUS_LABELS, statusOf(plan)), tone: TONES[statusOf(plan)] };
  return plan.is_baseline ? [status, { label: 'базовый', tone: 'primary' }] : [status];
}

const dayText = (date?: string | null) => dayRu(date, date ?? '');

/**
 * Without tasks there is no text. With a total of 3 and no count of done ones it reads "0/3" after
 * the name.
 */
const tasksText = (name: string, { prep_tasks_done, prep_tasks_total }: PrepTaskCounts) =>
  prep_tasks_total ? `${name} ${prep_tasks_done ?? 0}/${prep_tasks_total}` : '';

const volumeText = ({ quantity, unit }: Pick<PlanWork, 'quantity' | 'unit'>) =>
  quantity ? `${quantity} ${unit ?? ''}`.trim() : '';

/** Under a plan's title in the list. */
export const planLine = (plan: Plan) =>
  joinParts([
    `работ: ${plan.works_count ?? 0}`,
    tasksText('задачи:', plan),
    plan.created_at && dateRu(plan.created_at),
    plan.version ? `в.${plan.version}` : '',
  ]);

/**
 * Counts the works and links loaded with the plan, while `planLine` relies on the ready
 * `works_count`.
 */
export const summaryLine = ({ works, dependencies, plan_end }: Plan) =>
  joinParts([
    `работ: ${works?.length ?? 0}`,
    `связей: ${dependencies?.length ?? 0}`,
    plan_end && `окончание ${dayText(plan_end)}`,
  ]);

const numberedTitle = ({ order_no, title }: PlanWork) => (order_no ? `${order_no}. ${title}` : title);

export const workTitle = (work: PlanWork) => joinParts([numberedTitle(work), work.is_critical && 'критическая']);

/**
 * A duration or quantity of 0 is left out, but a reserve of 0 is shown, which is why it goes
 * through `isGiven` and not a plain truth check.
 */
export const workFigures = (work: PlanWork) =>
  joinParts([
    work.duration_days ? `${work.duration_days} дн.` : '',
    volumeText(work),
    work.start_date && `${dayText(work.start_date)} — ${dayText(work.end_date)}`,
    isGiven(work.total_float) && `резерв ${work.total_float} дн.`,
  ]);

/**
 * Kept apart from the task counts so that `workSeen` can use it without them.
 */
const workStatus = ({ status, approval_status }: PlanWork) =>
  joinParts([
    labelOf(WORK_STATUS_LABELS, status || 'planned'),
    `согласование: ${labelOf(APPROVAL_STATUS_LABELS, approval_status || 'not_submitted')}`,
  ]);

export const workState = (work: PlanWork) => joinParts([workStatus(work), tasksText('задачи', work)]);

/** What is approved with a work. Its tasks are ticked all day, and stop nobody. */
export const workSeen = (work: PlanWork) => [workTitle(work), workFigures(work), workStatus(work)];

/** What is approved with a plan. */
export const planSeen = (plan: Plan | null) =>
  plan && [
    planBadges(plan),
    summaryLine(plan),
    plan.works?.map(workSeen),
    plan.dependencies?.map(({ work_from_id, work_to_id, lag_days }) => [work_from_id, work_to_id, lag_days]),
  ];

/**
 * A category that isn't in the list is shown by its raw value.
 */
export function resourceText(resource: WorkResource) {
  const category = RESOURCE_CATEGORIES.find(({ value }) => value === resource.category)?.label ?? resource.category;
  return joinParts([`${category}: ${resource.title}`, volumeText(resource)], ' — ');
}

/**
 * Dates set for the work win over the early ones. A work with only `start_date` ends on that same
 * day and gets a bar one day wide.
 */
export const toGanttItem = (work: PlanWork): GanttItem => ({
  id: work.id,
  title: numberedTitle(work),
  start: work.start_date || work.early_start,
  end: work.end_date || work.early_end || work.start_date,
  status: work.status,
  isCritical: Boolean(work.is_critical),
  totalFloat: work.total_float,
});
