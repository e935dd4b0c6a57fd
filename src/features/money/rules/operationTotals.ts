/*
 * Does the arithmetic behind the money figures: totals of operations, the sign of a single one,
 * what is left of a limit, and money under report. Two ways of sorting operations live here side
 * by side. Totals look up the transaction type in a table, while signs and transfers go by the
 * operation kind, stored or derived from type and source. Reversals carry no measure of their own
 * in either and are sorted by the kind they reverse. The functions work on their arguments alone
 * and leave them unchanged.
 */
import type { Id, Kopecks } from '@/api/common/types';
import type {
  FinanceOperation,
  FinanceSummary,
  MoneyLevel,
  OperationTotals,
  TargetTotal,
} from '@/api/money/financeRecords';
import { amountSign, deriveOperationKind } from '@/api/money/operationKinds';
import { sumOf } from '@/core/text/numbers';

type Operation = Omit<FinanceOperation, '_id'>;
type Measure = 'income' | 'expense' | 'allocated';

/** The money limit of one object or work order. */
export interface TargetLimit {
  allocated: Kopecks;
  spent: Kopecks;
  waiting: Kopecks;
  /** Passed on to work orders. */
  allocatedOut: Kopecks;
  /** Below zero: overspent, or spent without an allocation. */
  available: Kopecks;
}

/** The money given under report. */
export interface TransferTotals {
  issued: Kopecks;
  /** Not yet confirmed by its recipient. */
  waiting: Kopecks;
  returned: Kopecks;
  balance: Kopecks;
}

export const EMPTY_TOTALS: Readonly<OperationTotals> = {
  income: 0,
  expense: 0,
  waiting: 0,
  allocated: 0,
  balance: 0,
  count: 0,
};

/**
 * A type that isn't listed, such as 'transfer', has no measure, and `summarizeOperations` then
 * skips the operation altogether, even a waiting one.
 */
const MEASURE_OF_TYPE: Record<string, Measure> = {
  income: 'income',
  внесение: 'income',
  expense: 'expense',
  списание: 'expense',
  allocation: 'allocated',
};

/**
 * A reversal has to come off the same measure that its original was added to. Money issued under
 * report therefore stands under expense and its return under income, matching the types 'списание'
 * and 'внесение' above.
 */
const MEASURE_OF_REVERSED_KIND: Record<string, Measure> = {
  income: 'income',
  return_to_org: 'income',
  expense: 'expense',
  transfer_to_report: 'expense',
  allocation: 'allocated',
};

const measureOf = ({ transaction_type, reversed_operation_kind }: Operation) =>
  transaction_type === 'reversal'
    ? MEASURE_OF_REVERSED_KIND[reversed_operation_kind ?? '']
    : MEASURE_OF_TYPE[transaction_type ?? ''];

/**
 * A missing or non-numeric amount becomes 0, so that one bad record can't turn a whole sum into
 * NaN.
 */
const amountOf = ({ amount }: Operation) => Number(amount) || 0;
const sumAmounts = (operations: readonly Operation[]) => sumOf(operations, amountOf);

export const operationKind = ({ operation_kind, transaction_type, transaction_source }: Operation) =>
  operation_kind || deriveOperationKind(transaction_type, transaction_source);

/** A reversal is taken off whatever its status; what was rejected or cancelled doesn't count. */
export function summarizeOperations(operations: readonly Operation[]): OperationTotals {
  // The work is done on a copy: adding to the shared constant would carry the sums of one call
  // into the next.
  const totals = { ...EMPTY_TOTALS };
  for (const operation of operations) {
    const measure = measureOf(operation);
    if (!measure) continue;
    // Reversals are handled before the status is looked at. For the rest, waiting money goes to
    // one common figure instead of its measure: a waiting income of 100 gives waiting 100, income
    // 0 and balance 0.
    if (operation.transaction_type === 'reversal') totals[measure] -= amountOf(operation);
    else if (operation.transaction_status === 'waiting') totals.waiting += amountOf(operation);
    else if (operation.transaction_status === 'accepted') totals[measure] += amountOf(operation);
    else continue;
    // Reached only by operations that went into some figure. An expense and its reversal cancel
    // out in money but count as two.
    totals.count += 1;
  }
  return { ...totals, balance: totals.income - totals.expense };
}

/** The ids of what these reversals have taken back. */
export const reversedIds = (reversals: readonly Operation[]) =>
  new Set(reversals.map(({ reversed_transaction_id }) => reversed_transaction_id));

/** Money in, money out, or neither. It follows the operation's kind, while the totals follow its type. */
export function operationSign(operation: Operation): -1 | 0 | 1 {
  const kind = operationKind(operation);
  if (kind !== 'reversal') return amountSign(kind);
  // A reversal turns the sign of what it reverses: 'transfer_to_report' is -1, so its reversal is
  // 1. A zero is returned as it is, since the comparison below would make it 1.
  const reversed = amountSign(operation.reversed_operation_kind);
  return reversed && (reversed > 0 ? -1 : 1);
}

export function summarizeTargetLimit(
  summary: FinanceSummary | null | undefined,
  level: MoneyLevel,
  id: Id | null | undefined,
): TargetLimit | null {
  // Null means that there is nothing to tell yet, unlike a target without rows, which gets a limit
  // full of zeros.
  if (!summary || !id) return null;
  // Level and id must both match, because an object and a work order may share an id. Several rows
  // of one target add up.
  const totalOf = (rows?: TargetTotal[]) =>
    sumOf(rows ?? [], (row) => (row.level === level && row.ref_id === id ? row.total : 0));
  const allocated = totalOf(summary.allocation_by_target);
  const spent = totalOf(summary.spent_by_target);
  const waiting = totalOf(summary.waiting_by_target);
  const allocatedOut = totalOf(summary.allocated_out_by_source);
  return { allocated, spent, waiting, allocatedOut, available: allocated - spent - waiting - allocatedOut };
}

export function summarizeTransfers(
  transfers: readonly Operation[],
  reversals: readonly Operation[] = [],
): TransferTotals {
  const totalOf = (kind: string, status: string) =>
    sumAmounts(transfers.filter((one) => operationKind(one) === kind && one.transaction_status === status));
  // Only accepted transfers count as issued; waiting ones are reported beside them and stay out of
  // the balance.
  const issued = totalOf('transfer_to_report', 'accepted');
  // Reversals come as a list of their own and are taken whatever their status, as in the totals.
  // Those of other kinds are passed over.
  const reversed = sumAmounts(reversals.filter((one) => one.reversed_operation_kind === 'transfer_to_report'));
  const returned = totalOf('return_to_org', 'accepted') + reversed;
  return { issued, waiting: totalOf('transfer_to_report', 'waiting'), returned, balance: issued - returned };
}
