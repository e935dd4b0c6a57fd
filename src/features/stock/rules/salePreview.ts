import type { Roubles } from '@/api/common/types';
import type { DeliveryPayload } from '@/api/stock/delivery';
import { roundKopecks } from '@/core/text/numbers';
import { carriesMoney } from './deliveryDraft';

/** What the buyer pays and what the sale earns. */
export interface SalePreview {
  goodsAmount: Roubles;
  /** Null while the cost of the goods is unknown; so is the margin then. */
  costAmount: Roubles | null;
  deliveryPrice: Roubles;
  deliveryCost: Roubles;
  totalToCustomer: Roubles;
  marginAmount: Roubles | null;
}

/** What the buyer pays for the delivery apart from the goods. */
export const deliveryCharge = (delivery: DeliveryPayload | null, replacingPrice?: Roubles | null) =>
  delivery && carriesMoney(delivery.mode) && !delivery.include_in_price
    ? (replacingPrice ?? delivery.price_amount ?? 0)
    : 0;

/** `replacingPrice` stands in for the delivery's own: the sale form gives it with VAT. */
export function computeSalePreviewFromTotals(
  goods: Roubles,
  cost: Roubles | null,
  delivery: DeliveryPayload | null,
  replacingPrice?: Roubles | null,
): SalePreview {
  const goodsAmount = roundKopecks(goods);
  const costAmount = cost === null ? null : roundKopecks(cost);
  const charge = deliveryCharge(delivery, replacingPrice);
  const deliveryCost = delivery && carriesMoney(delivery.mode) ? (delivery.cost_amount ?? 0) : 0;
  return {
    goodsAmount,
    costAmount,
    deliveryPrice: roundKopecks(charge),
    deliveryCost: roundKopecks(deliveryCost),
    totalToCustomer: roundKopecks(goodsAmount + charge),
    marginAmount: costAmount === null ? null : roundKopecks(goodsAmount - costAmount + charge - deliveryCost),
  };
}

export const computeSalePreview = (
  quantity: number,
  price: Roubles,
  unitCost: Roubles | null,
  delivery: DeliveryPayload | null,
) => computeSalePreviewFromTotals(quantity * price, unitCost === null ? null : quantity * unitCost, delivery);
