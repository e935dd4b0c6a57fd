/*
 * Turns the hire report and the rental profitability report into label and value lines for a block
 * of figures. Both functions put the overall sums first and the single rows after them, and a
 * missing list simply adds no lines.
 */
import type { HireReport } from '@/api/equipment/hires';
import type { RentalProfitability } from '@/api/equipment/rentals';
import { money, NONE, unbroken } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';
import type { Figure } from '@/features/equipment/hub/FigureBlock';

/**
 * Cuts the rows of the hire report alone; its totals and the rows of the profit report are shown
 * in full.
 */
const MOST_ROWS = 25;

/**
 * The quantity is tested with isGiven because a plain truth test would drop a 0, which has to
 * appear as "0 ч".
 */
export const hireFigures = ({ total_amount, total_logs, totals, rows }: HireReport): Figure[] => [
  { label: 'Всего', value: money(total_amount) },
  { label: 'Записей работ', value: total_logs },
  ...(totals ?? []).map(({ unit, quantity, amount }) => ({
    label: `${unit}: ${quantity ?? NONE}`,
    value: money(amount),
  })),
  ...(rows ?? []).slice(0, MOST_ROWS).map((row) => ({
    label: joinParts([
      row.supplier_counterparty_name,
      row.work_object_title,
      isGiven(row.quantity) && joinParts([row.quantity, row.unit], ' '),
    ]),
    value: money(row.amount),
  })),
];

/**
 * Without contract numbers the inner join gives an empty string, so || and not ?? has to bring in
 * the fallback text. A margin of 0 percent shows as 0%, a missing one as the dash.
 */
export const profitFigures = ({ total_income, total_costs, total_margin, rows }: RentalProfitability): Figure[] => [
  { label: 'Доход по актам', value: money(total_income) },
  { label: 'Прямые затраты', value: money(total_costs) },
  { label: 'Маржа', value: money(total_margin), primary: true },
  ...(rows ?? []).map((row) => ({
    label: row.equipment_title || 'Машина',
    hint: joinParts([
      joinParts(row.contract_numbers ?? [], ', ') || 'без договора',
      `ГСМ ${unbroken(money(row.fuel_amount))}`,
      `ТО ${unbroken(money(row.maintenance_amount))}`,
    ]),
    value: money(row.margin),
    valueHint: isGiven(row.margin_percent) ? `${row.margin_percent}%` : NONE,
  })),
];
