import type { Roubles } from '@/api/common/types';
import type { SettlementEntry, SupplierSettlement } from '@/api/money/settlement';
import { dateRu, dayRu, money, NONE, quantityText } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';
import type { SummaryItem } from '@/ui/lists/SummaryBar';

/** The figures above the entries. What couldn't be read is a dash: a zero would say that nothing is owed. */
export function settlementFigures(statement: SupplierSettlement | undefined, unread = false) {
  const text = (amount?: Roubles) => (unread ? NONE : money(amount ?? 0));
  const closing = statement?.closing_balance ?? 0;
  const items: SummaryItem[] = [
    { key: 'balance', label: closing >= 0 ? 'Мы должны' : 'Нам должны', value: text(Math.abs(closing)) },
    { key: 'accrued', label: 'Начислено', value: text(statement?.totals.accrued) },
    { key: 'paid', label: 'Оплачено', value: text(statement?.totals.paid) },
    { key: 'returned', label: 'Возвраты', value: text(statement?.totals.returned) },
  ];
  return { items, note: `Входящее сальдо: ${text(statement?.opening_balance)}` };
}

export const entryDetails = ({ date, material_title, quantity, unit, comment }: SettlementEntry) =>
  joinParts([
    // A bare day is the same day in every time zone.
    date?.includes('T') ? dateRu(date) : dayRu(date, NONE),
    material_title,
    isGiven(quantity) && quantityText(quantity, unit),
    comment,
  ]);
