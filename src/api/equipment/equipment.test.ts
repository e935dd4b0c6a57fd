/*
 * Exercises the equipment API against a sandbox server: first the exact requests and the handling
 * of empty replies, then whole flows such as movements, meter readings, refills, rental and hire.
 * The flows run real sequences of calls, each step depending on the state left by the one before,
 * and check the result by reading it back. The last tests make sure that steps which must happen
 * at once are not queued, and that files keep their name and type. Each test starts its own app,
 * so no state passes between them, save for the request table, which relies on `requestsOf`.
 */
import { freshApp, OWNER, refusal, requestsOf, WORKER } from '@tests/sandbox';
import { respondExpense } from '@/api/money/finance';
import { getQueue } from '@/core/queue/offlineQueue';
import {
  archiveEquipment,
  cancelMeterReading,
  getEquipment,
  getEquipmentCard,
  getMeterReadings,
  postEquipmentMovement,
  postMeterReading,
  updateEquipment,
} from './equipment';
import { getEquipmentAnalyticsOverview, getEquipmentPnl, getOwnVsHired } from './equipmentAnalytics';
import {
  equipmentDocumentUrl,
  getEquipmentDocuments,
  renameEquipmentDocument,
  uploadEquipmentDocument,
} from './equipmentDocuments';
import {
  createFuelRefill,
  getFuelRefills,
  getFuelReport,
  postFuelRefillToFinance,
  withdrawFundsToUser,
} from './equipmentFuel';
import {
  closeMaintenanceOrder,
  createMaintenanceOrder,
  getMaintenanceOrders,
  getMaintenancePlan,
  runDepreciation,
} from './equipmentMaintenance';
import { buildHireAct, confirmHireAct, getHireActs, getHireReport, postHireActToFinance } from './hires';
import {
  activateRentalContract,
  buildRentalAct,
  cancelRentalAct,
  confirmRentalAct,
  createRentalAct,
  getRentalAct,
  getRentalContracts,
  getRentalReceivables,
  postRentalActToFinance,
} from './rentals';
import {
  cancelWorkReport,
  confirmWorkReport,
  createWorkReport,
  downloadWorkReportPdf,
  getWorkReports,
} from './workReports';

/**
 * The shared prefix of the expected requests; the organization id in it has to match the 'o' that
 * the calls pass.
 */
const EQUIPMENT = 'organizations/o/equipment';

// Each row pairs a request line, with its query and body, with the call that must produce it. The
// comparison is with a list of one, so an extra request fails too. Rows ending in {} send an empty
// object, while the depreciation run sends no body and adds the period only when it is given.
test.each<[request: string, send: () => Promise<unknown>]>([
  [`GET ${EQUIPMENT}/`, () => getEquipment('o')],
  [`GET ${EQUIPMENT}/?archived=false&ownership=own`, () => getEquipment('o', { archived: false, ownership: 'own' })],
  [`PATCH ${EQUIPMENT}/7/unarchive`, () => archiveEquipment('o', '7', false)],
  [`GET ${EQUIPMENT}/meter-readings?equipment_id=7`, () => getMeterReadings('o', '7')],
  [`POST ${EQUIPMENT}/work-reports/7/confirm {}`, () => confirmWorkReport('o', '7')],
  [`POST ${EQUIPMENT}/fuel-refills/7/post-to-finance {}`, () => postFuelRefillToFinance('o', '7')],
  [`POST ${EQUIPMENT}/maintenance-orders/7/close {}`, () => closeMaintenanceOrder('o', '7')],
  [`POST ${EQUIPMENT}/depreciation/run`, () => runDepreciation('o')],
  [`POST ${EQUIPMENT}/depreciation/run?period=2026-05`, () => runDepreciation('o', '2026-05')],
  [
    `GET ${EQUIPMENT}/analytics/equipment-pnl?equipment_id=7&date_to=2026-05-01`,
    () => getEquipmentPnl('o', '7', { date_to: '2026-05-01' }),
  ],
])('%s', async (request, send) => expect(await requestsOf(send)).toEqual([request]));

// Screens read fields of these replies directly, so an empty body has to become [] for the plan
// and {} for the reports, not null or ''.
test.each<[string, (org: string) => Promise<unknown>, empty: unknown]>([
  ['maintenance plan', getMaintenancePlan, []],
  ['fuel report', (org) => getFuelReport(org, {}), {}],
  ['overview', getEquipmentAnalyticsOverview, {}],
  ['profit and loss', (org) => getEquipmentPnl(org, '7'), {}],
  ['own and hired machines', getOwnVsHired, {}],
  ['hire report', getHireReport, {}],
])('an empty reply is an empty %s', async (_, read, empty) => {
  const server = await freshApp(OWNER);
  // A successful status with an empty body, so it is the shaping of the reply that is tested and
  // not the handling of errors.
  server.fail('GET', { status: 200, body: '' });
  expect(await read('o')).toEqual(empty);
});

// The card is read again after each movement, because status and place are derived from the
// movement and are not sent by the client.
test('a machine is where its last movement left it', async () => {
  await freshApp(OWNER);
  const movement = {
    equipment_id: 'equipment-1',
    movement_type: 'to_repair',
    movement_date: null,
    from_location_type: 'object',
    from_location_id: 'object-2',
    to_location_type: null,
    to_location_id: null,
    counterparty_id: null,
    comment: null,
  };
  // The repair has no destination, so the machine ends up with no current place at all.
  await postEquipmentMovement('o', movement);
  expect(await getEquipmentCard('o', 'equipment-1')).toMatchObject({
    status: 'in_repair',
    current_location_name: null,
  });
  // Only the type and the destination change; the spread keeps the remaining fields, including the
  // old starting point.
  const back = { to_location_type: 'object', to_location_id: 'object-5' };
  await postEquipmentMovement('o', { ...movement, movement_type: 'from_repair', ...back });
  expect(await getEquipmentCard('o', 'equipment-1')).toMatchObject({
    status: 'in_work',
    current_location_name: 'Школа на 550 мест',
  });
});

// Two wrong candidates are set up at once: a reading entered last but dated 2020, and the newest
// one, annulled. The card must skip both and show the reading that was second before.
test('neither an annulled reading nor a back-dated one is the latest', async () => {
  await freshApp(OWNER);
  // Asks for the two latest hour readings, newest first; the second is the expected answer at the
  // end.
  const [newest, before] = await getMeterReadings('o', 'equipment-2', 'hours', 2);
  const old = { equipment_id: 'equipment-2', meter_type: 'hours', value: 1, comment: null };
  await postMeterReading('o', { ...old, reading_date: '2020-01-10T09:00:00' });
  await cancelMeterReading('o', newest?.id ?? '', 'Ошибка');
  expect((await getEquipmentCard('o', 'equipment-2')).latest_hours?.value).toBe(before?.value);
});

// Follows one refill from creation through finance to the driver's repayment, and checks at both
// stages that a repeat is refused.
test('a driver is paid back for a refill once', async () => {
  await freshApp(WORKER);
  const { id, created_by_id } = await createFuelRefill('o', {
    equipment_id: 'equipment-1',
    material_id: 'material-60',
    quantity: 10,
    refill_date: '2026-12-20',
    funding: 'direct',
    price: 70,
    amount: 700,
    work_object_id: 'object-2',
    counterparty_id: null,
    supplier_doc_number: null,
    document_type: 'чек',
    receipt_photo_url: null,
    payment_source: 'accountable',
    from_location_type: null,
    from_location_id: null,
    comment: null,
  });
  // The session belongs to the worker, so the refill is recorded as his, and the repayment below
  // goes to the same user.
  expect(created_by_id).toBe('user-2');
  const { finance_status, finance_transaction_id } = await postFuelRefillToFinance('o', id);
  expect(finance_status).toBe('waiting');
  // The first posting has left the refill waiting, and that is enough to block a second one, even
  // before anyone responds.
  expect(await refusal(postFuelRefillToFinance('o', id))).toContain('уже отправлена');
  // Accepting the expense is done through the finance API, yet the refill's own status must follow
  // it.
  await respondExpense('o', finance_transaction_id ?? '', 'accept');
  expect(await getFuelRefills('o', { limit: 1 })).toMatchObject([{ id, finance_status: 'accepted' }]);
  const payment = { recipient_id: 'user-2', amount: 70000, comment: 'ГСМ', fuel_refill_id: id };
  // The elements are awaited from left to right, so the second payment starts after the first is
  // finished. Sent together, they would not show which one is refused.
  expect([await refusal(withdrawFundsToUser('o', payment)), await refusal(withdrawFundsToUser('o', payment))]).toEqual([
    'done',
    'Водителю уже возместили эту заправку',
  ]);
});

test('the planned amount of an order comes back as it was sent', async () => {
  await freshApp(OWNER);
  await createMaintenanceOrder('o', {
    equipment_id: 'equipment-2',
    order_type: 'repair',
    work_object_id: null,
    planned_date: null,
    plan_amount: 150,
    comment: null,
  });
  // With a limit of 1 this relies on the newest order coming first, which also means the new one
  // is the order compared.
  const [order] = await getMaintenanceOrders('o', { equipment_id: 'equipment-2', limit: 1 });
  expect(order).toMatchObject({ plan_amount: 150, status: 'draft', equipment_title: 'Экскаватор-погрузчик' });
});

// Goes through the whole chain: contract, shift report, act, finance. Each stage needs the
// previous one completed, and the two failing or empty steps on the way show that the order is
// enforced.
test('work under a rental contract becomes an act, and the act income', async () => {
  await freshApp(OWNER);
  const contract = 'rental-contract-5';
  // Activation is refused while the machine is not marked as available for rent; the flag set next
  // is what lets the same call pass.
  await expect(activateRentalContract('o', contract)).rejects.toMatchObject({
    response: { data: { detail: 'Машина не отмечена как доступная для сдачи в аренду' } },
  });
  await updateEquipment('o', 'equipment-1', { rental_available: true });
  await activateRentalContract('o', contract);
  expect((await getRentalContracts('o', { status: 'active' })).map(({ id }) => id)).toContain(contract);

  const shift = {
    equipment_id: 'equipment-1',
    work_object_id: 'object-1',
    rental_contract_id: contract,
    customer_counterparty_id: null,
    doc_date: '2030-05-12',
    shift_type: 'day',
    driver_name: null,
    hour_meter_start: null,
    hour_meter_end: null,
    worked_hours: 9,
    odometer_start: null,
    odometer_end: null,
    distance_km: null,
    fuel_start: null,
    fuel_refueled: null,
    fuel_end: null,
    comment: null,
  } as const;
  const report = await createWorkReport('o', shift);
  const body = { contract_id: contract, period_from: '2030-05-01', period_to: '2030-05-31' };
  const { id } = await createRentalAct('o', body);
  // The report exists but is not confirmed, so building the act finds nothing to add. After
  // confirmation the same call adds one line.
  expect(await buildRentalAct('o', id)).toMatchObject({ created: 0 });
  await confirmWorkReport('o', report?.id ?? '');
  // 9 worked hours × 3800 = 34 200 without VAT, and 7524 is 22% of that.
  expect(await buildRentalAct('o', id)).toMatchObject({ created: 1, act: { amount: 9 * 3800, vat_amount: 7524 } });

  // Reads the debt anew on each call, since it changes as the act moves on: 34 200 + 7524 = 41 724
  // once confirmed, and 0 once posted to finance.
  const debt = async () => (await getRentalReceivables('o', { equipment_id: 'equipment-1' })).total_debt;
  await confirmRentalAct('o', id);
  expect(await debt()).toBe(9 * 3800 + 7524);
  await postRentalActToFinance('o', id);
  expect(await debt()).toBe(0);
  expect(await getRentalAct('o', id)).toMatchObject({
    status: 'posted',
    equipment_title: 'Экскаватор гусеничный 21 т',
  });
});

// Builds an act for the same period as one already known, so its total must come out equal. The
// expected sum is taken from the data and not written here.
test('accepted work of a hired machine becomes an act', async () => {
  await freshApp(OWNER);
  const [known] = await getHireActs('o', { equipment_id: 'equipment-10' });
  const { period_from, period_to, total_amount } = known ?? {};
  await buildHireAct('o', {
    contract_id: 'hire-contract-1',
    period_from: period_from ?? '',
    period_to: period_to ?? '',
  });
  // The first act in the list is now expected to be the new draft, not the one read above.
  const [act] = await getHireActs('o', { equipment_id: 'equipment-10' });
  expect(act).toMatchObject({ status: 'draft', total_amount, supplier_counterparty_name: 'ООО «СпецТехАренда»' });
  await confirmHireAct('o', act?.id ?? '');
  await postHireActToFinance('o', act?.id ?? '');
  expect((await getHireActs('o'))[0]).toMatchObject({ status: 'posted', finance_posted_at: expect.any(String) });
});

// These steps depend on the server's state at that moment or move money, so repeating them later
// from a queue could act on something else. The ids need not exist, since the requests are dropped
// before being answered.
test.each<[string, () => Promise<unknown>]>([
  [
    'money for a driver',
    () => withdrawFundsToUser('o', { recipient_id: 'user-2', amount: 240, comment: '', fuel_refill_id: 'refill-1' }),
  ],
  ['an act that must be built next', () => createRentalAct('o', { contract_id: 'c', period_from: '', period_to: '' })],
  ["this month's depreciation", () => runDepreciation('o')],
  ['confirming a work report', () => confirmWorkReport('o', '1')],
  ['cancelling a work report', () => cancelWorkReport('o', '1', 'Ошибка')],
  ['closing a maintenance order', () => closeMaintenanceOrder('o', '1')],
  ['activating a contract', () => activateRentalContract('o', '1')],
  ['building a rental act', () => buildRentalAct('o', '1')],
  ['confirming a rental act', () => confirmRentalAct('o', '1')],
  ['cancelling a rental act', () => cancelRentalAct('o', '1', 'Ошибка')],
  ['posting a rental act', () => postRentalActToFinance('o', '1')],
  ['building a hire act', () => buildHireAct('o', { contract_id: 'c', period_from: '', period_to: '' })],
  ['confirming a hire act', () => confirmHireAct('o', '1')],
  ['posting a hire act', () => postHireActToFinance('o', '1')],
  ['posting a refill', () => postFuelRefillToFinance('o', '1')],
])('%s never waits for a connection', async (_, send) => {
  const server = await freshApp(OWNER);
  server.fail('POST', { drop: true });
  // The caller must learn of the failure, and the queue must stay empty: a call that threw but was
  // also queued would still run later.
  await expect(send()).rejects.toThrow();
  expect(getQueue()).toEqual([]);
});

test('files of a machine go up as they are and come down as they are', async () => {
  const server = await freshApp(OWNER);
  const scan = { uri: 'file:///scan', fileName: 'ПТС.pdf' };
  const made = await uploadEquipmentDocument('o', 'equipment-1', scan, scan.fileName);
  // The body of the first request must hold the file's own address, which shows that the file was
  // passed on and not replaced.
  expect(server.calls[0]?.body).toContain(scan.uri);
  await renameEquipmentDocument('o', 'equipment-1', made?.id ?? '', 'Паспорт');
  // Everything but the title has to equal what the upload returned, so renaming must leave the
  // other fields alone.
  expect(await getEquipmentDocuments('o', 'equipment-1')).toContainEqual({ ...made, title: 'Паспорт' });
  // The slash in the id is escaped as %2F, or it would split the id into two path segments.
  expect(equipmentDocumentUrl('o', 'a/b', '1')).toBe(`http://sandbox/api/${EQUIPMENT}/a%2Fb/documents/1/file`);

  const [report] = await getWorkReports('o');
  expect((await downloadWorkReportPdf('o', report?.id ?? '')).type).toBe('application/pdf');
});
