/*
 * Sums up the balances of a place and writes one balance as a line of text. Both use the same
 * cost, quantity times average price, in which a missing price counts as 0; hasPrice is what tells
 * unpriced stock from stock priced at 0.
 */
import type { StockBalance } from '@/api/stock/stock';
import { money } from '@/core/text/format';
import { joinParts } from '@/core/text/text';

type Priced = Pick<StockBalance, 'quantity' | 'unit' | 'avg_price'>;

export const hasPrice = ({ avg_price }: Priced) => avg_price !== null && avg_price !== undefined;
const costOf = ({ quantity, avg_price }: Priced) => (quantity || 0) * (avg_price ?? 0);
const toHundredths = (value: number) => Math.round(value * 100) / 100;
/**
 * Rounding comes after the adding, which also drops float noise: 0.1 + 0.2 gives
 * 0.30000000000000004 and leaves as 0.3.
 */
const sumOf = (values: number[]) => toHundredths(values.reduce((sum, value) => sum + value, 0));

/** What a place holds; the cost counts only what has a price, and is rounded once, at the end. */
export const summarizeStock = (balances: readonly Priced[]) => ({
  positions: balances.length,
  quantity: sumOf(balances.map(({ quantity }) => quantity || 0)),
  cost: sumOf(balances.map(costOf)),
  noPrice: balances.filter((balance) => !hasPrice(balance)).length,
});

/** "12.5 м · 40,00 ₽/ед · 500,00 ₽" */
export function balanceValue(balance: Priced): string {
  const amount = joinParts([balance.quantity, balance.unit], ' ');
  if (!hasPrice(balance)) return `${amount} · без цены`;
  return `${amount} · ${money(balance.avg_price)}/ед · ${money(costOf(balance))}`;
}
