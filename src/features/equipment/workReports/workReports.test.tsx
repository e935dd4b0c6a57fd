import { screen } from '@testing-library/react-native';
import { button, fill, gone, open, press, see, sentBody } from '@tests/screen';
import { EquipmentScreen } from '@/features/equipment/hub/EquipmentScreen';
import { EMPTY_REPORT, reportBody } from './workReportRules';

const REPORTS = 'organizations/org-1/equipment/work-reports';
/**
 * Has just enough to be read without an error; the date and the figures stay empty and have to
 * come out as null.
 */
const TYPED = { ...EMPTY_REPORT, equipment_id: 'x', work_object_id: 'site', rental_contract_id: 'lease' };
const CONTRACTS = [{ id: 'lease', status: 'active', equipment_id: 'x', customer_counterparty_id: 'tenant' }];

// In the second case the contract belongs to x while y is typed, so it has to drop out together
// with its customer.
test.each([
  [{}, { rental_contract_id: 'lease', customer_counterparty_id: 'tenant', worked_hours: null, doc_date: null }],
  [{ equipment_id: 'y' }, { rental_contract_id: null, customer_counterparty_id: null }],
  [
    { doc_date: '5/3/2025', worked_hours: '7,5', odometer_end: '125 400' },
    { doc_date: '2025-03-05', worked_hours: 7.5, odometer_end: 125400 },
  ],
  [{ equipment_id: '', work_object_id: '' }, { error: 'Выберите технику' }],
  [{ work_object_id: '' }, { error: 'Выберите объект работ' }],
  [{ doc_date: '2025-03-05' }, { error: 'Дата: укажите дату в формате ДД.ММ.ГГГГ' }],
  [{ fuel_end: '40 л' }, { error: 'Остаток на конец: укажите число' }],
])('a report typed as %j', (typed, expected) => {
  // Either the value or the error is compared, and toMatchObject lets a case name just the fields
  // it is about.
  const { value, error } = reportBody({ ...TYPED, ...typed }, CONTRACTS);
  expect(value ?? { error }).toMatchObject(expected);
});

test('a contract brings its machine, even an archived one, and object; the report is confirmed, also when the list then fails', async () => {
  const server = await open(<EquipmentScreen />, {
    params: { tab: 'reports' },
    // Gives the contracts an object to bring along and archives each machine, the case in which
    // the machine list may lack the title and the contract has to supply it.
    prepare({ db }) {
      for (const one of db.rentalContracts) Object.assign(one, { work_object_id: 'object-3' });
      for (const one of db.equipment) one.is_archived = true;
    },
  });
  const contract = server.db.rentalContracts.find(({ status }) => status === 'active');
  await press('Новый рапорт (ЭСМ-2)');
  await press('Договор аренды (для начислений): не выбран');
  await press(new RegExp(`^${contract?.number}`));
  const machine = server.db.equipment.find(({ id }) => id === contract?.equipment_id);
  expect(button(`Техника: ${machine?.title}`)).toBeTruthy();
  // The spaces around the name check the trimming: the request has to carry it without them.
  await fill('Водитель / машинист', ' Зимин ');
  await press('Создать рапорт');
  expect(await sentBody(server, `POST ${REPORTS}`)).toMatchObject({
    equipment_id: contract?.equipment_id,
    work_object_id: 'object-3',
    rental_contract_id: contract?.id,
    driver_name: 'Зимин',
  });
  await see(/Зимин/);
  // Typed in lower case, to show that the search ignores case.
  await fill(/^Поиск: номер/, 'зимин');
  await gone(/Лаптев/);

  // The answers are used up in turn: the reading before the confirmation gets through, the one
  // after it fails with 500.
  server.fail(`GET ${REPORTS}`, { pass: true });
  server.fail(`GET ${REPORTS}`, { status: 500 });
  await press(/^Подтвердить рапорт/);
  await see('Не удалось загрузить рапорты');
  // Although the reload failed, the row has already become confirmed in memory, so confirming
  // isn't offered again and cancelling is.
  expect(screen.queryByRole('button', { name: /^Подтвердить рапорт/ })).toBeNull();
  await press(/^Отменить рапорт/);
  await see('Отменён');
  expect(server.db.workReports[0]).toMatchObject({ status: 'canceled', reason: 'Отменён из мобильного клиента' });
  // The test doesn't run as the web version, so a notice appears in place of a file.
  await press(/^PDF рапорта/);
  await see('Скачивание PDF доступно в веб-версии');
});
