import type { Id } from '@/api/common/types';
import type { ReceiptItemType } from '@/api/materials/materialImport';
import type { MaterialReceipt, ReceiptHeader, ReceiptLineBody, ReceiptLineRef } from '@/api/materials/receipts';
import type { VatMode } from '@/api/stock/movements';
import { dateRu, quantityText, readMoment } from '@/core/text/format';
import { isGiven } from '@/core/text/numbers';
import { type Reading, readDate, readNumber } from '@/core/text/read';
import { joinParts, splitRef } from '@/core/text/text';
import { formToVat } from '@/features/stock/rules/vat';
import { inventoryText } from './receiptTexts';

export type HeaderDraft = {
  date: string;
  documentType: string;
  comment: string;
  vatMode: VatMode;
  /** As a form holds it: a text. */
  vatRate: string;
  toolWarehouseId: Id | null;
  workObjectId: Id | null;
};

export const headerDraft = (receipt: MaterialReceipt): HeaderDraft => ({
  date: readMoment(receipt.receipt_date) ? dateRu(receipt.receipt_date) : '',
  documentType: receipt.document_type || 'Накладная',
  comment: receipt.comment ?? '',
  vatMode: receipt.vat_mode === 'inclusive' ? 'inclusive' : 'exclusive',
  vatRate: String(receipt.vat_rate ?? 'none'),
  toolWarehouseId: receipt.tool_warehouse_id ?? null,
  workObjectId: receipt.work_object_id ?? null,
});

/** The same day keeps its time, which the form doesn't show. */
export function readHeader(draft: HeaderDraft, stored: MaterialReceipt): Reading<ReceiptHeader> {
  const error = 'Укажите дату документа в формате ДД.ММ.ГГГГ';
  const day = readDate(draft.date, 'Дата документа', { required: true, error }).value;
  if (!day) return { error };
  const kept = draft.date === headerDraft(stored).date && stored.receipt_date;
  return {
    value: {
      // Noon is the same day in every time zone that reads it.
      receipt_date: kept || `${day}T12:00:00`,
      document_type: draft.documentType,
      comment: draft.comment.trim() || null,
      vat_mode: draft.vatMode,
      vat_rate: formToVat(draft.vatRate),
      ...(draft.toolWarehouseId && { tool_warehouse_id: draft.toolWarehouseId }),
      ...(draft.workObjectId && { work_object_id: draft.workObjectId }),
    },
  };
}

export type ReceiptLineDraft = {
  /** The line that is changed; none for a new one. */
  ref?: ReceiptLineRef;
  itemType: ReceiptItemType;
  materialId: Id | null;
  title: string;
  quantity: string;
  price: string;
  /** That of a stored service. */
  unit?: string;
  article: string;
  inventoryNumbers: string;
};

export const NEW_LINE: ReceiptLineDraft = {
  itemType: 'material',
  materialId: null,
  title: '',
  quantity: '1',
  price: '',
  article: '',
  inventoryNumbers: '',
};

/** A line as the editor lists it, and what its form starts from. */
interface EditorLine {
  ref: ReceiptLineRef;
  title: string;
  text: string;
  draft: ReceiptLineDraft;
}

const priceText = (price?: number | null) => isGiven(price) && `цена ${price}`;

const draftOf = (price: number | null | undefined, fields: Partial<ReceiptLineDraft>): ReceiptLineDraft => ({
  ...NEW_LINE,
  price: String(price ?? ''),
  ...fields,
});

export const editorLines = ({ items, tool_items, service_lines }: MaterialReceipt): EditorLine[] => [
  ...(items ?? []).map(
    ({ id, material_id, material_title, quantity, unit, price }): EditorLine => ({
      ref: `material:${id}`,
      title: material_title,
      text: joinParts(['Материал', quantityText(quantity, unit), priceText(price)]),
      draft: draftOf(price, { materialId: material_id, quantity: String(quantity ?? '') }),
    }),
  ),
  ...(tool_items ?? []).map(
    (line): EditorLine => ({
      ref: `tool:${line.line_index}`,
      title: line.title,
      text: joinParts(['Инструмент', quantityText(line.quantity, 'шт'), inventoryText(line)]),
      draft: draftOf(line.price, {
        itemType: 'tool',
        title: line.title,
        quantity: String(line.quantity ?? 1),
        article: line.article ?? '',
        inventoryNumbers: joinParts(line.inventory_numbers ?? [], ', '),
      }),
    }),
  ),
  ...(service_lines ?? []).map(
    ({ line_index, title, quantity, unit, price }, place): EditorLine => ({
      ref: `service:${line_index ?? place}`,
      title,
      text: joinParts(['Услуга', quantityText(quantity ?? 1, unit || 'усл.'), priceText(price)]),
      draft: draftOf(price, { itemType: 'service', title, quantity: String(quantity ?? 1), unit: unit || undefined }),
    }),
  ),
];

export const hasSameLines = (one: MaterialReceipt, other: MaterialReceipt) =>
  JSON.stringify(editorLines(one)) === JSON.stringify(editorLines(other));

/**
 * What a line of one state of the document is in a later one. None when its reference may name another by then: tools and
 * services are named by their place.
 */
export function laterLine(ref: ReceiptLineRef, before: MaterialReceipt, now: MaterialReceipt) {
  const lines = editorLines(now);
  const stands = (line: EditorLine) => lines.some(({ ref, title }) => ref === line.ref && title === line.title);
  const [kind] = splitRef(ref);
  const places = kind === 'material' ? [] : editorLines(before).filter((line) => splitRef(line.ref)[0] === kind);
  return places.every(stands) ? lines.find((line) => line.ref === ref) : undefined;
}

/** What is left out stays as it is stored, so a value that was taken away is sent as null, and one that never was isn't. */
const orTakenAway = <Value>(value: Value | null, before: unknown) => value ?? (before ? null : undefined);

/** What is sent of a line; `start` is what its form started from. */
export function readLine(draft: ReceiptLineDraft, start: ReceiptLineDraft): Reading<ReceiptLineBody> {
  const { itemType: item_type, materialId } = draft;
  const title = draft.title.trim();
  const quantity = readNumber(draft.quantity, 'Количество', { required: true, positive: true }).value;
  if (!quantity) return { error: 'Количество должно быть больше нуля' };
  const price = readNumber(draft.price, 'Цена за единицу', { signed: true });
  const amounts = { quantity, price: orTakenAway(price.value ?? null, start.price) };
  const priced = (value: ReceiptLineBody) => (price.error ? { error: price.error } : { value });

  if (item_type === 'material') {
    if (!materialId) return { error: 'Выберите материал из справочника' };
    return priced({ item_type, ...amounts, material_id: materialId });
  }
  if (!title) return { error: item_type === 'tool' ? 'Укажите название инструмента' : 'Укажите название услуги' };
  if (item_type === 'service') return priced({ item_type, ...amounts, title, unit: draft.unit ?? 'усл.' });
  const article = orTakenAway(draft.article.trim() || null, start.article);
  const inventory_numbers = draft.inventoryNumbers.split(',').flatMap((number) => number.trim() || []);
  return priced({ item_type, ...amounts, title, article, inventory_numbers });
}
