/*
 * Checks the rules of bought services by calling them, and the journal by drawing it against a
 * test server. The journal tests start with `openJournal` and then press and fill what is visible
 * on the screen. They steer the server to play a refusal, a slow answer, a lost connection or a
 * colleague's change, and look both at the texts shown and at the requests sent.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { button, fill, gone, open, press, see, sentBody } from '@tests/screen';
import type { CounterpartyService } from '@/api/money/counterpartyServices';
import { getFinanceOperationsSummary } from '@/api/money/finance';
import { availability, readService, serviceForm, serviceRights } from './boughtServiceRules';
import { CounterpartyServicesTab } from './CounterpartyServicesTab';

/**
 * Only the beginning of a path: with POST before it, it matches a new service as well as a step on
 * an existing one.
 */
const BASE = 'organizations/org-1/counterparty-services/';

// The edge cases are an offset of 0.01, which already forbids a change, and the paid and canceled
// services, which can't be paid although 5 remains.
test.each<[Partial<CounterpartyService>, string[]]>([
  [{ status: 'open', remaining: 5 }, ['pay', 'change']],
  [{ status: 'partially_offset', remaining: 5, offset_amount: 0.01 }, ['pay']],
  [{ status: 'closed', remaining: 0, offset_amount: 5 }, []],
  [{ status: 'paid', remaining: 5, paid_amount: 1 }, []],
  [{ status: 'canceled', remaining: 5, tryton_invoice_state: 'failed' }, ['retry']],
])('a service %j allows %j', (service, allowed) => {
  const rights = Object.entries(serviceRights({ id: '1', ...service }));
  // Keeps the names of the rights that are granted, in the order in which `serviceRights` lists
  // them, so the expected lists must follow that order.
  expect(rights.flatMap(([name, may]) => (may ? [name] : []))).toEqual(allowed);
});

test('an object’s budget includes its incomes, and warns from one kopeck over', () => {
  // Totals here are in kopecks, while the amount typed in the form is in roubles.
  const of = (total: number, ref_id = 'o') => ({ level: 'object' as const, ref_id, total });
  // The 7 kopecks of the other object must not count; with them the available sum would read 1
  // 000,07 ₽. What is left of the limit is 150000 − 70000 − 20000 − 10000 = 50000, and the
  // object's own income doubles it.
  const summary = {
    income_by_target: [of(50000), of(7, 'other')],
    allocation_by_target: [of(150000)],
    spent_by_target: [of(70000)],
    waiting_by_target: [of(20000)],
    allocated_out_by_source: [of(10000)],
  };
  expect(availability(summary, 'o', '1000')).toEqual({
    exceeded: false,
    text: 'Доступно по объекту: 1 000,00 ₽. Услуга уменьшит бюджет объекта.',
  });
  // One kopeck above the 1000 roubles available is enough for the warning.
  expect(availability(summary, 'o', '1000,01')?.exceeded).toBe(true);
  expect(availability(summary, '', '1')).toBeUndefined();
});

// Zero is a rate of its own and must not turn into null or the default on its way through the
// form's strings.
test.each([20, 0, null])('an edited service keeps its VAT rate of %j', (vat_rate) => {
  // The third decimal shows that the amount passes through the form unrounded.
  const form = serviceForm({ id: '1', counterparty_id: 'c', amount: 100.555, vat_rate });
  expect(readService(form).value).toMatchObject({ amount: 100.555, vat_rate, number: null, work_object_id: null });
});

async function openJournal() {
  const onChanged = jest.fn();
  const objects = { data: [], isOld: false, loading: false, error: undefined, reload: async () => {} };
  const server = await open(<CounterpartyServicesTab objects={objects} onChanged={onChanged} />);
  // Waits for a known row, so a test doesn't press anything before the journal has loaded.
  await see(/^А-318/);
  return { server, onChanged };
}

test('a new service is checked and booked as an expense, which its cancelling takes back', async () => {
  const { server, onChanged } = await openJournal();
  // Reads the expense from the same server in kopecks, which is why 1234.5 roubles must add
  // 123450.
  const spent = async () =>
    (await getFinanceOperationsSummary('org-1', { counterparty_id: 'counterparty-14' }))?.totals?.expense ?? 0;
  const before = await spent();
  await press('＋ Услуга');
  // The form is still empty, so the complaint about the counterparty also shows that this check
  // comes before the one of the amount.
  await press('Добавить услугу');
  await see('Выберите контрагента');
  await press('Контрагент: Выберите…');
  fireEvent.changeText(screen.getByPlaceholderText('Поиск…'), 'Громов');
  await press('Громов Пётр Ильич');
  // The space between the thousands and the decimal comma must be read as 1234.5; the spaces
  // around the number in the next field must be trimmed.
  await fill('Сумма с НДС, ₽', '1 234,5');
  await fill('Номер акта', ' А-900 ');
  // An unfinished date blocks saving, but a cleared one doesn't: the body then carries an empty
  // `service_date`.
  await fill('Дата услуги', '12.0');
  await press('Добавить услугу');
  await see(/^Дата услуги: /);
  await fill('Дата услуги', '');
  await press('Добавить услугу');
  await see('А-900 · 1 234,50 ₽');
  expect(await sentBody(server, `POST ${BASE}`)).toMatchObject({ amount: 1234.5, vat_rate: 22, service_date: '' });
  expect(await spent()).toBe(before + 123450);

  await press('Отменить услугу А-900');
  await see('А-900 · 1 234,50 ₽. Расход по объекту будет сторнирован.');
  await press('Отменить услугу');
  // Once after the saving and once after the canceling, as both end in the tab's `changed`.
  await waitFor(() => expect(onChanged).toHaveBeenCalledTimes(2));
  expect(await spent()).toBe(before);
});

test('the rows are locked while a step runs, and an invoice that fails again is no success', async () => {
  const { server } = await openJournal();
  // The request itself succeeds, but its reply says that the invoice failed. The user must see an
  // error and not the message of success.
  server.fail(`POST ${BASE}`, { status: 200, body: { tryton_invoice_state: 'failed' } });
  await press('Повторить Tryton А-311');
  await see('Не удалось повторить счёт Tryton');
  expect(screen.queryByText('Счёт услуги отправлен в Tryton')).toBeNull();

  // Holds the reply until the test calls `answer`, so the buttons can be looked at while the step
  // is still running.
  let answer = () => {};
  server.fail(`POST ${BASE}`, { wait: new Promise<void>((resolve) => (answer = resolve)) });
  await press('Повторить Tryton А-311');
  expect(button('Отметить оплату А-311')).toBeDisabled();
  answer();
  // The old error vanishes only when the journal has been read again after the retry.
  await gone('Tryton: Не найден договор контрагента');

  await press('Отметить оплату А-311');
  await press('Оплачено');
  await see(/оплачено 138 000,00 ₽ · остаток 0,00 ₽/);
});

test('an edit that waits shows with its rest and its counterparty’s name, and is what would be paid', async () => {
  const { server } = await openJournal();
  await press('Изменить услугу А-311');
  await fill('Сумма с НДС, ₽', '777');
  // The filter above the list has the same label but shows that all counterparties are chosen; the
  // pattern passes over it and finds the picker in the form.
  await press(/^Контрагент: (?!Все)/);
  fireEvent.changeText(screen.getByPlaceholderText('Поиск…'), 'Громов');
  await press('Громов Пётр Ильич');
  // Requests are dropped from here on, so the edit can't arrive and the row has to show it while
  // it waits.
  server.fail('', { drop: true }, Infinity);
  await press('Сохранить');
  await see('А-311 · 777,00 ₽');
  // The form's body holds only the id of the counterparty, yet the row must show the new name.
  await see(/^Громов Пётр Ильич · /);
  await press('Отметить оплату А-311');
  await see(/^А-311 · 777,00 ₽\. Деньги/);
});

test('a colleague’s new amount outlives an edit of the text, and is not paid unseen', async () => {
  const { server } = await openJournal();
  const service = server.db.services.find(({ number }) => number === 'А-311');
  if (!service) throw new Error('No service');
  // Changed on the server after the journal was loaded, so the screen still holds the old amount
  // when the edit begins.
  service.amount = 200_000;
  await press('Изменить услугу А-311');
  await fill('Описание услуги', 'Уборка снега');
  await press('Сохранить');
  await see('Уборка снега');
  // Saving the description must not write the form's old amount over the new one.
  expect(service.amount).toBe(200_000);

  // The row on the screen still shows 200 000 when the payment is confirmed. The step must stop,
  // show the new amount and send no POST.
  service.amount = 900_000;
  await press('Отметить оплату А-311');
  await press('Оплачено');
  await see(/^Пока вы смотрели/);
  await see('А-311 · 900 000,00 ₽');
  expect(server.sent('POST')).toEqual([]);
});

test('a service that a colleague has paid meanwhile is edited no more, however quick the press', async () => {
  const { server } = await openJournal();
  const service = server.db.services.find(({ number }) => number === 'А-311');
  if (!service) throw new Error('No service');
  service.paid_amount = service.amount;
  // Holds the fresh reading of the service, so the form can be filled and saved before it is known
  // that the service has been paid.
  const reading = server.hold(`GET ${BASE}${service.id}`);
  await press('Изменить услугу А-311');
  await fill('Сумма с НДС, ₽', '777');
  await press('Сохранить');
  // With the reading released, the form learns of the payment: it locks, and the save that was
  // already pressed sends no PATCH.
  await settle(reading.release);
  await see(/^Оплачена · Зачтено 0,00 ₽ · оплачено 138 000,00 ₽/);
  expect(button('Сохранить')).toBeDisabled();
  expect(server.sent('PATCH')).toEqual([]);
});
