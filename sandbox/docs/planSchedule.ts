import type { Plan, PlanDependency, PlanWork, WorkPrepTask, WorkResource } from '@/api/docs/plans';
import { DAY_MS } from '@/core/text/days';
import { Refusal } from '../kit/errors';
import { day } from '../kit/random';

export type StoredWork = PlanWork & {
  id: string;
  /** The start that was asked for: a schedule may put the work later, never earlier. */
  not_before?: string | null;
  tasks: WorkPrepTask[];
  resources: WorkResource[];
};

export type StoredPlan = Omit<Plan, 'works' | 'dependencies'> & { works: StoredWork[]; dependencies: PlanDependency[] };

const dayNumber = (date: string) => Date.parse(date.slice(0, 10)) / DAY_MS;
const dateOf = (number: number) => new Date(number * DAY_MS).toISOString().slice(0, 10);

/** The works, each behind all that it waits for. Links that close a circle are refused. */
export function inOrder(works: StoredWork[], links: PlanDependency[]) {
  const ordered: StoredWork[] = [];
  const waiting = new Set(works.map(({ id }) => id));
  while (waiting.size > 0) {
    const held = new Set(links.filter((link) => waiting.has(link.work_from_id)).map((link) => link.work_to_id));
    const free = works.filter(({ id }) => waiting.has(id) && !held.has(id));
    if (free.length === 0) throw new Refusal(409, 'Связи работ образуют цикл');
    for (const { id } of free) waiting.delete(id);
    ordered.push(...free);
  }
  return ordered;
}

/** The critical path method in calendar days. With `start`, all counts from that day, whatever the works asked for. */
export function schedule(plan: StoredPlan, start?: string) {
  const { works, dependencies: links } = plan;
  const ordered = inOrder(works, links);
  const asked = works.flatMap(({ not_before }) => (not_before ? [not_before] : [])).sort();
  const origin = start ?? asked[0] ?? day(0);
  const length = (work: StoredWork) => Math.max(1, Math.floor(work.duration_days ?? 1));

  // Forwards: the first day on which each work is out of the way.
  const over = new Map<string, number>();
  for (const work of ordered) {
    if (start) work.not_before = start;
    const before = links.filter((link) => link.work_to_id === work.id);
    const first = Math.max(
      dayNumber(work.not_before ?? origin),
      ...before.map((link) => (over.get(link.work_from_id) ?? 0) + Math.floor(link.lag_days)),
    );
    over.set(work.id, first + length(work));
    work.start_date = work.early_start = dateOf(first);
    work.end_date = work.early_end = dateOf(first + length(work) - 1);
  }
  const allOver = Math.max(...over.values());

  // Backwards: the last day on which each may start without delaying the end.
  const latestStart = new Map<string, number>();
  for (const work of ordered.reverse()) {
    const after = links.filter((link) => link.work_from_id === work.id);
    const latestOver = Math.min(
      allOver,
      ...after.map((link) => (latestStart.get(link.work_to_id) ?? allOver) - Math.floor(link.lag_days)),
    );
    latestStart.set(work.id, latestOver - length(work));
    work.total_float = latestOver - (over.get(work.id) ?? 0);
    work.is_critical = work.total_float === 0;
  }
  plan.plan_end = works.length > 0 ? dateOf(allOver - 1) : null;
}
