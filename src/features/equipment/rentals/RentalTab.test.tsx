/*
 * Walks through the rental tab as a user would, on the whole equipment screen with a test server
 * behind it. The tests press buttons by their visible names, then check the requests sent, the
 * addresses opened and the server's records. They cover the order of steps between the sheets, the
 * lists and the two sides: activating a draft, dropping a machine that doesn't fit, building an
 * act again after a failure, posting once, and the dates each report needs.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { button, fill, gone, open, press, pushed, see, sentBody } from '@tests/screen';
import { postHireActToFinance } from '@/api/equipment/hires';
import { EquipmentScreen } from '@/features/equipment/hub/EquipmentScreen';

const BASE = 'organizations/org-1/equipment';
/**
 * The prepare step changes the server's records before the screen is drawn.
 */
const openTab = (params = {}, prepare?: NonNullable<Parameters<typeof open>[1]>['prepare']) =>
  open(<EquipmentScreen />, { params: { tab: 'rental', ...params }, prepare });
/**
 * The tab's button that opens the sheet and the sheet's own submit share one name. The last match
 * is the one in the sheet, and asking for an enabled one waits until it can be pressed.
 */
const submitAct = async () => {
  const inSheet = (await screen.findAllByRole('button', { name: 'Собрать акт', disabled: false })).at(-1);
  await settle(() => inSheet && fireEvent.press(inSheet));
};

test('a link narrows the tab and opens no form; its draft is activated once the machine may be rented', async () => {
  const server = await openTab({ equipment_id: 'equipment-1', action: 'rental' });
  await see('АР-005');
  // АР-001 belongs to another machine, so its absence shows the narrowing; the second text would
  // show that a form had opened.
  expect(screen.queryByText(/АР-001|сдаём свою технику/)).toBeNull();
  await press('Разрешить аренду');
  await press('Активировать договор АР-005');
  await see('Активен');
  // Only the mark is sent, not the whole machine.
  expect(await sentBody(server, `PATCH ${BASE}/equipment-1`)).toEqual({ rental_available: true });
  await press('Открыть договор АР-005');
  expect(pushed()).toEqual(['/equipment/rental-contracts/rental-contract-5']);
});

test('of a machine outside the list, the refusal tells that it lacks the mark', async () => {
  // The map is used for its side effect: Object.assign archives the stored machine itself. Being
  // out of the list, its missing mark isn't known at first, so the link to activate is offered and
  // the warning comes only after the refusal.
  await openTab({ equipment_id: 'equipment-1' }, ({ db }) =>
    db.equipment.map((one) => one.id === 'equipment-1' && Object.assign(one, { is_archived: true })),
  );
  await press('Активировать договор АР-005');
  await see('Сначала разрешите аренду для этой машины');
  await press('Разрешить аренду');
  await press('Активировать договор АР-005');
  await see('Договор активирован');
});

// Both sides share one form, and the test leans on that: the firm chosen for a rental is still
// there in the hire form, and the crane chosen for the hire is carried back to the rental.
test('a hire needs no supplier, but a machine of the fleet, which the rental side then drops from the form', async () => {
  const server = await openTab();
  await press('Договор аренды');
  await press(/^Арендатор/);
  await press('ООО «Бетон-Сервис»');
  await press('Отмена');
  await press('Нанимаем технику');
  await press('Договор найма');
  await press(/^Поставщик .*: ООО «Бетон-Сервис»/);
  await press('Без поставщика');
  await fill('Название наёмной техники', ' Кран соседа ');
  await fill('Ставка, ₽', '900');
  await press('Создать договор');
  // A typed title doesn't replace the machine: the hire is refused until one of the fleet is
  // chosen.
  await see('Укажите технику');
  await press(/^Техника: /);
  await press('Башенный кран 8 т');
  await press('Создать договор');
  await see(/^Кран соседа · /);
  // The title loses its outer spaces and the rate arrives as a number.
  expect(await sentBody(server, `POST ${BASE}/hire-contracts`)).toMatchObject({
    equipment_id: 'equipment-10',
    hire_equipment_title: 'Кран соседа',
    supplier_counterparty_id: null,
    rate_value: 900,
  });

  // The crane isn't offered for rental, and the new machine is created with its mark taken off, so
  // it isn't chosen either. The last refusal proves that the crane's id didn't stay behind in the
  // form.
  await press('Сдаём в аренду');
  await press('Договор аренды');
  await press(/^Техника: /);
  expect(screen.queryByRole('button', { name: 'Башенный кран 8 т' })).toBeNull();
  await press(/Создать технику/);
  await fill('Название', 'Грейдер');
  await press('Доступна для сдачи в аренду', 'checkbox');
  await press('Создать');
  await see(/^Техника создана без признака аренды/);
  await press('Создать договор');
  await see('Выберите машину');
});

test('after a failed building, the next press builds the same draft', async () => {
  const server = await openTab();
  const known = server.db.rentalActs.length;
  await press('Собрать акт');
  await press(/^Договор: /);
  await press(/^АР-001 · /);
  // The slash at the end matters: it fails the request made under an act already created, while
  // the creation of the draft itself goes through.
  server.fail(`POST ${BASE}/rental-acts/`, { status: 500 });
  await submitAct();
  await see('Не удалось собрать акт');
  await press('Отмена');
  await press('Собрать акт');
  await submitAct();
  await see(/^Акт АНР-\d+ собран: строк \d+$/);
  // Two presses, yet one act more: the second press went on with the draft of the first. The new
  // act stands first in the server's list, and its card is the one opened.
  expect(server.db.rentalActs).toHaveLength(known + 1);
  expect(pushed()).toEqual([`/equipment/rental-acts/${server.db.rentalActs[0]?.id}`]);

  // The rental contract doesn't go over to the other side.
  await press('Нанимаем технику');
  await press('Собрать акт');
  await submitAct();
  await see('Выберите договор');
});

test('a hire act reaches the ledger once: its next step waits for no reading, and it stays posted when the list fails', async () => {
  const server = await openTab();
  const act = server.db.hireActs.find(({ status }) => status === 'draft');
  const post = `Провести акт ${act?.number} в финансы`;
  const known = server.db.operations.length;
  await press('Нанимаем технику');
  await press('Акты');

  // Replaced by the promise's resolve as soon as the promise is made, so the test decides when the
  // held reading may finish.
  let answer = () => {};
  // Failures queue up: the first reading of the acts passes, the second hangs. The button to post
  // must be enabled while it still hangs, so its state can't come from that reading.
  server.fail(`GET ${BASE}/hire-acts`, { pass: true });
  server.fail(`GET ${BASE}/hire-acts`, { wait: new Promise<void>((resolve) => (answer = resolve)) });
  await press(`Подтвердить акт ${act?.number}`);
  await see('Акт подтверждён');
  expect(button(post)).toBeEnabled();
  answer();

  // The same order again, but now the second reading fails. The act must still lose its post
  // button, though the list couldn't confirm the posting.
  server.fail(`GET ${BASE}/hire-acts`, { pass: true });
  server.fail(`GET ${BASE}/hire-acts`, { status: 500 });
  await press(post);
  await see('Не удалось загрузить аренду и наём');
  expect(screen.queryByRole('button', { name: post })).toBeNull();
  // Posting again past the screen is refused with 409, and the count after it shows a single new
  // operation.
  await expect(postHireActToFinance('org-1', act?.id ?? '')).rejects.toMatchObject({ response: { status: 409 } });
  expect(server.db.operations).toHaveLength(known + 1);
  // The ledger's amount is a hundred times the act's total: 1500 would be kept as 150000.
  expect(server.db.operations[0]).toMatchObject({
    transaction_type: 'expense',
    amount: Number(act?.total_amount) * 100,
  });
});

test('the profitability needs both dates and heeds the machine; the hire report needs neither', async () => {
  const server = await openTab({ equipment_id: 'equipment-3' });
  // The query of the last such request, or undefined when none was sent, which is how the test
  // proves that a faulty period stops the request.
  const asked = (name: string) => server.sent(`GET ${BASE}/${name}`).at(-1)?.path.split('?')[1];
  await press('Отчёт');
  await fill('С даты', '1.1.2020');
  await fill('По дату', '');
  await press('Построить отчёт');
  await see(/^смена: \d+/);
  // One-digit days and months are read, the empty end is left out of the query, and the machine
  // from the link isn't sent for this report.
  expect(asked('hire-report')).toBe('date_from=2020-01-01');

  await press('Прибыльность');
  await see('Период — в формате ДД.ММ.ГГГГ');
  expect(asked('rental-profitability')).toBeUndefined();
  await fill('По дату', '1.1.2099');
  await press('Построить прибыльность');
  await see(/^АР-001 · ГСМ/);
  // The same period, now with its end, goes out with the machine, and the earlier complaint about
  // the dates disappears.
  expect(asked('rental-profitability')).toBe('date_from=2020-01-01&date_to=2099-01-01&equipment_id=equipment-3');
  await gone('Период — в формате ДД.ММ.ГГГГ');
});
