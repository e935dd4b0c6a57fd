/*
 * Prints the totals of a set of movements as a summary bar. The sums come from movementsSummary;
 * this component only labels and formats them.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import type { MaterialMovement } from '@/api/stock/movements';
import { money } from '@/core/text/format';
import { movementsSummary } from '@/features/stock/rules/stockSums';
import { SummaryBar } from '@/ui/lists/SummaryBar';

interface MovementFiguresProps {
  movements: readonly MaterialMovement[];
  note?: string;
  style?: StyleProp<ViewStyle>;
}

/** What some movements come to. */
export function MovementFigures({ movements, note, style }: MovementFiguresProps) {
  // The count of operations is printed as a plain number and the other four as money. An empty
  // list still gives five items.
  const { operations, receipts, transfers, sales, margin } = movementsSummary(movements);
  const items = [
    { key: 'operations', label: 'Операций', value: String(operations) },
    { key: 'receipts', label: 'Поступления', value: money(receipts) },
    { key: 'transfers', label: 'Перемещения', value: money(transfers) },
    { key: 'sales', label: 'Продажи', value: money(sales) },
    { key: 'margin', label: 'Маржа', value: money(margin) },
  ];
  return <SummaryBar items={items} note={note} style={style} />;
}
