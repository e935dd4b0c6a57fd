import type { SaleDocument } from '@/api/materials/saleDocuments';
import type { CounterpartyOffset } from '@/api/money/counterpartyServices';
import type { Notice } from '@/core/screen/useAction';
import { money } from '@/core/text/format';
import { saleFinanceWarning } from '@/features/stock/rules/movementTexts';
import type { BadgeProps } from '@/ui/controls/Badge';
import { paymentLabel, trytonLabel } from './saleLabels';

/** What the reader of a sale judges one of its offsets by. */
export const offsetSeen = ({ amount, status, tryton_state }: CounterpartyOffset) => [amount, status, tryton_state];

/** What they judge its payment by. The accounting of it goes on by itself meanwhile. */
export const saleSeen = (sale: SaleDocument) => [
  sale.counterparty_name,
  sale.total_amount,
  paymentLabel(sale),
  sale.lines.map(({ material_title, quantity, amount_with_vat }) => [material_title, quantity, amount_with_vat]),
  sale.offsets.map(({ amount, status }) => [amount, status]),
];

/** What they judge by whether its accounting is to be tried again. */
export const postingSeen = (sale: SaleDocument) => [saleSeen(sale), trytonLabel(sale)];

export const trytonFailed = (sale: SaleDocument) =>
  sale.tryton_invoice_state === 'failed' || sale.tryton_payment_state === 'failed';

export const canPrint = ({ tryton_invoice_state: invoice, upd_ready }: SaleDocument) =>
  (invoice === 'posted' || invoice === 'paid') && upd_ready;

export const canRetry = (sale: SaleDocument) =>
  trytonFailed(sale) ||
  ['failed', 'partial', 'pending'].includes(sale.finance_status ?? '') ||
  Boolean(sale.tryton_invoice_error) ||
  (sale.tryton_invoice_state !== 'none' && !sale.tryton_invoice_number);

const failedAgain = (reason?: string | null): Notice => ({
  text: `Повтор: ${reason || 'Tryton: ошибка'}`,
  kind: 'error',
});

/** The call goes through also when a posting fails again. */
export function retryNotice(sale: SaleDocument): Notice {
  if (trytonFailed(sale)) return failedAgain(sale.tryton_invoice_error || sale.tryton_payment_error);
  const warning = saleFinanceWarning(sale.finance_status, sale.finance_error);
  return warning ? failedAgain(warning) : 'Проводки повторены';
}

export const offsetRetryNotice = (offset?: CounterpartyOffset): Notice =>
  offset?.tryton_state === 'failed' ? failedAgain(offset.tryton_error) : 'Зачёт повторно отправлен в Tryton';

export const canMarkPaid = ({ payment_mode, payment_status }: SaleDocument) =>
  (payment_mode === 'credit' || payment_mode === 'offset') && payment_status === 'unpaid';

function paymentText({ payment_status, payment_mode, offset_amount }: SaleDocument) {
  const isOffset = (offset_amount ?? 0) > 0;
  if (payment_status === 'paid') return isOffset ? 'Оплачено (зачёт)' : 'Оплачено';
  if (isOffset) return `Зачёт ${money(offset_amount)}`;
  return payment_mode === 'credit' ? 'В долг' : 'Не оплачено';
}

const INVOICE_TEXTS: Record<string, string> = { paid: 'Счёт оплачен', posted: 'Счёт создан' };

/** The payment and the invoice of a row in the list; any failed posting turns both red. */
export function rowBadges(sale: SaleDocument): BadgeProps[] {
  const hasFailed = trytonFailed(sale) || sale.finance_status === 'failed';
  const invoice = INVOICE_TEXTS[sale.tryton_invoice_state ?? ''] ?? 'Счёт не отправлен';
  const paymentTone = sale.payment_status === 'paid' ? 'success' : 'warning';
  return [
    { label: paymentText(sale), tone: hasFailed ? 'danger' : paymentTone },
    hasFailed ? { label: 'Tryton: ошибка', tone: 'danger' } : { label: invoice, tone: 'neutral' },
  ];
}
