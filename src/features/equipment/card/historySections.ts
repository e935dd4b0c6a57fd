/*
 * Builds the folded history of a machine: movements, meter readings, work reports, refills and
 * maintenance orders. Small row functions turn one record into a label and a value, and one helper
 * wraps the rows of a kind into a section or gives null when there are no records. The caller has
 * to drop those nulls. Lists that could not be read arrive as undefined and count as empty.
 */
import { type EquipmentMovement, METER_LABELS, type MeterReading } from '@/api/equipment/equipment';
import type { FuelRefill } from '@/api/equipment/equipmentFuel';
import { MAINTENANCE_STATUS_LABELS, type MaintenanceOrder } from '@/api/equipment/equipmentMaintenance';
import { WORK_REPORT_STATUS_LABELS, type WorkReport } from '@/api/equipment/workReports';
import { dateRu, dayRu, kopecks, money, NONE } from '@/core/text/format';
import { isGiven, sumOf } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import { movementLabel } from '@/features/equipment/movements/movementRows';
import type { CardRow, CardSection } from '@/ui/cards/operationCardModel';
import type { MachineRecords } from './readMachineCard';

/**
 * Both ends give "from → to". With one end known that place stands alone, and the counterparty is
 * used when neither is.
 */
function movementRow(movement: EquipmentMovement): CardRow {
  const { from_location_name: from, to_location_name: to, counterparty_name } = movement;
  return {
    label: `${dateRu(movement.movement_date)} · ${movementLabel(movement)}`,
    value: from && to ? `${from} → ${to}` : to || from || counterparty_name || null,
  };
}

/**
 * A cancelled reading stays in the list and is marked by its tone.
 */
const readingRow = ({ meter_type, reading_date, value, is_cancelled }: MeterReading): CardRow => ({
  label: `${labelOf(METER_LABELS, meter_type)} · ${dateRu(reading_date)}`,
  value: String(value),
  tone: is_cancelled ? 'danger' : undefined,
});

const reportRow = ({ number, doc_date, worked_hours, status }: WorkReport): CardRow => ({
  label: `${number || 'РТ'} · ${dayRu(doc_date, NONE)}`,
  value: joinParts([isGiven(worked_hours) && `${worked_hours} ч`, labelOf(WORK_REPORT_STATUS_LABELS, status, '')]),
  tone: status === 'canceled' ? 'muted' : undefined,
});

/**
 * The amount here is in roubles, unlike the plan amount of an order. A quantity of 10 without a
 * unit reads "10 л".
 */
const refillRow = ({ refill_date, quantity, unit, amount }: FuelRefill): CardRow => ({
  label: `${dayRu(refill_date, NONE)} · ${quantity ?? NONE} ${unit || 'л'}`,
  value: money(amount),
});

/**
 * The plan amount is in kopecks: 1250050 is shown as 12 500,50 ₽. Without one, just the status is
 * left.
 */
const orderRow = ({ number, planned_date, status, plan_amount }: MaintenanceOrder): CardRow => ({
  label: `${number || 'ТО'} · ${dayRu(planned_date, NONE)}`,
  value: joinParts([labelOf(MAINTENANCE_STATUS_LABELS, status, ''), isGiven(plan_amount) && kopecks(plan_amount)]),
  tone: status === 'canceled' ? 'muted' : undefined,
});

/**
 * What a caller supplies; the count in the title, the folding and the rows are added by the helper
 * below.
 */
type Heading = Pick<CardSection, 'key' | 'title' | 'icon'>;

/** The title counts all that were read, also those that the rows leave out. */
const folded = (heading: Heading, count: number, rows: CardRow[]): CardSection | null =>
  count ? { ...heading, title: `${heading.title} (${count})`, defaultOpen: false, rows } : null;

/** The latest of what was written down about a machine, a section for each kind. */
export function historySections({
  movements = [],
  readings = [],
  reports = [],
  refills = [],
  orders = [],
}: MachineRecords) {
  // Summed before the list is cut to eight rows, so the total may exceed what the visible rows add
  // up to. It covers the refills handed in, which are requested with a limit of 12, and not the
  // machine's whole past.
  const spent = sumOf(refills, ({ amount }) => amount);
  // Nothing is sorted here: the slices take the front of each list and keep the order in which it
  // arrived. The refill total is passed in even for an empty list, but a count of zero drops the
  // section together with it.
  return [
    folded(
      { key: 'movements-summary', title: 'Движения', icon: 'swap-horizontal' },
      movements.length,
      movements.slice(0, 5).map(movementRow),
    ),
    folded(
      { key: 'readings', title: 'Показания', icon: 'gauge' },
      readings.length,
      readings.slice(0, 10).map(readingRow),
    ),
    folded(
      { key: 'reports', title: 'Рапорты', icon: 'clipboard-text-outline' },
      reports.length,
      reports.slice(0, 8).map(reportRow),
    ),
    folded({ key: 'fuel', title: 'ГСМ', icon: 'gas-station' }, refills.length, [
      ...refills.slice(0, 8).map(refillRow),
      { label: 'Итого заправок', value: money(spent), tone: 'muted' },
    ]),
    folded(
      { key: 'maintenance', title: 'ТО и ремонты', icon: 'wrench-outline' },
      orders.length,
      orders.slice(0, 8).map(orderRow),
    ),
  ];
}
