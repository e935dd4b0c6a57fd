/*
 * Decides whether an expense may be sent, in what form, and what its author reads before and
 * after. selfExpense compares the payee with the author under the organization's policy; its
 * answer is the key of a note and, passed to readExpense, can refuse the draft. sentNotice then
 * words the reply to a sent expense.
 */
import type { ExpenseBody } from '@/api/money/finance';
import type { FinanceOperation } from '@/api/money/financeRecords';
import type { FinanceSettings } from '@/api/money/financeSettings';
import type { Notice } from '@/core/screen/useAction';
import { type Reading, readAmount } from '@/core/text/read';
import { parseRecipient } from '@/ui/pickers/recipientRefs';
import type { ExpenseDraft } from './expenseDraft';

/** What becomes of an expense that its author is paid. */
type SelfExpense = 'blocked' | 'at_once' | 'approval';

export const SELF_EXPENSE_NOTES: Record<SelfExpense, string> = {
  blocked: 'Настройки организации запрещают расход на себя — выберите другого получателя.',
  at_once: 'Вы владелец: расход на себя будет проведён сразу с пометкой «без второго согласующего».',
  approval:
    'Расход на себя: согласовать его сможет другой сотрудник с правом «Согласование финансов» — свою заявку принять нельзя.',
};

/** Nothing when somebody else is paid. */
export function selfExpense(
  { recipient }: Pick<ExpenseDraft, 'recipient'>,
  author: { userId?: string | number; isConvener: boolean },
  policy: FinanceSettings['self_expense_policy'],
): SelfExpense | undefined {
  const payee = parseRecipient(recipient);
  // The type has to match as well as the number: worker:7 isn't the author with userId 7.
  if (payee?.type !== 'user' || payee.id !== String(author.userId)) return undefined;
  if (policy === 'blocked') return 'blocked';
  // owner_auto helps the owner alone; for others, and with no policy set, the expense waits for
  // approval.
  return policy === 'owner_auto' && author.isConvener ? 'at_once' : 'approval';
}

/** A plain expense but for its receipt, or the first thing that is wrong with it. */
export function readExpense(draft: ExpenseDraft, self?: SelfExpense): Reading<Omit<ExpenseBody, 'receipt_id'>> {
  // Checks run in a fixed order and stop at the first failure, so one message shows at a time. The
  // amount comes out in kopecks: 1,50 gives 150.
  const amount = readAmount(draft.amount);
  if (amount.value === undefined) return { error: amount.error };
  if (!draft.category) return { error: 'Выберите статью' };
  if (!draft.objectId) return { error: 'Выберите объект' };
  if (self === 'blocked') {
    return { error: 'Настройки организации запрещают расход на себя. Выберите другого получателя.' };
  }
  const payee = parseRecipient(draft.recipient);
  // A payee has one type, so at most one of the three ids is set; with no payee all three are
  // null, which is allowed.
  const idOf = (type: string) => (payee?.type === type ? payee.id : null);
  return {
    value: {
      amount: amount.value,
      category: draft.category,
      work_object_id: draft.objectId,
      payment_method: draft.payment,
      counterparty_worker_id: idOf('worker'),
      counterparty_id: idOf('counterparty'),
      recipient_id: idOf('user'),
      comment: draft.comment.trim() || null,
    },
  };
}

export function sentNotice({ self_approved, transaction_status, approver_is_author }: FinanceOperation): Notice {
  // Checked first, so a self-approved expense is reported as posted whatever the other fields say.
  if (self_approved) return 'Расход проведён: владелец, без второго согласующего';
  // The warning is left for an expense that still waits and whose approver is its own author.
  if (transaction_status !== 'waiting' || !approver_is_author) return 'Расход отправлен';
  return {
    kind: 'info',
    text: 'Расход сохранён, но вы согласующий по этому объекту — свою заявку принять не сможете. Назначьте ответственного или включите режим «владельцу — сразу».',
  };
}
