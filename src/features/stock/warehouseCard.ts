/*
 * Turns the balances and movements of a warehouse into rows, sections and figures for its card.
 * Each load becomes its own section, so a failure of one leaves the other readable. The figures
 * are computed from all the balances given, not just from the rows listed.
 */
import { type MaterialMovement, MOVEMENT_LABELS } from '@/api/movements';
import type { StockBalance } from '@/api/stock';
import { dateRu, money } from '@/core/format';
import { path } from '@/core/path';
import { joinParts, labelOf } from '@/core/text';
import type { Loaded } from '@/core/useLoad';
import type { CardRow, CardSection } from '@/ui/operationCardModel';
import type { SummaryItem } from '@/ui/SummaryBar';
import { balanceValue, hasPrice, summarizeStock } from './stockSummary';

/**
 * Limits the rows of each section but not the count in its title: 45 balances give "Остатки (45)"
 * above 30 rows.
 */
const MOST_ROWS = 30;

/**
 * The id goes into a query string, so it is encoded, or a character such as & would cut it short.
 */
const balanceRow = (balance: StockBalance): CardRow => ({
  label: balance.material_title,
  value: balanceValue(balance),
  href: `/materials?tab=materials&material=${encodeURIComponent(balance.material_id)}`,
  tone: hasPrice(balance) ? 'primary' : 'muted',
});

/**
 * The amount is checked against null and undefined, not for truth, so that a sum of zero is still
 * shown.
 */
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

/** What couldn't be read is said in its section, so that it doesn't look like none. */
function sectionOf<T>(
  { data = [], error, loading, reload }: Loaded<T[]>,
  section: Pick<CardSection, 'key' | 'title' | 'icon'>,
  toRow: (item: T) => CardRow,
): CardSection[] {
  // A failed load gives a row that says so and retries when pressed. It stands above any data that
  // is still there.
  const failure: CardRow[] = error
    ? [{ label: error, value: 'Повторить', onPress: reload, icon: 'alert-circle-outline' }]
    : [];
  const waiting: CardRow[] = loading ? [{ label: 'Загрузка…', value: ' ' }] : [];
  const rows = [...failure, ...waiting, ...data.slice(0, MOST_ROWS).map(toRow)];
  const title = data.length ? `${section.title} (${data.length})` : section.title;
  // No section at all when nothing was loaded, is loading or has failed. An array, so that the
  // caller can spread none or one.
  return rows.length ? [{ ...section, title, rows }] : [];
}

export const stockSections = (balances: Loaded<StockBalance[]>, movements: Loaded<MaterialMovement[]>) => [
  ...sectionOf(balances, { key: 'stock', title: 'Остатки', icon: 'warehouse' }, balanceRow),
  ...sectionOf(movements, { key: 'movements', title: 'Движения', icon: 'package-variant' }, movementRow),
];

/** The figures above the card; none for an empty warehouse. */
export function stockFigures(balances: readonly StockBalance[]): SummaryItem[] {
  const { positions, quantity, cost, noPrice } = summarizeStock(balances);
  // Returns before the figures are built, so an empty warehouse shows no row of zeros. The warning
  // about missing prices is added only when its count isn't zero.
  if (!positions) return [];
  const unpriced: SummaryItem = { key: 'noPrice', label: 'Без цены', value: `${noPrice} поз.`, tone: 'warning' };
  return [
    { key: 'positions', label: 'Позиций', value: String(positions) },
    { key: 'quantity', label: 'Единиц', value: String(quantity) },
    { key: 'cost', label: 'Стоимость остатков', value: money(cost) },
    ...(noPrice ? [unpriced] : []),
  ];
}
