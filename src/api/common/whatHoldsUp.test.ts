/*
 * Draws the line between steps that a stuck change must hold up and steps that it must not.
 * keepFailing leaves one change in the queue that the server goes on answering with 500; a step is
 * then tried, and the text of its refusal tells whether the queue stopped it. The first table
 * lists steps that have to get past, the second those that have to be refused. The remaining tests
 * are about stock, where goods may be taken only after the receipt that brings them, also when the
 * line stays dead or an answer is in doubt.
 */
import { freshApp, OWNER, refusal } from '@tests/sandbox';
import { postMeterReading, updateEquipment } from '@/api/equipment/equipment';
import { createFuelRefill, type FuelRefillBody } from '@/api/equipment/equipmentFuel';
import { runDepreciation } from '@/api/equipment/equipmentMaintenance';
import { confirmMaterialImport, type ReceiptImportPayload } from '@/api/materials/materialImport';
import { createMaterial } from '@/api/materials/materials';
import {
  createSaleDocument,
  getSaleDocument,
  markSalePaid,
  refreshSaleDocumentSnapshots,
} from '@/api/materials/saleDocuments';
import { createCounterpartyOffset, markCounterpartyServicePaid } from '@/api/money/counterpartyServices';
import { createExpense, createIncome, createOrgTransfer } from '@/api/money/finance';
import { paySupplier } from '@/api/money/settlement';
import { createFundsReport, respondFundsReport, respondTransaction } from '@/api/money/transfers';
import { updateCounterparty } from '@/api/people/counterparties';
import { createWorkDay, setTimesheetPeriod } from '@/api/people/timesheet';
import { sendWorkerSmsLink } from '@/api/people/workers';
import { createInventory } from '@/api/stock/inventory';
import { getMovements, type MovementType, postMovement, reverseMovement } from '@/api/stock/movements';
import { createReservation, SAME_STOCK } from '@/api/stock/stock';
import { createToolIssue, getToolIssues, returnToolIssue } from '@/api/tools/toolIssues';
import { getTaskById, miniTaskAction, patchTaskStatus, postTaskComment } from '@/api/work/tasks';
import { isDeclared } from '@/core/queue/dependence';
import { flushQueue, getQueue, getRefused, getUnanswered, RETRY_DELAYS_MS, sendAgain } from '@/core/queue/offlineQueue';
import { QueuedOfflineError } from '@/core/server/errors';

const ORG = 'org-1';

/** The tool whose return waits. */
let toolId = '';

const waits = (write: Promise<unknown>) => expect(write).rejects.toThrow(QueuedOfflineError);

/** Leaves a change waiting that the server then answers with 500. */
async function keepFailing(change: () => Promise<unknown>) {
  const server = await freshApp(OWNER);
  // The change may be a POST or a PATCH, so a dropped call is prepared for either.
  for (const method of ['POST', 'PATCH']) server.fail(method, { drop: true });
  await waits(change());
  const [waiting] = getQueue();
  // The failure is tied to the method and address of the waiting change, so that a step that goes
  // elsewhere is answered as usual.
  server.fail(`${waiting?.method.toUpperCase()} ${waiting?.url}`, { status: 500 }, Infinity);
}

/**
 * Names a worker, a seller and a recipient at once, so that one expense serves the rows about each
 * of them.
 */
const expense = () =>
  createExpense(ORG, {
    amount: 100,
    category: 'ГСМ',
    work_object_id: 'object-1',
    payment_method: 'cash',
    counterparty_worker_id: 'worker-1',
    counterparty_id: 'counterparty-1',
    recipient_id: 'user-2',
    comment: null,
    receipt_id: null,
  });
const report = () => createFundsReport({ title: 'Краска', funds_amount: 100, text: '', comment: null });
/**
 * A reading of equipment-1; the refill below is of equipment-2, so the two have no machine in
 * common.
 */
const reading = () =>
  postMeterReading(ORG, {
    equipment_id: 'equipment-1',
    meter_type: 'hours',
    value: 90_001,
    reading_date: '2040-01-01T10:00',
    comment: null,
  });
/**
 * Fuel that is bought and not taken from a store: it has a price, 10 at 70 making 700, and no
 * place it comes from.
 */
const purchase: FuelRefillBody = {
  equipment_id: 'equipment-2',
  material_id: 'material-1',
  quantity: 10,
  refill_date: '2026-07-01',
  funding: 'direct',
  price: 70,
  amount: 700,
  work_object_id: 'object-2',
  counterparty_id: null,
  supplier_doc_number: null,
  document_type: null,
  receipt_photo_url: null,
  payment_source: 'card',
  from_location_type: null,
  from_location_id: null,
  comment: null,
};
const goods: ReceiptImportPayload = {
  to_location_type: 'warehouse',
  to_location_id: 'warehouse-1',
  work_object_id: null,
  supplier_doc_number: null,
  document_type: 'upd',
  movement_date: null,
  document_total: null,
  tool_warehouse_id: null,
  items: [],
};
/**
 * Only the month varies, so that the same mark can be tried against the closing of its own month
 * and of another.
 */
const mark = (month: number) =>
  createWorkDay({
    organization_id: ORG,
    worker_id: 'worker-1',
    day: 3,
    month,
    year: 2019,
    status: 'REST',
    start_time: '00:00:00',
    end_time: '00:01:00',
    lunch_minutes: 0,
  });
/**
 * A receipt names the place that goods go to, any other movement the place they leave. Thus a
 * receipt sets to_location_id to warehouse-1, and a write-off sets from_location_id.
 */
const move = (material_id: string, movement_type: MovementType, quantity = 5) =>
  postMovement(ORG, {
    movement_type,
    material_id,
    quantity,
    comment: 'Бой',
    movement_date: '2026-07-01T10:00:00',
    [movement_type === 'receipt' ? 'to_location_type' : 'from_location_type']: 'warehouse',
    [movement_type === 'receipt' ? 'to_location_id' : 'from_location_id']: 'warehouse-1',
  });
/**
 * The recipient is the same user as in the expense, and still the expense must not hold the
 * transfer up.
 */
const transfer = { recipient_kind: 'user', recipient_id: 'user-2', amount: 100, comment: 'На краску' } as const;
const answer = { comment: '' };

// Guards against caution that goes too far: a change that keeps failing would otherwise block work
// that has nothing to do with it.
describe('a change that the server keeps failing holds up', () => {
  test.each<[string, () => Promise<unknown>, () => Promise<unknown>]>([
    ['an expense: no transfer', expense, () => createOrgTransfer(ORG, transfer)],
    [
      "an object's income: no transfer",
      () => createIncome(ORG, { amount: 100, level: 'object', target_id: 'object-1', from_who: null, comment: null }),
      () => createOrgTransfer(ORG, transfer),
    ],
    [
      'a report: no answer to a transfer',
      report,
      () => respondTransaction({ ...answer, transaction_id: 'x-1', transaction_respond: 'accept' }),
    ],
    [
      'a report: no answer to another',
      report,
      () => respondFundsReport({ ...answer, report_id: 'x-1', report_respond: 'accept' }),
    ],
    [
      'an expense: no payment to its seller',
      expense,
      () => paySupplier(ORG, 'counterparty-1', { amount: 1, payment_method: 'card' }),
    ],
    ['an expense: no link for its worker', expense, () => sendWorkerSmsLink('worker-1')],
    ["a reading: no other machine's fuel", reading, () => createFuelRefill(ORG, purchase)],
    [
      'a new material: no import of goods',
      () => createMaterial(ORG, { title: 'Известь' }),
      () => confirmMaterialImport(ORG, goods),
    ],
    ['a mark: no other month', () => mark(7), () => setTimesheetPeriod('close', 2019, 8)],
    [
      'a comment: no end of its task',
      () => postTaskComment({ organization_id: ORG, task_id: 'task-3', text: 'Готово' }),
      () => patchTaskStatus('task-3', 'complete'),
    ],
    [
      "a tick: no end of another's task",
      async () => {
        // The tick belongs to task-3, while the step ends task-1, so the one must not hold up the
        // other.
        const [one] = (await getTaskById('task-3'))?.mini_tasks ?? [];
        // Reads the other task too, so that the app has seen both before the tick is left waiting.
        await getTaskById('task-1');
        return miniTaskAction(one?.id ?? '', 'complete');
      },
      () => patchTaskStatus('task-1', 'complete'),
    ],
    [
      'a movement: no reversal of another material',
      () => move('material-1', 'receipt'),
      async () => {
        // Takes a movement of material-2, while the one that waits is of material-1.
        const [other] = await getMovements(ORG, { material_id: 'material-2' });
        return reverseMovement(ORG, other?.id ?? '', 'Ошибка');
      },
    ],
  ])('%s', async (_, stuck, step) => {
    await keepFailing(stuck);
    // Only the two texts by which the queue refuses count here. The step may fail for a reason of
    // its own, as with the made-up id x-1.
    expect(await refusal(step())).not.toMatch(/ещё не отправлены|сначала решите/);
    // The stuck change is still there, and the step was not queued behind it.
    expect(getQueue()).toHaveLength(1);
  });
});

test('goods that come from no place and fuel from none have no place in common', () => {
  const url = `organizations/${ORG}/materials/movements`;
  // Both changes are of material-1 and both have null as the place they come from. Two nulls must
  // not pass for the same place, or this receipt and the refill would wait for each other.
  const received = { material_id: 'material-1', from_location_id: null, to_location_id: 'warehouse-1' };
  const fuel = { method: 'post', url, kind: 'Заправка', data: purchase };
  expect(isDeclared({ method: 'post', url, data: received }, fuel, SAME_STOCK)).toBe(false);
});

// The counterpart of the table above: here the change and the step share a record, a place or a
// month, and the step would work with old data if it went ahead.
describe('a step needs the change that waits', () => {
  const [sale, service] = ['sale-1', 'service-1'];
  test.each<[string, () => Promise<unknown>, () => Promise<unknown>]>([
    [
      'of the same tool',
      async () => {
        const issue = (await getToolIssues(ORG)).find(({ status }) => status === 'confirmed');
        // Kept outside the row because the step needs the tool too. The step runs after the
        // change, so the id is set by then.
        toolId = issue?.tool_id ?? '';
        return returnToolIssue(ORG, issue?.id ?? '', {});
      },
      () =>
        createToolIssue(ORG, toolId, {
          recipient_type: 'worker',
          recipient_id: 'worker-1',
          work_object_id: null,
          issue_date: null,
          comment: null,
          send_sms: false,
        }),
    ],
    [
      'of the same service',
      () => createCounterpartyOffset(ORG, { sale_id: sale, items: [{ service_id: service, amount: 10 }] }),
      () => markCounterpartyServicePaid(ORG, service),
    ],
    [
      'of the same sale',
      () => createCounterpartyOffset(ORG, { sale_id: sale, items: [{ service_id: service, amount: 10 }] }),
      () => markSalePaid(ORG, sale),
    ],
    ['of a machine', () => updateEquipment(ORG, 'equipment-1', { rental_available: true }), () => runDepreciation(ORG)],
    [
      'of the buyer',
      async () => updateCounterparty((await getSaleDocument(ORG, sale)).counterparty_id ?? '', { title: 'Заря' }),
      () => refreshSaleDocumentSnapshots(ORG, sale),
    ],
    [
      'of the same place',
      () => move('material-1', 'receipt'),
      () =>
        createInventory(ORG, {
          location_type: 'warehouse',
          location_id: 'warehouse-1',
          location_name: null,
          comment: null,
        }),
    ],
    ['of the same month', () => mark(7), () => setTimesheetPeriod('close', 2019, 7)],
  ])('%s', async (_, change, step) => {
    await keepFailing(change);
    // The refusal has to say that something is not sent yet; a failure for another reason would
    // not match.
    expect(await refusal(step())).toMatch(/ещё не отправлены/);
  });
});

// Each way of taking 5 out of the warehouse is tried on a material whose receipt waits and on one
// that was received.
test.each<[string, (material: string) => Promise<unknown>]>([
  ['a write-off', (id) => move(id, 'write_off')],
  [
    'a reservation',
    (material_id) =>
      createReservation(ORG, { material_id, quantity: 5, location_type: 'warehouse', location_id: 'warehouse-1' }),
  ],
  [
    'a sale',
    (material_id) =>
      createSaleDocument(ORG, {
        counterparty_id: 'counterparty-11',
        from_location_type: 'warehouse',
        from_location_id: 'warehouse-1',
        work_object_id: null,
        sale_date: '2026-07-01T10:00:00',
        vat_mode: 'exclusive',
        payment_mode: 'credit',
        payment_method: 'bank',
        comment: null,
        idempotency_key: 'k',
        lines: [{ material_id, quantity: 5, price: 700, vat_rate: 22 }],
        delivery: null,
      }),
  ],
])('%s follows the goods that wait to be received, and nothing else does', async (_, take) => {
  const server = await freshApp(OWNER);
  // New materials have no stock of their own yet, so what can be taken is just what this test
  // receives.
  const [known, other] = await Promise.all(
    ['Известь', 'Гипс'].map((title) => createMaterial(ORG, { title, unit: 'кг' })),
  );
  // Received while the line works, so that nothing of this material waits.
  await move(other?.id ?? '', 'receipt', 10);
  server.fail('POST', { drop: true });
  await waits(move(known?.id ?? '', 'receipt', 10));
  // The receipt used up the one dropped call, so this is queued because it depends on that
  // receipt.
  await waits(take(known?.id ?? ''));
  // The same operation on the other material is sent at once, though it is of the same warehouse.
  expect(await refusal(take(other?.id ?? ''))).toBe('done');
  expect(await flushQueue()).toEqual({ sent: 2, dropped: 0, left: 0 });
  // Had the 5 gone out before the 10 came in, the change could have ended up here.
  expect(getRefused()).toEqual([]);
});

describe('goods are written off only after they were received', () => {
  let server: Awaited<ReturnType<typeof freshApp>>;
  let material = '';
  // Every test below starts with a receipt of 10 that waits, of a material that has no other
  // stock.
  beforeEach(async () => {
    // The clock is replaced before the app starts, so that the times kept in the queue follow it
    // from the beginning.
    jest.useFakeTimers({ advanceTimers: true });
    server = await freshApp(OWNER);
    material = (await createMaterial(ORG, { title: 'Известь', unit: 'кг' }))?.id ?? '';
    server.fail('POST', { drop: true });
    await waits(move(material, 'receipt', 10));
  });
  afterEach(() => jest.useRealTimers());

  // A dead line differs from a server that answers with 500: however many tries it costs, what
  // depends on the receipt may not go past it.
  test('however often a dead line was tried', async () => {
    server.fail('POST', { drop: true }, 6);
    // The added 0 gives one more try after the last delay, the point from which failures of
    // another kind would let later changes through.
    for (const delay of [...RETRY_DELAYS_MS, 0]) {
      await flushQueue();
      jest.setSystemTime(Date.now() + delay);
    }
    await waits(move(material, 'write_off'));
    await flushQueue();
    // Neither is sent: the write-off doesn't slip out alone while the receipt is held back.
    expect(await flushQueue()).toEqual({ sent: 0, dropped: 0, left: 2 });
    // A flush that is asked for at once tries the receipt without more waiting, and the write-off
    // follows in the same run.
    expect(await flushQueue({ atOnce: true })).toEqual({ sent: 2, dropped: 0, left: 0 });
  });

  test('also when it must first be decided whether they were, as the user is told', async () => {
    // After a 504 nobody knows whether the goods were booked, so the receipt waits for the user's
    // decision and isn't repeated by itself.
    server.fail('POST', { status: 504 });
    await flushQueue();
    // The message names that decision as what the write-off waits for. It is kept all the same, as
    // the counts below show.
    await expect(move(material, 'write_off')).rejects.toThrow(/когда вы решите/);
    server.fail('POST', { drop: true });
    await waits(move('material-2', 'receipt'));
    // An hour later no retry delay should be what holds anything back; what remains is left for
    // want of a decision.
    jest.setSystemTime(Date.now() + 3_600_000);
    // Other goods don't wait for that.
    expect(await flushQueue()).toEqual({ sent: 1, dropped: 0, left: 2 });
    // Sending the receipt again is the decision: the write-off that waited for it goes out in the
    // same run, so two are sent.
    expect(await sendAgain(getUnanswered()[0]?.id ?? '')).toEqual({ sent: 2, dropped: 0, left: 0 });
  });
});
