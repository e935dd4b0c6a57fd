/*
 * Builds the figures that the cards draw, out of a finance summary. `overviewFigures` lists the
 * organization's totals, puts the limit of one object among them when `summarizeTargetLimit` finds
 * it, and ends with the money issued on account. `limitFigures` knows nothing of the object: the
 * caller's `labelFor` makes its names fit the list they go into.
 */
import type { Kopecks } from '@/api/common/types';
import type { FinanceSummary } from '@/api/money/financeRecords';
import { kopecks } from '@/core/text/format';
import { summarizeTargetLimit, type TargetLimit } from '@/features/money/rules/operationTotals';

export interface Figure {
  /** Unique among its neighbours. */
  label: string;
  /**
   * Stays undefined where the summary lacks the total, so that absence is not turned into zero
   * here.
   */
  amount?: Kopecks;
  note?: string;
  /** Draws the eye to the card. */
  marked?: boolean;
  /**
   * Set on a limit's available amount when it is below zero; exactly zero is still no danger.
   */
  danger?: boolean;
}

/** The figures of a limit; `labelFor` makes a whole label of "Выделено". */
export const limitFigures = (limit: TargetLimit, labelFor: (name: string) => string): Figure[] => [
  { label: labelFor('Выделено'), amount: limit.allocated },
  { label: labelFor('Потрачено'), amount: limit.spent },
  { label: labelFor('Ожидает'), amount: limit.waiting },
  ...(limit.allocatedOut > 0 ? [{ label: labelFor('Передано на наряды'), amount: limit.allocatedOut }] : []),
  { label: labelFor('Доступно'), amount: limit.available, danger: limit.available < 0 },
];

/** The organization's position, with the limit of an object where one is given. */
export function overviewFigures(summary: FinanceSummary, objectId?: string): Figure[] {
  const { income_total, spent_total, issued_waiting_total } = summary;
  const limit = summarizeTargetLimit(summary, 'object', objectId);
  // The prefix keeps labels unique: 'Потрачено' of the organization stands beside 'Лимит объекта:
  // потрачено'. Without a limit the list is empty and the spread below adds nothing.
  const ofObject = limit ? limitFigures(limit, (name) => `Лимит объекта: ${name.toLowerCase()}`) : [];
  // The cash flow counts absent totals as 0: income of 500000 and spending of 620000 give -120000.
  // Of the object's figures the first, its allocated amount, is marked, and only one in danger
  // gets the overspending note.
  return [
    { label: 'Поступило', amount: income_total },
    { label: 'Потрачено', amount: spent_total },
    { label: 'Ожидает согласования', amount: summary.waiting_total },
    {
      label: 'Денежный поток',
      amount: (income_total ?? 0) - (spent_total ?? 0),
      note: 'поступления − расходы, не лимит',
    },
    { label: 'Выделено (лимиты)', amount: summary.allocation_total },
    { label: 'Доступно на счёте организации', amount: summary.available_total },
    ...ofObject.map((figure, index) => ({
      ...figure,
      marked: index === 0,
      note: figure.danger ? 'перерасход / расходы без выделения' : undefined,
    })),
    {
      label: 'Выдано под отчёт',
      amount: summary.issued_total,
      note: issued_waiting_total ? `ожидает подтверждения: ${kopecks(issued_waiting_total)}` : undefined,
    },
  ];
}
