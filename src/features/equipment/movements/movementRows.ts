/*
 * Filters equipment movements and words them for the lists and for the table of one machine. The
 * label of a type is looked up in one map for the line, the column and the form's options, so the
 * three agree.
 */
import type { Id } from '@/api/common/types';
import { EQUIPMENT_MOVEMENT_LABELS, EQUIPMENT_MOVEMENT_TYPES, type EquipmentMovement } from '@/api/equipment/equipment';
import { dateRu, money } from '@/core/text/format';
import { matchesQuery } from '@/core/text/search';
import { joinParts, labelOf } from '@/core/text/text';
import { routeText } from '@/features/stock/movement/movementLines';
import type { Column } from '@/ui/lists/Table';

/** The empty text is no filter. */
export const NO_MOVEMENT_FILTERS = { search: '', type: '' };

export type MovementFilters = typeof NO_MOVEMENT_FILTERS;

/**
 * The machine comes separately from the other filters, and null lets movements of any machine
 * through. The search looks into names and the comment, not into the type or the date.
 */
export function passesFilters(movement: EquipmentMovement, { search, type }: MovementFilters, machineId: Id | null) {
  const { equipment_title, from_location_name, to_location_name, counterparty_name, comment } = movement;
  return (
    (!machineId || movement.equipment_id === machineId) &&
    (!type || movement.movement_type === type) &&
    matchesQuery([equipment_title, from_location_name, to_location_name, counterparty_name, comment], search)
  );
}

export const movementLabel = ({ movement_type }: EquipmentMovement) =>
  labelOf(EQUIPMENT_MOVEMENT_LABELS, movement_type);

/** "Перемещение · из: Склад → Объект · 05.03.2026" */
export function movementLine(movement: EquipmentMovement) {
  // The inner join puts the arrow before the destination only. Without an origin the line reads
  // "Перемещение → Объект", and without a destination it ends with the origin and no arrow.
  const { from_location_name: from, to_location_name: to, movement_date } = movement;
  const start = joinParts([movementLabel(movement), from && `из: ${from}`]);
  return joinParts([joinParts([start, to], ' → '), movement_date && dateRu(movement_date)]);
}

/**
 * The price stands in only when the amount is null or undefined: an amount of null with a price of
 * 1500 shows 1500, while an amount of 0 stays 0.
 */
const movementAmount = ({ amount, price }: EquipmentMovement) => amount ?? price ?? null;

/** The table of one machine's movements. */
export const MOVEMENT_COLUMNS: Column<EquipmentMovement>[] = [
  { title: 'Дата', width: 78, cell: ({ movement_date }) => dateRu(movement_date) },
  { title: 'Операция', width: 110, cell: movementLabel },
  { title: 'Маршрут', width: 120, share: 1, cell: routeText },
  { title: 'Контрагент', width: 130, cell: ({ counterparty_name }) => counterparty_name },
  // Wide enough for tens of millions, which machines cost.
  { title: 'Сумма', width: 128, right: true, cell: (one) => ({ text: money(movementAmount(one)), bold: true }) },
  { title: 'Комментарий', width: 100, share: 1, optional: true, cell: ({ comment }) => comment },
];

/**
 * Takes its order from EQUIPMENT_MOVEMENT_TYPES, so the form and the filter chips list the types
 * alike.
 */
export const MOVEMENT_TYPE_OPTIONS = EQUIPMENT_MOVEMENT_TYPES.map((value) => ({
  value,
  label: labelOf(EQUIPMENT_MOVEMENT_LABELS, value),
}));
