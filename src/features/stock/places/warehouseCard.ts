/*
 * Reads a warehouse with its balances and movements and shapes them for its card. What
 * readWarehouse returns goes to stockSections, which turns both lists into linked rows, while
 * stockFigures takes the plain balances and sums them up.
 */
import type { Id } from '@/api/common/types';
import { getWarehouse } from '@/api/materials/materials';
import { getMovements, type MaterialMovement, MOVEMENT_LABELS } from '@/api/stock/movements';
import { getBalances, type StockBalance } from '@/api/stock/stock';
import { dateRu, knownMoney, money } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { movementHref } from '@/features/stock/movement/movementCard';
import { balanceValue, hasPrice, summarizeStock } from '@/features/stock/rules/stockSums';
import { listSection, readCardList } from '@/ui/cards/listSections';
import type { CardRow } from '@/ui/cards/operationCardModel';
import type { SummaryItem } from '@/ui/lists/SummaryBar';

/**
 * Caps the rows of each section. Movements are requested with a limit of 20, so it is the balances
 * that this can cut: of 45, the first 30 become rows.
 */
const MOST_ROWS = 30;

/**
 * The material id is encoded because it stands in a query string, where an & or # inside it would
 * cut it short.
 */
const balanceRow = (balance: StockBalance): CardRow => ({
  label: balance.material_title,
  value: balanceValue(balance),
  href: `/materials?tab=materials&material=${encodeURIComponent(balance.material_id)}`,
  tone: hasPrice(balance) ? 'primary' : 'muted',
});

const movementRow = (movement: MaterialMovement): CardRow => ({
  label: joinParts([labelOf(MOVEMENT_LABELS, movement.movement_type), movement.material_title]),
  value: joinParts([
    joinParts([movement.quantity, movement.unit], ' '),
    knownMoney(movement.amount),
    movement.movement_date && dateRu(movement.movement_date),
  ]),
  href: movementHref(movement.id),
  tone: 'primary',
});

/** A warehouse with what lies in it; either list may fail without the other. */
export async function readWarehouse(org: Id, id: Id) {
  // Read first and outside readCardList: if it fails, the whole read rejects and neither list is
  // requested.
  const warehouse = await getWarehouse(org, id);
  const [balances, movements] = await Promise.all([
    readCardList(getBalances(org, { warehouse_id: id, location_type: 'warehouse' }), 'Не удалось загрузить остатки'),
    readCardList(
      getMovements(org, { location_type: 'warehouse', location_id: id, limit: 20 }),
      'Не удалось загрузить движения',
    ),
  ]);
  return { warehouse, balances, movements };
}

/**
 * Gives listSection a function over the whole list; the cut comes before the mapping, so rows past
 * the cap are not built.
 */
function firstRows<T>(toRow: (item: T) => CardRow) {
  return (items: T[]) => items.slice(0, MOST_ROWS).map(toRow);
}

/**
 * Derived from readWarehouse, so a change in what it returns for the lists reaches the sections
 * through the types.
 */
type Contents = Pick<Awaited<ReturnType<typeof readWarehouse>>, 'balances' | 'movements'>;

export const stockSections = ({ balances, movements }: Contents, reload: () => unknown) => [
  ...listSection(balances, { key: 'stock', title: 'Остатки', icon: 'warehouse' }, firstRows(balanceRow), reload),
  ...listSection(
    movements,
    { key: 'movements', title: 'Движения', icon: 'package-variant' },
    firstRows(movementRow),
    reload,
  ),
];

/** The figures above the card; none for an empty warehouse. */
export function stockFigures(balances: readonly StockBalance[]): SummaryItem[] {
  // Sums all the balances passed in, not just those that fit under the row cap.
  const { positions, quantity, cost, noPrice } = summarizeStock(balances);
  if (!positions) return [];
  const unpriced: SummaryItem = { key: 'noPrice', label: 'Без цены', value: `${noPrice} поз.`, tone: 'warning' };
  return [
    { key: 'positions', label: 'Позиций', value: String(positions) },
    { key: 'quantity', label: 'Единиц', value: String(quantity) },
    { key: 'cost', label: 'Стоимость остатков', value: money(cost) },
    ...(noPrice ? [unpriced] : []),
  ];
}
