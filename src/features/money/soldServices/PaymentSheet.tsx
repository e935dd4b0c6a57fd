/*
 * Takes a payment for one accrual. The accrual is read anew when the sheet works with it, because
 * the row it was opened from may be older than the last payment. The rest of that record feeds the
 * caption, the proposed amount, the limit in readPayment and the comparison made just before
 * sending.
 */
import { getServiceIncomes, payServiceIncome, type ServiceIncome } from '@/api/money/soldServices';
import { asShown } from '@/core/screen/asShown';
import { useForm } from '@/core/screen/useForm';
import { useRecord } from '@/core/screen/useRecord';
import { money, todayRu } from '@/core/text/format';
import { roundKopecks } from '@/core/text/numbers';
import { TextLine } from '@/ui/cards/TextLine';
import { DateField, NumberField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { readPayment } from './soldServiceRules';

interface PaymentSheetProps {
  income: ServiceIncome;
  onClose: () => void;
  onSaved: () => unknown;
}

/**
 * The accrual is looked up by a search for its number, which may match other rows too, so the id
 * decides. The result is undefined when no row has that id.
 */
const readIncome = async ({ id, number }: ServiceIncome, org: string) =>
  (await getServiceIncomes(org, { q: number })).find((one) => one.id === id);

export function PaymentSheet({ income, onClose, onSaved }: PaymentSheetProps) {
  const stored = useRecord(income, readIncome);
  // Until a stored record is there, the row passed in supplies the number and the rest.
  const { number, remaining } = stored.data ?? income;
  // The whole rest is proposed. The amount follows a newly read rest as long as the user hasn't
  // typed another.
  const form = useForm({ amount: String(roundKopecks(remaining)), date: todayRu() });
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved });

  const savePay = () => {
    // Without a fresh record the limit is undefined, and readPayment then skips the comparison
    // with the rest.
    const { value: payment, error } = readPayment(form.values, stored.fresh?.remaining);
    if (!payment) {
      // The refusal may come from a rest that has changed, so the record is read again along with
      // showing the error.
      void stored.reload();
      return setError(error);
    }
    return run({
      // asShown is given the rest as the value to compare: if it has changed since the user saw
      // it, the payment isn't sent and the user has to submit again.
      send: (org) =>
        asShown(
          stored,
          (newest) => newest.remaining,
          () => payServiceIncome(org, income.id, payment.amount, payment.date),
        ),
      done: 'Оплата проведена — доход в «Деньгах»',
      fail: 'Не удалось провести оплату',
    });
  };

  return (
    <FormSheet
      {...sheet}
      title="Оплата услуги"
      submit="Провести оплату"
      onSubmit={savePay}
      // A payment may have arrived, and the rest isn't read anew yet.
      disabled={stored.outdated.length > 0}
    >
      <TextLine kind="muted" text={`${number} · остаток ${money(remaining)}`} />
      <NumberField {...form.text('amount')} label="Сумма, ₽" required />
      <DateField {...form.text('date')} label="Дата оплаты" />
    </FormSheet>
  );
}
