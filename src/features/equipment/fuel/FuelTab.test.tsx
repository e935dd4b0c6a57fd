/*
 * Drives the fuel tab through the whole equipment screen against a test server: refills, receipts,
 * approval, stock write-offs, repayment of drivers, the report and the norms. A test shapes the
 * server's data or sets failures, acts by visible labels, then checks the screen, the requests
 * sent and the stored records. Failures are set just before the step that should meet them, so the
 * order of lines within a test matters.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { WORKER } from '@tests/sandbox';
import { button, fill, gone, open, press, type Server, see, sentBody } from '@tests/screen';
import { useKeyboardState } from 'react-native-keyboard-controller';
import { create } from 'zustand';
import { getMaterials } from '@/api/materials/materials';
import { pickMedia } from '@/core/files/pickMedia';
import { getPendingCount } from '@/core/queue/offlineQueue';
import { EquipmentScreen } from '@/features/equipment/hub/EquipmentScreen';

// Picking a file is replaced, as there is no gallery under test; a test that needs a receipt
// supplies one image for one call.
jest.mock('@/core/files/pickMedia', () => ({ cameraAvailable: true, pickMedia: jest.fn() }));

const BASE = 'organizations/org-1/equipment';
const REFILLS = `${BASE}/fuel-refills`;
const params = { tab: 'fuel' };
const PAY = 'Возместить водителю';

/**
 * Waits for the fuel's name before opening the form, so the lists have arrived, and leaves 40
 * litres typed. Returns the server for later failures and checks.
 */
async function openForm() {
  const server = await open(<EquipmentScreen />, { params });
  await see(/Дизельное топливо/);
  await press('Заправить');
  await fill('Количество, л', '40');
  return server;
}

/** Leaves one refill, whose driver is owed his money. */
const oneOwed =
  (id: string) =>
  ({ db }: Server) => {
    const owed = db.fuelRefills.filter(
      (one) => one.payment_source === 'accountable' && one.finance_status === 'accepted',
    );
    // Splicing replaces the contents but keeps the same array, which the server goes on reading.
    // The uneven sum makes a wrong conversion to kopecks visible.
    db.fuelRefills.splice(0, Infinity, ...owed.slice(0, 1).map((one) => ({ ...one, id, amount: 1234.56 })));
  };

test('a link opens the form for its machine, and not again on the return to the tab', async () => {
  const server = await open(<EquipmentScreen />, {
    params: { ...params, equipment_id: 'equipment-2', action: 'refill' },
  });
  await screen.findByRole('button', { name: `Техника: ${server.db.equipment[1]?.title}` });
  // Exactly one request, already narrowed to the machine: a first read of the full list would show
  // up here as a second path.
  expect(server.sent(`GET ${REFILLS}`).map(({ path }) => path)).toEqual([`${REFILLS}?equipment_id=equipment-2`]);
  await press('Отмена');
  await gone('Заправка техники');
  await press('ТО');
  await press('ГСМ');
  // Lets pending work finish first; otherwise a form that opens late would go unnoticed by the
  // check for its absence.
  await settle();
  expect(screen.queryByText('Заправка техники')).toBeNull();
});

test('the seller of a receipt is created once, though the refill takes two tries', async () => {
  const server = await open(<EquipmentScreen />, {
    params,
    // With no counterparties on the server, the seller of the receipt has to be created.
    prepare: ({ db }) => db.counterparties.splice(0, Infinity),
  });
  jest.mocked(pickMedia).mockResolvedValueOnce([{ uri: 'file:///check.jpg', fileName: 'check.jpg', type: 'image' }]);
  await press('Чек с заправки');
  await press('Выбрать из галереи');
  await see('Распознаю чек…');
  // The refill button stays blocked while the receipt is being recognised.
  expect(button('Заправить')).toBeDisabled();
  await see('ООО «Топливная сеть» · 21.12.2026 · 4 140,00 ₽');

  // The refill fails after its seller has been stored, so the second press has to reuse that
  // seller instead of creating another.
  server.fail(`POST ${REFILLS}`, { status: 500 });
  await press('Отправить на согласование');
  await see('Не удалось записать заправку');
  await press('Отправить на согласование');
  await see('Заправка отправлена на согласование');
  // A matched array must agree in length too, so a duplicate seller would fail here.
  expect(server.db.counterparties).toMatchObject([{ title: 'ООО «Топливная сеть»', INN: 4027011223 }]);
  // The refill's amount is 55 × 72 = 3960, not the receipt's total of 4 140.
  expect(server.db.fuelRefills[0]).toMatchObject({
    counterparty_id: server.db.counterparties[0]?.id,
    material_id: 'material-60',
    quantity: 55,
    price: 72,
    amount: 3960,
    refill_date: '2026-12-21',
  });
});

test('a purchase with an object never waits offline; a failed approval is made up for from its row', async () => {
  const server = await openForm();
  await fill('Цена за литр, ₽', '70,5');
  await fill('Комментарий', 'До полного');
  // The connection drops during the save. The purchase must fail openly and leave the offline
  // queue empty.
  server.fail(`POST ${REFILLS}`, { drop: true });
  await press('Отправить на согласование');
  await see(/^Не удалось записать заправку/);
  expect(getPendingCount()).toBe(0);

  // The trailing slash spares the creation and hits the request below it: the refill is stored
  // while sending it for approval fails.
  server.fail(`POST ${REFILLS}/`, { status: 500 });
  await press('Отправить на согласование');
  await see('Заправка сохранена, но отправить на согласование не удалось');
  await see('Заправка записана');
  // The row is found by the comment, in another letter case than it was typed.
  await fill(/^Поиск: техника/, 'до полного');
  // 40 litres at 70.50 make 2 820,00 ₽.
  await see(/70,50 ₽\/л · 2 820,00 ₽/);
  await press('Отправить заправку на согласование');
  await see('На согласовании');
  // The operation holds kopecks, so 2 820 roubles are 282000.
  expect(server.db.operations[0]).toMatchObject({ amount: 282000, comment: expect.stringContaining('возмещение') });
});

test('a write-off takes its litres from stock, and no more than lie there', async () => {
  const server = await openForm();
  // Asks the server afresh on each call, so the two readings around the write-off can be compared.
  const stock = async () => (await getMaterials('org-1')).find(({ id }) => id === 'material-60')?.total_balance ?? 0;
  const before = await stock();
  await press(/^Источник топлива/);
  await press('Списание со склада или объекта');
  await press(/^Списать со:/);
  await press(`Склад: ${server.db.warehouses[0]?.title}`);
  // Far more than lies in stock; the spaces between the digits are accepted, and the refusal names
  // 1000000.
  await fill('Количество, л', '1 000 000');
  await press('Списать со склада и записать');
  await see(/а нужно 1000000/);
  await fill('Количество, л', '40');
  await press('Списать со склада и записать');
  await see('Заправка списана со склада и записана');
  expect(await stock()).toBe(before - 40);
  // A write-off from stock sends nothing below the refills' path, where the approval request of a
  // purchase goes.
  expect(server.sent(`POST ${REFILLS}/`)).toEqual([]);
});

test('a driver is paid once, also while the server does not report it', async () => {
  const withdrawal = 'POST organizations/org-1/withdraw_funds';
  const server = await open(<EquipmentScreen />, { params, prepare: oneOwed('refill-owed') });
  // The withdrawal is answered with success, yet the refill goes on being reported as owed. The
  // screen has to remember the payment by itself.
  server.fail(withdrawal, { status: 200 });
  const pay = await screen.findByRole('button', { name: PAY });
  // Both presses land on the same element with no wait between them, so a guard that relies on the
  // button being redrawn would let the second through.
  fireEvent.press(pay);
  fireEvent.press(pay);
  await gone(PAY);
  // Leaving and returning shows the row again. Its text still asks for repayment, but the button
  // must stay away.
  await press('ТО');
  await press('ГСМ');
  await see('Оплачено водителем из своих средств — нужно возмещение');
  expect(screen.queryByText(PAY)).toBeNull();
  expect(server.sent(withdrawal)).toHaveLength(1);
  // 1234.56 roubles are sent as 123456 kopecks.
  expect(await sentBody(server, withdrawal)).toMatchObject({ recipient_id: 'user-2', amount: 123456 });
});

test('only the convener pays back', async () => {
  await open(<EquipmentScreen />, { params, user: WORKER, prepare: oneOwed('refill-unpaid') });
  // Waiting for the row's text first proves that the list is loaded; the missing button then means
  // something.
  await see('В расходах');
  expect(screen.queryByText(PAY)).toBeNull();
});

test('the report is built for its period, and goes when that of another fails', async () => {
  const server = await open(<EquipmentScreen />, { params });
  const report = `GET ${BASE}/fuel-report`;
  await press('Отчёт');
  await see('Л/моточас');
  // A date without a year is refused before a request: the list of paths at the end has no entry
  // for this press.
  await fill('С даты', '1.2');
  await press('Построить отчёт');
  await see('С даты: укажите дату в формате ДД.ММ.ГГГГ');
  await fill('С даты', '1.2.2025');
  server.fail(report, { status: 500 });
  await press('Построить отчёт');
  await see('Не удалось построить отчёт ГСМ');
  // The old figures must not remain under a period they were not built for.
  expect(screen.queryByText('Л/моточас')).toBeNull();
  await press('Отчёт CSV');
  await see('Экспорт доступен в веб-версии');
  const asked = server.sent(report).map(({ path }) => path.split('fuel-report')[1]);
  // The first request, without dates, was sent when the report was opened; the second carries
  // 1.2.2025 as 2025-02-01.
  expect(asked).toEqual(['', '?date_from=2025-02-01', '/export']);
});

test('a norm is added, and the next one starts from its type', async () => {
  await open(<EquipmentScreen />, { params });
  await press('Нормы');
  await press('Добавить норму');
  await press(/^Тип нормы/);
  await press('На 100 км, л');
  // Zero is refused and the sheet stays open, so the value can be typed over.
  await fill('Значение', '0');
  await press('Добавить');
  await see('Укажите норму больше нуля');
  await fill('Значение', '1,5');
  await press('Добавить');
  await see('На 100 км, л: 1.5');
  await press('Добавить норму');
  // The type is kept from the norm just added, while the value field is empty again.
  await screen.findByRole('button', { name: 'Тип нормы: На 100 км, л' });
  expect(screen.getByLabelText('Значение')).toHaveDisplayValue('');
});

test('a proposed object follows the machine, a chosen one stays', async () => {
  const { db } = await open(<EquipmentScreen />, {
    params,
    // Two refills tie equipment-1 to object-1 and equipment-2 to object-2. No refill names
    // equipment-3, so nothing can be proposed for it.
    prepare: ({ db }) => {
      const refills = db.fuelRefills.slice(0, 2).map((one, at) => ({
        ...one,
        equipment_id: `equipment-${at + 1}`,
        work_object_id: `object-${at + 1}`,
      }));
      db.fuelRefills.splice(0, Infinity, ...refills);
    },
  });
  const choose = async (field: RegExp, title = '') => {
    await press(field);
    await fill('Поиск…', title);
    // Takes the last button with this title, and the query throws if there is none.
    for (const option of screen.getAllByRole('button', { name: title }).slice(-1)) fireEvent.press(option);
  };
  const titleOf = (id: string) => [...db.equipment, ...db.objects].find((one) => one.id === id)?.title;
  // Chooses a machine, then reads the object from the field's button; an id that is not found
  // expects "не указан".
  const objectAfter = async (machine: string, object: string) => {
    await choose(/^Техника:/, titleOf(machine));
    expect(button(`Объект (для проводки в расходы): ${titleOf(object) ?? 'не указан'}`)).toBeTruthy();
  };
  await see(/Дизельное топливо/);
  await press('Заправить');
  await objectAfter('equipment-1', 'object-1');
  await objectAfter('equipment-2', 'object-2');
  await objectAfter('equipment-3', '');
  // From here the object is chosen by hand, so the move to equipment-2 must leave object-1 and not
  // propose object-2.
  await choose(/^Объект \(/, titleOf('object-1'));
  await objectAfter('equipment-2', 'object-1');
});

// With one failure the list is read again at the save and the known seller is found. With 99 it
// stays unreadable, and the refill is saved without a seller instead of risking a duplicate.
test.each([
  ['can be read at the save', 1, 'station'],
  ['stay unread', 99, null],
])('a known seller is not created again when the counterparties %s', async (_, failures, counterparty_id) => {
  const server = await open(<EquipmentScreen />, { params });
  await see(/Дизельное топливо/);
  // Leaves the tab while the server's data and failures are changed, so that the return meets
  // both.
  await press('ТО');
  // The seller is newer than the list that the sheet has left to offer.
  const known = server.db.counterparties.slice(0, 1).map((one) => ({ ...one, id: 'station', INN: 4027011223 }));
  server.db.counterparties.splice(0, Infinity, ...known);
  server.fail('GET counterparties', { status: 500 }, failures);
  await press('ГСМ');
  jest.mocked(pickMedia).mockResolvedValueOnce([{ uri: 'file:///check.jpg', fileName: 'check.jpg', type: 'image' }]);
  await press('Чек с заправки');
  await press('Выбрать из галереи');
  await see('Заправка по чеку');
  await press('Отправить на согласование');
  await see('Заправка отправлена на согласование');
  expect(server.db.counterparties).toHaveLength(1);
  expect(server.db.fuelRefills[0]).toMatchObject({ counterparty_id });
});

test("the buttons at the head of the tab leave the room above the keyboard to the report's dates", async () => {
  // A store, not a plain variable: components that call the mocked hook subscribe to it, and
  // changing the state redraws them.
  const useIsUp = create(() => false);
  jest.mocked(useKeyboardState).mockImplementation(() => useIsUp());
  await open(<EquipmentScreen />, { params });
  await press('Отчёт');
  await act(() => useIsUp.setState(true));
  await fill('С даты', '01.10.2026');
  // With the keyboard up the button is gone altogether, not just disabled; it comes back enabled
  // once the keyboard is down.
  expect(screen.queryByRole('button', { name: 'Заправить' })).toBeNull();
  await act(() => useIsUp.setState(false));
  expect(button('Заправить')).toBeEnabled();
});
