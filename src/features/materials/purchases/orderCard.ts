/*
 * Turns a purchase order into the rows of an operation card, without requests or state of its own.
 * buildOrderCardModel puts the facts of the order into a fixed section, then adds a section with
 * one row for each order line. Where a value may be lacking and a wording is known, the row
 * carries an emptyText beside it. The status and received-share texts are exported as well, so
 * that they can be worded the same outside the card.
 */
import {
  PO_STATUS_LABELS,
  type PurchaseOrder,
  type PurchaseOrderLine,
  type PurchaseOrderStatus,
} from '@/api/materials/purchaseOrders';
import { dayRu, money, quantityText } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts, labelOf } from '@/core/text/text';
import type { CardRow, OperationCardModel } from '@/ui/cards/operationCardModel';

/**
 * A status that isn't listed gives an undefined tone, so its row is passed on without one.
 */
const STATUS_TONES: Partial<Record<PurchaseOrderStatus, CardRow['tone']>> = {
  received: 'success',
  cancelled: 'danger',
  partially_received: 'primary',
};

export const orderStatus = ({ status }: PurchaseOrder) => labelOf(PO_STATUS_LABELS, status);

/** Null before any receipt. */
export const receivedShare = ({ received_percent }: PurchaseOrder) =>
  isGiven(received_percent) ? `${received_percent}%` : null;

function totalText({ total_amount, total_net, total_vat }: PurchaseOrder) {
  // Zero, null and missing tax all end here, and the order shows a single sum.
  if (!total_vat) return money(total_amount);
  // The net sum falls back to the full one only when it is null or missing; a net of 0 is kept.
  return `${money(total_amount)} · без НДС ${money(total_net ?? total_amount)} · НДС ${money(total_vat)}`;
}

function lineRow(line: PurchaseOrderLine): CardRow {
  const { quantity, unit, price, amount, vat_amount, amount_with_vat, received_quantity } = line;
  // A tax of 330 on 1500 adds " + НДС 330,00 ₽ = 1 830,00 ₽"; no tax adds nothing.
  const vat = vat_amount ? ` + НДС ${money(vat_amount)} = ${money(amount_with_vat ?? 0)}` : '';
  // Number turns 0, "0", null and a missing quantity into something falsy, so the part about
  // acceptance appears only once goods have come.
  return {
    label: line.material_title || 'материал',
    value: joinParts([
      `${quantityText(quantity, unit)} × ${money(price)} = ${money(amount)}${vat}`,
      Number(received_quantity) ? `принято ${quantityText(received_quantity)}` : null,
    ]),
  };
}

export function buildOrderCardModel(order: PurchaseOrder): OperationCardModel {
  // An order without lines still gets its second section, titled with 0.
  const lines = order.lines ?? [];
  const passport: CardRow[] = [
    { label: 'Номер', value: order.number },
    { label: 'Поставщик', value: order.counterparty_name },
    { label: 'Дата', value: dayRu(order.order_date) },
    { label: 'Ожидаем к', value: dayRu(order.expected_date), emptyText: 'срок не задан' },
    { label: 'Статус', value: orderStatus(order), tone: STATUS_TONES[order.status] },
    { label: 'Сумма', value: totalText(order) },
    { label: 'Принято', value: receivedShare(order), emptyText: 'приёмки не было' },
    { label: 'Автор', value: order.created_by_name },
    { label: 'Комментарий', value: order.comment, emptyText: 'без комментария' },
  ];
  return {
    title: order.number,
    subtitle: order.counterparty_name,
    sections: [
      { key: 'passport', title: 'Заказ', icon: 'file-document-outline', collapsible: false, rows: passport },
      { key: 'lines', title: `Строки (${lines.length})`, icon: 'format-list-bulleted', rows: lines.map(lineRow) },
    ],
  };
}
