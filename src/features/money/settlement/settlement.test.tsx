/*
 * Drives the whole settlement screen against the fake server, with only the device's file download
 * mocked. Besides the plain paths of refund, payment, search and workbook, the last two tests
 * change the debt behind the screen's back. In those the order of steps is the point: each
 * payment, held answer and delayed read has to fall between two particular presses.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { promised } from '@tests/draw';
import { button, fill, gone, open, press, see, sentBody } from '@tests/screen';
import { paySupplier, settlementExcelPath } from '@/api/money/settlement';
import { download } from '@/core/files/deviceFiles';
import { getPendingCount } from '@/core/queue/offlineQueue';
import { todayIso } from '@/core/text/format';
import { SettlementScreen } from './SettlementScreen';

jest.mock('@/core/files/deviceFiles');

const BASE = 'organizations/org-1/counterparties/counterparty-9/settlement';

/** This supplier holds an advance of 60 000, of which 15 000 came back. */
const openAdvance = (prepare?: NonNullable<Parameters<typeof open>[1]>['prepare']) =>
  open(<SettlementScreen />, { params: { counterpartyId: 'counterparty-9' }, prepare });

// An empty bound is left out of the query just like a missing one.
test.each([
  [{}, ''],
  [{ date_from: '', date_to: '2026-03-12' }, '?date_to=2026-03-12'],
  [{ date_from: '2026-03-01', date_to: '2026-03-12' }, '?date_from=2026-03-01&date_to=2026-03-12'],
])('the workbook of %j', (period, query) => {
  expect(settlementExcelPath('org-1', 'counterparty-9', period)).toBe(`${BASE}/excel${query}`);
});

test('a refund starts from what the supplier owes, stays open when refused, and settles the balance', async () => {
  // The sheet's button has the name of the one that opens it.
  const submit = () =>
    screen
      .getAllByRole('button', { name: 'Вернуть деньги' })
      .slice(-1)
      .map((last) => fireEvent.press(last));
  await openAdvance();
  await see('Нам должны');
  await press('Вернуть деньги');
  // The proposal is what remains of the advance: 60 000 - 15 000.
  expect(screen.getByLabelText('Сумма, ₽')).toHaveDisplayValue('45000');
  // One kopeck too much. The form itself only asks for a sum above zero, so this refusal comes
  // back from the request, and the sheet must still be there for the correction.
  await fill('Сумма, ₽', '45000,01');
  submit();
  await see('Сумма возврата больше долга поставщика');
  await fill('Сумма, ₽', '45 000');
  submit();
  await see('Возврат денег от поставщика проведён');
  // At a balance of exactly zero the label changes to "Мы должны", and with nothing receivable the
  // refund is disabled.
  await see('Мы должны');
  expect(button('Вернуть деньги')).toBeDisabled();
});

test('a payment goes as typed, and never waits offline', async () => {
  const server = await openAdvance();
  await see('Нам должны');
  await press('Оплатить поставщику');
  // The supplier owes us, so no payment is proposed: the amount is empty, and the press is stopped
  // before a request.
  await press('Оплатить');
  await see('Укажите сумму больше нуля');
  await fill('Сумма, ₽', '1 000,555');
  server.fail(`POST ${BASE}`, { drop: true });
  await press('Оплатить');
  await see(/Не удалось провести операцию/);
  // The third decimal is sent as typed, and the blank comment is absent from the body.
  expect(await sentBody(server, `POST ${BASE}/payments`)).toEqual({ amount: 1000.555, payment_method: 'cash' });
  // A payment that got no answer must not sit in the offline queue, from where it could go out a
  // second time.
  expect(getPendingCount()).toBe(0);
});

test('a statement that could not be read does not say that nothing is owed', async () => {
  await openAdvance((server) => server.fail(`GET ${BASE}`, { status: 500 }));
  await see('Не удалось загрузить сверку');
  // A zero here would read as "nothing is owed"; the figures have to be dashes until the retry
  // succeeds.
  expect(screen.queryByText('0,00 ₽')).toBeNull();
  await press('Повторить');
  await see('45 000,00 ₽');
});

test('the search takes its text as one piece', async () => {
  await openAdvance();
  await see(/Часть аванса/);
  // Letter case and the space in front don't matter.
  await fill('Документ, материал, операция…', ' ЧАСТЬ АВ');
  await gone(/· Аванс/);
  await see(/Часть аванса/);
  // The same words in another order match nothing, which shows that the text isn't split.
  await fill('Документ, материал, операция…', 'аванса часть');
  await see('Ничего не найдено по фильтру');
});

test('the supplier’s title makes no path of the workbook', async () => {
  jest.mocked(download).mockResolvedValue({ status: 200, uri: 'file:///book' });
  await openAdvance((server) => server.fail('GET counterparties/', { status: 200, body: { title: '../А/Б' } }));
  await see('Нам должны');
  await press('Скачать Excel');
  await see('Excel сформирован');
  // The slashes have become underscores, so the title stays part of one file name.
  expect(jest.mocked(download).mock.calls[0]?.[1]).toBe(`Сверка_.._А_Б_${todayIso()}.xlsx`);
});

test('a payment that arrived unanswered is not proposed again', async () => {
  const { promise, resolve } = promised<void>();
  const server = await open(<SettlementScreen />, { params: { counterpartyId: 'counterparty-1' } });
  await see(/^сальдо/);
  await press('Оплатить поставщику');
  const amount = Number(screen.getByLabelText('Сумма, ₽').props.value);
  // The payment is held on its way, so that the test can decide what happens before its answer is
  // lost.
  const payment = server.hold('POST');
  await press('Оплатить');
  await payment.arrived;
  // Plays the part of the held payment taking effect: the same sum is paid on the server, though
  // the screen never hears of it.
  await paySupplier('org-1', 'counterparty-1', { amount, payment_method: 'card' });
  // The read that follows the lost answer is delayed too, which leaves time to see the button
  // disabled while the debt is unknown.
  server.fail('GET organizations/org-1/counterparties/counterparty-1/settlement', { wait: promise });
  payment.drop();
  await see(/прежде чем повторять/);
  expect(button('Оплатить')).toBeDisabled();
  await resolve();
  // The statement now shows the debt as paid, so the proposal is gone and the press asks for an
  // amount instead of paying twice.
  await press('Оплатить');
  await see('Укажите сумму больше нуля');
});

test('a debt that a colleague pays is neither proposed nor paid again', async () => {
  const server = await open(<SettlementScreen />, { params: { counterpartyId: 'counterparty-1' } });
  await see(/^сальдо/);
  const pay = (amount: number) => paySupplier('org-1', 'counterparty-1', { amount, payment_method: 'cash' });
  const field = () => screen.getByLabelText('Сумма, ₽');
  // Paid after the page was read but before the sheet opens, so 3 911,68 can only come from the
  // read that opening starts.
  await pay(800_000);
  await press('Оплатить поставщику');
  await see('Мы должны: 3 911,68 ₽');
  expect(field()).toHaveDisplayValue('3911.68');
  await fill('Сумма, ₽', '3 000');
  // This time the debt changes while the sheet is open and a sum has been typed.
  await pay(3911.68);
  await press('Оплатить');
  await see(/^Пока вы смотрели/);
  await see('Мы должны: 0,00 ₽');
  // The typed sum survives the refusal, unlike an untouched proposal, which would follow the debt.
  expect(field()).toHaveDisplayValue('3 000');
  // Both are the colleague's payments; the press on the sheet sent none.
  expect(server.sent('POST')).toHaveLength(2);
});
