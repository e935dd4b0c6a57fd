import type { Roubles } from '@/api/common/types';
import type { MaterialReceipt, ReceiptToolLine } from '@/api/materials/receipts';
import type { MaterialMovement, MovementType } from '@/api/stock/movements';
import type { StockBalance } from '@/api/stock/stock';
import { money, quantityText } from '@/core/text/format';
import { isGiven, roundKopecks, roundQuantity, sumOf, sumRoubles } from '@/core/text/numbers';

type Priced = Pick<StockBalance, 'quantity' | 'unit' | 'avg_price'>;
type Line = Pick<MaterialMovement, 'quantity' | 'price' | 'amount'>;
type Amounts = readonly (Roubles | null | undefined)[];

const valued = (amounts: Amounts) => ({
  total: sumRoubles(amounts, (amount) => amount),
  withoutPrice: amounts.filter((amount) => !isGiven(amount)).length,
});

export const hasPrice = ({ avg_price }: Priced) => isGiven(avg_price);
const costOf = ({ quantity, avg_price }: Priced) => (quantity || 0) * (avg_price ?? 0);

/** What a balance is worth at its average price; null without one. */
export const balanceAmount = (balance: Priced) => (hasPrice(balance) ? roundKopecks(costOf(balance)) : null);

/** The figures of the balances tab: the total is that of the rounded rows, as they are shown. */
export const balancesSummary = (balances: readonly Priced[]) => ({
  positions: balances.length,
  ...valued(balances.map(balanceAmount)),
});

/** The figures of a place's card: here the cost is rounded once, at the end. */
export const summarizeStock = (balances: readonly Priced[]) => ({
  positions: balances.length,
  quantity: roundKopecks(sumOf(balances, ({ quantity }) => quantity)),
  cost: sumRoubles(balances, costOf),
  noPrice: balances.filter((balance) => !hasPrice(balance)).length,
});

/** "12.5 м · 40,00 ₽/ед · 500,00 ₽" */
export function balanceValue(balance: Priced): string {
  const amount = quantityText(balance.quantity, balance.unit);
  if (!hasPrice(balance)) return `${amount} · без цены`;
  return `${amount} · ${money(balance.avg_price)}/ед · ${money(costOf(balance))}`;
}

export function movementsSummary(
  movements: readonly Pick<MaterialMovement, 'movement_type' | 'amount' | 'margin_amount'>[],
) {
  const total = (type: MovementType, field: 'amount' | 'margin_amount' = 'amount') =>
    sumRoubles(movements, (movement) => (movement.movement_type === type ? movement[field] : 0));
  return {
    operations: movements.length,
    receipts: total('receipt'),
    transfers: total('transfer'),
    sales: total('sale'),
    margin: total('sale', 'margin_amount'),
  };
}

/** Of a movement, or of a receipt's material line. */
export const movementLineAmount = ({ amount, price, quantity }: Line) =>
  amount ?? (isGiven(price) ? roundKopecks(price * quantity) : null);

export const movementCostAmount = ({ cost_amount }: Pick<MaterialMovement, 'cost_amount'>) => cost_amount ?? null;

/** The figures of one receipt document; tools count piece by piece. */
export function receiptSummary(
  materials: readonly Line[],
  tools: readonly Pick<ReceiptToolLine, 'quantity' | 'amount'>[] = [],
) {
  return {
    positions: roundQuantity(materials.length + sumOf(tools, ({ quantity }) => quantity)),
    ...valued([...materials.map(movementLineAmount), ...tools.map(({ amount }) => amount)]),
  };
}

export const receiptsSummary = (receipts: readonly Pick<MaterialReceipt, 'items_count'>[]) => ({
  documents: receipts.length,
  positions: sumOf(receipts, ({ items_count }) => items_count),
});
