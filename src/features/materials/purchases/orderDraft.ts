/*
 * Keeps a new order as the strings typed into it and turns them into a request body. readOrder
 * goes through the lines from the top, then checks that one is left, then reads the date, and
 * stops at the first error.
 */
import type { PurchaseOrderBody } from '@/api/materials/purchaseOrders';
import { type Reading, readDate, readNumber } from '@/core/text/read';

export interface OrderLineDraft {
  materialId: string;
  quantity: string;
  price: string;
}

/** A new order as it is typed. */
export interface OrderDraft {
  supplierId: string;
  expected: string;
  comment: string;
  lines: OrderLineDraft[];
}

export const EMPTY_LINE: OrderLineDraft = { materialId: '', quantity: '', price: '' };
/**
 * The same EMPTY_LINE object sits in this list, so an edit must replace the line with a copy and
 * never write into it.
 */
export const EMPTY_ORDER: OrderDraft = { supplierId: '', expected: '', comment: '', lines: [EMPTY_LINE] };

const QUANTITY = { required: true, positive: true, error: 'Укажите количество в каждой строке' } as const;

/** The body of the order, or the first thing wrong. Lines can't be removed, so an empty one is passed over. */
export function readOrder(draft: OrderDraft): Reading<PurchaseOrderBody> {
  const lines: PurchaseOrderBody['lines'] = [];
  for (const [index, line] of draft.lines.entries()) {
    if (!line.materialId) {
      // A line with no material is skipped only if both texts are blank: a price of " " passes,
      // "5" is an error. Skipped lines still count, so the number matches the line's place in the
      // draft.
      if (`${line.quantity}${line.price}`.trim()) return { error: `Выберите материал в строке ${index + 1}` };
      continue;
    }
    const quantity = readNumber(line.quantity, 'Кол-во', QUANTITY);
    if (quantity.error !== undefined) return quantity;
    // An empty price is allowed and is sent as null, while "0" is sent as 0.
    const price = readNumber(line.price, `Цена в строке ${index + 1}`);
    if (price.error !== undefined) return price;
    lines.push({ material_id: line.materialId, quantity: quantity.value, price: price.value });
  }
  if (!lines.length) return { error: 'Добавьте хотя бы одну строку' };
  const expected = readDate(draft.expected, 'Ожидаем к');
  if (expected.error !== undefined) return expected;
  return {
    value: {
      counterparty_id: draft.supplierId || null,
      expected_date: expected.value,
      comment: draft.comment.trim() || null,
      lines,
    },
  };
}
