import type { Roubles } from '@/api/common/types';
import type { DeliveryPayload } from '@/api/stock/delivery';
import type { VatMode } from '@/api/stock/movements';
import { roundKopecks } from '@/core/text/numbers';
import { deliveryCharge } from '@/features/stock/rules/salePreview';
import { computeLine, type LineAmounts, type VatRate } from '@/features/stock/rules/vat';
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

const sumOf = (lines: LineAmounts[], field: keyof LineAmounts) =>
  roundKopecks(lines.reduce((sum, line) => sum + line[field], 0));

/** A line counts as soon as it has a quantity and a price, with or without its material. */
export function computeDocumentTotals(
  lines: readonly SaleLineDraft[],
  vatMode: VatMode,
  delivery: DeliveryPayload | null,
  deliveryVatRate: VatRate,
): SaleDocumentTotals {
  const goods = lines.flatMap((line) => {
    const { quantity, price } = numbersOf(line);
    return quantity > 0 && price > 0 ? [computeLine(quantity, price, line.vatRate, vatMode)] : [];
  });
  const carriage = computeLine(1, Math.max(0, deliveryCharge(delivery)), deliveryVatRate, vatMode);
  const all = [...goods, carriage];
  return {
    goodsExVat: sumOf(goods, 'amountExVat'),
    goodsVat: sumOf(goods, 'vatAmount'),
    goodsTotal: sumOf(goods, 'amountWithVat'),
    deliveryExVat: carriage.amountExVat,
    deliveryVat: carriage.vatAmount,
    deliveryTotal: carriage.amountWithVat,
    subtotalExVat: sumOf(all, 'amountExVat'),
    vatAmount: sumOf(all, 'vatAmount'),
    totalAmount: sumOf(all, 'amountWithVat'),
  };
}
