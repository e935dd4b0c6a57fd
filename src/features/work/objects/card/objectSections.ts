/*
 * Builds the sections under an object's details from the card that readObjectCard returns. Limit,
 * budget and consumption are added here when there is something to show, while the four lists go
 * through listSection, which also gets the reload. The order of the array is the order of the
 * sections.
 */
import type { Id } from '@/api/common/types';
import type { ConsumptionReport } from '@/api/stock/consumption';
import type { StockBalance } from '@/api/stock/stock';
import { WORK_ORDER_STATUS_LABELS, type WorkOrder } from '@/api/work/workOrders';
import { addressOf } from '@/core/screen/addresses';
import { knownMoney, money, quantityText } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { operationRow } from '@/features/money/operation/moneyOnCards';
import { summarizeTargetLimit } from '@/features/money/rules/operationTotals';
import { movementRow } from '@/features/stock/movement/movementCard';
import { balanceAmount } from '@/features/stock/rules/stockSums';
import { listSection } from '@/ui/cards/listSections';
import type { CardRow, CardSection } from '@/ui/cards/operationCardModel';
import { budgetRows, limitRows } from './objectMoney';
import type { ObjectCard } from './readObjectCard';

/** The rest stands behind the section's link. */
const MOST_ROWS = 8;

/**
 * Each head is spread into its section or handed to listSection whole. The property name is for
 * lookup here and may differ from the section's own key, as it does for balances.
 */
const HEADS = {
  limit: { key: 'limit', title: 'Лимит средств', icon: 'cash-lock' },
  budget: { key: 'budget', title: 'Бюджет объекта', icon: 'chart-donut' },
  consumption: { key: 'consumption', title: 'Расход материалов за период', icon: 'sigma' },
  balances: { key: 'object_materials', title: 'Материалы на объекте', icon: 'package-variant-closed' },
  movements: { key: 'movements', title: 'Движения материалов', icon: 'package-variant' },
  operations: { key: 'operations', title: 'Деньги', icon: 'cash' },
  orders: { key: 'orders', title: 'Наряды', icon: 'file-document-edit-outline' },
} as const;

/**
 * The row has no value, so the empty text stands in its place and serves as the link's wording.
 */
const linkRow = (label: string, href: string): CardRow => ({ label, emptyText: 'Открыть', href, tone: 'primary' });

/**
 * Gives false for a zero count, which joinParts drops and the total row replaces by its own
 * wording.
 */
const unpriced = (count: number) => count > 0 && `без цены: ${count}`;

/**
 * Just the groups are cut; the totals come from the report and still cover those left out. A
 * report of 12 groups gives 8 rows, then the total, the stock and the link, 11 in all.
 */
const consumptionRows = ({ groups, totals }: ConsumptionReport, id: Id): CardRow[] => [
  ...groups.slice(0, MOST_ROWS).map(({ title, amount, without_cost_count }) => ({
    label: title,
    value: joinParts([money(amount), unpriced(without_cost_count)]),
  })),
  {
    label: `Итого израсходовано: ${money(totals.amount)}`,
    value: unpriced(totals.without_cost_count) || 'по себестоимости',
  },
  { label: 'Остаток на объекте — отдельно (не расход)', value: money(totals.stock_amount) },
  linkRow('Полный отчёт и Excel →', addressOf('/object-materials/[id]', { id })),
];

/**
 * The amount goes through knownMoney because a balance may have no known sum. Twelve balances give
 * 8 rows and the link.
 */
const balanceRows = (balances: StockBalance[], id: Id): CardRow[] => [
  ...balances.slice(0, MOST_ROWS).map((balance) => ({
    label: balance.material_title,
    value: joinParts([quantityText(balance.quantity, balance.unit), knownMoney(balanceAmount(balance))]),
  })),
  linkRow('Все остатки объекта →', addressOf('/materials', { tab: 'balances', object: id })),
];

/**
 * An order without a status gets null, not a label looked up for nothing.
 */
const orderRow = ({ title, status }: WorkOrder): CardRow => ({
  label: title,
  value: status ? labelOf(WORK_ORDER_STATUS_LABELS, status) : null,
});

/** What stands under the object's details. */
export function objectSections(card: ObjectCard, reload: () => unknown): CardSection[] {
  const { budget, consumption } = card;
  const { id } = card.object;
  // A falsy result, when the summary yields no limit for this object, leaves the whole section
  // out.
  const limit = summarizeTargetLimit(card.summary, 'object', id);
  return [
    ...(limit ? [{ ...HEADS.limit, rows: limitRows(limit, card.settings) }] : []),
    ...(budget ? [{ ...HEADS.budget, rows: budgetRows(budget) }] : []),
    ...(consumption && consumption.totals.amount > 0
      ? [{ ...HEADS.consumption, rows: consumptionRows(consumption, id) }]
      : []),
    ...listSection(card.balances, HEADS.balances, (balances) => balanceRows(balances, id), reload),
    ...listSection(card.movements, HEADS.movements, (movements) => movements.map(movementRow), reload),
    ...listSection(card.operations, HEADS.operations, (operations) => operations.map(operationRow), reload),
    ...listSection(card.orders, HEADS.orders, (orders) => orders.map(orderRow), reload),
  ];
}
