/*
 * Checks the form rules with tables of typed values, then drives the whole screen against a fake
 * server. The screen tests centre on stale data: payments made elsewhere, requests whose answers
 * get lost, and lists read while a sheet is open. Accruals are found by their numbers, and УС-5
 * starts each payment scenario with 12 000 to pay.
 */
import { screen } from '@testing-library/react-native';
import { promised, settle } from '@tests/draw';
import { button, fill, gone, open, press, type Server, see, sentBody } from '@tests/screen';
import { getPendingCount } from '@/core/queue/offlineQueue';
import { ServicesScreen } from './ServicesScreen';
import { EMPTY_ACCRUAL, EMPTY_ITEM, pickedItem, readAccrual, readItem, readPayment } from './soldServiceRules';

const INCOMES = 'service-incomes/organization/org-1';
/** A payment of the accrual that this app didn't send. */
const paid = ({ db }: Server, accrual: string, amount: number) =>
  db.serviceIncomes.find(({ number }) => number === accrual)?.payments.push({ amount, moment: '2026-03-01T10:00:00' });

/**
 * Both prices are set and differ, so a test can tell which one was taken. The null category leaves
 * the article to its default.
 */
const ITEM = { id: 'i', title: 'Выезд', unit: 'усл.', price: 120, sale_price: 150, vat_rate: 10, category: null };

// Each row overrides a valid form, so the error belongs to the field that was changed. An empty
// price and the word 'сто' must give different messages.
test.each([
  [{ title: ' ' }, { error: 'Укажите название услуги' }],
  [{ quantity: '0' }, { error: 'Количество больше нуля' }],
  [{ price: '' }, { error: 'Цена больше нуля' }],
  [{ price: 'сто' }, { error: 'Цена и НДС — числом' }],
  [{ due: '31.02.2026' }, { error: 'Дата в формате ДД.ММ.ГГГГ' }],
  [{ quantity: '1 234,5', due: '1.2.2026' }, { value: { quantity: 1234.5, price: 1500, due_date: '2026-02-01' } }],
  [{}, { value: { vat_rate: null, category: 'услуги', service_id: null, due_date: null, comment: null } }],
])('an accrual with %j', (typed, expected) => {
  expect(readAccrual({ ...EMPTY_ACCRUAL, title: 'Выезд', price: '1 500', ...typed })).toMatchObject(expected);
});

// The sale price wins, the purchase price stands in for it, and with neither the field stays
// empty. The VAT rate has no field in the form, so it is checked in the body that readAccrual
// makes.
test.each([
  [{}, '150'],
  [{ sale_price: null }, '120'],
  [{ sale_price: null, price: null }, ''],
])('a row of the price list with %j fills the price "%s", and gives its VAT', (prices, price) => {
  const item = { ...ITEM, ...prices };
  const form = { ...EMPTY_ACCRUAL, ...pickedItem(item) };
  expect(form).toMatchObject({ title: 'Выезд', price });
  expect(readAccrual({ ...form, price: '1' }, item).value).toMatchObject({ service_id: 'i', vat_rate: 10 });
});

// An empty unit falls back to the default, VAT of 0 stays 0 rather than null, and a percent sign
// makes the rate unreadable.
test.each([
  [{ salePrice: '1 500', unit: '', vat: '0' }, { value: { sale_price: 1500, price: null, unit: 'усл.', vat_rate: 0 } }],
  [{ price: 'сто' }, { error: 'Цена и НДС — числом' }],
  [{ vat: '22%' }, { error: 'Цена и НДС — числом' }],
])('a new row of the price list with %j', (typed, expected) => {
  expect(readItem({ ...EMPTY_ITEM, title: 'Выезд', ...typed })).toMatchObject(expected);
});

// The limit is inclusive: one kopeck above 100,10 is refused. The last row has a good amount, so
// the date alone causes the error.
test.each([
  ['100,10', '', { value: { amount: 100.1, date: null } }],
  ['100,11', '', { error: 'Сумма больше остатка' }],
  ['', '', { error: 'Сумма больше нуля' }],
  ['1', '12.0', { error: 'Дата в формате ДД.ММ.ГГГГ' }],
])('a payment of "%s" on "%s" against 100,10', (amount, date, expected) => {
  expect(readPayment({ amount, date }, 100.1)).toEqual(expected);
});

test('a payment never waits offline; a canceled accrual offers nothing more', async () => {
  const server = await open(<ServicesScreen />);
  await press('Оплатить УС-5');
  // The request gets no answer, as when the network is gone. The test then makes sure that the
  // payment was reported as failed and not put in the offline queue.
  server.fail(`POST ${INCOMES}`, { drop: true });
  await press('Провести оплату');
  await see(/Не удалось провести оплату/);
  expect(getPendingCount()).toBe(0);
  await press('Отмена');

  await press('Отменить УС-5');
  await see('1 выезд × 12 000,00 ₽ = 12 000,00 ₽');
  // The row itself is still shown, so the absent buttons come from the canceled status and not
  // from an absent row.
  expect(screen.queryByRole('button', { name: /УС-5/ })).toBeNull();
});

test('the price list’s sheet keeps the unit for the next row, and its search narrows the accruals', async () => {
  const server = await open(<ServicesScreen />);
  await see(/^УС-6/);
  await press('Прайс');
  await press('Добавить услугу в прайс');
  await fill('Название', 'Надзор за сетями');
  // Differs from the default unit, otherwise the check after reopening couldn't tell a kept value
  // from a fresh form.
  await fill('Единица', 'день');
  await press('Сохранить');
  await see('день · НДС 22% · услуги');
  expect(await sentBody(server, 'POST service-catalog/')).toMatchObject({ organization_id: 'org-1' });
  await press('Добавить услугу в прайс');
  expect(screen.getByLabelText('Название')).toHaveDisplayValue('');
  expect(screen.getByLabelText('Единица')).toHaveDisplayValue('день');
  await press('Отмена');

  // Typed on the price list's tab, yet it must narrow the accruals, because both tabs use one
  // search text.
  await fill('Поиск по прайсу…', 'надзор');
  await press('Начисления');
  await gone(/^УС-6/);
  await see('УС-4 · Технический надзор');
});

test('analytics wait to be asked for, and their failure stays on their own tab', async () => {
  const server = await open(<ServicesScreen />);
  await press('Аналитика');
  await see('Нажмите «Построить аналитику»');
  // Opening the tab alone must not send the request: the load is enabled by the first choice of a
  // grouping.
  expect(server.sent(`GET ${INCOMES}/analytics`)).toEqual([]);
  server.fail(`GET ${INCOMES}/analytics`, { status: 500 });
  // A chip builds at once, without the button, and its request is the one that fails.
  await press('По объектам');
  await see('Не удалось построить аналитику');
  await press('Долги');
  await see('Без клиента');
  await press('Аналитика');
  // The grouping is still by objects after the change of tabs, so the button repeats it and takes
  // the reload branch of build.
  await press('Построить аналитику');
  await see('Без объекта');
});

// The rest changes twice. The first change comes before the sheet opens, so the list's row is old
// and the sheet has to propose 12 000 − 2 000 = 10 000. The second comes while the sheet is open,
// so the first submit must send nothing.
test('a colleague’s payment lowers what is proposed, and is never paid over', async () => {
  const server = await open(<ServicesScreen />);
  await see(/^УС-5/);
  paid(server, 'УС-5', 2000);
  await press('Оплатить УС-5');
  await see('УС-5 · остаток 10 000,00 ₽');
  expect(screen.getByLabelText('Сумма, ₽')).toHaveDisplayValue('10000');
  paid(server, 'УС-5', 500);
  await press('Провести оплату');
  await see(/^Пока вы смотрели/);
  expect(server.sent('POST')).toEqual([]);
  // The list under the sheet follows too.
  await see(/оплачено 2 500,00 ₽/);
  // The amount was never typed over, so it has followed the new rest: 10 000 − 500 = 9 500 is what
  // the second submit sends.
  await press('Провести оплату');
  await see('Оплата проведена — доход в «Деньгах»');
  expect(await sentBody(server, 'POST')).toMatchObject({ amount: 9500 });
});

test('an accrual takes its price from the list as it is now, unless another was typed', async () => {
  const server = await open(<ServicesScreen />);
  await see(/^УС-5/);
  const [first, second] = server.db.serviceCatalog;
  // Keeps the new reading of the price list unanswered, so that the choices below are made from
  // the list read earlier.
  const reading = server.hold('GET service-catalog');
  await press('Начислить услугу');
  // The second row is chosen first, so the other choice has to replace a title already filled in.
  for (const item of [second, first]) {
    await press(/^Услуга из прайса/);
    await press(new RegExp(`^${item?.title}`));
    expect(screen.getByLabelText('Название услуги')).toHaveDisplayValue(item?.title ?? '');
  }
  await fill('Название услуги', 'Другое имя');
  // Changed after the row was chosen and before the held reading is let go. The untouched price
  // must follow it, while the title typed by hand must stay.
  if (first) first.sale_price = 7777;
  await settle(reading.release);
  expect(screen.getByLabelText('Цена, ₽')).toHaveDisplayValue('7777');
  expect(screen.getByLabelText('Название услуги')).toHaveDisplayValue('Другое имя');
});

test('after a payment that arrived unanswered, its sheet waits for the new rest and shows it', async () => {
  const { promise, resolve } = promised<void>();
  const server = await open(<ServicesScreen />);
  await press('Оплатить УС-5');
  const payment = server.hold('POST');
  await fill('Сумма, ₽', '100');
  await press('Провести оплату');
  await payment.arrived;
  // The server has the payment although the app never gets its answer, which leaves 12 000 − 100 =
  // 11 900.
  paid(server, 'УС-5', 100);
  // Holds back the sheet's own lookup by number, so the time between the lost answer and the new
  // rest can be observed. In that time a second submit could pay twice, hence the disabled button.
  server.fail(`GET ${INCOMES}?q`, { wait: promise });
  payment.drop();
  await see(/прежде чем повторять/);
  expect(button('Провести оплату')).toBeDisabled();
  await resolve();
  await see('УС-5 · остаток 11 900,00 ₽');
  expect(button('Провести оплату')).toBeEnabled();
});

test('a row shows the payment just made, also when the list can’t be read again', async () => {
  const server = await open(<ServicesScreen />);
  await press('Оплатить УС-5');
  await fill('Сумма, ₽', '100');
  // Breaks the reading of the list but not the sheet's search by number, which has q in its
  // address. The new sums in the row therefore can't come from the list's own reading.
  server.fail(`GET ${INCOMES}?limit`, { drop: true });
  await press('Провести оплату');
  await see('Не удалось загрузить начисления');
  await see(/оплачено 100,00 ₽ · долг 11 900,00 ₽/);
});
