/*
 * Checks the transfer and report rules as plain functions, without a screen or a server. Most
 * cases start from valid input and spoil a field or two, so the expected error can be traced to
 * that change. Where two fields are wrong at once, the case fixes which of them is reported first.
 */
import { todayIso } from '@/core/text/format';
import { readReport, readReviewedReceipt, receiptIdsOf } from './reportRules';
import { type Funds, filterTransactions, mergeTransactions, nameOfUser, readTransfer } from './transferRules';

/**
 * Valid for both accounts. The amount of 1,56 is 156 kopecks, exactly the own balance in FUNDS, so
 * the unchanged case also proves that the whole balance may be spent.
 */
const TYPED = { recipient: 'user:7', amount: '1,56', comment: ' сдача ' };
const FUNDS = { isConvener: true, ownBalance: 156, available: 200 };

test.each<['personal' | 'organization', Partial<typeof TYPED>, Partial<Funds>, string | undefined]>([
  ['personal', {}, {}, undefined],
  ['personal', { recipient: '', amount: '' }, {}, 'Выберите получателя'],
  ['personal', { amount: '-5' }, {}, 'Укажите сумму больше нуля'],
  ['personal', { amount: '0,004' }, {}, 'Укажите сумму больше нуля'],
  ['personal', { comment: ' ' }, {}, 'Комментарий обязателен'],
  ['personal', { recipient: 'worker:7' }, {}, 'С личного счёта можно перевести только сотруднику'],
  ['personal', { amount: '1,57' }, {}, 'На личном счёте доступно 1,56 ₽'],
  ['personal', {}, { ownBalance: 0 }, 'На личном счёте доступно 0,00 ₽'],
  ['personal', { amount: '900' }, { ownBalance: undefined }, undefined],
  ['organization', { amount: '2', recipient: 'worker:7' }, {}, undefined],
  ['organization', {}, { isConvener: false }, 'Переводить со счёта организации может только владелец'],
  ['organization', { amount: '2,01' }, {}, 'Недостаточно свободных средств организации: доступно 2,00 ₽'],
  ['organization', { amount: '900' }, { available: undefined }, undefined],
])('a transfer from the %s account with %j and %j: %s', (mode, typed, funds, error) => {
  // A key given as undefined overrides the base value when spread, which is how a row states an
  // unknown balance. Leaving the key out would keep 156 or 200.
  expect(readTransfer(mode, { ...TYPED, ...typed }, { ...FUNDS, ...funds }).error).toBe(error);
});

test('received and sent transfers stand once, newest first, and are filtered by side and text', () => {
  const early = { _id: 'a', recipient_id: '1', transaction_date: '2026-03-05', transaction_time: '09:00', amount: 156 };
  const late = { _id: 'b', sender_id: '1', transaction_date: '2026-03-05', transaction_time: '18:00' };
  // Transfer 'a' stands in both lists. The later copy wins, so its comment 'Такси' can be searched
  // although the received copy has none.
  const all = mergeTransactions([{ _id: 'undated' }, early], [late, { ...early, comment: 'Такси' }]);
  const ids = (way: 'all' | 'in' | 'out', query = '') => filterTransactions(all, '1', way, query).map(({ _id }) => _id);
  // 'b' and 'a' share a date, so 18:00 goes before 09:00. The transfer without a date comes last.
  expect(ids('all')).toEqual(['b', 'a', 'undated']);
  // The words of 'такси 156' are found in different fields, the comment and the amount. The last
  // list is empty because 'a' was received and names no sender.
  expect([ids('in'), ids('out'), ids('all', 'такси 156'), ids('out', 'такси')]).toEqual([['a'], ['b'], ['a'], []]);
});

test('people are named by what is known of them', () => {
  const users = [
    { id: '2', surname: 'Кравцов', name: 'Илья', patronymic: 'Сергеевич' },
    { id: '3', username: 'makarov' },
  ];
  // '1' is the reader and needs no entry in the list. '3' has just a username, while '4' and null
  // match nobody.
  const names = ['1', '2', '3', '4', null].map((id) => nameOfUser(id, '1', users));
  expect(names).toEqual(['Вы', 'Кравцов Илья', 'makarov', 'Участник', 'Участник']);
});

test('a report is checked in the order of its fields, and names receipts only when it has some', () => {
  const typed = { title: ' Бензин ', amount: '1 500', text: ' генератор ' };
  // The first case spoils both title and sum, and the title has to be the one reported.
  const errors = [{ title: '', amount: '' }, { amount: '0,004' }, { text: ' ' }].map(
    (wrong) => readReport({ ...typed, ...wrong }, []).error,
  );
  expect(errors).toEqual(['Укажите название отчёта', 'Укажите сумму', 'Добавьте описание трат']);
  const body = { title: 'Бензин', funds_amount: 150000, text: 'генератор', comment: null };
  // The strict comparison would fail on a receipts key holding undefined, which toEqual would let
  // pass.
  expect(readReport(typed, []).value).toStrictEqual(body);
  expect(readReport(typed, [{ id: 'b' }, { id: 'a' }]).value).toEqual({ ...body, receipts: ['b', 'a'] });
});

test('a reviewed receipt takes the typed seller and total, and today when it has no date', () => {
  // Has no receipt_date, which brings in today's date, and its total of 100 must give way to the
  // typed 1,5, that is 150 kopecks.
  const recognised = { seller_title: 'АЗС', seller_inn: '', receipt_time: '', total: 100 };
  expect(readReviewedReceipt({ seller: ' ', total: '5' }, recognised).error).toBe('Укажите продавца');
  expect(readReviewedReceipt({ seller: 'АЗС', total: '0,001' }, recognised).error).toBe('Укажите сумму чека');
  expect(readReviewedReceipt({ seller: ' АЗС 7 ', total: '1,5' }, recognised).value).toMatchObject({
    seller_title: 'АЗС 7',
    seller_inn: null,
    receipt_time: null,
    receipt_date: todayIso(),
    total: 150,
    source: 'photo',
  });
});

test('receipts are looked up once each, and no more than 200', () => {
  const report = (receipts: (string | number | null)[]) => ({ _id: 'r', title: '', receipts });
  expect(receiptIdsOf([report([7, '', null]), report(['7', 'b'])])).toEqual(['7', 'b']);
  // The ids run from 0 to 249. Zero becomes the non-empty string '0' and isn't dropped as blank.
  expect(receiptIdsOf([report(Array.from({ length: 250 }, (_, index) => index))])).toHaveLength(200);
});
