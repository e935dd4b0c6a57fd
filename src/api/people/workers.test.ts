/*
 * Runs the worker calls against the sandbox server and checks their effect through separate reads:
 * the timesheet's worker lists and the history journal. `freshApp` opens each test, and the handle
 * it returns serves to look up sent requests or to make one fail.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import { getQueue } from '@/core/queue/offlineQueue';
import { getTimesheetWorker, getTimesheetWorkers } from './timesheet';
import {
  archiveWorker,
  blockWorker,
  createWorker,
  downloadPassList,
  getWorkerHistory,
  sendWorkerSmsLink,
  updateWorker,
} from './workers';

const body = {
  organization_id: 'org-1',
  name: 'Пётр',
  surname: 'Юдин',
  phone_number: '+79990001122',
  payment_type: 'per_shift',
  hourly_rate: 4100,
};

test('a worker is taken on, changed, blocked and archived, and the journal tells it', async () => {
  await freshApp(OWNER);
  const id = (await createWorker(body))?.id ?? '';
  expect(await getTimesheetWorker(id)).toMatchObject({ surname: 'Юдин', is_archived: false, is_blocked: false });

  // The whole body goes out again, yet only the rate differs, so the journal below gains one row
  // for this call, 4100 to 4500.
  await updateWorker(id, { ...body, hourly_rate: 4500 });
  await blockWorker(id, true);
  await archiveWorker(id, true);
  const ids = async (archived: boolean) => (await getTimesheetWorkers('org-1', archived)).map((worker) => worker.id);
  expect(await ids(false)).not.toContain(id);
  expect(await ids(true)).toContain(id);
  const journal = await getWorkerHistory(id);
  // Newest first: archiving came last and leads. Taking the worker on adds no row.
  expect(journal.map((entry) => [entry.field_name, entry.old_value, entry.new_value])).toEqual([
    ['В архиве', 'нет', 'да'],
    ['Заблокирован', 'нет', 'да'],
    ['Ставка', '4100', '4500'],
  ]);

  await archiveWorker(id, false);
  await blockWorker(id, false);
  expect(await getTimesheetWorker(id)).toMatchObject({ is_archived: false, is_blocked: false });
});

test('a site pass is for those who may work', async () => {
  const server = await freshApp(OWNER);
  const list = await downloadPassList('org-1', ['worker-1', 'worker-2']);
  // Numbers follow the list, so the second of the two workers gets "2.".
  expect(await new Response(list).text()).toContain('2. Белов Николай Андреевич');
  await blockWorker('worker-2', true);
  // One blocked worker is enough for a 409 here, though the same id passed before the block.
  await expect(downloadPassList('org-1', ['worker-2'])).rejects.toMatchObject({ response: { status: 409 } });
  expect(server.sent('PATCH timesheet_workers/worker-2/block')[0]?.body).toBe('');
});

test('the link to the worker’s page is texted now or not at all', async () => {
  const server = await freshApp(OWNER);
  await sendWorkerSmsLink('worker-1');
  expect((await getWorkerHistory('worker-1'))[0]?.new_value).toBe('+79991110100');
  // The call carries no `waits`, unlike `createWorker`, so a dropped connection rejects at once
  // and the offline queue stays empty.
  server.fail('POST timesheet_workers/worker-1/send_sms_link', { drop: true });
  await expect(sendWorkerSmsLink('worker-1')).rejects.toThrow('Network');
  expect(getQueue()).toHaveLength(0);
});
