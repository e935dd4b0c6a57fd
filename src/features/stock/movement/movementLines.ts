import { type MaterialMovement, MOVEMENT_LABELS } from '@/api/stock/movements';
import { dateRu, knownMoney } from '@/core/text/format';
import { joinParts, labelOf } from '@/core/text/text';
import { deliveryFinanceLabel, deliverySummary } from '@/features/stock/rules/deliveryTexts';
import { saleFinanceWarning } from '@/features/stock/rules/movementTexts';

export const isSale = ({ movement_type }: MaterialMovement) => movement_type === 'sale';

/** A sale is taken back by a return document, and a reversal not at all. The server may refuse others too. */
export const offersReversal = (movement: MaterialMovement) =>
  !isSale(movement) && !movement.reversal_of_id && !movement.is_reversed;

/** The entries of one list, each marked that another of them takes back. */
export function withReversals<Entry extends MaterialMovement>(entries: readonly Entry[]): Entry[] {
  const reversed = new Set(entries.map(({ reversal_of_id }) => reversal_of_id));
  return entries.map((entry) => (reversed.has(entry.id) ? { ...entry, is_reversed: true } : entry));
}

export const typeLabel = ({ movement_type }: Pick<MaterialMovement, 'movement_type'>) =>
  labelOf(MOVEMENT_LABELS, movement_type);

/** "кому: Иванов"; null when there is nothing to name. */
export const captioned = (caption: string, text?: string | null) => (text ? `${caption} ${text}` : null);

export function movementDay({ movement_date, created_at }: MaterialMovement) {
  const moment = movement_date || created_at;
  return moment ? dateRu(moment) : null;
}

type Route = Pick<MaterialMovement, 'from_location_name' | 'to_location_name'>;

/** "Склад → Объект", or the one end that is known; of goods, tools and machines alike. */
export function routeText({ from_location_name: from, to_location_name: to }: Route) {
  if (from && to) return `${from} → ${to}`;
  return captioned('→', to) ?? captioned('из', from);
}

export const postedBy = ({ created_by_name }: MaterialMovement) => captioned('провёл:', created_by_name);

export const reversalText = ({ reversal_of_id, reversal_reason }: MaterialMovement) =>
  reversal_of_id ? joinParts(['Сторно', reversal_reason], ': ') : null;

export const marginText = ({ margin_amount }: MaterialMovement) => captioned('маржа', knownMoney(margin_amount));

export function deliveryLine({ delivery }: MaterialMovement) {
  const summary = deliverySummary(delivery);
  return summary ? joinParts([`Доставка: ${summary}`, deliveryFinanceLabel(delivery?.finance_status)]) : null;
}

export const financeWarning = (sale: Pick<MaterialMovement, 'sale_finance_status' | 'sale_finance_error'>) =>
  saleFinanceWarning(sale.sale_finance_status, sale.sale_finance_error);
