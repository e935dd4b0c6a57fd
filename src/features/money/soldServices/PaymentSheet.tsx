import { payServiceIncome, type ServiceIncome } from '@/api/money/soldServices';
import { useForm } from '@/core/screen/useForm';
import { money, todayRu } from '@/core/text/format';
import { roundKopecks } from '@/core/text/numbers';
import { TextLine } from '@/ui/cards/TextLine';
import { DateField, NumberField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { readPayment } from './soldServiceRules';

interface PaymentSheetProps {
  income: ServiceIncome;
  /** A payment may have arrived, and the accrual isn't read anew yet. */
  isOutdated: boolean;
  onClose: () => void;
  onSaved: () => unknown;
}

export function PaymentSheet({ income, isOutdated, onClose, onSaved }: PaymentSheetProps) {
  const form = useForm({ amount: String(roundKopecks(income.remaining)), date: todayRu() });
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });

  const savePay = () => {
    const { value: payment, error } = readPayment(form.values, income.remaining);
    if (!payment) return setError(error);
    return run({
      send: (org) => payServiceIncome(org, income.id, payment.amount, payment.date),
      done: 'Оплата проведена — доход в «Деньгах»',
      fail: 'Не удалось провести оплату',
    });
  };

  return (
    <FormSheet {...sheet} title="Оплата услуги" submit="Провести оплату" onSubmit={savePay} disabled={isOutdated}>
      <TextLine kind="muted" text={`${income.number} · остаток ${money(income.remaining)}`} />
      <NumberField {...form.text('amount')} label="Сумма, ₽" required />
      <DateField {...form.text('date')} label="Дата оплаты" />
    </FormSheet>
  );
}
