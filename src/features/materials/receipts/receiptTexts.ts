/*
 * Turns a receipt into the texts, sums and links that show it. The functions keep no state and
 * tolerate absent lists and optional fields. Document totals are taken from the receipt when it
 * has them and are computed from its lines otherwise. `receiptSeen` gathers the meta line,
 * figures, lines and money state with a few raw fields into one value, so anything new that a
 * reader decides by has to be added there too.
 */
import type { MaterialReceipt, ReceiptMaterialLine, ReceiptToolLine } from '@/api/materials/receipts';
import { locationHref, placeLabel } from '@/api/stock/places';
import { path } from '@/core/server/path';
import { dateRu, money, quantityText } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { joinParts } from '@/core/text/text';
import { movementLineAmount, receiptSummary } from '@/features/stock/rules/stockSums';
import type { SummaryItem } from '@/ui/lists/SummaryBar';
import { receiptStatusLabel } from './documentStatus';

export const receiptPlace = (receipt: MaterialReceipt) =>
  placeLabel(receipt.to_location_type, receipt.to_location_name);

/**
 * A settlement mode other than `credit`, a missing one included, reads as paid.
 */
export const receiptMeta = (receipt: MaterialReceipt) =>
  joinParts([
    receipt.receipt_date && dateRu(receipt.receipt_date),
    receiptStatusLabel(receipt.status),
    receipt.counterparty_name,
    receiptPlace(receipt),
    receipt.supplier_doc_number && `накладная поставщика: ${receipt.supplier_doc_number}`,
    receipt.document_type,
    receipt.settlement_mode === 'credit' ? 'расчёт: в долг' : 'расчёт: оплачено',
  ]);

export function receiptLinks(receipt: MaterialReceipt) {
  const supplier = receipt.counterparty_id;
  // A receipt without a place type is taken to go to an object. The link is added only if this
  // gives an address.
  const place = locationHref(receipt.to_location_type ?? 'object', receipt.to_location_id);
  const links = [];
  if (supplier) {
    links.push({
      title: `Контрагент: ${receipt.counterparty_name || 'открыть'}`,
      address: path`/counterparty/${supplier}`,
    });
  }
  if (place) links.push({ title: receiptPlace(receipt), address: place });
  return links;
}

export function receiptFigures(receipt: MaterialReceipt): { items: SummaryItem[]; note: string } {
  const { total_vat, vat_mode } = receipt;
  // Services aren't handed over, so they add neither positions nor money here. `total` is only a
  // fallback: the net and the payable sum each prefer the document's own figure, and show the same
  // amount when both are absent.
  const { positions, total, withoutPrice } = receiptSummary(receipt.items ?? [], receipt.tool_items ?? []);
  // Used only when the prices don't include VAT. A `total_vat` of 0 counts as none: the VAT row is
  // left out and the note says there is no VAT.
  const onTop = total_vat ? 'НДС сверху' : 'Без НДС';
  return {
    items: [
      { key: 'positions', label: 'Позиций', value: String(positions) },
      { key: 'net', label: 'Без НДС', value: money(receipt.total_net ?? total) },
      ...(total_vat ? [{ key: 'vat', label: 'НДС', value: money(total_vat) }] : []),
      { key: 'total', label: 'К оплате', value: money(receipt.document_total ?? total) },
    ],
    note: joinParts([
      vat_mode === 'inclusive' ? 'НДС включён в цены' : onTop,
      withoutPrice > 0 && `без цены: ${withoutPrice} поз. — в сумму не входят`,
    ]),
  };
}

/** `isDue`: the goods are in, and their expense is still to be posted. */
export function moneyState({ finance_transaction_id, status, finance_deferred }: MaterialReceipt) {
  // A posted transaction settles the matter first, whatever the status. After that, only a
  // confirmed document can be due.
  if (finance_transaction_id) return { text: 'Расход проведён', isDue: false };
  if (status !== 'confirmed') return { text: 'Расход проведётся при подтверждении', isDue: false };
  // `finance_deferred` changes the wording alone; the expense is due in both cases.
  const text = finance_deferred
    ? 'Деньги не проведены — приход оформлен без расхода'
    : 'Расход не проведён — укажите объект и повторите';
  return { text, isDue: true };
}

/** What the card's reader judges the document by. */
export const receiptSeen = (receipt: MaterialReceipt) => [
  receiptMeta(receipt),
  receiptFigures(receipt),
  receiptCardLines(receipt),
  moneyState(receipt),
  [receipt.work_object_id, receipt.expense_category, receipt.payment_method],
];

/**
 * Without any numbers the label is left out too, so it doesn't stand alone.
 */
export const inventoryText = ({ inventory_numbers }: ReceiptToolLine) => {
  const numbers = joinParts(inventory_numbers ?? [], ', ');
  return numbers && `инв. № ${numbers}`;
};

/**
 * `Boolean` turns a VAT of 0 into false, so no bare zero gets among the parts. The VAT and the sum
 * with VAT are shown together or not at all.
 */
const priceParts = ({ price, vat_amount, amount_with_vat }: ReceiptMaterialLine | ReceiptToolLine) => [
  isGiven(price) && `цена без НДС ${money(price)}`,
  Boolean(vat_amount) && `НДС ${money(vat_amount)} · с НДС ${money(amount_with_vat ?? 0)}`,
];

interface CardLine {
  key: string;
  title: string;
  text: string;
  /**
   * Already formatted as money, so it is for display and not for adding up.
   */
  amount: string;
  /** What a press does, and where it leads. */
  label?: string;
  /**
   * Absent for services and for a tool line without tool ids, although such a tool line still gets
   * a label.
   */
  address?: string;
}

/**
 * Materials come first, then tools, then services. A material's key holds its id and survives
 * reordering, while tools and services are keyed by their place, which shifts when an earlier line
 * goes. These keys are not the references of `editorLines`, which name tools by `line_index`. A
 * tool line with several tool ids leads to the card of the first.
 */
export const receiptCardLines = ({ items, tool_items, service_lines }: MaterialReceipt): CardLine[] => [
  ...(items ?? []).map((line) => ({
    key: `material:${line.id}`,
    title: line.material_title,
    text: joinParts([quantityText(line.quantity, line.unit), ...priceParts(line)]),
    amount: money(movementLineAmount(line)),
    label: `${line.material_title}: открыть движение`,
    address: path`/materials/movements/${line.id}`,
  })),
  ...(tool_items ?? []).map((line, place) => ({
    key: `tool:${place}`,
    title: `Инструмент: ${line.title}`,
    text: joinParts([quantityText(line.quantity, 'шт'), inventoryText(line), ...priceParts(line)]),
    amount: money(line.amount),
    label: `${line.title}: открыть инструмент`,
    address: line.tool_ids?.[0] && path`/tools/card/${line.tool_ids[0]}`,
  })),
  ...(service_lines ?? []).map(({ title, quantity, unit, price, vat_rate, category, amount }, place) => ({
    key: `service:${place}`,
    title: `Услуга: ${title}`,
    text: joinParts([
      quantityText(quantity ?? 1, unit || 'усл.'),
      isGiven(price) && `цена ${money(price)}`,
      Boolean(vat_rate) && `НДС ${vat_rate}%`,
      category,
    ]),
    amount: money(amount),
  })),
];
