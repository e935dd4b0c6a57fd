/*
 * Builds rows for money passed between users and for the reports they write on what they spent.
 * Two tables hold ages in days, user numbers and roubles; the makers turn these into dates counted
 * back from today, `user-N` ids and kopecks.
 */
import type { FundsReport, PersonalTransaction } from '@/api/money/transfers';
import { day, rows } from '../../kit/random';

/**
 * The API type carries `_id`; stored rows carry `id` instead, so the two must be converted when
 * sent.
 */
export type PersonalTransfer = Omit<PersonalTransaction, '_id'> & { id: string; amount: number };
export type Report = Omit<FundsReport, '_id'> & { id: string };

type Transfer = [
  age: number,
  from: number,
  to: number,
  roubles: number,
  PersonalTransfer['transaction_status'],
  string,
];

/**
 * Each row ends with its status and comment. The first, 1200 roubles from `user-2` to `user-1`,
 * becomes 120000 kopecks dated today.
 */
const TRANSFERS: Transfer[] = [
  [0, 2, 1, 1200, 'waiting', 'Сдача с закупки крепежа'],
  [2, 1, 2, 3500, 'waiting', 'На воду и перчатки для бригады'],
  [5, 1, 2, 2000, 'report_waiting', 'На бензин для генератора'],
  [8, 3, 1, 7400, 'accepted', 'Остаток после командировки'],
  [13, 2, 4, 900, 'accepted', 'За доставку со склада'],
  [20, 1, 2, 5000, 'rejected', 'Отправлено по ошибке'],
];

export const makePersonalTransfers = (): PersonalTransfer[] =>
  rows(
    'transfer',
    TRANSFERS.map(([age, from, to, roubles, transaction_status, comment]) => ({
      sender_id: `user-${from}`,
      recipient_id: `user-${to}`,
      amount: roubles * 100,
      comment,
      transaction_type: 'внесение',
      transaction_status,
      transaction_date: day(-age),
      transaction_time: '00:30',
    })),
  );

/**
 * The two unnamed strings are the title and then the text; swapping them would still compile.
 */
type Spending = [age: number, author: number, roubles: number, Report['status'], string, string, receipts?: string[]];

const REPORTS: Spending[] = [
  [1, 2, 11800, 'new', 'Расходники и перфоратор', 'Саморезы, перчатки, перфоратор', ['fiscal-2', 'fiscal-1']],
  [3, 1, 1850, 'new', 'Замки на бытовки', 'Три навесных замка'],
  [6, 4, 640, 'waiting', 'Стрейч-плёнка', 'Упаковка материалов на складе'],
  [14, 2, 3200, 'accepted', 'Бензин за смену', 'Генератор на объекте'],
  [22, 2, 1500, 'rejected', 'Такси', 'Поездка в офис, чека нет'],
];

/**
 * Reports without receipts get an empty list, so `receipts` is present on each row.
 */
export const makeFundsReports = (): Report[] =>
  rows(
    'funds-report',
    REPORTS.map(([age, author, roubles, status, title, text, receipts = []]) => ({
      title,
      funds_amount: roubles * 100,
      date: day(-age),
      user_id: `user-${author}`,
      text,
      comment: null,
      status,
      receipts,
    })),
  );
