import type { Id, IsoDate } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing } from '@/core/server/reply';

export const PLAN_STATUS_LABELS = {
  draft: 'Черновик',
  review: 'На согласовании',
  approved: 'Утверждён',
  archived: 'В архиве',
};

export const WORK_STATUS_LABELS = { planned: 'Запланирована', in_progress: 'В работе', done: 'Выполнена' };

export const APPROVAL_STATUS_LABELS = {
  not_submitted: 'Не отправлено',
  submitted: 'На согласовании',
  approved: 'Согласовано',
  rejected: 'Отклонено',
};

export const RESOURCE_CATEGORIES = [
  { value: 'people', label: 'Люди' },
  { value: 'machinery', label: 'Техника' },
  { value: 'materials', label: 'Материалы' },
  { value: 'documentation', label: 'Документация' },
] as const;

export const FROZEN_PLAN_STATUSES: readonly string[] = ['approved', 'archived'];

/** The works and links of a frozen plan can only be read. */
export const isPlanFrozen = (status?: string | null) => FROZEN_PLAN_STATUSES.includes(status ?? '');

export type PlanStatus = keyof typeof PLAN_STATUS_LABELS;
export type ApprovalAction = 'submit' | 'approve' | 'reject';

export interface PrepTaskCounts {
  prep_tasks_done?: number | null;
  prep_tasks_total?: number | null;
}

export interface Plan extends PrepTaskCounts {
  id: Id;
  organization_id?: Id;
  title: string;
  work_object_id?: Id | null;
  work_object_title?: string | null;
  status?: string | null;
  is_baseline?: boolean;
  version?: number | null;
  /** As last scheduled. */
  plan_end?: IsoDate | null;
  /** In the list only, like the counts of tasks. */
  works_count?: number | null;
  created_at?: string | null;
  /** Not in the list. */
  works?: PlanWork[];
  dependencies?: PlanDependency[];
}

export interface PlanWork extends PrepTaskCounts {
  id: Id;
  order_no?: number | null;
  title: string;
  duration_days?: number | null;
  quantity?: number | null;
  unit?: string | null;
  start_date?: IsoDate | null;
  /** The last day belongs to the work. */
  end_date?: IsoDate | null;
  /** From the last schedule; they stand in for missing planned dates. */
  early_start?: IsoDate | null;
  early_end?: IsoDate | null;
  /** The reserve in days; 0 on the critical path. */
  total_float?: number | null;
  is_critical?: boolean;
  status?: string | null;
  approval_status?: string | null;
}

/** The work `work_to_id` starts `lag_days` after the end of `work_from_id`. */
export interface PlanDependency {
  id: Id;
  work_from_id: Id;
  work_to_id: Id;
  lag_days: number;
}

/** Something to get ready before a work can start. */
export interface WorkPrepTask {
  id: Id;
  title: string;
  done?: boolean;
  activated?: boolean;
}

export interface WorkResource {
  id: Id;
  category: string;
  title: string;
  quantity?: number | null;
  unit?: string | null;
}

export type NewPlanWork = Pick<PlanWork, 'title' | 'duration_days' | 'start_date' | 'end_date' | 'quantity' | 'unit'>;

export const getPlans = (organization_id: Id) => api.get('plans/', { params: { organization_id } }).then(asList<Plan>);

export const getPlan = (plan: Id) => api.get<Plan>(path`plans/${plan}`).then(asCreated);

export const createPlan = (body: { organization_id: Id; title: string; work_object_id: Id | null }) =>
  api.post<Plan>('plans/', body, { waits: 'План работ' }).then(asCreated);

/** A new status is a step of the plan's life, which is never taken later. */
export const updatePlan = (plan: Id, body: Partial<Pick<Plan, 'title' | 'work_object_id' | 'status'>>) =>
  api.patch(path`plans/${plan}`, body, { waits: body.status === undefined ? 'План работ' : undefined }).then(asNothing);

/** Has the server work out dates, reserves and the critical path anew. */
export const schedulePlan = (plan: Id, start_date?: IsoDate) =>
  api.post<Plan>(path`plans/${plan}/schedule`, undefined, { params: { start_date } }).then(asCreated);

export const createWork = (plan: Id, body: NewPlanWork) =>
  api.post<PlanWork>(path`plans/${plan}/works`, body, { waits: 'Работа плана' }).then(asCreated);

export const updateWork = (plan: Id, work: Id, body: Partial<NewPlanWork>) =>
  api.patch(path`plans/${plan}/works/${work}`, body, { waits: 'Работа плана' }).then(asNothing);

/** The work's links go with it. */
export const deleteWork = (plan: Id, work: Id) =>
  api.delete(path`plans/${plan}/works/${work}`, { waits: 'Работа плана' }).then(asNothing);

/** It may take the place of a link that is yet to be deleted, or turn it round. */
export const createDependency = (plan: Id, body: Omit<PlanDependency, 'id'>) =>
  api
    .post<PlanDependency>(path`plans/${plan}/dependencies`, body, {
      waits: 'Связь работ',
      onePer: ['work_from_id', 'work_to_id'],
      after: [{ what: ['Связь работ'], same: ['id'] }],
    })
    .then(asCreated);

export const deleteDependency = (plan: Id, link: Id) =>
  api.delete(path`plans/${plan}/dependencies/${link}`, { waits: 'Связь работ' }).then(asNothing);

export const getWorkTasks = (plan: Id, work: Id) =>
  api.get(path`plans/${plan}/works/${work}/tasks`).then(asList<WorkPrepTask>);

export const createWorkTask = (plan: Id, work: Id, body: { title: string }) =>
  api.post(path`plans/${plan}/works/${work}/tasks`, body, { waits: 'Задача' }).then(asNothing);

export const setWorkTaskDone = (plan: Id, work: Id, task: Id, done: boolean) =>
  api.patch(path`plans/${plan}/works/${work}/tasks/${task}/done`, { done }, { waits: 'Задача' }).then(asNothing);

export const deleteWorkTask = (plan: Id, work: Id, task: Id) =>
  api.delete(path`plans/${plan}/works/${work}/tasks/${task}`, { waits: 'Задача' }).then(asNothing);

export const workApproval = (plan: Id, work: Id, body: { action: ApprovalAction; comment: string | null }) =>
  api.post(path`plans/${plan}/works/${work}/approval`, body).then(asNothing);

export const getWorkResources = (plan: Id, work: Id) =>
  api.get(path`plans/${plan}/works/${work}/resources`).then(asList<WorkResource>);

export const createWorkResource = (plan: Id, work: Id, body: { category: string; title: string }) =>
  api.post(path`plans/${plan}/works/${work}/resources`, body, { waits: 'Ресурс работы' }).then(asNothing);

export const deleteWorkResource = (plan: Id, work: Id, resource: Id) =>
  api.delete(path`plans/${plan}/works/${work}/resources/${resource}`, { waits: 'Ресурс работы' }).then(asNothing);
