import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { waitingBodies, withChangesAt } from '@/core/queue/waitingRecords';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing, asRecord } from '@/core/server/reply';
import { sumRoubles } from '@/core/text/numbers';

export const OBJECT_TYPE_LABELS = { TEMPORARY: 'Временный', TRIP: 'Поездка', PERMANENT: 'Постоянный' } as const;

export const OBJECT_STATUS_LABELS = { ACTIVE: 'В работе', COMPLETED: 'Завершён' } as const;

export type ObjectStatus = keyof typeof OBJECT_STATUS_LABELS;

/** A construction site or another place of work. Objects form a tree. */
export interface WorkObject {
  id: Id;
  title: string;
  organization_id?: Id;
  address?: string | null;
  /** A key of `OBJECT_TYPE_LABELS`. */
  type?: string;
  /** Missing counts as active. */
  status?: ObjectStatus;
  is_blocked?: boolean;
  parent_id?: Id | null;
  parent_title?: string | null;
  /** An off-staff worker. */
  responsible_id?: Id | null;
  responsible_name?: string | null;
  members_count?: number;
  date_start?: IsoDate | null;
  date_end?: IsoDate | null;
}

type WorkObjectBody = Pick<
  WorkObject,
  'title' | 'type' | 'status' | 'address' | 'parent_id' | 'responsible_id' | 'date_start' | 'date_end'
>;

export const getWorkObjects = remembered((organization_id: Id) =>
  api.get('work_objects/', { params: { organization_id } }).then(asList<WorkObject>),
);

export const getWorkObject = (id: Id) => api.get<WorkObject>(path`work_objects/${id}`).then(asRecord);

export const createWorkObject = (object: WorkObjectBody & { organization_id: Id }) =>
  api.post<WorkObject>('work_objects/', object, { waits: 'Объект' }).then(asCreated);

export const updateWorkObject = (id: Id, changes: Partial<WorkObjectBody>) =>
  api.patch(path`work_objects/${id}`, changes, { waits: 'Объект' }).then(asNothing);

/** One person of an object's crew: an off-staff worker or a staff user. */
export interface ObjectMember {
  id: Id;
  worker_id?: Id | null;
  user_id?: Id | null;
  surname?: string | null;
  name?: string | null;
  date_start?: IsoDate | null;
  date_end?: IsoDate | null;
}

/** The period is written under other names than it is read; without dates it is that of the object. */
interface ObjectMemberBody {
  person_type: 'worker';
  worker_id: Id;
  date_from: IsoDate | null;
  date_to: IsoDate | null;
}

export const getObjectMembers = (id: Id) => api.get(path`work_objects/${id}/members`).then(asList<ObjectMember>);

export const addObjectMember = (id: Id, member: ObjectMemberBody) =>
  api.post(path`work_objects/${id}/members`, member, { waits: 'Участник объекта' }).then(asNothing);

export const removeObjectMember = (id: Id, memberId: Id) =>
  api.delete(path`work_objects/${id}/members/${memberId}`, { waits: 'Участник объекта' }).then(asNothing);

export type BudgetStatus = 'ok' | 'warning' | 'over' | 'no_data';

export interface BudgetRow {
  category: string;
  plan: Roubles;
  fact?: Roubles | null;
  percent?: number | null;
  status?: BudgetStatus;
}

export interface ObjectBudget {
  /** The overall plan; `plan_total` is the sum of the rows. */
  total_budget?: Roubles | null;
  plan_total: Roubles;
  fact_total?: Roubles | null;
  balance?: Roubles | null;
  percent?: number | null;
  status?: BudgetStatus;
  /** False when the server couldn't learn what was spent. */
  available?: boolean;
  rows: BudgetRow[];
}

export interface ObjectBudgetBody {
  total_budget: Roubles | null;
  lines: { category: string; amount: Roubles }[];
}

/** The articles of a plan that waits; how far it is used up is the server's to say. */
function withWaitingArticles(url: string, budget: ObjectBudget): ObjectBudget {
  const lines = waitingBodies<ObjectBudgetBody>(url).at(-1)?.lines;
  if (!lines) return budget;
  const factOf = (category: string) => budget.rows.find((row) => row.category === category)?.fact;
  const rows = lines.map(({ category, amount }) => ({ category, plan: amount, fact: factOf(category) }));
  const plan_total = sumRoubles(rows, ({ plan }) => plan);
  return { ...budget, rows, plan_total, balance: null, percent: null, status: undefined };
}

export function getObjectBudget(org: Id, id: Id) {
  const url = path`organizations/${org}/objects/${id}/budget`;
  const amend = (budget: ObjectBudget) => withWaitingArticles(url, budget);
  return api.get<ObjectBudget>(url, { amend }).then(asRecord);
}

/** The plan as it is written, with a change that waits for a connection; an object may have no budget before that. */
export const budgetPlan = (org: Id, id: Id, budget?: ObjectBudget | null) =>
  withChangesAt<ObjectBudgetBody>(path`organizations/${org}/objects/${id}/budget`, {
    total_budget: budget?.total_budget ?? null,
    lines: (budget?.rows ?? []).map(({ category, plan }) => ({ category, amount: plan })),
  });

export const setObjectBudget = (org: Id, id: Id, budget: ObjectBudgetBody) =>
  api
    .put<ObjectBudget>(path`organizations/${org}/objects/${id}/budget`, budget, { waits: 'Бюджет объекта' })
    .then(asRecord);
