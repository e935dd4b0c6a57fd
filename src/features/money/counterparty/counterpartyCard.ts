/*
 * Turns a counterparty's dealings into the rows and sections of its card, and the totals of its
 * services into a strip of figures. Each kind of record has a small function that makes one row,
 * `counted` wraps the rows into a section, and `dealingSections` sets the order and drops what is
 * empty. Nothing is loaded here.
 */
import type { Id } from '@/api/common/types';
import type { SaleDocument } from '@/api/materials/saleDocuments';
import {
  type CounterpartyOffset,
  type CounterpartyService,
  SERVICE_STATUS_LABELS,
} from '@/api/money/counterpartyServices';
import { addressOf } from '@/core/screen/addresses';
import { dateRu, knownMoney, money } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { operationRow } from '@/features/money/operation/moneyOnCards';
import { movementRow } from '@/features/stock/movement/movementCard';
import type { CardRow, CardSection } from '@/ui/cards/operationCardModel';
import type { IconName } from '@/ui/controls/Icon';
import type { SummaryItem } from '@/ui/lists/SummaryBar';
import type { ObligationTotals } from './obligations';
import type { CounterpartyDealings } from './readCounterparty';

export function obligationFigures({ total, offset, paid, remaining }: ObligationTotals): SummaryItem[] {
  // A counterparty without services, or with only canceled ones, gets no strip instead of a row of
  // zeros.
  if (total <= 0) return [];
  return [
    { key: 'total', label: 'Обязательства', value: money(total) },
    { key: 'offset', label: 'Зачтено', value: money(offset) },
    { key: 'paid', label: 'Оплачено', value: money(paid) },
    { key: 'remaining', label: 'Остаток', value: money(remaining), tone: remaining > 0 ? 'warning' : 'income' },
  ];
}

/**
 * Joins a label with its date; a record without a date keeps just the label.
 */
const dated = (label: string, date?: string | null) => joinParts([label, date && dateRu(date)]);
/**
 * For a sale with the id 's' this gives /materials?tab=sales&sale=s. Rows of sales and of offsets
 * share it, so an offset leads to the sale behind it.
 */
const saleHref = (sale?: Id | null) => addressOf('/materials', { tab: 'sales', sale });

/**
 * The status stands in for an unknown amount, and without either the value is null.
 */
const serviceRow = ({ number, service_date, amount, status }: CounterpartyService): CardRow => ({
  label: dated(number || 'Услуга', service_date),
  value: knownMoney(amount) ?? (status ? labelOf(SERVICE_STATUS_LABELS, status) : null),
});

const saleRow = ({ id, number, sale_date, total_amount }: SaleDocument): CardRow => ({
  label: dated(number || 'РН', sale_date),
  value: knownMoney(total_amount),
  href: saleHref(id),
  tone: 'primary',
});

/**
 * A canceled offset stays in the list, muted and marked as such, although `summarizeObligations`
 * leaves it out of the sums.
 */
const offsetRow = ({ offset_date, status, amount, comment, sale_id }: CounterpartyOffset): CardRow => ({
  label: `${dateRu(offset_date)} · ${status === 'canceled' ? 'отменён' : 'зачтено'}`,
  value: joinParts([money(amount), comment]),
  href: saleHref(sale_id),
  tone: status === 'canceled' ? 'muted' : 'primary',
});

/**
 * A positive balance is what the organization owes, a negative one what the supplier owes. For
 * -250 the row says that the supplier owes 250,00 ₽, as the words already carry the sign.
 */
function settlementRows(id: Id, balance = 0): CardRow[] {
  // Less than a kopeck is taken as settled. A settlement that couldn't be read arrives as
  // undefined, becomes 0 and gives no row either.
  if (Math.abs(balance) < 0.01) return [];
  return [
    {
      label: balance >= 0 ? 'Мы должны поставщику' : 'Поставщик должен нам',
      value: `${money(Math.abs(balance))} · сверка и оплата`,
      href: addressOf('/settlement/[id]', { id }),
      tone: 'primary',
    },
  ];
}

/**
 * The number in the title counts the rows passed in, which is how many were read and not how many
 * exist.
 */
const counted = (key: string, title: string, icon: IconName, defaultOpen: boolean, rows: CardRow[]): CardSection => ({
  key,
  title: `${title} (${rows.length})`,
  icon,
  defaultOpen,
  rows,
});

/** The sections under the requisites: those that have something to show. */
export function dealingSections(dealings: CounterpartyDealings): CardSection[] {
  const { counterparty, operations, services, sales, offsets, settlement, movements } = dealings;
  // The order here is the order on the card.
  const sections: CardSection[] = [
    counted('operations', 'Деньги', 'cash', true, operations.map(operationRow)),
    counted('services', 'Услуги', 'briefcase-outline', false, services.map(serviceRow)),
    counted('sales', 'Продажи', 'cart-outline', false, sales.map(saleRow)),
    counted('offsets', 'Зачёты', 'swap-horizontal-bold', true, offsets.map(offsetRow)),
    {
      key: 'settlement',
      title: 'Взаиморасчёты с поставщиком',
      icon: 'scale-balance',
      defaultOpen: true,
      rows: settlementRows(counterparty.id, settlement?.closing_balance),
    },
    counted('movements', 'Движения материалов', 'package-variant', false, movements.map(movementRow)),
  ];
  // Filtering comes last, so a title with a count of zero is never shown.
  return sections.filter(({ rows }) => rows.length > 0);
}
