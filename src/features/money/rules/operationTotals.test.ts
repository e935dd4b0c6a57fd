/*
 * Pins down how operations add up into totals, signs, limits and money under report. Small
 * builders make the operations, accepted and worth 100 unless told otherwise, so a row names just
 * what matters to it. Expected totals are laid over the empty ones: a figure that a row leaves out
 * has to be zero.
 */
import type { FinanceOperation, FinanceSummary, OperationStatus } from '@/api/money/financeRecords';
import {
  EMPTY_TOTALS,
  operationSign,
  summarizeOperations,
  summarizeTargetLimit,
  summarizeTransfers,
} from './operationTotals';

type Operation = Omit<FinanceOperation, '_id'>;

const of = (transaction_type: string, transaction_status: OperationStatus = 'accepted', amount = 100): Operation => ({
  transaction_type,
  transaction_status,
  amount,
});
/**
 * A status left out arrives in `of` as undefined, which still triggers its default of 'accepted'.
 */
const reversal = (kind?: string, status?: OperationStatus) => ({
  ...of('reversal', status),
  reversed_operation_kind: kind,
});
/**
 * No `operation_kind` is set here or in `giveBack`, so the tests using them also cover deriving
 * the kind from type and source.
 */
const issue = (status?: OperationStatus, amount?: number) => ({
  ...of('списание', status, amount),
  transaction_source: 'organization_to_user',
});
const giveBack = (status?: OperationStatus) => ({
  ...of('внесение', status, 30),
  transaction_source: 'user_to_organization',
});

// The reversed allocation gives 300 - 100 = 200, and the expense with its rejected reversal 100 -
// 100 = 0; both operations count each time. An amount of NaN adds nothing but is still counted as
// an operation.
test.each<[string, Operation[], object]>([
  ['what was refused', [of('expense', 'rejected'), of('income', 'cancelled')], {}],
  ['what has no measure', [of('transfer'), of('transfer', 'waiting'), reversal(), reversal('other')], {}],
  ['a waiting income', [of('income', 'waiting')], { waiting: 100, count: 1 }],
  ['an expense and its rejected reversal', [of('expense'), reversal('expense', 'rejected')], { count: 2 }],
  ['a reversed allocation', [of('allocation', 'accepted', 300), reversal('allocation')], { allocated: 200, count: 2 }],
  ['old types', [giveBack(), of('списание')], { income: 30, expense: 100, balance: -70, count: 2 }],
  ['an amount that is no number', [of('income', 'accepted', Number.NaN)], { count: 1 }],
])('the totals of %s', (_, operations, totals) =>
  expect(summarizeOperations(operations)).toEqual({ ...EMPTY_TOTALS, ...totals }),
);

// The sign goes by kind: 'списание' without a source has sign 0, although the totals take it for
// an expense, and an explicit kind wins over the type.
test.each<[Operation, number]>([
  [issue(), -1],
  [of('списание'), 0],
  [giveBack(), 1],
  [{ ...of('списание'), operation_kind: 'income' }, 1],
  [reversal('transfer_to_report'), 1],
  [reversal('return_to_org'), -1],
  [reversal('allocation'), 0],
])('the sign of %j', (operation, sign) => expect(operationSign(operation)).toBe(sign));

test('a limit counts the rows of its level and id only', () => {
  // The allocated 100 is 60 + 40 plus a row without a total, which must not turn the sum into NaN;
  // the 999 belongs to another id. What remains is 100 - 80 - 30 - 5 = -15.
  const row = (total?: number, ref_id = '1') => ({ level: 'object', ref_id, total }) as const;
  const summary: FinanceSummary = {
    allocation_by_target: [row(60), row(40), row(), row(999, '2')],
    spent_by_target: [row(80)],
    waiting_by_target: [row(30)],
    allocated_out_by_source: [row(5)],
  };
  const limit = { allocated: 100, spent: 80, waiting: 30, allocatedOut: 5, available: -15 };
  expect(summarizeTargetLimit(summary, 'object', '1')).toEqual(limit);
  expect(summarizeTargetLimit(summary, 'order', '1')).toMatchObject({ allocated: 0, available: 0 });
  expect([summarizeTargetLimit(null, 'object', '1'), summarizeTargetLimit(summary, 'object', '')]).toEqual([
    null,
    null,
  ]);
});

test('money under report: returns and reversals come off what was issued', () => {
  // Returned is 30 from the accepted return plus 100 from the reversal, though that one is
  // waiting. The waiting return and the reversed expense add nothing, which leaves 500 - 130 =
  // 370.
  const transfers = [issue('accepted', 500), issue('waiting', 200), issue('rejected'), giveBack(), giveBack('waiting')];
  expect(summarizeTransfers(transfers, [reversal('transfer_to_report', 'waiting'), reversal('expense')])).toEqual({
    issued: 500,
    waiting: 200,
    returned: 130,
    balance: 370,
  });
});
