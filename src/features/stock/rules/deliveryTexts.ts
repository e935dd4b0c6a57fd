/*
 * Puts a delivery and the state of its posting into Russian words. The summary joins the parts
 * that apply in a fixed order, from the mode to the amounts; the posting label is a plain lookup.
 */
import type { Delivery, DeliveryMode } from '@/api/stock/delivery';
import { joinParts, labelOf } from '@/core/text/text';

const MODE_WORDS: Record<DeliveryMode, string> = {
  own: 'свой транспорт',
  hired: 'наёмный транспорт',
  pickup: 'самовывоз',
  rental: 'аренда техники',
};

/**
 * Keyed by any string, so the types don't warn of a status without a label.
 */
const FINANCE_LABELS: Record<string, string> = {
  posted: 'Доставка проведена',
  partial: 'Доставка проведена частично',
  failed: 'Доставка не проведена',
  pending: 'Доставка проводится…',
};

/** "наёмный транспорт · ООО «Везём» · услуга 1500 ₽ · затраты 800 ₽" */
export function deliverySummary(delivery: Delivery | null | undefined) {
  if (!delivery) return null;
  const { mode, rental_contract_number, price_amount, cost_amount } = delivery;
  return joinParts([
    labelOf(MODE_WORDS, mode, ''),
    delivery.include_in_price && 'включена в цену',
    delivery.equipment_title,
    delivery.carrier_counterparty_name,
    mode === 'rental' && rental_contract_number && `договор ${rental_contract_number}`,
    (price_amount ?? 0) > 0 && `услуга ${price_amount} ₽`,
    (cost_amount ?? 0) > 0 && `затраты ${cost_amount} ₽`,
  ]);
}

/**
 * A status that is not in the table, such as 'none', gives null.
 */
export const deliveryFinanceLabel = (status?: string | null) => FINANCE_LABELS[status ?? ''] ?? null;
