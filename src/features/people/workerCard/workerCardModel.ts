/*
 * Turns what was read about a worker into texts, tones and sections for the card. The marks give
 * hours and accrued pay in roubles, the finance totals give payments in kopecks, and both meet in
 * one summary in roubles. The header amount, the rows and the figures bar all draw on that
 * summary, so they can't disagree. Undefined means unknown throughout: it passes through the sums
 * and ends as a dash, while a real zero is shown as zero.
 */
import type { IsoDate, Kopecks, Roubles } from '@/api/common/types';
import type { OperationTotals } from '@/api/money/financeRecords';
import {
  countedMarks,
  earnedBy,
  formatWorkDayDate,
  timesheetWorkerName,
  type WorkDay,
  workDayHours,
} from '@/api/people/timesheet';
import { PAYMENT_TYPE_LABELS, type TimesheetWorker } from '@/api/people/workers';
import { addressOf } from '@/core/screen/addresses';
import { hours, isoDay, knownMoney, money, NONE } from '@/core/text/format';
import { isGiven, roundKopecks, sumKnown, sumRoubles } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import type { CardAmount, CardBadge, CardRow, CardSection, OperationCardModel } from '@/ui/cards/operationCardModel';
import type { SummaryItem } from '@/ui/lists/SummaryBar';

/** The server calls every rate hourly, whatever it is paid for. */
const RATE_UNITS: Record<string, string> = { per_shift: '/смену', daily: '/день', monthly: '/мес', piecework: '' };

/**
 * Limits the days listed on the card; the totals above them still cover the whole period.
 */
const LAST_DAYS = 10;

export type Period = 'month' | 'year';

/**
 * The range runs from the first day of the month or year up to today, not to the period's end. On
 * 1 June 2025 the month is 2025-06-01 to 2025-06-01, and the year starts at 2025-01-01. The screen
 * compares labels to tell whose data it holds, so the two must stay different.
 */
export function periodRange(period: Period, today = new Date()): { from: IsoDate; to: IsoDate; label: string } {
  const isMonth = period === 'month';
  const first = new Date(today.getFullYear(), isMonth ? today.getMonth() : 0, 1);
  return { from: isoDay(first), to: isoDay(today), label: isMonth ? 'текущий месяц' : 'текущий год' };
}

export interface WorkDaySummary {
  hours: number;
  /** Unknown while a change of one of the marks waits. */
  accrued?: Roubles;
  /**
   * Counts marks, not dates: two counted marks on one date make two.
   */
  days: number;
}

/** What is missing couldn't be read: it is unknown, not nothing. */
export interface WorkerCardData {
  worker: TimesheetWorker;
  /**
   * An empty list means no work and gives zeros; undefined gives dashes.
   */
  workDays?: readonly WorkDay[];
  /**
   * Sums in here are in kopecks, unlike the amounts of the marks.
   */
  money?: OperationTotals;
  reportsCount?: number;
  documentsCount?: number;
  periodLabel: string;
}

/**
 * Any of these may be unknown by itself; the sums are in roubles.
 */
type Summary = Partial<WorkDaySummary & { paid: Roubles; toPay: Roubles }>;

export interface WorkerCardModel extends OperationCardModel {
  summary: Summary;
}

/**
 * Superseded and deleted marks fall out first, then days of another status, such as REST. The
 * totals and the listed days both go through here, so they agree on what counts.
 */
const workedDays = (workDays: readonly WorkDay[]) => countedMarks(workDays).filter(({ status }) => status === 'WORKED');

/**
 * One worked mark with unknown pay makes the whole accrued sum undefined, because a partial sum
 * would pass for the full debt. Two marks of 1000.10 give 2000.20.
 */
export function summarizeWorkDays(workDays: readonly WorkDay[]): WorkDaySummary {
  const worked = workedDays(workDays);
  return { hours: sumRoubles(worked, workDayHours), accrued: sumKnown(worked, earnedBy), days: worked.length };
}

export const workDayLabel = formatWorkDayDate;

export const workerPageAddress = (token: string) => addressOf('/worker/[token]', { token });

/**
 * Rounds to whole kopecks before dividing: 50_000 becomes 500. A missing sum counts as 0, so a
 * caller must check first whether the totals are known at all.
 */
const inRoubles = (kopecks?: Kopecks): Roubles => Math.round(kopecks ?? 0) / 100;
/**
 * A count of 0 is shown as 0; the dash stands for an unknown one.
 */
const countText = (count?: number) => String(count ?? NONE);

/**
 * The archive comes first: a worker both archived and blocked shows as archived.
 */
function badgeOf({ is_archived, is_blocked }: TimesheetWorker): CardBadge {
  if (is_archived) return { label: 'В архиве', tone: 'neutral' };
  return is_blocked ? { label: 'Заблокирован', tone: 'danger' } : { label: 'Активен', tone: 'success' };
}

/** What is still owed to the worker is money that will go out. */
function amountOf({ accrued = 0, paid = 0, toPay }: Summary): CardAmount | undefined {
  // No amount when the debt is unknown, nor when nothing was accrued or paid. A worker settled in
  // full, with 500 accrued and 500 paid, still gets a 0.
  if (toPay === undefined || (accrued <= 0 && paid <= 0)) return undefined;
  // The sign is the opposite of the value's: a debt of 1500.20 gives -1, an overpayment of -499.80
  // gives 1.
  return { value: toPay, sign: toPay === 0 ? 0 : toPay > 0 ? -1 : 1, caption: 'к выплате' };
}

/** One tone while something is owed, another when all is paid, none while nobody knows. */
function debtTone<Tone extends string>({ toPay }: Summary, owed: Tone, settled: Tone) {
  if (toPay === undefined) return undefined;
  // An overpayment is below zero and so takes the settled tone.
  return toPay > 0 ? owed : settled;
}

function moneyRows(summary: Summary, totals: OperationTotals): CardRow[] {
  // Only the paid sum has a default here. Accrued and the remainder keep their undefined, so that
  // they show as dashes.
  const { accrued, paid = 0, toPay } = summary;
  // Money that came from the worker gets a row when there is some, but takes no part in what is
  // left to pay.
  const received = inRoubles(totals.income);
  return [
    { label: 'Начислено (табель)', value: money(accrued) },
    { label: 'Выплачено', value: money(paid), tone: paid > 0 ? undefined : 'muted' },
    ...(received > 0 ? [{ label: 'Поступило от работника', value: money(received) }] : []),
    { label: 'К выплате', value: money(toPay), tone: debtTone(summary, 'danger', 'success') },
    { label: 'Операций', value: countText(totals.count), tone: 'muted' },
  ];
}

/**
 * The parts that turn out false are left out of the line. A full approved day reads "7,5 ч · 1
 * 000,10 ₽ · утверждён"; while a change of the mark waits, its sum is held back, as it is in the
 * total.
 */
const dayRow = (mark: WorkDay): CardRow => ({
  label: workDayLabel(mark),
  value: joinParts([
    hours(workDayHours(mark) ?? 0),
    isGiven(mark.amount) && !mark.waiting && money(mark.amount),
    mark.approval_status === 'approved' && 'утверждён',
  ]),
  tone: 'muted',
});

function documentRows({ worker: { view_token }, documentsCount, reportsCount }: WorkerCardData): CardRow[] {
  const rows: CardRow[] = [
    { label: 'Документы', value: countText(documentsCount), tone: 'muted' },
    {
      label: 'Отчёты работника',
      value: countText(reportsCount),
      href: '/worker-reports',
      tone: reportsCount ? 'primary' : 'muted',
    },
  ];
  // The worker's page is addressed by this token, so without one there is nothing to link to.
  if (!view_token) return rows;
  return [
    ...rows,
    { label: 'Личный кабинет', value: 'Открыть по токену', href: workerPageAddress(view_token), tone: 'primary' },
  ];
}

/**
 * Works out the sums first and the sections after, since the rows and the header read the finished
 * summary. Only the worker and the period's label are required.
 */
export function buildWorkerCardModel(data: WorkerCardData): WorkerCardModel {
  const { worker, workDays, money: totals, periodLabel } = data;
  const worked = workDays && summarizeWorkDays(workDays);
  const paid = totals && inRoubles(totals.expense);
  // Needs both sides known, and tests for presence, not truth, since 0 is a valid sum on either
  // side. The difference is rounded to kopecks because subtracting fractions of roubles can leave
  // a stray tail.
  const toPay = isGiven(worked?.accrued) && isGiven(paid) ? roundKopecks(worked.accrued - paid) : undefined;
  const summary: Summary = { ...worked, paid, toPay };
  const payment = labelOf(PAYMENT_TYPE_LABELS, worker.payment_type, '');
  const rate = knownMoney(worker.hourly_rate);

  // A section whose data is unknown may be undefined here and is filtered out below. That happens
  // to the money; the hours stay and show dashes. The listed days are cut from the end and
  // reversed, which relies on the marks coming oldest first.
  const sections: (CardSection | undefined)[] = [
    {
      key: 'passport',
      title: 'Паспорт',
      icon: 'card-account-details-outline',
      collapsible: false,
      rows: [
        { label: 'Телефон', value: worker.phone_number ?? null, emptyText: 'не указан' },
        { label: 'E-mail', value: worker.email },
        { label: 'Оплата', value: payment, emptyText: 'не указана' },
        { label: 'Ставка', value: rate, emptyText: 'не задана', tone: rate ? undefined : 'muted' },
      ],
    },
    totals && {
      key: 'money',
      title: `Деньги за ${periodLabel}`,
      icon: 'cash-multiple',
      rows: moneyRows(summary, totals),
    },
    {
      key: 'hours',
      title: `Часы за ${periodLabel}`,
      icon: 'clock-outline',
      rows: [
        { label: 'Отработано часов', value: hours(summary.hours) },
        { label: 'Рабочих дней', value: countText(summary.days) },
        ...workedDays(workDays ?? [])
          .slice(-LAST_DAYS)
          .reverse()
          .map(dayRow),
      ],
    },
    {
      key: 'documents',
      title: 'Документы и отчёты',
      icon: 'file-document-outline',
      defaultOpen: false,
      rows: documentRows(data),
    },
  ];
  return {
    title: timesheetWorkerName(worker),
    subtitle:
      joinParts([worker.phone_number, payment, rate && rate + (RATE_UNITS[worker.payment_type ?? ''] ?? '/ч')]) ||
      undefined,
    badge: badgeOf(worker),
    amount: amountOf(summary),
    sections: sections.filter((section) => section !== undefined),
    summary,
  };
}

/**
 * Takes the model and not the raw data, so the bar repeats the card's own sums. The order is
 * fixed: hours, accrued, paid, to pay.
 */
export const workerFigures = ({ summary }: WorkerCardModel): SummaryItem[] => [
  { key: 'hours', label: 'Часы', value: hours(summary.hours) },
  { key: 'accrued', label: 'Начислено', value: money(summary.accrued) },
  { key: 'paid', label: 'Выплачено', value: money(summary.paid), tone: 'expense' },
  { key: 'topay', label: 'К выплате', value: money(summary.toPay), tone: debtTone(summary, 'warning', 'income') },
];
