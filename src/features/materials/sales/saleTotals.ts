/*
 * Adds up a sale for display, goods and delivery apart and then together. Each finished line is
 * taxed at its own rate and the results are summed, so lines with different rates can stand in one
 * sale.
 */
import type { Roubles } from '@/api/common/types';
import type { DeliveryPayload } from '@/api/stock/delivery';
import type { VatMode } from '@/api/stock/movements';
import { sumRoubles } from '@/core/text/numbers';
import { deliveryCharge } from '@/features/stock/rules/salePreview';
import { computeLine, type VatRate } from '@/features/stock/rules/vat';
import { numbersOf, type SaleLineDraft } from './saleDraft';

export interface SaleDocumentTotals {
  goodsExVat: Roubles;
  goodsVat: Roubles;
  goodsTotal: Roubles;
  deliveryExVat: Roubles;
  deliveryVat: Roubles;
  deliveryTotal: Roubles;
  subtotalExVat: Roubles;
  vatAmount: Roubles;
  /** What the buyer owes. */
  totalAmount: Roubles;
}

/** A line counts as soon as it has a quantity and a price, with or without its material. */
export function computeDocumentTotals(
  lines: readonly SaleLineDraft[],
  vatMode: VatMode,
  delivery: DeliveryPayload | null,
  deliveryVatRate: VatRate,
): SaleDocumentTotals {
  // Unfinished lines are dropped, not counted as zero: a line with a quantity of 3 and no price
  // adds nothing.
  const goods = lines.flatMap((line) => {
    const { quantity, price } = numbersOf(line);
    return quantity > 0 && price > 0 ? [computeLine(quantity, price, line.vatRate, vatMode)] : [];
  });
  // The delivery is computed as a line of quantity 1 under the same VAT mode. A negative charge is
  // raised to 0, so it can't lower what the buyer owes.
  const carriage = computeLine(1, Math.max(0, deliveryCharge(delivery)), deliveryVatRate, vatMode);
  const all = [...goods, carriage];
  return {
    goodsExVat: sumRoubles(goods, (line) => line.amountExVat),
    goodsVat: sumRoubles(goods, (line) => line.vatAmount),
    goodsTotal: sumRoubles(goods, (line) => line.amountWithVat),
    deliveryExVat: carriage.amountExVat,
    deliveryVat: carriage.vatAmount,
    deliveryTotal: carriage.amountWithVat,
    subtotalExVat: sumRoubles(all, (line) => line.amountExVat),
    vatAmount: sumRoubles(all, (line) => line.vatAmount),
    totalAmount: sumRoubles(all, (line) => line.amountWithVat),
  };
}
