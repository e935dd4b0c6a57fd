/*
 * Carries the sale form from a fresh filling to the words shown after saving. newSaleFilling
 * starts it, totalsOf and stockAt derive figures from it, and readSale turns it into the request
 * body or into the first reason against saving. The remaining functions word the outcome of a
 * save. Fillings are read and never changed in place here, and the idempotency key lives in the
 * filling, so it lasts as long as the filling does.
 */
import axios from 'axios';
import type { Id } from '@/api/common/types';
import type { SaleDocument, SaleDocumentPayload } from '@/api/materials/saleDocuments';
import type { CounterpartyService } from '@/api/money/counterpartyServices';
import { type PlaceRef, placeRef } from '@/api/stock/places';
import type { StockBalance } from '@/api/stock/stock';
import type { Notice } from '@/core/screen/useAction';
import { detailFromError } from '@/core/server/errors';
import { nowIsoLocal } from '@/core/text/format';
import { roundKopecks, roundQuantity } from '@/core/text/numbers';
import type { Reading } from '@/core/text/read';
import {
  buildDeliveryPayload,
  type DeliveryDraft,
  EMPTY_DELIVERY,
  validateDelivery,
} from '@/features/stock/rules/deliveryDraft';
import { DEFAULT_VAT_RATE } from '@/features/stock/rules/vat';
import { parseRecipient, type RecipientRef } from '@/ui/pickers/recipientRefs';
import {
  buildSaleDocumentPayload,
  makeSaleDocumentKey,
  newSaleLine,
  type SaleValues,
  validateSaleDraft,
} from './saleDraft';
import { type OffsetAmounts, readOffsetItems } from './saleOffsets';
import { computeDocumentTotals } from './saleTotals';
import type { SaleVersion } from './saleVersions';

/** One filling of the sale form. It is handed back to the form after the detour through a receipt. */
export interface SaleFilling extends Omit<SaleValues, 'counterpartyId' | 'delivery' | 'offsetItems'> {
  buyer: RecipientRef | null;
  /** Empty for none. */
  workObjectId: Id;
  /**
   * The draft as it is edited; totalsOf and readSale both turn it into a payload with
   * buildDeliveryPayload.
   */
  delivery: DeliveryDraft;
  /**
   * Read only in offset mode, so amounts typed before a change of payment can't block the save.
   */
  offsetAmounts: OffsetAmounts;
  offsetComment: string;
  /** What was sent under this key and may have been made, although it failed. */
  doubtful: readonly SaleVersion[];
}

/**
 * Has to be called for each new sale, because the date, the first line's key and the idempotency
 * key are made at that moment. EMPTY_DELIVERY is shared by all fillings, so a change must replace
 * the delivery and not write into it.
 */
export const newSaleFilling = (): SaleFilling => ({
  buyer: null,
  from: '',
  workObjectId: '',
  saleDate: nowIsoLocal(),
  vatMode: 'exclusive',
  paymentMode: 'paid',
  paymentMethod: 'cash',
  comment: '',
  lines: [newSaleLine()],
  delivery: EMPTY_DELIVERY,
  deliveryVatRate: DEFAULT_VAT_RATE,
  offsetAmounts: {},
  offsetComment: '',
  idempotencyKey: makeSaleDocumentKey(),
  doubtful: [],
});

/**
 * Gives an empty id when there is no buyer or the ref doesn't parse, and validateSaleDraft then
 * asks for a buyer.
 */
export const buyerIdOf = ({ buyer }: SaleFilling) => parseRecipient(buyer)?.id ?? '';

export const totalsOf = ({ lines, vatMode, delivery, deliveryVatRate }: SaleFilling) =>
  computeDocumentTotals(lines, vatMode, buildDeliveryPayload(delivery), deliveryVatRate);

/**
 * Adds up all matching rows, since nothing here assumes one row per material and place. Number()
 * accepts quantities that come as text, and the rounding removes binary noise: 0.1 + 0.2 is
 * 0.30000000000000004 before it. No matching row gives 0.
 */
export const stockAt = (balances: readonly StockBalance[], place: PlaceRef, materialId: Id) =>
  roundQuantity(
    balances
      .filter((row) => row.material_id === materialId && placeRef(row.location_type, row.location_id) === place)
      .reduce((sum, { quantity }) => sum + Number(quantity), 0),
  );

/** The body of the sale, or the first reason why it can't be saved. */
export function readSale(sale: SaleFilling, services: readonly CounterpartyService[]): Reading<SaleDocumentPayload> {
  const counterpartyId = buyerIdOf(sale);
  // A passed check returns null, which lets ?? go on to the next one. The date is tested before
  // the delivery, so only one message comes out at a time.
  const error =
    validateSaleDraft(counterpartyId, sale.from, sale.lines) ??
    (sale.saleDate ? validateDelivery(sale.delivery) : 'Укажите дату и время');
  if (error) return { error };
  const isOffset = sale.paymentMode === 'offset';
  // Offsets are read last because their limit is the document's total, delivery included, which
  // makes sense only for lines that have passed.
  const offsets = isOffset ? readOffsetItems(services, sale.offsetAmounts, totalsOf(sale).totalAmount) : undefined;
  if (offsets?.error) return { error: offsets.error };
  const delivery = buildDeliveryPayload(sale.delivery);
  // The spread comes first so that the built delivery replaces the draft of the same name.
  return { value: buildSaleDocumentPayload({ ...sale, counterpartyId, delivery, offsetItems: offsets?.value }) };
}

/** A document whose posting failed is saved all the same; its card offers the retry. */
export function savedNotice(sale: SaleDocument): Notice {
  // Tested before the amounts, so that a failed posting isn't covered by a cheerful text about an
  // offset. The invoice's error is preferred to the finance one.
  if (sale.tryton_invoice_state === 'failed' || sale.finance_status === 'failed') {
    const reason = sale.tryton_invoice_error || sale.finance_error || 'повторите позже';
    return { text: `Документ создан, но проводка не завершена: ${reason}`, kind: 'error' };
  }
  const offset = Number(sale.offset_amount ?? 0);
  if (offset <= 0) return sale.payment_status === 'unpaid' ? 'Документ создан: оплата в долг' : 'Продажа проведена';
  // The offset isn't subtracted separately, as paid_amount is taken to include it. A total of 1000
  // with 400 offset and 400 paid leaves 600 to pay. A rest of one kopeck or less counts as closed.
  const rest = roundKopecks(sale.total_amount - (sale.paid_amount ?? 0));
  return rest > 0.01
    ? `Зачтено ${offset.toFixed(2)} ₽, к оплате ${rest.toFixed(2)} ₽`
    : `Продажа закрыта взаимозачётом на ${offset.toFixed(2)} ₽`;
}

export const earlierNotice = ({ number }: SaleDocument): Notice => ({
  text: `Продажа ${number} уже проведена в прежнем варианте — исправления не сохранены. Проверьте документ.`,
  kind: 'error',
});

export const QUEUED_AFTER_DOUBT =
  'Нет сети — продажа отправится автоматически. Если прежний вариант уже проведён, останется он: проверьте документ.';

export function saveFailure(failure: unknown) {
  // The body comes from outside, so the field is typed unknown and used only if it proves to be an
  // array. Other failures, including those without a response, go to detailFromError with a
  // general text.
  const reply = axios.isAxiosError<{ detail?: { missing_requisites?: unknown } }>(failure) ? failure.response : null;
  const missing = reply?.data?.detail?.missing_requisites;
  return Array.isArray(missing)
    ? `Не хватает реквизитов: ${missing.join(' ')}`
    : detailFromError(failure, 'Не удалось создать документ продажи');
}
