import type { Id, IsoDate, Kopecks } from '@/api/common/types';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asList, asNothing } from '@/core/server/reply';

export const TRANSACTION_STATUS_LABELS = {
  waiting: 'Ожидание',
  report_waiting: 'На проверке',
  rejected: 'Отменено',
  accepted: 'Завершено',
  // Money under report that the organization took back before its recipient answered.
  cancelled: 'Отменено',
};

export const REPORT_STATUS_LABELS = {
  new: 'Новый',
  waiting: 'На проверке',
  accepted: 'Принят',
  rejected: 'Отклонён',
};

export type Answer = 'accept' | 'reject';

/** Money sent to the personal account of a staff user, who accepts or rejects it. */
export interface PersonalTransaction {
  _id: Id;
  sender_id?: Id | null;
  recipient_id?: Id | null;
  amount?: Kopecks;
  comment?: string | null;
  category?: string | null;
  /** "внесение" or "списание". */
  transaction_type?: string;
  transaction_status?: keyof typeof TRANSACTION_STATUS_LABELS;
  transaction_date?: IsoDate | null;
  transaction_time?: string | null;
}

/** A person's account of money spent. */
export interface FundsReport {
  _id: Id;
  title: string;
  funds_amount?: Kopecks;
  date?: IsoDate | null;
  /** Its author. */
  user_id?: Id | null;
  text?: string | null;
  comment?: string | null;
  status?: keyof typeof REPORT_STATUS_LABELS;
  /** Ids of fiscal receipts. */
  receipts?: (Id | number | null)[] | null;
}

export interface TransactionBody {
  recipient_id: Id;
  transaction_type: 'внесение' | 'списание';
  amount: Kopecks;
  comment: string;
}

export interface TransactionAnswer {
  transaction_id: Id;
  transaction_respond: Answer;
  comment: string;
}

export interface FundsReportBody {
  title: string;
  funds_amount: Kopecks;
  text: string;
  comment: string | null;
  receipts?: Id[];
}

export interface FundsReportAnswer {
  report_id: Id;
  report_respond: Answer;
  comment: string;
}

// No path or body names the organization: the server works from the signed-in user.
const MINE = 'users/me/financial_transactions';

export const getUserTransactions = (userId: Id, side: 'sender' | 'recipient') =>
  api
    .get(path`financial_transactions_service/user/${userId}/financial_transactions`, {
      params: side === 'sender' ? { sender_id: userId } : { recipient_id: userId },
    })
    .then(asList<PersonalTransaction>);

/** May wait for a connection: no money moves before the recipient accepts it. */
export const createTransaction = (body: TransactionBody) =>
  api.post(`${MINE}/transaction/create`, body, { waits: 'Перевод' }).then(asNothing);

export const respondTransaction = (body: TransactionAnswer) =>
  api.post(`${MINE}/transaction/respond`, body).then(asNothing);

export const getFundsReports = () => api.get('funds_reports/reports/').then(asList<FundsReport>);

export const createFundsReport = (body: FundsReportBody) =>
  api.post(`${MINE}/financial_report/create`, body, { waits: 'Отчёт о тратах' }).then(asNothing);

export const respondFundsReport = (body: FundsReportAnswer) =>
  api.post(`${MINE}/financial_report/respond`, body).then(asNothing);
