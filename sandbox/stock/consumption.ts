/*
 * Builds the consumption report from the movement journal. Posted issues and write-offs that can
 * be tied to a work object are filtered by object and period, then summed once for the totals and
 * once per group. What still lies at the objects is added from the balances, which follow all
 * movements and not the chosen period.
 */
import type { ConsumptionReport } from '@/api/stock/consumption';
import { sumRoubles } from '@/core/text/numbers';
import { titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { inPeriod } from '../kit/lists';
import { day } from '../kit/random';
import { balancesOf, costOf, type Movement } from './movements';

/**
 * The object named on the entry wins, then the source, then the destination. A write-off from
 * object-2 that names no work object counts for object-2; an empty string means no object, and the
 * report drops such entries.
 */
const objectOf = (row: Movement) => {
  const from = row.from_location_type === 'object' && row.from_location_id;
  const back = row.to_location_type === 'object' && row.to_location_id;
  return row.work_object_id || from || back || '';
};

/** What work objects used up. A reversal takes off what it takes back. */
export function consumptionOf(db: Db, query: Record<string, string>): ConsumptionReport {
  const { work_object_id, date_from = day(-90), date_to, group_by } = query;
  const used = db.movements.filter(
    (row) =>
      row.posted &&
      ['issue', 'write_off'].includes(row.movement_type) &&
      objectOf(row) &&
      (!work_object_id || objectOf(row) === work_object_id) &&
      inPeriod(row.movement_date, date_from, date_to),
  );
  const stock = balancesOf(db.movements).filter(
    (row) => row.location_type === 'object' && (!work_object_id || row.location_id === work_object_id),
  );

  // Any other group_by, or none, groups by material, matching the last case of keyOf.
  const titles: Row[] = { object: db.objects, order: db.workOrders }[group_by ?? ''] ?? db.materials;
  const keyOf = (row: Movement) => {
    if (group_by === 'object') return objectOf(row);
    return group_by === 'order' ? (row.work_order_id ?? '') : row.material_id;
  };
  const sumsOf = (rows: Movement[]) => {
    // Entries that reverse another count as negative: an issue of 10 and a reversing issue of 4
    // give 6.
    const all = (count: (row: Movement) => number) =>
      sumRoubles(rows, (row) => count(row) * (row.reversal_of_id ? -1 : 1));
    const quantityOf = (type: string) => all((row) => (row.movement_type === type ? row.quantity : 0));
    return {
      amount: all(costOf),
      issue_quantity: quantityOf('issue'),
      write_off_quantity: quantityOf('write_off'),
      without_cost_count: rows.filter((row) => !costOf(row)).length,
    };
  };

  return {
    date_from,
    date_to: date_to ?? day(0),
    totals: { ...sumsOf(used), stock_amount: sumRoubles(stock, ({ cost }) => cost) },
    groups: [...new Set(used.map(keyOf))].map((key) => {
      // Entries without a work order share the empty key, shown as "none". The reversal amount is
      // summed without the sign change, apart from the net amount.
      const rows = used.filter((row) => keyOf(row) === key);
      const reversed = rows.filter((row) => row.reversal_of_id);
      return {
        key: key || 'none',
        title: String(titleOf(titles, key) ?? 'Без наряда'),
        ...sumsOf(rows),
        reversal_amount: sumRoubles(reversed, costOf),
      };
    }),
    stock: stock.map(({ material_id, quantity, cost }) => ({ material_id, quantity, cost })),
  };
}
