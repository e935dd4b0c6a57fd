import { getOrgUsers } from '@/api/admin/admin';
import type { Id } from '@/api/common/types';
import { getReceiptsByIds } from '@/api/materials/fiscalReceipts';
import { getFinanceOperations, getFinanceSummary, type OperationFilters } from '@/api/money/finance';
import { getFundsReports, getUserTransactions } from '@/api/money/transfers';
import { bothLoaded } from '@/core/screen/bothLoaded';
import { useLoad } from '@/core/screen/useLoad';
import { getMe } from '@/core/session/session';
import { useSessionStore } from '@/core/session/sessionStore';
import { receiptIdsOf } from './reportRules';
import { nameOfUser, newestFirst } from './transferRules';

const UNREAD = 'Не удалось загрузить переводы';
const NO_SUMMARY = 'Не удалось загрузить баланс счёта организации — обновите экран';

const latest = (filters: OperationFilters) => (org: Id) => getFinanceOperations(org, { ...filters, limit: 200 });
const readIssued = (org: Id) => latest({ transaction_source: 'organization_to_user' })(org).then(newestFirst);
const readOwnBalance = () => getMe().then(({ account_balance }) => Number(account_balance) || 0);

/** A failed lookup answers with no receipts, which must not take the place of those that are shown. */
async function readReceipts(ids: Id[]) {
  const found = await getReceiptsByIds(ids);
  if (ids.length > 0 && found.length === 0) throw new Error(UNREAD);
  return found;
}

export type Transfers = ReturnType<typeof useTransfers>;

/** All that the screen shows. Each request fails alone, and what it read last stays. */
export function useTransfers() {
  const userId = useSessionStore((session) => String(session.userId ?? ''));
  const isConvener = useSessionStore((session) => session.isConvener);
  const of = [userId];
  const options = { enabled: userId !== '', fixedError: true };

  const balance = useLoad(of, readOwnBalance, UNREAD, options);
  const received = useLoad(of, () => getUserTransactions(userId, 'recipient'), UNREAD, options);
  const sent = useLoad(of, () => getUserTransactions(userId, 'sender'), UNREAD, options);
  const reports = useLoad(of, getFundsReports, UNREAD, options);
  const users = useLoad(of, getOrgUsers, UNREAD, options);
  const summary = useLoad(of, getFinanceSummary, NO_SUMMARY, options);
  const issued = useLoad(of, readIssued, UNREAD, options);
  const reversals = useLoad(of, latest({ transaction_type: 'reversal' }), UNREAD, options);
  const receiptIds = receiptIdsOf(reports.data ?? []);
  const receipts = useLoad(of, () => readReceipts(receiptIds), '', { version: receiptIds.join() });

  const reload = async () => {
    // No action waits for thumbnails.
    void receipts.reload();
    await Promise.all([balance, received, sent, reports, users, summary, issued, reversals].map((one) => one.reload()));
  };
  const asList = <Load extends { loading: boolean }>(load: Load) => ({
    ...load,
    loading: load.loading || !options.enabled,
    reload,
  });

  return {
    userId,
    isConvener,
    ownBalance: balance.data,
    ownBalanceFailed: balance.error !== undefined,
    /** None after a failure: an old figure must not stop a transfer. */
    summary: summary.error ? undefined : (summary.data ?? undefined),
    summaryError: summary.error,
    personal: asList(bothLoaded(received, sent)),
    reports: asList(reports),
    /** Transfers under report, and the reversals that say which of them came back. */
    underReport: asList(bothLoaded(issued, reversals)),
    receipts: new Map(receipts.data?.map((receipt) => [String(receipt.id), receipt])),
    nameOf: (id?: Id | null) => nameOfUser(id, userId, users.data),
    reload,
  };
}
