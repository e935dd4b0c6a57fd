import type { Id } from '@/api/common/types';
import { respondExpense, reverseOperation, reverseOrgTransfer } from '@/api/money/finance';
import type { FinanceOperation } from '@/api/money/financeRecords';
import { isSameId } from '@/core/text/ids';
import { operationKind } from '@/features/money/rules/operationTotals';
import type { CardAction } from '@/ui/cards/operationCardModel';

export type ActionKey = 'accept_expense' | 'reject_expense' | 'reverse_operation' | 'reverse_transfer';

interface ActionSpec extends Pick<CardAction, 'label' | 'icon' | 'tone'> {
  /** The title of the sheet that asks for the reason, where the action needs one. */
  reasonTitle?: string;
  send: (org: Id, id: Id, reason: string) => Promise<unknown>;
  done: string;
}

/** What can be done with an operation, under the keys of the server's `available_actions`. */
export const ACTION_SPECS: Record<ActionKey, ActionSpec> = {
  accept_expense: {
    label: 'Принять расход',
    icon: 'check',
    tone: 'primary',
    send: (org, id) => respondExpense(org, id, 'accept'),
    done: 'Расход принят',
  },
  reject_expense: {
    label: 'Отклонить',
    icon: 'close',
    tone: 'danger',
    reasonTitle: 'Причина отклонения',
    send: (org, id, reason) => respondExpense(org, id, 'reject', reason),
    done: 'Расход отклонён',
  },
  reverse_operation: {
    label: 'Сторнировать',
    icon: 'backup-restore',
    tone: 'danger',
    reasonTitle: 'Причина сторно',
    send: reverseOperation,
    done: 'Операция сторнирована',
  },
  reverse_transfer: {
    label: 'Вернуть под отчёт',
    icon: 'backup-restore',
    tone: 'danger',
    reasonTitle: 'Возврат перевода под отчёт',
    send: reverseOrgTransfer,
    done: 'Перевод сторнирован',
  },
};

/**
 * The request and the toast of an action, as `useAction` takes them. `checked` is `asShown` with what the user sees of
 * the operation.
 */
export function changeOf(
  key: ActionKey,
  { _id }: FinanceOperation,
  checked: (step: () => Promise<unknown>, org: Id) => Promise<unknown>,
  reason = '',
) {
  const { send, done } = ACTION_SPECS[key];
  return { key, send: (org: Id) => checked(() => send(org, _id, reason), org), done };
}

const isKnown = (key: string): key is ActionKey => Object.keys(ACTION_SPECS).includes(key);

export const cardActions = (available?: string[] | null) => (available ?? []).filter(isKnown);

const waitsAs = (kind: string, operation: FinanceOperation) =>
  operationKind(operation) === kind && operation.transaction_status === 'waiting';

/** The quick answers to a waiting expense; its recipient may give neither. */
export function feedActions(operation: FinanceOperation, userId?: string | number): ActionKey[] {
  const isOwn = isSameId(operation.recipient_id, userId);
  return waitsAs('expense', operation) && !isOwn ? ['accept_expense', 'reject_expense'] : [];
}

/** Whether the feed offers to reverse it. */
export const isReversible = (operation: FinanceOperation) =>
  operation.transaction_status === 'accepted' && !['reversal', 'return_to_org'].includes(operationKind(operation));

export const transferWaitingHint = (operation: FinanceOperation) =>
  waitsAs('transfer_to_report', operation)
    ? 'Перевод ожидает подтверждения получателя. Отменить его можно в разделе «Переводы».'
    : null;
