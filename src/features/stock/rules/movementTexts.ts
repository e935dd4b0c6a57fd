import { joinParts } from '@/core/text/text';

/** Where the cost of the goods that left was taken from. */
export const COST_SOURCE_LABELS = {
  location_avg: 'средняя цена места',
  material_avg: 'средняя цена материала',
  transfer: 'перенос стоимости',
  sale: 'себестоимость продажи',
  reversal: 'сторно себестоимости',
  missing: 'цены нет',
};

/** Says that the money of a sale did not reach the ledger; null while nothing went wrong. */
export function saleFinanceWarning(status: string | null | undefined, error?: string | null) {
  if (!status || ['posted', 'none', 'pending'].includes(status)) return null;
  return joinParts([status === 'partial' ? 'Финансы проведены частично' : 'Финансы не проведены', error], ': ');
}
