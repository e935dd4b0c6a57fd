/*
 * Checks the rules of an expense as plain functions, with no screen: what is refused and in what
 * order, which payee goes into which field, and what the author is told. It also covers how a
 * receipt fills the comment and the draft.
 */
import { commentWithReceipt } from '@/features/money/receipt/receiptRules';
import { type ExpenseDraft, newExpense, type ReadReceipt, withReceipt } from './expenseDraft';
import { readExpense, selfExpense, sentNotice } from './expenseRules';

/**
 * Valid as it stands, 1,50 being 150 kopecks; a refusal comes from what a case changes or from the
 * blocked policy.
 */
const DRAFT = { ...newExpense(), amount: '1,50', category: 'ГСМ', objectId: 'o' };

// The rows follow the order of the checks: the first is wrong in two fields and names the amount,
// as 0,004 is less than a kopeck. The last has nothing wrong and is stopped by the policy alone.
test.each<[Partial<ExpenseDraft>, string]>([
  [{ amount: '0,004', category: '' }, 'Укажите сумму больше нуля'],
  [{ category: '', objectId: '' }, 'Выберите статью'],
  [{ objectId: '' }, 'Выберите объект'],
  [{}, 'Настройки организации запрещают расход на себя. Выберите другого получателя.'],
])('an expense with %j is refused', (some, error) => {
  expect(readExpense({ ...DRAFT, ...some }, 'blocked')).toEqual({ error });
});

test.each([
  [null, [null, null, null]],
  ['worker:7', ['7', null, null]],
  ['counterparty:7', [null, '7', null]],
  ['user:7', [null, null, '7']],
])('the payee %s goes into its own field', (recipient, ids) => {
  const { value } = readExpense({ ...DRAFT, recipient });
  expect([value?.counterparty_worker_id, value?.counterparty_id, value?.recipient_id]).toEqual(ids);
  expect(value?.amount).toBe(150);
});

test.each([
  ['user:7', true, 'blocked', 'blocked'],
  ['user:7', true, 'owner_auto', 'at_once'],
  ['user:7', false, 'owner_auto', 'approval'],
  ['user:7', true, undefined, 'approval'],
  ['worker:7', true, 'blocked', undefined],
  ['user:8', true, 'blocked', undefined],
] as const)('paid to %s by an owner (%s) under %s: %s', (recipient, isConvener, policy, kind) => {
  // userId is a number and the payee's id a string, so the match depends on their being compared
  // as text.
  expect(selfExpense({ recipient }, { userId: 7, isConvener }, policy)).toBe(kind);
});

// In the second row the author is the approver, yet the operation is already accepted, so no
// warning is due.
test.each([
  [{ self_approved: true }, 'Расход проведён: владелец, без второго согласующего'],
  [{ transaction_status: 'accepted', approver_is_author: true }, 'Расход отправлен'],
  [{ transaction_status: 'waiting', approver_is_author: true }, expect.objectContaining({ kind: 'info' })],
] as const)('the toast after %j', (reply, notice) => {
  expect(sentNotice({ _id: '1', ...reply })).toEqual(notice);
});

// 1050 is in kopecks and shows as 10.50. A comment that already names the receipt isn't given it
// twice.
test.each([
  ['', {}, 'Чек'],
  [' бензин ', { seller_title: ' АЗС ', receipt_date: '2026-03-05' }, 'бензин · Чек: АЗС, 05.03.2026'],
  ['', { vat_amount: 1050, vat_rate: 22 }, 'Чек: в т.ч. НДС 22% 10.50 ₽'],
  ['Чек: АЗС, срочно', { seller_title: 'АЗС' }, 'Чек: АЗС, срочно'],
])('the comment "%s" names the receipt %j', (comment, receipt, text) => {
  expect(commentWithReceipt(comment, receipt)).toBe(text);
});

test('a payee goes with the receipt that brought it; a picked one stays', () => {
  const stranger: ReadReceipt = { data: {}, lines: [] };
  const first = withReceipt(
    DRAFT,
    { data: { total: 990 }, lines: [], seller: { ref: 'counterparty:1', by: 'inn' } },
    'a',
  );
  expect(first).toMatchObject({ recipient: 'counterparty:1', amount: '9.9', receiptId: 'a' });
  // The second receipt has no total, so the amount of the first stays, while its payee goes.
  expect(withReceipt(first, stranger, null)).toMatchObject({ recipient: null, amount: '9.9', receiptId: null });
  expect(withReceipt({ ...first, recipient: 'worker:2' }, stranger, null).recipient).toBe('worker:2');
});
