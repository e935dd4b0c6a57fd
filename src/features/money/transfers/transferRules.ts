/*
 * Holds the transfer rules that need neither a screen nor a request: merging, ordering and
 * filtering lists, naming people, wording questions and checking the form. aboutTransfer supplies
 * the text of a question, and seenOf builds on the same text, so a change in what the user was
 * told shows up as a change in what was seen. readTransfer is the step between typed values and a
 * request body, and reports one error at a time.
 */
import type { OrgUser } from '@/api/admin/admin';
import type { Id, Kopecks } from '@/api/common/types';
import type { OrgTransfer } from '@/api/money/finance';
import type { FinanceOperation } from '@/api/money/financeRecords';
import type { Answer, PersonalTransaction } from '@/api/money/transfers';
import type { ConfirmOptions } from '@/core/feedback/confirm';
import { kopecks } from '@/core/text/format';
import { isSameId } from '@/core/text/ids';
import { isGiven } from '@/core/text/numbers';
import { compareCodes } from '@/core/text/order';
import { type Reading, readAmount } from '@/core/text/read';
import { matchesQuery } from '@/core/text/search';
import { joinParts } from '@/core/text/text';
import { parseRecipient } from '@/ui/pickers/recipientRefs';

export type TransferDirection = 'all' | 'in' | 'out';
export type TransferSheetMode = 'personal' | 'organization';

type Dated = Pick<FinanceOperation, 'transaction_date' | 'transaction_time'>;

/**
 * Date and time are joined into one text that sorts by time as long as both are zero-padded:
 * '2026-03-0518:00' stands after '2026-03-0509:00'. Missing parts become empty, so an undated
 * record counts as the oldest.
 */
const momentOf = (one: Dated) => `${one.transaction_date ?? ''}${one.transaction_time ?? ''}`;

/**
 * Sorts a copy because sort works in place and the caller's list is read-only. Passing b before a
 * turns the order to descending.
 */
export const newestFirst = <T extends Dated>(list: readonly T[]) =>
  [...list].sort((a, b) => compareCodes(momentOf(b), momentOf(a)));

/** A transfer that stands in both lists is kept once. */
export const mergeTransactions = (received: PersonalTransaction[], sent: PersonalTransaction[]) =>
  newestFirst([...new Map([...received, ...sent].map((one) => [one._id, one])).values()]);

export function filterTransactions(list: PersonalTransaction[], userId: Id, way: TransferDirection, query: string) {
  return list.filter((one) => {
    const { comment, category, transaction_type, transaction_status, amount, transaction_date } = one;
    return (
      (way === 'all' || isSameId(way === 'in' ? one.recipient_id : one.sender_id, userId)) &&
      matchesQuery([comment, category, transaction_type, transaction_status, amount, transaction_date], query)
    );
  });
}

export function nameOfUser(id: Id | null | undefined, userId: Id, users: readonly OrgUser[] = []) {
  // Comes before the search, so the reader is named this way even when the list is empty or lacks
  // them.
  if (isSameId(id, userId)) return 'Вы';
  const user = users.find((one) => isSameId(id, one.id));
  // With no match both name parts are undefined and join to an empty text, which lets the chain
  // fall through to the username and then to the general word.
  return joinParts([user?.surname, user?.name], ' ') || user?.username || 'Участник';
}

/** What a question about a transfer says of it. */
export const aboutTransfer = ({ amount, comment }: Pick<FinanceOperation, 'amount' | 'comment'>) =>
  `${kopecks(amount)} — ${comment || 'без комментария'}`;

/** What a list shows of one transfer; nothing once it has left the list. */
export const seenOf = (transfers: readonly (FinanceOperation | PersonalTransaction)[], id: Id) =>
  transfers.filter(({ _id }) => _id === id).map((one) => [aboutTransfer(one), one.transaction_status]);

const ANSWERS = {
  accept: { confirmText: 'Принять', destructive: false },
  reject: { confirmText: 'Отклонить', destructive: true },
};

/**
 * The title is built from the button's text, so 'accept' with 'перевод' asks «Принять перевод?»
 * above a button «Принять».
 */
export const askAnswer = (answer: Answer, what: 'перевод' | 'отчёт', message: string): ConfirmOptions => ({
  ...ANSWERS[answer],
  title: `${ANSWERS[answer].confirmText} ${what}?`,
  message,
});

/** A balance that isn't known blocks nothing: the server decides. */
export interface Funds {
  /**
   * Consulted for organization transfers only; a personal one ignores it.
   */
  isConvener: boolean;
  ownBalance?: Kopecks;
  available?: Kopecks;
}

export function readTransfer(
  mode: TransferSheetMode,
  typed: { recipient: string; amount: string; comment: string },
  { isConvener, ownBalance, available }: Funds,
): Reading<OrgTransfer> {
  const recipient = parseRecipient(typed.recipient);
  const { value: amount, error } = readAmount(typed.amount);
  const comment = typed.comment.trim();
  if (!recipient) return { error: 'Выберите получателя' };
  // Passes on readAmount's own message, so a negative sum and one that rounds to nothing are
  // explained there.
  if (amount === undefined) return { error };
  if (!comment) return { error: 'Комментарий обязателен' };
  if (mode === 'personal') {
    // The picker offers only users in this mode, but the rule is kept here too and doesn't depend
    // on what the form shows.
    if (recipient.type !== 'user') return { error: 'С личного счёта можно перевести только сотруднику' };
    // isGiven separates a balance of zero, which refuses any positive amount, from an unknown one,
    // which refuses none. An equal amount passes: with 156 kopecks available, 156 goes through and
    // 157 doesn't.
    if (isGiven(ownBalance) && amount > ownBalance) return { error: `На личном счёте доступно ${kopecks(ownBalance)}` };
  } else {
    if (!isConvener) return { error: 'Переводить со счёта организации может только владелец' };
    if (isGiven(available) && amount > available) {
      return { error: `Недостаточно свободных средств организации: доступно ${kopecks(available)}` };
    }
  }
  // The amount is in kopecks and the comment is trimmed. The personal call uses this same value
  // without recipient_kind.
  return { value: { recipient_kind: recipient.type, recipient_id: recipient.id, amount, comment } };
}
