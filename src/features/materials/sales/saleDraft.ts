/*
 * Defines what the sale form holds and turns it into the body of the request. The intended order
 * is validateSaleDraft first, for a message to the user, and buildSaleDocumentPayload after it.
 * Both read typed numbers through numbersOf, so they agree on what a text is worth. The functions
 * here change nothing that they are given.
 */
import type { Id, LocalDateTime } from '@/api/common/types';
import type { PaymentMethod, PaymentMode, SaleDocumentPayload } from '@/api/materials/saleDocuments';
import type { DeliveryPayload } from '@/api/stock/delivery';
import type { VatMode } from '@/api/stock/movements';
import { type PlaceRef, parsePlace } from '@/api/stock/places';
import { parseNumber } from '@/core/text/parse';
import { DEFAULT_VAT_RATE, type VatRate } from '@/features/stock/rules/vat';

/** One line of the sale form, as it is typed. */
export interface SaleLineDraft {
  /** Tells the lines of one form apart. */
  key: string;
  /**
   * Null until a material is picked; validateSaleDraft refuses such a line.
   */
  materialId: Id | null;
  /**
   * Kept as text so that an empty or unfinished number survives while it is being typed.
   */
  quantity: string;
  price: string;
  vatRate: VatRate;
}

/** All that the sale form holds, once it has passed `validateSaleDraft`. */
export interface SaleValues {
  counterpartyId: Id;
  from: PlaceRef;
  workObjectId: Id | null;
  saleDate: LocalDateTime;
  vatMode: VatMode;
  paymentMode: PaymentMode;
  paymentMethod: PaymentMethod;
  comment: string;
  /**
   * Must stay the same when one filling is sent again, since a new key would make the repeat look
   * like another sale.
   */
  idempotencyKey: string;
  lines: readonly SaleLineDraft[];
  /**
   * Null for a sale without delivery.
   */
  delivery: DeliveryPayload | null;
  deliveryVatRate: VatRate;
  /**
   * Goes into the body only when paymentMode is 'offset'.
   */
  offsetItems?: SaleDocumentPayload['offset_items'];
  offsetComment?: string | null;
}

const NO_PLACE = 'Укажите, откуда отгружается материал';

/**
 * The slice skips the leading '0.' of the base-36 fraction. The result may be shorter than length
 * when the fraction has few digits.
 */
const randomText = (length: number) =>
  Math.random()
    .toString(36)
    .slice(2, 2 + length);

/** Made once per filling of the form: the server knows a repeated save by it. */
export const makeSaleDocumentKey = () => `sale-doc-${Date.now().toString(36)}-${randomText(8)}-${randomText(8)}`;

/**
 * A function and not a constant, because each line needs its own key. The random part tells apart
 * lines made within one millisecond.
 */
export const newSaleLine = (): SaleLineDraft => ({
  key: `line-${Date.now().toString(36)}-${randomText(5)}`,
  materialId: null,
  quantity: '',
  price: '',
  vatRate: DEFAULT_VAT_RATE,
});

/** What doesn't read counts as 0. */
export const numbersOf = ({ quantity, price }: Pick<SaleLineDraft, 'quantity' | 'price'>) => ({
  quantity: parseNumber(quantity) ?? 0,
  price: parseNumber(price) ?? 0,
});

/**
 * The order decides which message wins: an untouched line complains of the material, not of the
 * quantity. Empty text reads as 0 and so gets the same message as a typed zero.
 */
function lineError(line: SaleLineDraft) {
  const { quantity, price } = numbersOf(line);
  if (!line.materialId) return 'В каждой строке выберите материал';
  if (quantity <= 0) return 'Количество в строке должно быть больше нуля';
  return price <= 0 ? 'Цена в строке должна быть больше нуля' : null;
}

/** The first reason why the sale can't be saved, or null. */
export function validateSaleDraft(
  counterpartyId: Id | null | undefined,
  from: PlaceRef | null | undefined,
  lines: readonly SaleLineDraft[],
) {
  if (!counterpartyId) return 'Выберите покупателя';
  if (!parsePlace(from)) return NO_PLACE;
  if (!lines.length) return 'Добавьте хотя бы одну строку';
  // Lines that pass give null, which find(Boolean) skips, so the first faulty line from the top
  // supplies the message.
  return lines.map(lineError).find(Boolean) ?? null;
}

/**
 * An empty object id and a blank comment are sent as null. The delivery gets its VAT rate here,
 * because the form keeps that rate apart from the delivery. The offset fields are added only in
 * offset mode, so amounts left from an earlier choice of payment aren't sent.
 */
export function buildSaleDocumentPayload(sale: SaleValues): SaleDocumentPayload {
  const from = parsePlace(sale.from);
  // Reached only when validateSaleDraft was skipped, as it refuses the same places; the throw also
  // narrows the type for the lines below.
  if (!from) throw new Error(NO_PLACE);
  return {
    counterparty_id: sale.counterpartyId,
    from_location_type: from.type,
    from_location_id: from.id,
    work_object_id: sale.workObjectId || null,
    sale_date: sale.saleDate,
    vat_mode: sale.vatMode,
    payment_mode: sale.paymentMode,
    payment_method: sale.paymentMethod,
    comment: sale.comment.trim() || null,
    idempotency_key: sale.idempotencyKey,
    lines: sale.lines.flatMap((line) => {
      // A line without a material or with a quantity of 0 is left out without an error. The price
      // isn't tested here, that is left to validateSaleDraft.
      const numbers = numbersOf(line);
      return line.materialId && numbers.quantity > 0
        ? [{ material_id: line.materialId, ...numbers, vat_rate: line.vatRate }]
        : [];
    }),
    delivery: sale.delivery && { ...sale.delivery, vat_rate: sale.deliveryVatRate },
    ...(sale.paymentMode === 'offset' && {
      offset_items: sale.offsetItems ?? [],
      offset_comment: sale.offsetComment ?? null,
    }),
  };
}
