import type { Id, LocalDateTime } from '@/api/common/types';
import type { MaterialMovementPayload, MovementType, VatMode } from '@/api/stock/movements';
import { type PlaceRef, parsePlace, placeRef } from '@/api/stock/places';
import { roundKopecks } from '@/core/text/numbers';
import { type Reading, readNumber } from '@/core/text/read';
import { DEFAULT_VAT_RATE, formToVat } from '@/features/stock/rules/vat';
import { parseRecipient, type RecipientRef } from '@/ui/pickers/recipientRefs';

/** What is typed and picked in the movement form; an empty id is no choice. It outlasts the form's sheet. */
export interface MovementDraft {
  type: MovementType;
  materialId: Id;
  quantity: string;
  price: string;
  vatMode: VatMode;
  /** Per cent, or "none". */
  vatRate: string;
  /** Null until the user changes it: the form then shows the time at which it was opened. */
  moment: LocalDateTime | null;
  from: PlaceRef;
  to: PlaceRef;
  recipient: RecipientRef | null;
  supplier: RecipientRef | null;
  issueObjectId: Id;
  expenseObjectId: Id;
  workOrderId: Id;
  purchaseOrderId: Id;
  comment: string;
}

/** What a posted movement leaves empty. The rest stays for the next one, which is often much like it. */
export const AFTER_POSTING = {
  quantity: '',
  price: '',
  vatMode: 'exclusive',
  vatRate: String(DEFAULT_VAT_RATE),
  comment: '',
} as const;

export const EMPTY_MOVEMENT: MovementDraft = {
  ...AFTER_POSTING,
  type: 'receipt',
  materialId: '',
  moment: null,
  from: '',
  to: '',
  recipient: null,
  supplier: null,
  issueObjectId: '',
  expenseObjectId: '',
  workOrderId: '',
  purchaseOrderId: '',
};

/** What a sale from the transit warehouse has to be bought first. */
export interface TransitPurchase {
  materialId: Id;
  quantity: string;
  workObjectId?: Id | null;
}

export const transitReceipt = (draft: MovementDraft, purchase: TransitPurchase, transitId?: Id): MovementDraft => ({
  ...draft,
  type: 'receipt',
  materialId: purchase.materialId,
  quantity: purchase.quantity,
  price: '',
  supplier: null,
  to: transitId ? placeRef('warehouse', transitId) : '',
  expenseObjectId: purchase.workObjectId ?? '',
  comment: 'Закупка для продажи',
});

/** The types that bring goods to a place, and may name their price. */
export const arrives = (type: MovementType) => type === 'receipt' || type === 'transfer';

/** An issue and a receipt follow the order to its object. */
export function withWorkOrder(type: MovementType, order?: { id: Id; object_id?: Id | null }): Partial<MovementDraft> {
  const workOrderId = order?.id ?? '';
  if (order?.object_id && type === 'issue') return { workOrderId, issueObjectId: order.object_id };
  if (order?.object_id && type === 'receipt') return { workOrderId, expenseObjectId: order.object_id };
  return { workOrderId };
}

export const readQuantity = (text: string) =>
  readNumber(text, 'Количество', { required: true, positive: true, error: 'Количество больше нуля' });

function faultOf({ type, from, to, recipient, issueObjectId, comment }: MovementDraft) {
  if (type === 'receipt') return !parsePlace(to) && 'Укажите «куда» — склад или объект';
  if (!parsePlace(from)) return 'Укажите «откуда»';
  if (type === 'transfer') return !parsePlace(to) && 'Укажите «куда»';
  if (type === 'write_off') return !comment.trim() && 'Укажите причину списания';
  if (type !== 'issue') return false;
  return parseRecipient(recipient) ? !issueObjectId && 'Укажите объект выдачи' : 'Выберите, кому выдаётся';
}

function receiptFields({ vatMode, vatRate, expenseObjectId, purchaseOrderId, supplier }: MovementDraft) {
  const seller = parseRecipient(supplier);
  return {
    vat_mode: vatMode,
    vat_rate: formToVat(vatRate),
    ...(expenseObjectId && { work_object_id: expenseObjectId }),
    ...(seller?.type === 'counterparty' && { counterparty_id: seller.id }),
    ...(purchaseOrderId && { purchase_order_id: purchaseOrderId }),
  };
}

/** The movement to post, or the first thing that is wrong. Fields that its type doesn't show are left out. */
export function readMovement(draft: MovementDraft, unit?: string | null): Reading<MaterialMovementPayload> {
  const { type, materialId, moment, workOrderId } = draft;
  if (!materialId) return { error: 'Выберите материал' };
  const quantity = readQuantity(draft.quantity);
  if (quantity.error !== undefined) return quantity;
  const price = readNumber(arrives(type) ? draft.price : '', 'Цена');
  if (price.error !== undefined) return price;
  if (!moment) return { error: 'Укажите дату и время' };
  const fault = faultOf(draft);
  if (fault) return { error: fault };

  const from = type !== 'receipt' && parsePlace(draft.from);
  const to = arrives(type) && parsePlace(draft.to);
  const recipient = type === 'issue' && parseRecipient(draft.recipient);
  return {
    value: {
      movement_type: type,
      material_id: materialId,
      quantity: quantity.value,
      comment: draft.comment.trim() || null,
      movement_date: moment,
      ...(unit && { unit }),
      ...(price.value !== null && { price: price.value, amount: roundKopecks(price.value * quantity.value) }),
      ...(from && { from_location_type: from.type, from_location_id: from.id }),
      ...(to && { to_location_type: to.type, to_location_id: to.id }),
      ...(type === 'receipt' && receiptFields(draft)),
      ...(recipient && {
        recipient_type: recipient.type,
        recipient_id: recipient.id,
        work_object_id: draft.issueObjectId,
      }),
      ...(type !== 'write_off' && workOrderId && { work_order_id: workOrderId }),
    },
  };
}
