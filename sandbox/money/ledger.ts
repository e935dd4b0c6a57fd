/*
 * Keeps the arithmetic of a ledger whose entries are added and taken back by further entries, not
 * deleted. One function decides which total an operation affects and by how much; the totals, the
 * breakdown by account, the summary and the analytics are all built on it. New entries go to the
 * front of the caller's array, so the routes that hold that array see them at once. A reversal
 * keeps the accounts of its original, which lets the two cancel out in each grouping.
 */
import type { OrgTransfer } from '@/api/money/finance';
import type {
  FinanceOperation,
  MoneyLevel,
  OperationDocument,
  OperationTotals,
  TargetTotal,
} from '@/api/money/financeRecords';
import { nowIsoLocal } from '@/core/text/format';
import { newId } from '../kit/collection';

/** An entry of the ledger, with the accounts that it moves money between. */
export type Entry = Omit<FinanceOperation, '_id' | 'resolved'> & {
  /**
   * In kopecks, and positive even on a reversal; `effectOf` applies the sign.
   */
  amount: number;
  transaction_type: string;
  counterparty_worker_id?: string | null;
  source_level?: MoneyLevel;
  source_id?: string | null;
  target_level?: MoneyLevel;
  target_id?: string | null;
  document?: OperationDocument;
};
export type Operation = Entry & { id: string };

type Total = 'income' | 'expense' | 'waiting' | 'allocated';

/**
 * Keys are of two sorts: transaction types for ordinary entries, and operation kinds such as
 * `transfer_to_report`, which are looked up when a reversal names what it reversed.
 */
const TOTAL_OF: Record<string, Total> = {
  income: 'income',
  внесение: 'income',
  return_to_org: 'income',
  expense: 'expense',
  списание: 'expense',
  transfer_to_report: 'expense',
  allocation: 'allocated',
};

/** The total that an operation counts in, and how much: a reversal takes off what it reverses. */
function effectOf(operation: Operation): [total: Total, amount: number] | undefined {
  const { amount, transaction_type, transaction_status, reversed_operation_kind } = operation;
  const isReversal = transaction_type === 'reversal';
  // A reversal is filed under the total of its original, which itself stays accepted. An expense
  // of 50000 thus adds 50000 and its reversal adds -50000, leaving 0.
  const total = TOTAL_OF[(isReversal ? reversed_operation_kind : transaction_type) ?? ''];
  if (!total) return undefined;
  if (isReversal) return [total, -amount];
  // Waiting money counts in `waiting` whatever its type, and not in its own total until accepted.
  // Rejected and cancelled operations have no effect.
  if (transaction_status === 'waiting') return ['waiting', amount];
  return transaction_status === 'accepted' ? [total, amount] : undefined;
}

export function totalsOf(operations: Operation[]): OperationTotals {
  const totals = { income: 0, expense: 0, waiting: 0, allocated: 0, balance: 0, count: 0 };
  for (const operation of operations) {
    const effect = effectOf(operation);
    if (!effect) continue;
    totals[effect[0]] += effect[1];
    // Counts operations that had an effect, so a reversed expense counts as two and a rejected one
    // as none.
    totals.count += 1;
  }
  return { ...totals, balance: totals.income - totals.expense };
}

export function groupBy<T>(list: T[], keyOf: (item: T) => string) {
  const groups = new Map<string, T[]>();
  // Groups keep the order in which their keys first appear. `keyOf` runs twice for an item, so it
  // must give the same answer both times.
  for (const item of list) groups.set(keyOf(item), [...(groups.get(keyOf(item)) ?? []), item]);
  return [...groups];
}

/** One total, by the accounts that the money came from or went to. */
function byAccount(operations: Operation[], total: Total, side: 'source' | 'target'): TargetTotal[] {
  const groups = groupBy(operations, (one) => `${one[`${side}_level`]} ${one[`${side}_id`]}`);
  return groups.flatMap(([, group]) => {
    // The whole group shares one account, so its first entry can name it. Groups without an
    // account, and those whose sum is 0 after reversals, are left out.
    const [level, ref_id] = [group[0]?.[`${side}_level`], group[0]?.[`${side}_id`]];
    const sum = totalsOf(group)[total];
    return level && ref_id && sum ? [{ level, ref_id, total: sum }] : [];
  });
}

/** The organization's money position. Its totals are those of the whole ledger, as the list of operations shows them. */
export function summaryOf(operations: Operation[]) {
  // The reversed kind is tried first, so a reversal is selected together with its original instead
  // of under `reversal`.
  const ofKind = (...kinds: string[]) =>
    operations.filter((one) => kinds.includes(one.reversed_operation_kind ?? one.operation_kind ?? ''));
  const ledger = ofKind('income', 'expense', 'allocation');
  const totals = totalsOf(operations);
  // Free money of the organization. With income 1000, its own expenses 100, allocations 300, 50
  // handed out, 10 returned and 20 waiting to be handed out, it is 900 - 300 + (10 - 50) - 20 =
  // 540. Expenses of objects aren't subtracted, as their limits already were.
  const own = totalsOf(ledger.filter((one) => one.target_level === 'organization'));
  const report = totalsOf(ofKind('transfer_to_report', 'return_to_org'));
  const allocated_out_by_source = byAccount(ledger, 'allocated', 'source');
  const allocatedOut = allocated_out_by_source.find(({ level }) => level === 'organization')?.total ?? 0;
  return {
    income_total: totals.income,
    spent_total: totals.expense,
    waiting_total: totals.waiting,
    allocation_total: totals.allocated,
    available_total: own.balance - own.waiting - allocatedOut + report.balance - report.waiting,
    issued_total: report.expense,
    issued_waiting_total: report.waiting,
    income_by_target: byAccount(ledger, 'income', 'target'),
    allocation_by_target: byAccount(ledger, 'allocated', 'target'),
    spent_by_target: byAccount(ledger, 'expense', 'target'),
    waiting_by_target: byAccount(ledger, 'waiting', 'target'),
    allocated_out_by_source,
  };
}

const DIMENSIONS = { object: 'work_object_id', category: 'category', counterparty: 'counterparty_id' } as const;

/** The ledger by objects, articles or counterparties; `nameOf` gives the title behind an id. */
export function analyticsOf(operations: Operation[], by: string, nameOf: (ref: string) => unknown) {
  // An unknown dimension falls back to objects.
  const dimension = by === 'category' || by === 'counterparty' ? by : 'object';
  const rows = groupBy(operations, (one) => one[DIMENSIONS[dimension]] ?? '').map(([ref, group]) => {
    const { income, expense: spent, waiting, allocated, count } = totalsOf(group);
    const level = !ref && dimension === 'object' ? 'organization' : null;
    // Operations without a reference share one row, labelled `organization` among objects and with
    // the dimension's name otherwise.
    const label = ref ? nameOf(ref) : (level ?? dimension);
    return { key: ref || 'none', ref_id: ref || null, label, level, spent, waiting, income, allocated, count };
  });
  const { income, expense: spent, waiting, allocated } = totalsOf(operations);
  return { totals: { income, spent, waiting, allocated }, rows };
}

/** Writes a new entry into the ledger. */
export function enter(operations: Operation[], fields: Omit<Operation, 'id'>, moment = nowIsoLocal()): Operation {
  // Values above the spread are defaults that `fields` may replace; those below it win. This is
  // what gives a reversal, copied from its original, an id and date of its own.
  const operation: Operation = {
    transaction_status: 'accepted',
    operation_kind: fields.transaction_type,
    operation_source: 'manual',
    ...fields,
    id: newId('operation'),
    transaction_date: moment.slice(0, 10),
    transaction_time: moment.slice(11, 16),
    created_at: moment,
  };
  // Changes the caller's array in place and keeps it newest first.
  operations.unshift(operation);
  return operation;
}

/** Money handed to a person who reports on it. Only staff have an app to confirm it in. */
export const transferOf = (body: OrgTransfer): Omit<Operation, 'id'> => ({
  ...body,
  transaction_type: 'списание',
  transaction_source: 'organization_to_user',
  transaction_status: body.recipient_kind === 'user' ? 'waiting' : 'accepted',
  operation_kind: 'transfer_to_report',
  operation_source: 'transfers',
});

/**
 * The original carries no mark of its reversal, so the ledger is searched for an entry that points
 * to it.
 */
export const isReversed = (operations: Operation[], { id }: Operation) =>
  operations.some(({ reversed_transaction_id }) => reversed_transaction_id === id);

/** Takes an operation back by an entry of its own; both stay in the ledger. */
export const reversalOf = (operation: Operation, comment: string): Operation => ({
  ...operation,
  transaction_type: 'reversal',
  transaction_status: 'accepted',
  operation_kind: 'reversal',
  reversed_transaction_id: operation.id,
  reversed_operation_kind: operation.operation_kind,
  self_approved: undefined,
  approver_is_author: undefined,
  status_history: undefined,
  comment,
});
