/*
 * Pins how typed amounts become kopecks, and which fault is reported first when an allocation or
 * an income has several.
 */
import type { FinanceSummary } from '@/api/money/financeRecords';
import { type Account, availableAt, ORGANIZATION, readAllocation, readIncome } from './fundsRules';

/**
 * Work order `n` has 30 spent and nothing allocated, so what it has available is -30, shown as
 * -0,30 ₽.
 */
const summary: FinanceSummary = { available_total: 500, spent_by_target: [{ level: 'order', ref_id: 'n', total: 30 }] };
const object: Account = { level: 'object', id: 'o' };
const unchosen: Account = { level: 'order', id: '' };

// Exactly 500 passes and 501 doesn't. An amount of 0,004 rounds to zero kopecks, and is refused
// before the missing accounts. The row with 9 exceeds the balance, yet the missing target is
// reported first.
test.each<[string, Account, Account, number | string]>([
  ['5', ORGANIZATION, object, 500],
  ['5,01', ORGANIZATION, object, 'Недостаточно средств у источника: доступно 5,00 ₽'],
  ['0,01', { level: 'order', id: 'n' }, object, 'Недостаточно средств у источника: доступно -0,30 ₽'],
  ['0,004', unchosen, unchosen, 'Укажите сумму больше нуля'],
  ['пять', ORGANIZATION, object, 'Укажите сумму больше нуля'],
  ['1', unchosen, unchosen, 'Выберите, откуда выделяем'],
  ['9', ORGANIZATION, unchosen, 'Выберите, куда выделяем'],
])('an allocation of %s from %j to %j: %s', (text, source, target, expected) => {
  const { value, error } = readAllocation(text, source, target, availableAt(summary, source));
  expect(value ?? error).toBe(expected);
});

// Spaces and a decimal comma are accepted: 1 250,5 gives 125050.
test.each<[string, Account, number | string]>([
  ['1 250,5', ORGANIZATION, 125050],
  ['-1', ORGANIZATION, 'Укажите сумму больше нуля'],
  ['1', unchosen, 'Выберите наряд'],
  ['1', { level: 'object', id: '' }, 'Выберите объект зачисления'],
])('an income of %s onto %j: %s', (text, target, expected) => {
  const { value, error } = readIncome(text, target);
  expect(value ?? error).toBe(expected);
});
