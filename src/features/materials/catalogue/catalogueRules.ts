/*
 * Turns stock balances into the one-line summary of a material. aggregateStock makes a single pass
 * over the rows of all materials, and stockLine then words the entry of one of them. The total
 * comes from the material itself; the balances add only the transit quantity and the value.
 */
import type { Id, Roubles } from '@/api/common/types';
import type { Material } from '@/api/materials/materials';
import type { StockBalance } from '@/api/stock/stock';
import { money, NONE, quantityText } from '@/core/text/format';
import { isGiven, roundQuantity } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';
import { hasPrice } from '@/features/stock/rules/stockSums';

/** What the balances of all places say about one material. */
export interface StockAggregate {
  transitQuantity: number;
  /** Null when no place knows a price. */
  value: Roubles | null;
}

export function aggregateStock(balances: readonly StockBalance[]) {
  const byMaterial = new Map<Id, StockAggregate>();
  for (const row of balances) {
    // The value starts as null, not 0, so a material without any priced row stays apart from one
    // that is worth nothing.
    const { transitQuantity, value } = byMaterial.get(row.material_id) ?? { transitQuantity: 0, value: null };
    byMaterial.set(row.material_id, {
      transitQuantity: roundQuantity(transitQuantity + (row.is_transit ? Number(row.quantity) : 0)),
      value: hasPrice(row) ? (value ?? 0) + row.quantity * (row.avg_price ?? 0) : value,
    });
  }
  return byMaterial;
}

/** "т · арт. ЦЕМ-500 · остаток 12 (в т.ч. в пути 2) · на сумму 106 800,00 ₽" */
export function stockLine({ unit, article, total_balance, is_archived }: Material, stock?: StockAggregate) {
  const { transitQuantity = 0, value = null } = stock ?? {};
  // Joined separately, so that the transit note follows the balance directly instead of becoming a
  // part of its own after a dot.
  const counted = joinParts([
    unit || NONE,
    article && `арт. ${article}`,
    isGiven(total_balance) && `остаток ${quantityText(total_balance)}`,
  ]);
  // Compared with null because a sum of zero must still be shown.
  return joinParts([
    transitQuantity > 0 ? `${counted} (в т.ч. в пути ${transitQuantity})` : counted,
    value !== null && `на сумму ${money(value)}`,
    is_archived && 'в архиве',
  ]);
}
