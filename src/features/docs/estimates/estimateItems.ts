/*
 * Works out the figures of an estimate's items. The amount of one item feeds the summary, which
 * adds up the known amounts and counts the items without one.
 */
import type { Roubles } from '@/api/common/types';
import type { EstimateItem } from '@/api/docs/estimates';
import { isGiven, roundKopecks, sumRoubles } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';

export interface EstimateSummary {
  positions: number;
  total: Roubles;
  /** How many items have no amount. */
  noPrice: number;
}

export const ITEMS_FAILED = 'Не удалось загрузить позиции';

export const estimateItemTitle = ({ title, name }: EstimateItem) => title ?? name ?? 'позиция';

/**
 * A quantity of 0 is left out like a missing one, so just the unit remains.
 */
export const volumeText = ({ quantity, unit }: EstimateItem) => joinParts([quantity || '', unit], ' ');

export function estimateItemAmount({ total, quantity, price }: EstimateItem): Roubles | null {
  // A total of 0 is still given: 3 at 5 with total 0 amounts to 0, not 15.
  if (isGiven(total)) return total;
  return isGiven(quantity) && isGiven(price) ? roundKopecks(quantity * price) : null;
}

export function summarizeEstimate(items: EstimateItem[]): EstimateSummary {
  const amounts = items.map(estimateItemAmount).filter(isGiven);
  return {
    positions: items.length,
    total: sumRoubles(amounts, Number),
    noPrice: items.length - amounts.length,
  };
}
