import type { Plan, PlanDependency, PlanWork, WorkPrepTask } from '@/api/docs/plans';
import type { useAction } from '@/core/screen/useAction';
import type { Loaded } from '@/core/screen/useLoad';

/** What a plan's card lends to its tabs and sheets. */
export interface PlanEditing {
  plan: Plan;
  frozen: boolean;
  /** One for the whole card, so that one step of the plan runs at a time. */
  action: ReturnType<typeof useAction>;
  load: Loaded<Plan | null>;
  /** Shows a change at once, since the read after it may fail. */
  update: (change: (plan: Plan) => Plan) => void;
}

const withNew = <Item extends { id: string }>(items: Item[] = [], item: Item) =>
  items.some(({ id }) => id === item.id) ? items : [...items, item];

export const withWork = (work: PlanWork) => (plan: Plan) => ({ ...plan, works: withNew(plan.works, work) });

export const withLink = (link: PlanDependency) => (plan: Plan) => ({
  ...plan,
  dependencies: withNew(plan.dependencies, link),
});

export const withoutWork = (id: string) => (plan: Plan) => ({
  ...plan,
  works: plan.works?.filter((work) => work.id !== id),
  dependencies: plan.dependencies?.filter((link) => link.work_from_id !== id && link.work_to_id !== id),
});

export const withoutLink = (id: string) => (plan: Plan) => ({
  ...plan,
  dependencies: plan.dependencies?.filter((link) => link.id !== id),
});

export const withTaskCounts = (id: string, tasks: WorkPrepTask[]) => (plan: Plan) => {
  const counts = { prep_tasks_done: tasks.filter(({ done }) => done).length, prep_tasks_total: tasks.length };
  return { ...plan, works: plan.works?.map((work) => (work.id === id ? { ...work, ...counts } : work)) };
};
