/*
 * Renders the form that sends money either from the user's own account or from the organization's,
 * and lets the user switch between the two while it is open. The current mode selects the texts,
 * the recipient types, the balance to read and the API call. Submitting passes the typed values
 * and the freshly read funds through readTransfer, and only a body that passes those rules is
 * handed to run for sending. The balances that come with the transfers prop serve as a fallback
 * for display and take no part in refusing an amount.
 */
import { useState } from 'react';
import { createOrgTransfer, getFinanceSummary } from '@/api/money/finance';
import { createTransaction } from '@/api/money/transfers';
import { useForm } from '@/core/screen/useForm';
import { useLoad } from '@/core/screen/useLoad';
import { useSessionStore } from '@/core/session/sessionStore';
import { TextLine } from '@/ui/cards/TextLine';
import { NumberField, TextField } from '@/ui/fields/fields';
import { FilterChips } from '@/ui/filters/FilterChips';
import { RecipientPicker } from '@/ui/pickers/RecipientPicker';
import { RECIPIENT_TYPES } from '@/ui/pickers/recipientRefs';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { BalanceLine } from './AccountBalance';
import { readTransfer, type TransferSheetMode } from './transferRules';
import { readOwnBalance, type Transfers } from './useTransfers';

const ACCOUNTS = [
  { value: 'personal', label: 'Мой личный счёт' },
  { value: 'organization', label: 'Счёт организации' },
] as const;

/**
 * The personal list holds just 'user' because readTransfer refuses any other recipient type in
 * that mode, so the two have to change together.
 */
const MODES = {
  personal: {
    title: 'Перевод',
    submit: 'Отправить',
    types: ['user'],
    hint: 'Перевод с личного счёта сотруднику; получатель подтвердит его.',
  },
  organization: {
    title: 'Перевод под отчёт',
    submit: 'Перевести',
    types: RECIPIENT_TYPES,
    hint: 'Сотрудник подтвердит получение — до этого сумма зарезервирована. Внештатному лицу и контрагенту средства выдаются сразу.',
  },
} as const;

interface TransferSheetProps {
  startMode: TransferSheetMode;
  transfers: Transfers;
  onClose: () => void;
}

export function TransferSheet({ startMode, transfers, onClose }: TransferSheetProps) {
  const { isConvener, reload } = transfers;
  const organizationId = useSessionStore((session) => session.organizationId);
  const [mode, setMode] = useState(startMode);
  const form = useForm({ recipient: '', amount: '', comment: '' });
  const { run, setError, sheet } = useSheetAction({ onClose, onSaved: reload });
  const { title, submit, types, hint } = MODES[mode];
  // Read here: an older balance is shown, but must not refuse an amount.
  const own = useLoad([], readOwnBalance, '', { enabled: mode === 'personal' });
  const organization = useLoad([], getFinanceSummary, '', { enabled: mode === 'organization' });
  // A fresh read replaces the parent's figure; until there is one, the older figure stays on
  // screen. The ?? keeps a real zero balance, which || would swap for the older value.
  const newest = {
    ...transfers,
    ownBalance: own.data ?? transfers.ownBalance,
    summary: organization.data ?? transfers.summary,
  };

  const changeMode = (next: TransferSheetMode) => {
    // Pressing the chip that is already active must not clear the chosen recipient.
    if (next === mode) return;
    setMode(next);
    // The organization can pay recipients that a personal transfer can't, so a switch drops the
    // recipient. Amount and comment are kept.
    form.put({ recipient: '' });
    setError(undefined);
  };

  const submitTransfer = () => {
    // Without an organization the picker isn't rendered either, so there would be nobody to pay.
    if (!organizationId) return;
    const funds = { isConvener, ownBalance: own.data, available: organization.data?.available_total };
    const { value: body, error } = readTransfer(mode, form.values, funds);
    if (!body) {
      // The refusal may rest on a balance that has grown since, so the same account is read again
      // and the next press is judged by the newer figure. The reload isn't awaited, and it follows
      // every refusal, even one for a blank comment.
      void (mode === 'personal' ? own : organization).reload();
      return setError(error);
    }
    const { recipient_id, amount, comment } = body;
    if (mode === 'personal') {
      return run({
        // recipient_kind is left out here: readTransfer has already limited a personal recipient
        // to a user.
        send: () => createTransaction({ recipient_id, transaction_type: 'внесение', amount, comment }),
        done: 'Перевод отправлен',
        fail: 'Не удалось отправить перевод',
      });
    }
    return run({
      send: (org) => createOrgTransfer(org, body),
      // The message follows the status in the server's answer. An answer without a body counts as
      // paid out, like any status other than 'waiting'.
      done: (made) =>
        made?.transaction_status === 'waiting'
          ? 'Перевод ожидает подтверждения получателя'
          : 'Средства выданы под отчёт',
      fail: 'Не удалось перевести средства',
    });
  };

  return (
    <FormSheet {...sheet} title={title} submit={submit} onSubmit={submitTransfer}>
      <FilterChips
        options={isConvener ? ACCOUNTS : ACCOUNTS.slice(0, 1)}
        value={mode}
        onChange={changeMode}
        padded={false}
      />
      <BalanceLine account={mode} transfers={newest} />
      <TextLine kind="danger" text={mode === 'organization' && !newest.summary && transfers.summaryError} />
      {organizationId ? (
        <RecipientPicker
          organizationId={organizationId}
          label="Кому"
          types={types}
          value={form.values.recipient || null}
          onChange={(recipient) => form.put({ recipient: recipient ?? '' })}
        />
      ) : null}
      <NumberField {...form.text('amount')} label="Сумма, ₽" required placeholder="0,00" />
      <TextField
        {...form.text('comment')}
        label="Комментарий"
        required
        placeholder="например: на материалы для объекта"
      />
      <TextLine kind="muted" text={hint} />
    </FormSheet>
  );
}
