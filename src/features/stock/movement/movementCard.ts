/*
 * Builds the model that the movement card draws, and the rows and addresses by which other cards
 * lead to a movement or a posting. The detail from the server is split by question (what, where,
 * who, when, which document), and a small function makes the rows for each. A null value keeps a
 * row on the card with a placeholder, while an undefined one hides it, so the choice between the
 * two is deliberate throughout. Nothing is loaded or stored here.
 */
import type { Id } from '@/api/common/types';
import type { MaterialMovement, MovementDetail, ReversalLink } from '@/api/stock/movements';
import { locationHref } from '@/api/stock/places';
import { addressOf } from '@/core/screen/addresses';
import { path } from '@/core/server/path';
import { dateRu, dateTimeRu, knownMoney, kopecks, money, quantityText } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import { COST_SOURCE_LABELS } from '@/features/stock/rules/movementTexts';
import { movementLineAmount } from '@/features/stock/rules/stockSums';
import type { CardAmount, CardBadge, CardRow, CardSection, OperationCardModel } from '@/ui/cards/operationCardModel';
import { isSale, marginText, typeLabel } from './movementLines';

type Transaction = NonNullable<MovementDetail['finance_transactions']>[number];

export const movementHref = (id: Id) => path`/materials/movements/${id}`;

/** A movement on another record's card, leading to its own. */
export const movementRow = (movement: MaterialMovement): CardRow => ({
  label: joinParts([typeLabel(movement), movement.material_title]),
  value: joinParts([quantityText(movement.quantity, movement.unit), knownMoney(movement.amount)]),
  href: movementHref(movement.id),
  tone: 'primary',
});

/**
 * A broken link has no posting to open, so it gives no address and the row stays plain text.
 */
export const financeHref = ({ id, link_broken }: Transaction) => (link_broken ? undefined : path`/money/${id}`);

/**
 * Keyed by plain string, because the server may send a status that is not listed; badgeOf then
 * falls back to a neutral badge.
 */
const SALE_BADGES: Record<string, CardBadge> = {
  posted: { label: 'Проведено', tone: 'success' },
  failed: { label: 'Ошибка проводки', tone: 'danger' },
  partial: { label: 'Проводится', tone: 'warning' },
  pending: { label: 'Проводится', tone: 'warning' },
};

/**
 * The order decides: being a reversal comes first, then having been reversed, and the finance
 * status counts only for a sale that is neither. A sale with status "none" is not in the table and
 * gets the neutral "Проводится"; a sale without a status gets no badge.
 */
function badgeOf({ movement, reversal }: MovementDetail): CardBadge | null {
  if (movement.reversal_of_id) return { label: 'Сторно', tone: 'warning' };
  if (reversal) return { label: 'Сторнировано', tone: 'danger' };
  const status = isSale(movement) && movement.sale_finance_status;
  return status ? (SALE_BADGES[status] ?? { label: 'Проводится', tone: 'neutral' }) : null;
}

/**
 * Only sales and receipts carry a sign; a transfer or a write-off gets 0, which means none. A
 * receipt's reversal of -1500 gives value -1500 with sign -1. A missing amount gives null, but an
 * amount of 0 is kept.
 */
function amountOf(movement: MaterialMovement): CardAmount | null {
  const value = movementLineAmount(movement);
  if (value === null) return null;
  const isSigned = isSale(movement) || movement.movement_type === 'receipt';
  // Beside a sign the card prints only the size, and the amount of a reversal may be negative.
  const sign = value < 0 ? -1 : 1;
  return { value, sign: isSigned ? sign : 0, caption: isSale(movement) ? marginText(movement) : null };
}

function whatRows(movement: MaterialMovement): CardRow[] {
  const { material_id, cost_source, vat_rate, vat_amount } = movement;
  // A movement without a known cost loses the whole row, unlike the price and the sum, which stay
  // as a dash.
  const cost = knownMoney(movement.cost_amount);
  return [
    {
      label: 'Материал',
      value: movement.material_title,
      href: addressOf('/materials', { tab: 'materials', material: material_id }),
      tone: 'primary',
    },
    {
      label: 'Себестоимость',
      value: cost ? joinParts([cost, labelOf(COST_SOURCE_LABELS, cost_source, '')]) : undefined,
      tone: 'muted',
    },
    { label: 'Операция', value: typeLabel(movement) },
    { label: 'Количество', value: quantityText(movement.quantity, movement.unit) },
    { label: 'Цена', value: knownMoney(movement.price) },
    { label: 'Сумма', value: knownMoney(movement.amount) },
    { label: 'НДС', value: isGiven(vat_rate) ? `${vat_rate}% · ${money(vat_amount ?? 0)}` : null },
    { label: 'Сумма с НДС', value: knownMoney(movement.amount_with_vat) },
    { label: 'Комментарий', value: movement.comment, emptyText: 'без комментария' },
  ];
}

/**
 * A row without a name disappears, so a receipt shows only where the goods went. A name without a
 * type and id is still shown, but does not lead anywhere.
 */
function whereRows(movement: MaterialMovement): CardRow[] {
  const { work_object_id, work_order_id } = movement;
  // The end picks the fields: "from" reads from_location_name, from_location_type and
  // from_location_id.
  const place = (label: string, end: 'from' | 'to'): CardRow => ({
    label,
    value: movement[`${end}_location_name`],
    href: locationHref(movement[`${end}_location_type`], movement[`${end}_location_id`]),
  });
  const rows = [
    place('Откуда', 'from'),
    place('Куда', 'to'),
    { label: 'Получатель', value: movement.recipient_name },
    { label: 'Объект', value: movement.work_object_title, href: locationHref('object', work_object_id) },
  ];
  // The work order has no title here, so the row is added only when there is an id to open.
  if (!work_order_id) return rows;
  const href = path`/work-orders/${work_order_id}`;
  return [...rows, { label: 'Наряд', value: 'Открыть наряд', href, tone: 'primary' }];
}

const whoRows = ({ movement_type, counterparty_id, counterparty_name, created_by_name }: MaterialMovement) => [
  {
    label: movement_type === 'receipt' ? 'Поставщик' : 'Контрагент',
    value: counterparty_name,
    href: counterparty_id ? path`/counterparty/${counterparty_id}` : undefined,
  },
  { label: 'Автор', value: created_by_name },
];

/**
 * The first is the day on the document and the second the moment of entry, hence with a time. Both
 * give null when missing, which keeps the rows in place.
 */
const whenRows = ({ movement_date, created_at }: MaterialMovement) => [
  { label: 'Дата документа', value: movement_date ? dateRu(movement_date) : null },
  { label: 'Проведено', value: created_at ? dateTimeRu(created_at) : null },
];

/**
 * Any kind but a material sale counts as a receipt, for the label as well as for the tab that the
 * link opens. The number is preferred to the title.
 */
function documentRow(document: MovementDetail['document']): CardRow {
  const ofSale = document?.kind === 'material_sale_doc';
  const row = { label: ofSale ? 'Документ продажи' : 'Документ поступления', emptyText: 'Движение без документа' };
  if (!document) return { ...row, value: null, tone: 'muted' };
  const { id, number, title } = document;
  const href = addressOf('/materials', ofSale ? { tab: 'sales', sale: id } : { tab: 'receipts', receipt: id });
  return { ...row, value: number || title || null, href, tone: 'primary' };
}

/**
 * Both directions of a reversal use this: the entry that this one takes back, and the one that
 * takes this one back. Without a partner the row stays with a null value.
 */
const pairRow = (label: string, other: ReversalLink | null | undefined, tone: CardRow['tone']): CardRow =>
  other
    ? { label, value: joinParts([typeLabel(other), other.reason?.trim()]), href: movementHref(other.movement_id), tone }
    : { label, value: null };

const documentRows = ({ document, reversal_of, reversal }: MovementDetail) => [
  documentRow(document),
  { label: 'Накладная поставщика', value: document?.supplier_doc_number },
  pairRow('Исходное движение (сторно)', reversal_of, 'primary'),
  pairRow('Компенсирующее движение', reversal, 'danger'),
];

/**
 * The amount is in kopecks, unlike the movement's own sums. When it is missing the row says that
 * the posting was not found; an amount of 0 still counts as given.
 */
function financeRow(transaction: Transaction): CardRow {
  const { amount, comment, category, transaction_status, link_broken } = transaction;
  const waiting = transaction_status === 'waiting' && 'ожидает';
  return {
    label: comment || category || 'Проводка',
    value: isGiven(amount) ? joinParts([kopecks(amount), waiting]) : 'проводка не найдена',
    href: financeHref(transaction),
    tone: link_broken ? 'danger' : 'primary',
  };
}

/**
 * The finance section is added only when there are postings, while the other sections are always
 * present. The note tells why the server does not allow a reversal, if it gives a reason.
 */
export function buildMovementCardModel(detail: MovementDetail): OperationCardModel {
  const { movement } = detail;
  const postings = (detail.finance_transactions ?? []).map(financeRow);
  const finance: CardSection = { key: 'finance', title: 'Деньги', icon: 'cash', rows: postings };
  return {
    title: `${typeLabel(movement)}: ${movement.material_title}`,
    subtitle: joinParts([movement.from_location_name, movement.to_location_name], ' → ') || null,
    badge: badgeOf(detail),
    amount: amountOf(movement),
    note: detail.reverse_blocked_reason,
    sections: [
      { key: 'what', title: 'Что', icon: 'information-outline', collapsible: false, rows: whatRows(movement) },
      { key: 'where', title: 'Где', icon: 'map-marker-outline', rows: whereRows(movement) },
      { key: 'who', title: 'Кто', icon: 'account-outline', rows: whoRows(movement) },
      { key: 'when', title: 'Когда', icon: 'calendar-clock-outline', rows: whenRows(movement) },
      { key: 'document', title: 'Документ', icon: 'file-document-outline', rows: documentRows(detail) },
      ...(postings.length ? [finance] : []),
    ],
  };
}
