/*
 * Defines the columns of the movement journal table. Each column turns one movement into a cell,
 * mostly through text helpers shared with the movement card, and the sum column falls back from
 * the line amount to the cost.
 */
import type { MaterialMovement } from '@/api/stock/movements';
import { knownMoney, money, quantityText } from '@/core/text/format';
import { captioned, movementDay, postedBy, routeText, typeLabel } from '@/features/stock/movement/movementLines';
import { movementCostAmount, movementLineAmount } from '@/features/stock/rules/stockSums';
import type { Cell, Column } from '@/ui/lists/Table';

/** Goods that only move or get used have no price, but they have a cost. */
function sumOf(movement: MaterialMovement): Cell {
  // The test is against null, so an amount of 0 is printed as a sum and does not fall through to
  // the cost.
  const amount = movementLineAmount(movement);
  if (amount !== null) return { text: money(amount) };
  const cost = knownMoney(movementCostAmount(movement));
  return { text: cost, note: cost && 'себест.' };
}

/** The journal in a wide window. */
export const JOURNAL_COLUMNS: Column<MaterialMovement>[] = [
  { title: 'Дата', width: 78, cell: movementDay },
  {
    title: 'Операция',
    width: 98,
    cell: (row) => ({ text: typeLabel(row), note: row.reversal_of_id && '↩ сторно', noteColor: 'danger' }),
  },
  {
    title: 'Материал',
    width: 120,
    share: 1.2,
    // A compact row carries the author under the material title.
    cell: (row, compact) => ({ text: row.material_title, bold: true, note: compact && postedBy(row) }),
  },
  { title: 'Кол-во', width: 70, right: true, cell: ({ quantity, unit }) => quantityText(quantity, unit) },
  { title: 'Цена', width: 78, right: true, cell: ({ price }) => knownMoney(price) },
  { title: 'Сумма', width: 92, right: true, cell: sumOf },
  {
    title: 'Откуда → Куда',
    width: 128,
    share: 1.4,
    // The recipient stands in only when neither end of the route has a name.
    cell: (row) => routeText(row) ?? captioned('кому:', row.recipient_name),
  },
  { title: 'Кто', width: 104, optional: true, cell: ({ created_by_name }) => created_by_name },
];
