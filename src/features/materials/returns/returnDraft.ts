/*
 * Works out what a return of goods comes to and turns its form into a request body. Drafts are
 * stored only for edited lines, so both the preview and the reader walk the returnable lines and
 * fall back to an untouched draft where none is stored. The preview is lenient and counts
 * unreadable text as zero, while the reader stops at the first problem and gives its message.
 */
import type { Id, PlaceType } from '@/api/common/types';
import type { ReturnableLine, ReturnBody } from '@/api/materials/returns';
import { quantityText } from '@/core/text/format';
import { roundKopecks, roundQuantity } from '@/core/text/numbers';
import { parseNumber } from '@/core/text/parse';
import { type Reading, readNumber } from '@/core/text/read';

export interface ReturnLineDraft {
  quantity: string;
  sourceType: PlaceType;
  /** Empty while there is no place to choose. */
  sourceId: Id;
}

/** The lines that were touched, by the movement that brought their goods. */
export type ReturnLineDrafts = Readonly<Record<Id, ReturnLineDraft>>;

type PlacesByType = Record<PlaceType, readonly { id: Id; title: string }[] | undefined>;

/**
 * Compared with the trimmed reason. The message in `readReturn` spells the number out, so the two
 * have to change together.
 */
export const SHORTEST_REASON = 3;

/**
 * The empty quantity adds nothing to the preview. The place starts as the one recorded on the
 * line, if there is one.
 */
export const untouchedDraft = (line: ReturnableLine): ReturnLineDraft => ({
  quantity: '',
  sourceType: line.source_location_type ?? 'warehouse',
  sourceId: line.source_location_id ?? '',
});

const draftOf = (line: ReturnableLine, drafts: ReturnLineDrafts) =>
  drafts[line.original_movement_id] ?? untouchedDraft(line);

/** Each line counts with its part of what the goods had cost. Quantities are added whatever their units. */
export function returnPreview(lines: readonly ReturnableLine[], drafts: ReturnLineDrafts) {
  let quantity = 0;
  let amount = 0;
  for (const line of lines) {
    // Unreadable text and negative numbers both count as 0, so neither pulls the sums down.
    const typed = Math.max(0, parseNumber(draftOf(line, drafts).quantity) ?? 0);
    // A line with nothing received has no share, which also avoids a division by zero.
    const share = line.received_quantity ? typed / line.received_quantity : 0;
    quantity += typed;
    // Rounded line by line before adding: two lines that each give back 1 of 3 for 100 come to
    // 33.33 + 33.33 = 66.66, not 66.67.
    amount += roundKopecks((line.amount_with_vat ?? line.amount ?? 0) * share);
  }
  return { quantity: roundQuantity(quantity), amount: roundKopecks(amount) };
}

interface ReturnValues {
  receiptId: Id;
  reason: string;
  comment: string;
  drafts: ReturnLineDrafts;
}

/** The body of the return, or the first reason why it can't be saved. */
export function readReturn(
  { receiptId, reason, comment, drafts }: ReturnValues,
  returnable: readonly ReturnableLine[],
  places: PlacesByType,
): Reading<ReturnBody> {
  if (!receiptId) return { error: 'Выберите поступление' };
  if (reason.trim().length < SHORTEST_REASON) return { error: 'Укажите причину возврата (не короче 3 символов)' };
  const lines: ReturnBody['lines'] = [];
  for (const line of returnable) {
    const { sourceType, sourceId, quantity: typed } = draftOf(line, drafts);
    const name = `«${line.material_title}»`;
    const { value: quantity, error } = readNumber(typed, `Количество ${name}`);
    if (error) return { error };
    // Skipped before the place is looked at, so a missing place matters only for goods that do go
    // back.
    if (!quantity) continue;
    if (!sourceId) return { error: `Выберите место возврата для ${name}` };
    // Returning exactly what remains is allowed: with 2 remaining, 2 passes and 2.01 is refused.
    if (quantity > roundQuantity(line.remaining_quantity))
      return { error: `${name}: доступно к возврату только ${quantityText(line.remaining_quantity, line.unit)}` };
    lines.push({
      original_movement_id: line.original_movement_id,
      quantity,
      source_location_type: sourceType,
      source_location_id: sourceId,
      source_location_name: places[sourceType]?.find(({ id }) => id === sourceId)?.title,
    });
  }
  if (!lines.length) return { error: 'Укажите количество хотя бы по одной строке' };
  return { value: { receipt_id: receiptId, reason: reason.trim(), comment: comment.trim() || undefined, lines } };
}
