/*
 * Filters the orders, plan and costs by a search text and turns their rows into the lines shown on
 * screen. The functions are pure: they take loaded rows and return new arrays or texts. A missing
 * value drops its own part of a line and leaves the others in place.
 */
import {
  type CostSummaryRow,
  type DepreciationRunResult,
  MAINTENANCE_STATUS_LABELS,
  type MaintenanceOrder,
  type MaintenancePlanRow,
} from '@/api/equipment/equipmentMaintenance';
import { dayRu, kopecks, money } from '@/core/text/format';
import { isGiven, roundQuantity } from '@/core/text/numbers';
import { matchesQuery } from '@/core/text/search';
import { joinParts, labelOf } from '@/core/text/text';
import type { RecordRowProps } from '@/ui/lists/RecordRow';
import { nextServiceLabel } from './maintenancePlan';

export const ORDER_TYPE_LABELS = { maintenance: 'ТО', repair: 'Ремонт' };

/**
 * Caps on the rows drawn. They apply after the search, so a row beyond the cap can still be found
 * by typing.
 */
const MOST_PLAN_ROWS = 80;
const MOST_COST_ROWS = 60;

/**
 * Keeps the order of the loaded list and, unlike the plan and the costs, has no cap.
 */
export const shownOrders = (orders: readonly MaintenanceOrder[], search: string) =>
  orders.filter(({ number, equipment_title, comment, planned_date, plan_amount, status }) =>
    matchesQuery([number, equipment_title, comment, planned_date, plan_amount, status], search),
  );

/**
 * plan_amount is in kopecks: 12540055 reads as 125 400,55 ₽. An order without an amount simply has
 * no such part.
 */
const orderLine = ({ order_type, equipment_title, planned_date, plan_amount }: MaintenanceOrder) =>
  joinParts([
    labelOf(ORDER_TYPE_LABELS, order_type, ''),
    equipment_title,
    dayRu(planned_date),
    isGiven(plan_amount) && kopecks(plan_amount),
  ]);

/** What its row says of an order. */
export const orderRow = (order: MaintenanceOrder): RecordRowProps => ({
  title: order.number || 'наряд',
  badges: [
    { label: labelOf(MAINTENANCE_STATUS_LABELS, order.status), tone: order.status === 'done' ? 'success' : 'warning' },
  ],
  texts: [orderLine(order)],
});

/**
 * Expects rows that are already sorted by urgency: the cut keeps the first 80 that match, so
 * unsorted rows could lose an overdue one.
 */
export const shownPlan = (rows: readonly MaintenancePlanRow[], search: string) =>
  rows
    .filter((row) => matchesQuery([row.equipment_title, row.inventory_number, row.rule_title], search))
    .slice(0, MOST_PLAN_ROWS);

/**
 * The share is rounded as a quantity before it is rounded to a whole percent. 0.285 * 100 comes
 * out just below 28.5 and would otherwise show 28 instead of 29. Without a progress the second
 * line is false.
 */
export const planLines = (row: MaintenancePlanRow) => [
  joinParts([row.rule_title, nextServiceLabel(row)]),
  isGiven(row.progress) && `выполнено ${Math.round(roundQuantity(row.progress * 100))}%`,
];

/** The dearest machine first. */
export const shownCosts = (rows: readonly CostSummaryRow[], search: string) =>
  rows
    .filter((row) => matchesQuery([row.equipment_title, row.inventory_number], search))
    .sort((a, b) => (b.total_fact ?? 0) - (a.total_fact ?? 0))
    .slice(0, MOST_COST_ROWS);

/**
 * The sums here go through money and not through kopecks as an order's plan_amount does.
 */
export const costLine = ({ inventory_number, worked_hours, total_fact, cost_per_hour_fact }: CostSummaryRow) =>
  joinParts([
    inventory_number,
    isGiven(worked_hours) && `${worked_hours} ч`,
    isGiven(total_fact) && `факт ${money(total_fact)}`,
    isGiven(cost_per_hour_fact) && `${money(cost_per_hour_fact)}/ч`,
  ]);

/**
 * Created 1 and updated 2 give 3 machines and "создано 1, обновлено 2". When both are 0, changes
 * is empty and the text for no changes takes its place. Skipped machines are told separately and
 * stay out of the count.
 */
export function depreciationMessage({ period, created, updated, skipped, total_amount }: DepreciationRunResult) {
  const changes = joinParts([created > 0 && `создано ${created}`, updated > 0 && `обновлено ${updated}`], ', ');
  return joinParts([
    `Начислено за ${period}: машин ${created + updated} на ${money(total_amount)} (${changes || 'без изменений'})`,
    skipped > 0 && `пропущено ${skipped}`,
    'деньги не двигаются',
  ]);
}
