/*
 * Reads and changes work orders, their teams and sub-works. Lists come from `getWorkOrders`; the
 * team's member ids, which later team calls need, come from `getWorkOrderDetail`, and the sums
 * from `getWorkOrderCard`. Edits carry a `waits` label and can be queued, while closing, reopening
 * and the verdict on the execution carry none and fail without a connection. Most writes return
 * nothing, so a caller reads the order again to see their effect.
 */
import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asCreated, asList, asNothing, asRecord } from '@/core/server/reply';

/**
 * Its keys repeat `WorkOrderStatus` by hand, so a new status has to be added to both.
 */
export const WORK_ORDER_STATUS_LABELS = { OPEN: 'Открыт', CLOSED: 'Закрыт' };

export const PAYMENT_MODE_LABELS = {
  fixed: 'За работу (фикс)',
  by_scope: 'За объём',
  hourly: 'По часам',
  daily: 'По дням',
} as const;

export type WorkOrderStatus = 'OPEN' | 'CLOSED';
export type ExecutionStatus = 'confirmed' | 'rejected';

export interface TeamMember {
  /** The member's own id, which the team's paths take. */
  id: Id;
  /**
   * Names the person, where `id` names the place in this team. Adding takes this one, the later
   * calls take `id`.
   */
  worker_id?: Id | null;
  surname?: string | null;
  name?: string | null;
  /**
   * The card names the foreman as `responsible_name`.
   */
  is_foreman?: boolean;
}

interface SubWork {
  id: Id;
  title: string;
  is_done?: boolean;
}

/** A job given to a team ("наряд"). */
export interface WorkOrder {
  id: Id;
  title: string;
  organization_id?: Id;
  object_id?: Id | null;
  object_title?: string | null;
  description?: string | null;
  total_budget?: Roubles | null;
  /** A key of `PAYMENT_MODE_LABELS`. */
  payment_mode?: string;
  start_date?: IsoDate | null;
  end_date?: IsoDate | null;
  status?: WorkOrderStatus;
  requires_photo_fixation?: boolean;
  requires_execution_confirmation?: boolean;
  /** Absent while the execution awaits its confirmation. */
  execution_status?: ExecutionStatus | null;
  /** Only a single order carries its team and sub-works. */
  team?: TeamMember[];
  sub_works?: SubWork[];
}

/**
 * Without `status` and `execution_status`: a new order can't set them, and each is changed by a
 * call that doesn't wait.
 */
type WorkOrderBody = Pick<
  WorkOrder,
  | 'title'
  | 'object_id'
  | 'description'
  | 'total_budget'
  | 'payment_mode'
  | 'start_date'
  | 'end_date'
  | 'requires_photo_fixation'
  | 'requires_execution_confirmation'
>;

/** What an order cost and brought in, as the server works it out. */
export interface WorkOrderCard {
  /**
   * The order with its hours added; they may be missing.
   */
  order: WorkOrder & { total_hours?: number };
  object_title?: string | null;
  responsible_name?: string | null;
  materials_cost: Roubles;
  payroll_cost: Roubles;
  cost_total: Roubles;
  /** The budget less the cost; null without a budget. */
  margin: Roubles | null;
  money?: { income: Roubles; expense: Roubles; balance: Roubles; waiting: Roubles; operations_count: number };
  team_count: number;
  /**
   * Counts the sub-works with `is_done`, out of `sub_works_total`.
   */
  sub_works_done: number;
  sub_works_total: number;
  materials_count: number;
  materials_positions: number;
  estimates_count: number;
  estimates_amount: Roubles | null;
  reports_count: number;
  notes?: string[];
}

/**
 * Without filters it lists the orders of the whole organization; `object_id` narrows them to one
 * object.
 */
export const getWorkOrders = remembered((organization_id: Id, filters: { object_id?: Id } = {}) =>
  api.get('work_orders/', { params: { organization_id, ...filters } }).then(asList<WorkOrder>),
);

export const getWorkOrderDetail = (id: Id) => api.get<WorkOrder>(path`work_orders/${id}`).then(asRecord);

export const getWorkOrderCard = (id: Id) => api.get<WorkOrderCard>(path`work_orders/${id}/card`).then(asRecord);

/**
 * The answer may lack a record, so callers read its id with a fallback.
 */
export const createWorkOrder = (order: WorkOrderBody & { organization_id: Id }) =>
  api.post<WorkOrder>('work_orders/', order, { waits: 'Наряд' }).then(asCreated);

/** Closing and reopening are steps of the order's life, which never wait for a connection. */
export const updateWorkOrder = (id: Id, changes: Partial<WorkOrderBody & Pick<WorkOrder, 'status'>>) =>
  api
    .patch(path`work_orders/${id}`, changes, { waits: changes.status === undefined ? 'Наряд' : undefined })
    .then(asNothing);

/**
 * Goes to the same path as `updateWorkOrder` but without `waits`, so a verdict is never queued.
 * The comment is sent even when omitted, as null: `{ status: 'rejected' }` becomes
 * `execution_status` "rejected" with `execution_comment` null.
 */
export const confirmWorkOrderExecution = (id: Id, { status, comment }: { status: ExecutionStatus; comment?: string }) =>
  api.patch(path`work_orders/${id}`, { execution_status: status, execution_comment: comment ?? null }).then(asNothing);

/**
 * `onePer` keeps one waiting addition for each worker. Entered offline first with `is_foreman`
 * false and then true, the worker stands in the queue once, as foreman.
 */
export const addTeamMember = (id: Id, member: { person_type: 'worker'; worker_id: Id; is_foreman: boolean }) =>
  api
    .post(path`work_orders/${id}/team`, member, {
      waits: 'Участник бригады',
      onePer: ['worker_id'],
      after: [{ what: ['Участник бригады'], same: ['worker_id'] }],
    })
    .then(asNothing);

/**
 * `memberId` is the `id` of a `TeamMember`; a `worker_id` would not name a member here. The same
 * call raises and lowers, by the value of `is_foreman`.
 */
export const setTeamMemberForeman = (id: Id, memberId: Id, is_foreman: boolean) =>
  api.patch(path`work_orders/${id}/team/${memberId}`, { is_foreman }, { waits: 'Участник бригады' }).then(asNothing);

/**
 * Ends the membership in this one team, so it too takes the member's `id`.
 */
export const removeTeamMember = (id: Id, memberId: Id) =>
  api.delete(path`work_orders/${id}/team/${memberId}`, { waits: 'Участник бригады' }).then(asNothing);

/**
 * Sends a title alone; the id and `is_done` appear when the order's detail is read again.
 */
export const addSubWork = (id: Id, subWork: { title: string }) =>
  api.post(path`work_orders/${id}/sub_works`, subWork, { waits: 'Работа наряда' }).then(asNothing);
