/*
 * Turns an object's limit and its budget into card rows. The two use different units: limit
 * amounts go through kopecks(), where 250 reads as 2,50 ₽, while budget amounts go through
 * money(), where 100 reads as 100,00 ₽. Unknown values stay null and zeros stay numbers, so the
 * card can tell them apart.
 */
import type { FinanceSettings } from '@/api/money/financeSettings';
import type { BudgetRow, BudgetStatus, ObjectBudget } from '@/api/work/workObjects';
import { knownMoney, kopecks, money } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import type { TargetLimit } from '@/features/money/rules/operationTotals';
import type { CardRow } from '@/ui/cards/operationCardModel';

export function limitRows(limit: TargetLimit, settings?: FinanceSettings | null): CardRow[] {
  const { allocated, spent, waiting, allocatedOut, available } = limit;
  const rows: CardRow[] = [
    { label: 'Выделено', value: kopecks(allocated) },
    { label: 'Потрачено', value: kopecks(spent) },
    { label: 'Ожидает', value: kopecks(waiting) },
  ];
  if (allocatedOut > 0) rows.push({ label: 'Передано на наряды', value: kopecks(allocatedOut) });
  rows.push({ label: 'Доступно', value: kopecks(available), tone: available < 0 ? 'danger' : undefined });
  // Settings that are null or undefined say nothing about control, so no warning is given; an
  // empty settings object does bring it up.
  if (settings && !settings.require_allocation) {
    rows.push({ label: 'Контроль', value: 'выделение не требуется: расходы идут без лимита', tone: 'danger' });
  }
  return rows;
}

const STATUS_LABELS = { ok: 'в норме', warning: 'внимание: >80%', over: 'перерасход', no_data: 'нет факта' };
/**
 * A status without an entry here, such as ok, leaves the row untoned.
 */
const STATUS_TONES: { [status in BudgetStatus]?: CardRow['tone'] } = { over: 'danger', warning: 'primary' };

/**
 * A missing fact or percent becomes null and is tested as such, since 0 is a real value. Plan 100
 * with fact 150 leaves -50, while an unknown fact gives no remainder at all.
 */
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
  // The plan by articles is the one total where zero counts as absent.
  return [
    { label: 'План (общий)', value: knownMoney(total_budget), emptyText: 'не задан' },
    { label: 'План по статьям', value: plan_total ? money(plan_total) : null },
    {
      label: 'Факт (расходы)',
      value: knownMoney(fact_total),
      emptyText: available ? 'нет расходов' : 'финсервис недоступен',
    },
    { label: 'Остаток', value: knownMoney(balance) },
    {
      label: 'Исполнение',
      value: percent === null ? null : joinParts([`${percent}%`, labelOf(STATUS_LABELS, status, '')]),
      tone: status && STATUS_TONES[status],
    },
    ...rows.map(articleRow),
  ];
}
