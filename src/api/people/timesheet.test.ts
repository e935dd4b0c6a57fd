/*
 * Checks the timesheet client in two ways: the pure helpers for hours, keys and names on plain
 * values, and the calls against a sandbox server. `refusal` turns the outcome of a call into text,
 * "done" when it went through and the reason when it was refused, so both can be compared
 * directly. The tests of a day's mark share one `mark` for today and one `marks` reader, but each
 * starts a fresh app, because they create, lock and delete records.
 */
import { freshApp, OWNER, refusal, WORKER } from '@tests/sandbox';
import {
  approveWorkDay,
  correctWorkDay,
  countedMarks,
  createWorkDay,
  deleteWorkDay,
  formatWorkDayDate,
  getAllTimesheetWorkers,
  getTimesheetWorker,
  getWorkDayHistory,
  getWorkDays,
  setTimesheetPeriod,
  timesheetWorkerName,
  updateWorkDay,
  type WorkDay,
  workDayHours,
  workDayKey,
} from './timesheet';
import { createWorker } from './workers';

/**
 * The full working day that other cases change one or two fields of: nine hours less one of lunch,
 * so 8.
 */
const shift = { status: 'WORKED', start_time: '09:00:00', end_time: '18:00:00', lunch_minutes: 60 } as const;

// An end at 00:00 counts as 24:00: 1440 - 480 - 30 = 930 minutes, or 15.5 h. 09:00 to 17:20 is 500
// minutes, rounded to 8.3. A shift over midnight, a lunch longer than the shift, a missing time
// and a day of rest all give null, not 0 or a negative number.
test.each<[Partial<WorkDay>, number | null]>([
  [shift, 8],
  [{ start_time: '08:00', end_time: '00:00', lunch_minutes: 30 }, 15.5],
  [{ end_time: '17:20:00', lunch_minutes: 0 }, 8.3],
  [{ start_time: '22:00', end_time: '06:00' }, null],
  [{ end_time: '09:20', lunch_minutes: 30 }, null],
  [{ start_time: '' }, null],
  [{ end_time: undefined }, null],
  [{ status: 'REST' }, null],
])('a shift with %j lasts %s h', (mark, hours) => {
  expect(workDayHours({ ...shift, ...mark })).toBe(hours);
});

test('people and marks are named by what is known of them', () => {
  const mark = { ...shift, day: 5, month: 3, year: 2025, user_id: 'u' };
  // The key leaves day and month unpadded, while the date shown pads them to two digits.
  expect([workDayKey({ ...mark, _id: 'm' }), workDayKey(mark), formatWorkDayDate(mark)]).toEqual([
    'm',
    '2025-3-5-u',
    '05.03.2025',
  ]);
  expect([{ surname: 'Ким', name: 'Яна' }, { phone_number: '+7900' }, {}].map(timesheetWorkerName)).toEqual([
    'Ким Яна',
    '+7900',
    'Работник',
  ]);
});

test('only given filters and reasons are sent, and the archive is asked for beside the active workers', async () => {
  const server = await freshApp(OWNER);
  await getWorkDays('o', { workerId: 'w' });
  await refusal(deleteWorkDay('m'));
  await setTimesheetPeriod('close', 2025, 1);
  await getAllTimesheetWorkers('o');
  // Calls are compared in the order they were made. The empty filters and the missing reason leave
  // no trace in query or body.
  expect(server.calls.map(({ path, body }) => path + body)).toEqual([
    'timesheet_service/work_days/?organization_id=o&worker_id=w',
    'timesheet_service/work_days/m',
    'timesheet_service/work_days/periods/close{"year":2025,"month":1}',
    'timesheet_workers/organization/o?archived=false',
    'timesheet_workers/organization/o?archived=true',
  ]);
});

describe('a mark of a day', () => {
  // The sandbox counts its days in UTC. Half of today's people are still to be marked, every second worker.
  const today = new Date();
  // `getUTCMonth` counts from 0, while a mark's month runs from 1 to 12.
  const date = { day: today.getUTCDate(), month: today.getUTCMonth() + 1, year: today.getUTCFullYear() };
  const mark = { organization_id: 'org-1', worker_id: 'worker-2', ...date, ...shift };
  // Reads the list afresh on each call and passes it through `countedMarks`, so replaced and
  // deleted marks don't show up in the expectations.
  const marks = async () =>
    countedMarks(await getWorkDays('org-1', { workerId: 'worker-2' })).filter(
      ({ day, month }) => day === date.day && month === date.month,
    );

  test('is made once, earns its pay, and after its approval changes only with a reason', async () => {
    await freshApp(OWNER);
    const id = (await createWorkDay(mark))?.id ?? '';
    expect(await marks()).toMatchObject([{ id, amount: 3900 }]);
    expect(await refusal(createWorkDay(mark))).toContain('уже существует');

    await approveWorkDay(id);
    expect(await refusal(updateWorkDay(id, mark))).toContain('утверждена');
    await correctWorkDay(id, { ...shift, status: 'ABSENCE', reason: 'Не выходил' });
    // One mark is expected, not two: the version that the correction replaced is left out here and
    // found in the history below, with its old pay.
    expect(await marks()).toMatchObject([{ status: 'ABSENCE', amount: 0, correction_reason: 'Не выходил' }]);
    expect(await getWorkDayHistory(id)).toContainEqual(expect.objectContaining({ status: 'WORKED', amount: 3900 }));

    // A reason of "?" is refused; the same deletion passes once it has a real one.
    expect(await refusal(deleteWorkDay(id, '?'))).toContain('причину');
    await deleteWorkDay(id, 'Не тот человек');
    expect(await marks()).toEqual([]);
  });

  test('is made for each of two people with the same name', async () => {
    await freshApp(OWNER);
    // The twin copies the full name of worker-2 and differs by phone number, so both marks pass
    // only if people are told apart by id.
    const { surname, name, patronymic } = await getTimesheetWorker('worker-2').then((worker) => ({ ...worker }));
    const twin = { organization_id: 'org-1', surname, name: name ?? '', patronymic, phone_number: '+79990001122' };
    const worker_id = (await createWorker({ ...twin, payment_type: 'per_shift' }))?.id ?? '';
    expect(await refusal(createWorkDay(mark))).toBe('done');
    expect(await refusal(createWorkDay({ ...mark, worker_id }))).toBe('done');
  });

  test('is locked and unlocked with its month', async () => {
    await freshApp(OWNER);
    const id = (await createWorkDay(mark))?.id ?? '';
    // Reopening a month that isn't closed is no error; it just unlocks nothing.
    expect(await setTimesheetPeriod('reopen', date.year, date.month)).toEqual({ updated: 0 });
    const { updated } = await setTimesheetPeriod('close', date.year, date.month);
    expect(updated).toBeGreaterThan(0);
    expect(await marks()).toMatchObject([{ id, is_locked: true }]);
    expect(await refusal(createWorkDay({ ...mark, worker_id: 'worker-4' }))).toContain('Период закрыт');
    // The count equals that of the closing, because the refused mark in between added no record.
    expect(await setTimesheetPeriod('reopen', date.year, date.month)).toEqual({ updated });
    expect(await refusal(createWorkDay({ ...mark, worker_id: 'worker-4' }))).toBe('done');
  });

  test('of somebody else is refused to a user without the right', async () => {
    const server = await freshApp(WORKER);
    expect(await refusal(setTimesheetPeriod('close', date.year, date.month))).toBe('Недостаточно прав');
    // Takes the permissions from every role in the sandbox's database, so that the refusal of the
    // mark below comes from the missing right. The closing of the period above was refused even
    // before that.
    for (const role of server.db.roles) role.permissions = [];
    expect(await refusal(createWorkDay(mark))).toContain('Недостаточно прав');
  });
});
