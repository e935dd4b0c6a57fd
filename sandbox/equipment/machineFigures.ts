/*
 * Works out the hours, costs and income of a set of machines over a period, along with small
 * helpers for sums and shares. figuresOf picks the rows by date, machine and status, adds them up,
 * and derives the margin and the price of an hour from the totals.
 */
import { roundKopecks } from '@/core/text/numbers';
import type { Db, Row } from '../kit/db';
import { inPeriod } from '../kit/lists';
import { day } from '../kit/random';
import { sum } from './accrual';

/**
 * Roubles for each worked hour, on hired machines as well: 120 hours cost 62400.
 */
const DRIVER_RATE = 520;

export const ratio = (amount: number, by: number) => (by ? roundKopecks(amount / by) : null);
/**
 * Rounded to one decimal, so 1 of 3 is 33.3; null when there is nothing to divide by.
 */
export const percent = (part: number, all: number) => (all ? Math.round((part / all) * 1000) / 10 : null);
export const total = (rows: Row[], field: string) => sum(rows.map((row) => row[field]));

/** Rows of a period, by default of the last thirty days. */
export const during = (rows: Row[], date: string, { date_from = day(-30), date_to = day(0) }: Record<string, string>) =>
  rows.filter((row) => inPeriod(row[date], date_from, date_to));

/** What some machines did, cost and earned in a period, in roubles: worked out from what was written down about them. */
export function figuresOf(db: Db, machineIds: unknown[], period: Record<string, string>) {
  const contracts: Row[] = [...db.rentalContracts, ...db.hireContracts];
  // Acts name only a contract, so their machine is found through it.
  const machineOf = (row: Row) => row.equipment_id ?? contracts.find(({ id }) => id === row.contract_id)?.equipment_id;
  const find = (rows: Row[], date: string, ...statuses: string[]) =>
    during(rows, date, period).filter(
      (row) => machineIds.includes(machineOf(row)) && (!statuses.length || statuses.includes(String(row.status))),
    );

  const reports = find(db.workReports, 'doc_date', 'confirmed');
  // With no status given, refills count in any state.
  const refills = find(db.fuelRefills, 'refill_date');
  const rentals = find(db.rentalActs, 'period_to', 'confirmed', 'posted');
  const worked_hours = total(reports, 'worked_hours');
  // Plan amounts are in kopecks, unlike the other sums here.
  const maintenance = total(find(db.maintenanceOrders, 'planned_date', 'done'), 'plan_amount') / 100;
  const fuel = total(refills, 'amount');
  const hire = total(find(db.hireActs, 'period_to', 'confirmed', 'posted'), 'total_amount');
  const driver = worked_hours * DRIVER_RATE;
  const expenses = sum([maintenance, fuel, hire, driver]);
  // Income leaves out vat_amount.
  const income = total(rentals, 'amount');
  const margin = roundKopecks(income - expenses);
  return {
    reports,
    refills,
    rentals,
    worked_hours,
    maintenance,
    fuel,
    hire,
    driver,
    expenses,
    income,
    margin,
    margin_percent: percent(margin, income),
    cost_per_hour: ratio(expenses, worked_hours),
  };
}
