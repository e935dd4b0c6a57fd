/*
 * Lets the user pay a supplier or take money back, through two buttons that share one sheet. The
 * chosen entry of the table below is kept as state and decides the texts, the request and which
 * balance is proposed as the amount. Opening reads the statement anew and resets the amount;
 * submitting checks the amount, then sends it only against the balance that the user was shown.
 * The statement belongs to the parent, which is told of a saved payment through `onPaid`.
 */
import { useState } from 'react';
import { View } from 'react-native';
import type { Id } from '@/api/common/types';
import { paySupplier, refundSupplier, type SupplierSettlement } from '@/api/money/settlement';
import { asShown } from '@/core/screen/asShown';
import { useForm } from '@/core/screen/useForm';
import type { Loaded } from '@/core/screen/useLoad';
import { money } from '@/core/text/format';
import { parseNumber } from '@/core/text/parse';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { NumberField, PrimaryButton, SelectField, TextField } from '@/ui/fields/fields';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';

/**
 * An entry carries its own request and the name of its balance, so the code below needs no branch
 * on pay or refund. `as const` keeps `owed` as the literal keys with which the statement is
 * indexed.
 */
const KINDS = {
  pay: {
    title: 'Оплата поставщику',
    hint: 'Закрывает долг по документам (или создаёт аванс). Это не расход: расход уже признан при приёмке.',
    submit: 'Оплатить',
    send: paySupplier,
    owed: 'payable',
    owedLabel: 'Мы должны',
    done: 'Оплата поставщику проведена',
  },
  refund: {
    title: 'Возврат денег от поставщика',
    hint: 'Проводится только при кредите поставщика (переплата/возврат после оплаты).',
    submit: 'Вернуть деньги',
    send: refundSupplier,
    owed: 'receivable',
    owedLabel: 'Нам должны',
    done: 'Возврат денег от поставщика проведён',
  },
} as const;

type Kind = (typeof KINDS)[keyof typeof KINDS];

const METHODS = [
  { value: 'cash', label: 'Наличные' },
  { value: 'card', label: 'Карта' },
];

interface SettlementPaymentsProps {
  /**
   * The form and the open sheet aren't reset when this id changes, so the parent has to mount the
   * component anew for another supplier.
   */
  counterpartyId: Id;
  statement: Loaded<SupplierSettlement>;
  onPaid: () => unknown;
}

/** The two buttons that move money, and their sheet. The method and an unsent comment outlast the sheet. */
export function SettlementPayments({ counterpartyId, statement, onPaid }: SettlementPaymentsProps) {
  const styles = useStyles();
  const [kind, setKind] = useState<Kind>();
  // Zero while the sheet is closed, the statement isn't read or nothing is owed; the amount field
  // then starts empty, not with "0".
  const owed = (kind && statement.data?.[kind.owed]) ?? 0;
  // A proposed amount follows the statement: once that shows it paid, it is proposed no more.
  const form = useForm({ amount: String(owed || ''), method: 'cash', comment: '' });
  const { run, setError, sheet } = useSheetAction({ onClose: () => setKind(undefined), onSaved: onPaid });
  // An unread statement counts as no debt, which keeps the refund button disabled. Paying has no
  // such condition, since a payment beyond the debt becomes an advance.
  const receivable = statement.data?.receivable ?? 0;

  const open = (next: Kind) => {
    // Not awaited, so the sheet opens at once. The statement on the page may be old by now, for
    // instance after a colleague's payment.
    void statement.reload();
    // The amount isn't handed over with the other two, so a sum typed for a payment doesn't turn
    // up in a refund.
    form.clear({ method: form.values.method, comment: form.values.comment });
    setError(undefined);
    setKind(next);
  };

  const submitPayment = ({ send, done, owed: sum }: Kind) => {
    // An empty or unreadable amount becomes 0 and is stopped by the next line, before any request.
    // The number isn't rounded: "1 000,555" is sent as 1000.555.
    const amount = parseNumber(form.values.amount) ?? 0;
    if (amount <= 0) return setError('Укажите сумму больше нуля');
    const payment_method = form.values.method === 'card' ? 'card' : 'cash';
    // A blank comment becomes undefined and so drops out of the JSON body.
    const comment = form.values.comment.trim() || undefined;
    // The request is wrapped in a comparison of the balance shown with the newest one. If the
    // sheet says 3 911,68 and a colleague has paid that meanwhile, the press brings a message and
    // the new balance, and no payment is sent.
    return run({
      send: (org) =>
        asShown(
          statement,
          (newest) => newest[sum],
          () => send(org, counterpartyId, { amount, payment_method, comment }),
        ),
      done,
      fail: 'Не удалось провести операцию',
      // A comment that was sent must not go along with the next payment.
      then: () => form.put({ comment: '' }),
    });
  };

  return (
    <View style={styles.buttons}>
      <PrimaryButton
        title="Оплатить поставщику"
        disabled={sheet.busy}
        onPress={() => open(KINDS.pay)}
        style={styles.button}
      />
      <PrimaryButton
        title="Вернуть деньги"
        variant="secondary"
        disabled={sheet.busy || receivable <= 0}
        onPress={() => open(KINDS.refund)}
        style={styles.button}
      />
      {kind && (
        <FormSheet
          {...sheet}
          title={kind.title}
          submit={kind.submit}
          onSubmit={() => submitPayment(kind)}
          // A press pays the sum that it saw: it waits for no newer one.
          load={{ ...statement, settle: undefined }}
        >
          <TextLine text={kind.hint} kind="muted" />
          <TextLine text={`${kind.owedLabel}: ${money(owed)}`} kind="strong" />
          <NumberField {...form.text('amount')} label="Сумма, ₽" required />
          <SelectField {...form.pick('method')} label="Способ" options={METHODS} />
          <TextField {...form.text('comment')} label="Комментарий" placeholder="необязательно" />
        </FormSheet>
      )}
    </View>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: sizes.screenPadding, paddingBottom: 8 },
  button: { flexGrow: 1, maxWidth: 280, paddingHorizontal: 10 },
}));
