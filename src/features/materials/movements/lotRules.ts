/*
 * Turns the typed fields of a material lot into a request body, and a stored lot into one line of
 * text.
 */
import type { LotFields, MaterialLot } from '@/api/stock/stock';
import { quantityText } from '@/core/text/format';
import { type Reading, readDate } from '@/core/text/read';
import { joinParts } from '@/core/text/text';

/**
 * Its type is also the input type of readLot, so a field added here has to be read there.
 */
export const EMPTY_LOT = { materialId: '', number: '', expiry: '', serials: '' };

/**
 * Serials are split at commas and blank pieces dropped: "SN-1, ,SN-2" gives two. Repeated serials
 * are kept.
 */
export function readLot({ materialId, number, expiry, serials }: typeof EMPTY_LOT): Reading<LotFields> {
  if (!materialId || !number.trim()) return { error: 'Выберите материал и укажите номер партии' };
  const date = readDate(expiry, 'Срок годности');
  if (date.error !== undefined) return date;
  const pieces = serials.split(',').map((piece) => piece.trim());
  return {
    value: { material_id: materialId, number: number.trim(), expiry_date: date.value, serials: pieces.filter(Boolean) },
  };
}

const EXPIRY_NOTES: Record<string, string> = { expired: ' (просрочено)', soon: ' (скоро)' };

/**
 * A balance of 0 is still told, while a missing date, serials or supplier leaves no gap. An expiry
 * status without a note adds nothing to the date.
 */
export const lotLine = ({ balance, unit, expiry_date, expiry_status, serials, supplier_name }: MaterialLot) =>
  joinParts([
    `остаток ${quantityText(balance, unit)}`,
    expiry_date && `годен до ${expiry_date}${EXPIRY_NOTES[expiry_status ?? ''] ?? ''}`,
    serials?.length ? `серийники: ${serials.join(', ')}` : '',
    supplier_name,
  ]);
