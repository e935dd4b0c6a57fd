/*
 * Holds the ledger's summary to the app's own arithmetic on generated operations. Issued money is
 * compared net of reversals, so the app's transfer total receives them as a separate list, while
 * `summaryOf` finds them itself.
 */
import { summarizeOperations, summarizeTransfers } from '@/features/money/rules/operationTotals';
import { makeMoney } from './demo/money';
import { summaryOf } from './ledger';

test('the summary agrees with what the app adds up from the same operations', () => {
  const { operations } = makeMoney();
  const { income, expense, waiting } = summarizeOperations(operations);
  const underReport = summarizeTransfers(
    operations.filter(({ transaction_source }) => transaction_source === 'organization_to_user'),
    operations.filter(({ transaction_type }) => transaction_type === 'reversal'),
  );
  expect(summaryOf(operations)).toMatchObject({
    income_total: income,
    spent_total: expense,
    waiting_total: waiting,
    issued_total: underReport.balance,
  });
});
