import type { Roubles } from '@/api/common/types';
import type { FinanceOperation, OperationTotals } from '@/api/money/financeRecords';
import type { FinanceSettings } from '@/api/money/financeSettings';
import { kindInfo, resolveKindCatalog } from '@/api/money/operationKinds';
import type { BudgetRow, BudgetStatus, ObjectBudget } from '@/api/work/workObjects';
import { addressOf } from '@/core/screen/addresses';
import { dateRu, kopecks, money } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { operationKind, type TargetLimit } from '@/features/money/rules/operationTotals';
import type { CardRow } from '@/ui/cards/operationCardModel';
import type { SummaryItem } from '@/ui/lists/SummaryBar';

/** The figures above the card; none while no money has moved. */
export function moneyFigures(totals?: OperationTotals): SummaryItem[] {
  if (!totals?.count) return [];
  const { income, expense, balance, waiting } = totals;
  const figures: SummaryItem[] = [
    { key: 'income', label: 'Поступления', value: `+ ${kopecks(income)}`, tone: 'income' },
    { key: 'expense', label: 'Расходы', value: `− ${kopecks(expense)}`, tone: 'expense' },
    { key: 'balance', label: 'Денежный поток', value: kopecks(balance), tone: balance < 0 ? 'expense' : 'income' },
  ];
  if (waiting) figures.push({ key: 'waiting', label: 'Ожидает', value: kopecks(waiting), tone: 'warning' });
  return figures;
}

export function limitRows(limit: TargetLimit, settings?: FinanceSettings | null): CardRow[] {
  const { allocated, spent, waiting, allocatedOut, available } = limit;
  const rows: CardRow[] = [
    { label: 'Выделено', value: kopecks(allocated) },
    { label: 'Потрачено', value: kopecks(spent) },
    { label: 'Ожидает', value: kopecks(waiting) },
  ];
  if (allocatedOut > 0) rows.push({ label: 'Передано на наряды', value: kopecks(allocatedOut) });
  rows.push({ label: 'Доступно', value: kopecks(available), tone: available < 0 ? 'danger' : undefined });
  if (settings && !settings.require_allocation) {
    rows.push({ label: 'Контроль', value: 'выделение не требуется: расходы идут без лимита', tone: 'danger' });
  }
  return rows;
}

const STATUS_LABELS = { ok: 'в норме', warning: 'внимание: >80%', over: 'перерасход', no_data: 'нет факта' };
const STATUS_TONES: { [status in BudgetStatus]?: CardRow['tone'] } = { over: 'danger', warning: 'primary' };

const moneyOrNull = (amount: Roubles | null = null) => (amount === null ? null : money(amount));

function articleRow({ category, plan, fact = null, percent = null, status }: BudgetRow): CardRow {
  const spent = fact === null ? 'нет факта' : `факт ${money(fact)} / остаток ${money(plan - fact)}`;
  return {
    label: category,
    value: joinParts([`${money(plan)} / ${spent}`, percent !== null && `${percent}%`]),
    tone: status && STATUS_TONES[status],
  };
}

export function budgetRows(budget: ObjectBudget): CardRow[] {
  const { total_budget, plan_total, fact_total, balance, percent = null, status, available, rows } = budget;
  return [
    { label: 'План (общий)', value: moneyOrNull(total_budget), emptyText: 'не задан' },
    { label: 'План по статьям', value: plan_total ? money(plan_total) : null },
    {
      label: 'Факт (расходы)',
      value: moneyOrNull(fact_total),
      emptyText: available ? 'нет расходов' : 'финсервис недоступен',
    },
    { label: 'Остаток', value: moneyOrNull(balance) },
    {
      label: 'Исполнение',
      value: percent === null ? null : joinParts([`${percent}%`, labelOf(STATUS_LABELS, status, '')]),
      tone: status && STATUS_TONES[status],
    },
    ...rows.map(articleRow),
  ];
}

export function operationRow(operation: FinanceOperation): CardRow {
  const { _id, amount, transaction_date } = operation;
  const kind = operationKind(operation);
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
