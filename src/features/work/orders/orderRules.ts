/*
 * Holds the rules that the list, the unfolded panel and the card share: how an execution is
 * worded, which orders pass the filter, how an order and a team member read in one line, and which
 * facts an answer about the execution rests on. They are pure functions of an order. Since
 * orderSeen contains orderLine and the members' lines, a change in their wording also changes what
 * is compared.
 */
import {
  type ExecutionStatus,
  PAYMENT_MODE_LABELS,
  type TeamMember,
  type WorkOrder,
  type WorkOrderStatus,
} from '@/api/work/workOrders';
import { money, NONE } from '@/core/text/format';
import { matchesQuery } from '@/core/text/search';
import { joinParts, labelOf } from '@/core/text/text';

export type OrderFilter = 'all' | WorkOrderStatus;

export const EXECUTION_LABELS: Record<ExecutionStatus, string> = { confirmed: 'подтверждено', rejected: 'отклонено' };

const ownName = ({ surname, name }: TeamMember) => joinParts([surname, name], ' ');

export const memberLine = (member: TeamMember) =>
  `• ${ownName(member) || 'Участник'}${member.is_foreman ? ' (старший)' : ''}`;

const searchedFields = (order: WorkOrder) => [
  order.title,
  order.description,
  order.status,
  order.start_date,
  order.end_date,
  order.total_budget,
  ...(order.team ?? []).map(ownName),
  ...(order.sub_works ?? []).map(({ title }) => title),
];

/**
 * An order without a status passes only under "all".
 */
export const filterOrders = (orders: readonly WorkOrder[], status: OrderFilter, query: string) =>
  orders.filter((order) => (status === 'all' || order.status === status) && matchesQuery(searchedFields(order), query));

/** What stands under an order's title in the list. */
export function orderLine({ total_budget, payment_mode, execution_status }: WorkOrder, objectTitle?: string): string {
  // A budget of 0 is left out like a missing one: 0 with the mode "barter" gives just "barter".
  const terms = joinParts([
    objectTitle,
    total_budget ? money(total_budget) : null,
    labelOf(PAYMENT_MODE_LABELS, payment_mode, ''),
  ]);
  const execution = execution_status && EXECUTION_LABELS[execution_status];
  // The dash stands in for empty terms even when an execution follows, as in "— · исполнение
  // отклонено".
  return joinParts([terms || NONE, execution && `исполнение ${execution}`]);
}

/** What the user judges an order's execution by. */
export const orderSeen = (order: WorkOrder) => [
  order.title,
  order.object_id,
  orderLine(order),
  order.description,
  order.team?.map(memberLine),
  order.sub_works?.map(({ title, is_done }) => [title, is_done]),
];
