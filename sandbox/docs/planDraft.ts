import { newId } from '../kit/collection';
import type { Db } from '../kit/db';
import { day } from '../kit/random';
import { ORG } from '../kit/settings';
import { type StoredPlan, schedule } from './planSchedule';

export interface WorkDraft {
  title: string;
  days: number;
  quantity?: number | null;
  unit?: string | null;
  /** The numbers, from 1, of the works that it waits for; the one before it unless given. */
  after?: number[];
  /** Days between their end and its start. */
  lag?: number;
}

interface PlanDraft {
  title: string;
  organization_id?: string;
  work_object_id?: string | null;
  /** The first day; today unless given. */
  start?: string;
  works: WorkDraft[];
}

/** A scheduled draft plan. Its works have the ids "<id>-work-1" and so on. */
export function buildPlan(id: string, draft: PlanDraft): StoredPlan {
  const workId = (number: number) => `${id}-work-${number}`;
  const plan: StoredPlan = {
    id,
    organization_id: draft.organization_id ?? ORG,
    title: draft.title,
    work_object_id: draft.work_object_id ?? null,
    status: 'draft',
    is_baseline: false,
    version: 1,
    created_at: new Date().toISOString(),
    works: draft.works.map(({ title, days, quantity = null, unit = null }, index) => ({
      id: workId(index + 1),
      order_no: index + 1,
      title,
      duration_days: days,
      quantity,
      unit,
      status: 'planned',
      approval_status: 'not_submitted',
      tasks: [],
      resources: [],
    })),
    dependencies: draft.works.flatMap(({ after, lag = 0 }, index) =>
      (after ?? (index > 0 ? [index] : [])).map((from) => ({
        id: `${id}-link-${from}-${index + 1}`,
        work_from_id: workId(from),
        work_to_id: workId(index + 1),
        lag_days: lag,
      })),
    ),
  };
  schedule(plan, draft.start ?? day(0));
  return plan;
}

/** Stores a new plan of these works, linked and scheduled, at the top of the list. */
export function makePlan(db: Db, draft: PlanDraft) {
  const plan = buildPlan(newId('plan'), draft);
  db.plans.unshift(plan);
  return plan;
}
