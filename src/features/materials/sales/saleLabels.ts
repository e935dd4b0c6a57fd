/*
 * Turns the payment and accounting states of a sale into the Russian wording that is shown.
 * `paymentLabel` tries full payment first, then a running offset, and falls back to the payment
 * mode, while `trytonLabel` joins an invoice text with a payment text.
 */
import type { SaleDocument } from '@/api/materials/saleDocuments';
import { joinParts, labelOf } from '@/core/text/text';

const UNPAID_LABELS: Record<string, string> = {
  credit: 'В долг — ожидает оплаты',
  offset: 'Взаимозачёт — ожидает оплаты',
};

const INVOICE_STATE_LABELS = {
  none: 'счёт не отправлен',
  pending: 'счёт отправляется',
  posted: 'счёт создан',
  paid: 'счёт оплачен',
  failed: 'ошибка счёта',
  skipped: 'без счёта',
};

/**
 * A state with no entry, such as `none` or `skipped`, adds nothing to the joined label.
 */
const PAYMENT_STATE_LABELS: Record<string, string> = {
  pending: 'оплата отправляется',
  paid: 'оплата проведена',
  failed: 'ошибка оплаты',
};

type Payment = Pick<SaleDocument, 'payment_status' | 'payment_mode' | 'total_amount' | 'paid_amount' | 'offset_amount'>;

export function paymentLabel(sale: Payment) {
  const offset = Number(sale.offset_amount ?? 0);
  if (sale.payment_status === 'paid') return offset > 0 ? 'Оплачено (частично зачётом)' : 'Оплачено';
  // With a total of 5000, 3500 paid and an offset of 3000, this reads 3000.00 offset and 1500.00
  // to pay: only `paid_amount` is subtracted from the total, not the offset.
  if (offset > 0 && sale.total_amount > 0)
    return `Зачтено ${offset.toFixed(2)} ₽ · к оплате ${(sale.total_amount - (sale.paid_amount ?? 0)).toFixed(2)} ₽`;
  return UNPAID_LABELS[sale.payment_mode] ?? 'Не оплачено';
}

/** The invoice and its payment in the outside accounting system; empty when there is nothing to tell. */
export const trytonLabel = (sale: Pick<SaleDocument, 'tryton_invoice_state' | 'tryton_payment_state'>) =>
  joinParts([
    labelOf(INVOICE_STATE_LABELS, sale.tryton_invoice_state, ''),
    PAYMENT_STATE_LABELS[sale.tryton_payment_state ?? ''],
  ]);
