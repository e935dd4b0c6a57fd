/*
 * Turns money records into what other cards can draw: totals become a strip of figures, and an
 * operation becomes a row that links to its own page. Both functions only compute from their
 * arguments and the catalog of kinds.
 */
import type { FinanceOperation, OperationTotals } from '@/api/money/financeRecords';
import { kindInfo, resolveKindCatalog } from '@/api/money/operationKinds';
import { addressOf } from '@/core/screen/addresses';
import { dateRu, kopecks } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import { operationKind } from '@/features/money/rules/operationTotals';
import type { CardRow } from '@/ui/cards/operationCardModel';
import type { SummaryItem } from '@/ui/lists/SummaryBar';

/** The figures above the card of an object or a counterparty; none while no money has moved. */
export function moneyFigures(totals: OperationTotals | undefined, balanceLabel: string): SummaryItem[] {
  // Covers both totals that aren't there yet and a count of 0.
  if (!totals?.count) return [];
  const { income, expense, balance, waiting } = totals;
  // The signs of income and expense are written in as fixed text, so 350 of expense gives "− 3,50
  // ₽"; the balance keeps the sign of its own number. A balance of 0 has the tone of income.
  const figures: SummaryItem[] = [
    { key: 'income', label: 'Поступления', value: `+ ${kopecks(income)}`, tone: 'income' },
    { key: 'expense', label: 'Расходы', value: `− ${kopecks(expense)}`, tone: 'expense' },
    { key: 'balance', label: balanceLabel, value: kopecks(balance), tone: balance < 0 ? 'expense' : 'income' },
  ];
  // Nothing waiting adds no figure, so the strip has three or four.
  if (waiting) figures.push({ key: 'waiting', label: 'Ожидает', value: kopecks(waiting), tone: 'warning' });
  return figures;
}

/** An operation on another record's card, leading to its own. */
export function operationRow(operation: FinanceOperation): CardRow {
  const { _id, amount, transaction_date } = operation;
  const kind = operationKind(operation);
  // A kind that the catalog doesn't know shows by its code, and an operation without a date has
  // the kind alone as its label.
  return {
    label: joinParts([
      kindInfo(kind, resolveKindCatalog())?.label ?? kind,
      transaction_date && dateRu(transaction_date),
    ]),
    value: kopecks(amount),
    href: addressOf('/money/[id]', { id: _id }),
    tone: 'primary',
  };
}
