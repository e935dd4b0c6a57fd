/*
 * Words the consumption report for the summary bar, its note and the rows of the list.
 */
import type { ConsumptionGroup, ConsumptionReport } from '@/api/stock/consumption';
import { money, quantityText } from '@/core/text/format';
import { joinParts } from '@/core/text/text';
import type { SummaryItem } from '@/ui/lists/SummaryBar';

/**
 * Missing totals give zeros, so the bar keeps its four figures before the report arrives.
 */
export const consumptionFigures = (totals?: ConsumptionReport['totals']): SummaryItem[] => [
  { key: 'amount', label: 'Израсходовано', value: money(totals?.amount ?? 0) },
  { key: 'issued', label: 'Выдано', value: quantityText(totals?.issue_quantity ?? 0) },
  { key: 'writtenOff', label: 'Списано', value: quantityText(totals?.write_off_quantity ?? 0) },
  { key: 'stock', label: 'Остаток (не расход)', value: money(totals?.stock_amount ?? 0) },
];

/**
 * The note has room for one message, and unpriced movements come before the period because they
 * mean the sum is incomplete.
 */
export const consumptionNote = ({ totals, date_from, date_to }: ConsumptionReport) =>
  totals.without_cost_count > 0
    ? `Без цены: ${totals.without_cost_count} движений — в сумму не вошли`
    : `Период ${date_from} — ${date_to}`;

/**
 * Reversals are named when their amount isn't zero; the other three parts stay even at zero.
 */
export const groupText = ({ amount, issue_quantity, write_off_quantity, reversal_amount }: ConsumptionGroup) =>
  joinParts([
    money(amount),
    `выдано ${quantityText(issue_quantity)}`,
    `списано ${quantityText(write_off_quantity)}`,
    reversal_amount ? `сторно ${money(reversal_amount)}` : null,
  ]);
