import type { Id } from '@/api/common/types';
import { getWarehouse } from '@/api/materials/materials';
import { getMovements, type MaterialMovement, MOVEMENT_LABELS } from '@/api/stock/movements';
import { getBalances, type StockBalance } from '@/api/stock/stock';
import { detailFromError } from '@/core/server/errors';
import { path } from '@/core/server/path';
import { dateRu, money } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { balanceValue, hasPrice, summarizeStock } from '@/features/stock/rules/stockSums';
import type { CardRow, CardSection } from '@/ui/cards/operationCardModel';
import type { SummaryItem } from '@/ui/lists/SummaryBar';

const MOST_ROWS = 30;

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
    movement.amount !== null && movement.amount !== undefined && money(movement.amount),
    movement.movement_date && dateRu(movement.movement_date),
  ]),
  href: path`/materials/movements/${movement.id}`,
  tone: 'primary',
});

interface Part<T> {
  items: T[];
  error?: string;
}

const partOf = <T>(read: Promise<T[]>, fallback: string): Promise<Part<T>> =>
  read.then(
    (items) => ({ items }),
    (failure) => ({ items: [], error: detailFromError(failure, fallback) }),
  );

/** A warehouse with what lies in it; either list may fail without the other. */
export async function readWarehouse(org: Id, id: Id) {
  const warehouse = await getWarehouse(org, id);
  const [balances, movements] = await Promise.all([
    partOf(getBalances(org, { warehouse_id: id, location_type: 'warehouse' }), 'Не удалось загрузить остатки'),
    partOf(
      getMovements(org, { location_type: 'warehouse', location_id: id, limit: 20 }),
      'Не удалось загрузить движения',
    ),
  ]);
  return { warehouse, balances, movements };
}

/** What couldn't be read is said in its section, so that it doesn't look like none. */
function sectionOf<T>(
  { items, error }: Part<T>,
  { title, ...section }: Pick<CardSection, 'key' | 'title' | 'icon'>,
  toRow: (item: T) => CardRow,
  reload: () => unknown,
): CardSection[] {
  if (error) {
    const failure: CardRow = { label: error, value: 'Повторить', onPress: reload, icon: 'alert-circle-outline' };
    return [{ ...section, title, rows: [failure] }];
  }
  if (!items.length) return [];
  return [{ ...section, title: `${title} (${items.length})`, rows: items.slice(0, MOST_ROWS).map(toRow) }];
}

type Contents = Pick<Awaited<ReturnType<typeof readWarehouse>>, 'balances' | 'movements'>;

export const stockSections = ({ balances, movements }: Contents, reload: () => unknown) => [
  ...sectionOf(balances, { key: 'stock', title: 'Остатки', icon: 'warehouse' }, balanceRow, reload),
  ...sectionOf(movements, { key: 'movements', title: 'Движения', icon: 'package-variant' }, movementRow, reload),
];

/** The figures above the card; none for an empty warehouse. */
export function stockFigures(balances: readonly StockBalance[]): SummaryItem[] {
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
