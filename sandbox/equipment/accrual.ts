import { roundKopecks } from '@/core/text/numbers';
import type { Row } from '../kit/db';
import { inPeriod } from '../kit/lists';

// How the work of machines becomes money.

const VAT = 0.22;

export interface Period {
  period_from: string;
  period_to: string;
}

export const sum = (amounts: unknown[]) =>
  roundKopecks(amounts.reduce<number>((total, amount) => total + Number(amount ?? 0), 0));

/** The lines and totals of a rental act: a line for each confirmed work report of its contract and period. */
export function accrue({ period_from, period_to }: Period, contract: Row, reports: Row[]) {
  const shifts = reports.filter(
    (report) =>
      report.rental_contract_id === contract.id &&
      report.status === 'confirmed' &&
      inPeriod(report.doc_date, period_from, period_to),
  );
  const lines = shifts.map(({ doc_date, worked_hours }) => {
    const billable_hours = Math.max(Number(worked_hours ?? 0), Number(contract.min_shift_hours ?? 0));
    const amount = roundKopecks(Number(contract.rate_value) * (contract.billing_basis === 'hour' ? billable_hours : 1));
    return { line_date: doc_date, billable_hours, amount, source: 'work_report' };
  });
  const amount = sum(lines.map((line) => line.amount));
  return {
    lines,
    total_hours: sum(shifts.map((shift) => shift.worked_hours)),
    total_billable_hours: sum(lines.map((line) => line.billable_hours)),
    amount,
    vat_amount: contract.vat_mode === 'on_top' ? roundKopecks(amount * VAT) : 0,
  };
}

/** The totals of a hire act, from the accepted work of its contract and period. */
export function tally({ period_from, period_to }: Period, contract: Row, logs: Row[]) {
  const accepted = logs.filter(
    (log) =>
      log.contract_id === contract.id && log.status === 'accepted' && inPeriod(log.work_date, period_from, period_to),
  );
  return {
    total_quantity: sum(accepted.map(({ quantity }) => quantity)),
    total_amount: sum(accepted.map(({ amount }) => amount)),
  };
}
