/*
 * Narrows, sorts and searches operations that are already on the device. sortedOperations filters
 * first, which also makes the copy that its in-place sort needs, so the caller's array keeps its
 * order. searchOperations then keeps the rows whose gathered fields match the text and leaves
 * their order alone. Nothing is remembered between calls.
 */
import { OPERATION_TYPE_LABELS } from '@/api/money/finance';
import type { FinanceOperation, OperationSourceInfo } from '@/api/money/financeRecords';
import { statusLabel } from '@/api/money/operationKinds';
import { sourceLabel } from '@/api/money/operationSources';
import { compareCodes, compareRu } from '@/core/text/order';
import { matchesQuery } from '@/core/text/search';
import { labelOf } from '@/core/text/text';
import type { LedgerFilters } from './operationFilters';

export const DEFAULT_SORT = 'date_desc';

/**
 * The keys are the codes that orderOf gets. A new one needs its own branch there, or it will sort
 * newest first.
 */
export const SORT_LABELS = {
  date_desc: 'Сначала новые',
  date_asc: 'Сначала старые',
  title_asc: 'По алфавиту (статья, контрагент)',
};

// The everyday words by which people look for a type or a status.
const TYPE_WORDS = {
  expense: 'расход расходы трата траты списание',
  income: 'приход приходы поступление поступления доход',
  allocation: 'выделение выделения',
  reversal: 'сторно',
};
/**
 * These words are searched next to the label of the status, not instead of it, and aren't shown.
 */
const STATUS_WORDS = { accepted: 'принято подтверждено', waiting: 'ожидает на проверке', rejected: 'отклонено' };
const SETTLEMENT_LABELS = { unpaid: 'К зачёту', offset: 'Зачтено', paid: 'Оплачено' };

/**
 * The names under resolved are split off from the operation's own fields because both have a
 * counterparty_name, and a search should find either.
 */
function searchedFields({ resolved, ...own }: FinanceOperation, sources: OperationSourceInfo[]) {
  const { transaction_type: type, transaction_status: status, settlement_status: settlement } = own;
  // With two decimals the amount is also found without its last zeros.
  const amount = typeof own.amount === 'number' ? (own.amount / 100).toFixed(2) : '';
  // The date goes in as stored, such as 2026-03-01, not as the table shows it. Fields that are
  // missing stay in the list as undefined.
  return [
    [own.category, own.comment, own.from_who, own.counterparty_name, amount, own.transaction_date],
    [own.payment_method, own.transaction_source, own.operation_source, sourceLabel(own.operation_source, sources)],
    [type, labelOf(OPERATION_TYPE_LABELS, type, ''), labelOf(TYPE_WORDS, type, '')],
    [status, statusLabel(status), labelOf(STATUS_WORDS, status, '')],
    [settlement, labelOf(SETTLEMENT_LABELS, settlement, '')],
    [resolved?.work_object_title, resolved?.work_order_title, resolved?.counterparty_name, resolved?.recipient_name],
    [resolved?.counterparty_worker_name, resolved?.sender_name, resolved?.created_by_name],
  ].flat();
}

/**
 * An empty search gives back the same array, not a copy, so the result mustn't be changed in
 * place.
 */
export const searchOperations = (operations: FinanceOperation[], search: string, sources: OperationSourceInfo[]) =>
  search ? operations.filter((one) => matchesQuery(searchedFields(one, sources), search)) : operations;

/**
 * Date and time run from the largest unit to the smallest, so comparing the text compares the
 * moments. No time counts as 00:00; with no date the key starts with a space and comes before any
 * dated one.
 */
const dateKey = (one: FinanceOperation) => `${one.transaction_date ?? ''} ${one.transaction_time || '00:00'}`;
/**
 * An empty string passes the choice on to the next field. The trim comes after the choice, so a
 * category of spaces alone is still taken and gives an empty key.
 */
const titleKey = (one: FinanceOperation) =>
  (one.category || one.counterparty_name || one.comment || one.from_who || '').trim();

/**
 * With equal titles the newer operation comes first: the arguments of the date comparison are
 * swapped.
 */
function orderOf(sort: string): (a: FinanceOperation, b: FinanceOperation) => number {
  if (sort === 'title_asc')
    return (a, b) => compareRu(titleKey(a), titleKey(b)) || compareCodes(dateKey(b), dateKey(a));
  const direction = sort === 'date_asc' ? 1 : -1;
  // The direction turns only the dates. On equal dates the product is zero, or minus zero, and
  // both let the id decide, in ascending order either way, so ties don't depend on how the server
  // ordered its reply.
  return (a, b) => direction * compareCodes(dateKey(a), dateKey(b)) || compareCodes(a._id, b._id);
}

/** The server's reply, narrowed to the object and the article once more, and sorted. */
export const sortedOperations = (operations: FinanceOperation[], { object, article }: LedgerFilters, sort: string) =>
  operations
    .filter((one) => (!object || one.work_object_id === object) && (!article || one.category === article))
    .sort(orderOf(sort));
