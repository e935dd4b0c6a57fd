import { getOrgUsers } from '@/api/admin/admin';
import type { Id } from '@/api/common/types';
import { getReceiptsByIds } from '@/api/materials/fiscalReceipts';
import { getFinanceOperations, getFinanceSummary } from '@/api/money/finance';
import { getFundsReports, getUserTransactions } from '@/api/money/transfers';
import { bothLoaded } from '@/core/screen/bothLoaded';
import { useLoad } from '@/core/screen/useLoad';
import { getMe } from '@/core/session/session';
import { useSessionStore } from '@/core/session/sessionStore';
import { receiptIdsOf } from './reportRules';
import { nameOfUser, newestFirst } from './transferRules';

const UNREAD = 'Не удалось загрузить переводы';
const NO_SUMMARY = 'Не удалось загрузить баланс счёта организации — обновите экран';
const FIXED = { fixedError: true };
const LATEST = 200;

const readIssued = (org: Id) =>
  getFinanceOperations(org, { transaction_source: 'organization_to_user', limit: LATEST }).then(newestFirst);
const readReversals = (org: Id) => getFinanceOperations(org, { transaction_type: 'reversal', limit: LATEST });
export const readOwnBalance = () => getMe().then(({ account_balance }) => Number(account_balance) || 0);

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
  const of = [{ userId }];

  const balance = useLoad(of, readOwnBalance, UNREAD, FIXED);
  const received = useLoad(of, () => getUserTransactions(userId, 'recipient'), UNREAD, FIXED);
  const sent = useLoad(of, () => getUserTransactions(userId, 'sender'), UNREAD, FIXED);
  const reports = useLoad(of, getFundsReports, UNREAD, FIXED);
  const users = useLoad(of, getOrgUsers, UNREAD, FIXED);
  const summary = useLoad(of, getFinanceSummary, NO_SUMMARY, FIXED);
  const issued = useLoad(of, readIssued, UNREAD, FIXED);
  const reversals = useLoad(of, readReversals, UNREAD, FIXED);
  const receiptIds = receiptIdsOf(reports.data ?? []);
  const receipts = useLoad(of, () => readReceipts(receiptIds), '', { version: receiptIds.join() });

  const reload = async () => {
    // No action waits for thumbnails.
    void receipts.reload();
    await Promise.all([balance, received, sent, reports, users, summary, issued, reversals].map((one) => one.reload()));
  };

  return {
    userId,
    isConvener,
    ownBalance: balance.data,
    ownBalanceFailed: balance.error !== undefined,
    /** None after a failure: an old figure must not stop a transfer. */
    summary: summary.error ? undefined : (summary.data ?? undefined),
    summaryError: summary.error,
    // Pulling any of the three lists reads the whole screen again.
    personal: { ...bothLoaded(received, sent), reload },
    reports: { ...reports, reload },
    /** Transfers under report, and the reversals that say which of them came back. */
    underReport: { ...bothLoaded(issued, reversals), reload },
    receipts: new Map(receipts.data?.map((receipt) => [String(receipt.id), receipt])),
    nameOf: (id?: Id | null) => nameOfUser(id, userId, users.data),
    reload,
  };
}
