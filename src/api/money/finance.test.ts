/*
 * Pins down what the money calls send and how they behave when the server fails. A table compares
 * request lines as text. The other tests start a new app with freshApp, make chosen requests fail
 * through server.fail where they need to, and then look at the result, the requests that went out
 * or the offline queue. The expense test is one story whose steps build on each other, so their
 * order matters: create, accept, reverse, then try to reverse again.
 */
import { freshApp, OWNER, requestsOf } from '@tests/sandbox';
import { getQueue } from '@/core/queue/offlineQueue';
import { QueuedOfflineError } from '@/core/server/errors';
import {
  archiveFinanceCategory,
  createExpense,
  createFinanceCategory,
  createOrgTransfer,
  getFinanceAnalytics,
  getFinanceCategories,
  getFinanceOperationCard,
  getFinanceOperations,
  getFinanceOperationsSummary,
  getFinanceSummary,
  respondExpense,
  reverseOperation,
  reverseOrgTransfer,
} from './finance';
import { updateFinanceSettings } from './financeSettings';

/**
 * The id is here to be dropped: updateFinanceSettings picks its fields by name, and the PUT row of
 * the table expects a body without it.
 */
const storedSettings = { id: 's', threshold_kopecks: 100, require_allocation: true };
/**
 * The amount is in kopecks, so 1234 stands for 12.34 roubles; the sums expected further down use
 * the same number.
 */
const expense = {
  amount: 1234,
  category: 'ГСМ',
  work_object_id: 'object-2',
  payment_method: 'cash',
  counterparty_worker_id: null,
  counterparty_id: 'counterparty-8',
  recipient_id: null,
  comment: null,
  receipt_id: null,
} as const;

// Each row pairs the expected request with the call that must send it. The comparison is with a
// list of one, so a call that sends a second request fails too. Rows also show what is left out of
// the query: limit and offset of a summary, and a start_date that is an empty string.
test.each<[request: string, send: () => Promise<unknown>]>([
  // A summary covers all operations, not the page that was loaded.
  [
    'GET organizations/o/finance/operations/summary?q=5',
    () => getFinanceOperationsSummary('o', { q: '5', limit: 9, offset: 0 }),
  ],
  [
    'GET financial_transactions_service/organization/o/analytics?dimension=category',
    () => getFinanceAnalytics('o', { dimension: 'category', start_date: '' }),
  ],
  ['GET financial_transactions_service/organization/o/analytics', () => getFinanceAnalytics('o')],
  ['GET finance-categories/organization/o?archived=false', () => getFinanceCategories('o')],
  ['POST finance-categories/ {"title":"ГСМ","organization_id":"o"}', () => createFinanceCategory('ГСМ', 'o')],
  ['PATCH finance-categories/a/archive', () => archiveFinanceCategory('a', true)],
  [
    'POST organizations/o/finance/expenses/x/respond {"response":"accept","comment":null}',
    () => respondExpense('o', 'x', 'accept'),
  ],
  [
    'PUT organizations/o/finance-settings {"threshold_kopecks":100,"require_allocation":true}',
    () => updateFinanceSettings('o', storedSettings),
  ],
])('%s', async (request, send) => expect(await requestsOf(send)).toEqual([request]));

describe('the list of operations', () => {
  const proxy = 'GET organizations/o/finance/operations';
  const service = 'GET financial_transactions_service/organization/o/operations';
  // The limit of 3 is what the length check relies on: the fallback request must carry the same
  // filters as the first one.
  const filters = { category: 'ГСМ', limit: 3 };

  test.each([
    ['has no connection to the server', { drop: true } as const],
    ['is down', { status: 502 }],
  ])('comes from the finance service when the proxy %s', async (_, fault) => {
    // Keeps the expected warning out of the test output and counts it, since the fallback has to
    // warn exactly once.
    const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
    const server = await freshApp(OWNER);
    server.fail(proxy, fault);
    expect(await getFinanceOperations('o', filters)).toHaveLength(3);
    expect(server.sent(service)).toHaveLength(1);
    expect(warn).toHaveBeenCalledTimes(1);
    warn.mockRestore();
  });

  test('is refused to whom the server refuses it', async () => {
    const server = await freshApp(OWNER);
    server.fail(proxy, { status: 403 });
    await expect(getFinanceOperations('o')).rejects.toMatchObject({ response: { status: 403 } });
    // A 403 is an answer, not an outage, so the finance service must not be asked for the same
    // list.
    expect(server.sent(service)).toHaveLength(0);
  });
});

test('an expense waits for its approval, counts from then on, and a reversal takes it back', async () => {
  await freshApp(OWNER);
  // Reads both totals together, so that every step checks the money that moved and the money that
  // stayed put. A missing summary or total counts as 0.
  const spent = async () => {
    const summary = await getFinanceSummary('o');
    return [summary?.spent_total ?? 0, summary?.waiting_total ?? 0];
  };
  // The sandbox may already hold operations, so later checks compare with these starting sums and
  // not with fixed numbers.
  const [before = 0, waiting = 0] = await spent();

  const { _id } = await createExpense('o', expense);
  expect(await spent()).toEqual([before, waiting + 1234]);
  await respondExpense('o', _id, 'accept');
  expect(await spent()).toEqual([before + 1234, waiting]);
  await reverseOperation('o', _id, 'Ошибка');
  expect(await spent()).toEqual([before, waiting]);

  // An entry can be reversed once: the second attempt ends in a conflict, 409.
  await expect(reverseOperation('o', _id, 'Ещё раз')).rejects.toMatchObject({ response: { status: 409 } });
  // With a limit of 1 the list must give the reversal, which is a separate entry pointing back to
  // the expense.
  const [reversal] = await getFinanceOperations('o', { limit: 1 });
  expect(reversal).toMatchObject({ reversed_transaction_id: _id, reversed_operation_kind: 'expense', amount: 1234 });
  expect((await getFinanceOperationCard('o', _id)).available_actions).toEqual([]);
});

test('without a network an expense waits for it, and money isn’t paid out later', async () => {
  const server = await freshApp(OWNER);
  // Both POSTs below have to fail, the transfer first and then the expense.
  server.fail('POST', { drop: true }, 2);
  const transfer = { recipient_kind: 'user', recipient_id: 'user-2', amount: 100, comment: 'На краску' } as const;
  await expect(createOrgTransfer('o', transfer)).rejects.toThrow('Network');
  await expect(createExpense('o', expense)).rejects.toThrow(QueuedOfflineError);
  // Both calls failed, yet only the expense is left in the queue; the transfer must leave no trace
  // there.
  expect(getQueue().map(({ url }) => url)).toEqual(['organizations/o/finance/expenses']);
});

// Both functions take the same arguments, so one test body serves for the two.
test.each([
  ['an operation', reverseOperation],
  ['a transfer', reverseOrgTransfer],
])('the reversal of %s never waits offline', async (_, reverse) => {
  const server = await freshApp(OWNER);
  server.fail('POST', { drop: true });
  await expect(reverse('o', 'operation-1', 'Ошибка в сумме')).rejects.toThrow('Network');
  expect(getQueue()).toEqual([]);
});
