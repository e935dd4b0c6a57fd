/*
 * Checks that a change made while the network is gone holds back a later one that has to do with
 * it. Each pair is built while the server still answers; then the line drops, the first change
 * fails and is queued, and the second must queue behind it without a call of its own. One flush
 * then has to send both. The last test sets the bound to this: once the retry delays are used up,
 * a mark gets past changes that the server keeps failing.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import { blockAdminUser } from '@/api/admin/admin';
import { createKs2, createKs3 } from '@/api/docs/ksDocuments';
import { createDependency, deleteDependency, getPlan } from '@/api/docs/plans';
import { createFuelNorm } from '@/api/equipment/equipmentFuel';
import { createWorkReport } from '@/api/equipment/workReports';
import { commentOperation, createAllocation, createExpense, createIncome } from '@/api/money/finance';
import { createWorkDay, deleteWorkDay, getWorkDays, workDayId } from '@/api/people/timesheet';
import { updateWorker } from '@/api/people/workers';
import { createTask } from '@/api/work/tasks';
import { addTeamMember, getWorkOrderDetail, removeTeamMember } from '@/api/work/workOrders';
import { flushQueue, RETRY_DELAYS_MS } from '@/core/queue/offlineQueue';
import { QueuedOfflineError } from '@/core/server/errors';

/**
 * A write that starts only when it is called, so a pair can be prepared online and run after the
 * line has dropped.
 */
type Change = () => Promise<unknown>;

const ORG = 'org-1';
/**
 * Passes only if the write ended up in the queue: a success or another error fails the test.
 */
const waits = (write: Promise<unknown>) => expect(write).rejects.toThrow(QueuedOfflineError);

/**
 * Holds no rate, so that each change of this worker adds its own.
 */
const worker = { organization_id: ORG, name: 'Сергей', phone_number: '+79991110100', payment_type: 'per_shift' };
/**
 * Changes the same worker that mark() names, which is what ties the two together.
 */
const raise = () => updateWorker('worker-1', { ...worker, hourly_rate: 5000 });
/**
 * Pairs that care about the day pass their own date; the others get 1 February 2040.
 */
const mark = (date = { day: 1, month: 2, year: 2040 }) =>
  createWorkDay({
    ...date,
    organization_id: ORG,
    worker_id: 'worker-1',
    status: 'WORKED',
    start_time: '08:00:00',
    end_time: '17:00:00',
    lunch_minutes: 60,
  });
const allocate = () =>
  createAllocation(ORG, {
    amount: 100,
    source_level: 'organization',
    source_id: ORG,
    target_level: 'object',
    target_id: 'object-1',
    comment: null,
  });
/**
 * Shared by the act and the certificate, so that both name the same object and period.
 */
const ksHead = {
  work_object_id: 'object-1',
  doc_date: '2040-01-31',
  period_start: '2040-01-01',
  period_end: '2040-01-31',
  contract_number: null,
  contract_date: null,
  vat_rate: 20,
  notes: null,
};

/** The two changes, made of what was read while there was a network. */
const PAIRS: [string, () => [Change, Change] | Promise<[Change, Change]>][] = [
  [
    'a mark that is deleted, and the new one of that day',
    async () => {
      const marks = await getWorkDays(ORG, { workerId: 'worker-1', startDate: '2026-12-01' });
      // Locked and deleted marks are passed over, as the pair needs one that can still be deleted.
      const former = marks.find(({ is_locked, deleted_at }) => !is_locked && !deleted_at);
      if (!former) throw new Error('The demo has no open mark');
      // The new mark takes the date of the deleted one, so that both are about the same worker and
      // day.
      const { day, month, year } = former;
      return [() => deleteWorkDay(workDayId(former) ?? '', 'Ошибка'), () => mark({ day, month, year })];
    },
  ],
  ['a new rate, and a mark that it pays', () => [raise, mark]],
  ['a mark, and the rate that comes after it', () => [() => mark(), raise]],
  [
    "an act, and its object's certificate",
    () => [
      () => createKs2(ORG, { ...ksHead, items: [{ name: 'Кладка', unit: 'м³', quantity: 1, price: 100 }] }),
      () => createKs3(ORG, { ...ksHead, included_document_ids: [] }),
    ],
  ],
  [
    'a member who leaves a crew, and joins it again',
    async () => {
      const [member] = (await getWorkOrderDetail('order-1')).team ?? [];
      // The same person is added again, now as a foreman; the removal goes by the id of the
      // membership, the addition by the id of the worker.
      const worker_id = member?.worker_id ?? '';
      return [
        () => removeTeamMember('order-1', member?.id ?? ''),
        () => addTeamMember('order-1', { person_type: 'worker', worker_id, is_foreman: true }),
      ];
    },
  ],
  [
    'a link of works, and the same the other way round',
    async () => {
      const link = (await getPlan('plan-1'))?.dependencies?.at(-1);
      // The ends are swapped: a link from work 1 to work 2 is created again as one from 2 to 1.
      const [work_from_id, work_to_id] = [link?.work_to_id ?? '', link?.work_from_id ?? ''];
      return [
        () => deleteDependency('plan-1', link?.id ?? ''),
        () => createDependency('plan-1', { work_from_id, work_to_id, lag_days: 1 }),
      ];
    },
  ],
  [
    "the whole fleet's norm, and a machine's report",
    () => [
      () => createFuelNorm(ORG, { norm_type: 'per_hour', value: 9, date_from: '2026-07-01', equipment_id: null }),
      () =>
        createWorkReport(ORG, {
          equipment_id: 'equipment-1',
          work_object_id: 'object-1',
          rental_contract_id: null,
          customer_counterparty_id: null,
          doc_date: '2026-07-02',
          shift_type: 'day',
          driver_name: null,
          hour_meter_start: null,
          hour_meter_end: null,
          worked_hours: 8,
          odometer_start: null,
          odometer_end: null,
          distance_km: null,
          fuel_start: null,
          fuel_refueled: null,
          fuel_end: null,
          comment: null,
        }),
    ],
  ],
  [
    'an income, and what is allocated of it',
    () => [
      () => createIncome(ORG, { amount: 100, level: 'organization', target_id: ORG, from_who: null, comment: 'Аванс' }),
      allocate,
    ],
  ],
  [
    'an allocation, and an expense of its object',
    () => [
      allocate,
      () =>
        createExpense(ORG, {
          amount: 100,
          category: 'ГСМ',
          work_object_id: 'object-1',
          payment_method: 'cash',
          counterparty_worker_id: null,
          counterparty_id: null,
          recipient_id: null,
          comment: null,
          receipt_id: null,
        }),
    ],
  ],
  [
    "an operation's comment, and the one that replaces it",
    () => [() => commentOperation(ORG, 'operation-1', 'А'), () => commentOperation(ORG, 'operation-1', 'Б')],
  ],
  [
    'a user who is unblocked, and their new task',
    () => [
      () => blockAdminUser('user-3', false),
      () =>
        createTask({
          organization_id: ORG,
          title: 'Принять бетон',
          text: 'В25',
          type_id: 'task-type-1',
          deadline: '2040-01-01T18:00:00',
          checkpoint: null,
          checkbox: null,
          priority: 'low',
          executor_id: 'user-3',
          mini_tasks: [],
        }),
    ],
  ],
];

test.each(PAIRS)('%s: the second waits for the first, also once the line is back', async (_, makePair) => {
  const server = await freshApp(OWNER);
  const [first, second] = await makePair();
  // Forgets the reads that prepared the pair, so that the count below holds only what the two
  // changes sent.
  server.calls.length = 0;
  // Only one call is dropped, and the first change uses that up. The line is thus back before the
  // second is made.
  server.fail('', { drop: true });
  await waits(first());
  await waits(second());
  // One call for two changes: the second was queued on account of the first, not because its own
  // call failed.
  expect(server.calls).toHaveLength(1);
  expect(await flushQueue()).toEqual({ sent: 2, dropped: 0, left: 0 });
});

test('a mark is not kept for ever behind two changes of its worker that the server never takes', async () => {
  // The clock keeps running by itself, so that awaited timers still fire, and can also be moved on
  // by hand.
  jest.useFakeTimers({ advanceTimers: true });
  const server = await freshApp(OWNER);
  server.fail('', { drop: true });
  await waits(raise());
  await waits(updateWorker('worker-1', { ...worker, hourly_rate: 6000 }));
  await waits(mark());
  // Fails both rate changes for good, while the mark, which is no PATCH, would be accepted.
  server.fail('PATCH', { status: 500 }, Infinity);
  // Every round fails once more and then moves the clock past the delay, so that the next flush
  // may try again. Up to the last delay the mark stays behind the two rates, hence three left.
  for (const delay of RETRY_DELAYS_MS) {
    expect(await flushQueue()).toMatchObject({ left: 3 });
    jest.setSystemTime(Date.now() + delay);
  }
  // With the delays used up the mark goes out alone; the two rates stay in the queue and are not
  // dropped.
  expect(await flushQueue()).toEqual({ sent: 1, dropped: 0, left: 2 });
  jest.useRealTimers();
});
