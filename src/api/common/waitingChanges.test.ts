/*
 * Checks how waiting changes show in what the app reads, and how they bear on later actions. The
 * first tests put changes in the queue by hand and compare a list held from before, passed through
 * withWaiting, with a fresh read. The others let the server drop a call, so that the API function
 * itself queues the change. A step such as an approval then sends the queue first, is refused, or
 * goes ahead if nothing it depends on waits; a second entry for the same thing replaces the first
 * or is refused.
 */
import { settle } from '@tests/draw';
import { freshApp, OWNER, refusal } from '@tests/sandbox';
import { getProfile } from '@/api/account/profile';
import { getSellerRequisites } from '@/api/account/sellerRequisites';
import { getDirections, getOrgUsers, getRoles } from '@/api/admin/admin';
import { getIdDocument, getIdDocuments, sendIdDocumentEmail, upsertIdDocumentSignatory } from '@/api/docs/idDocuments';
import { getEquipment, getEquipmentCard, postMeterReading } from '@/api/equipment/equipment';
import { getMaterials, getWarehouses } from '@/api/materials/materials';
import { getCounterparties } from '@/api/people/counterparties';
import {
  approveWorkDay,
  createWorkDay,
  deleteWorkDay,
  getAllTimesheetWorkers,
  setTimesheetPeriod,
  updateWorkDay,
} from '@/api/people/timesheet';
import { getToolIssues, returnToolIssue } from '@/api/tools/toolIssues';
import { changeToolStatus, getTools, moveTool } from '@/api/tools/tools';
import { getTasks } from '@/api/work/tasks';
import { getWorkObjects } from '@/api/work/workObjects';
import { getWorkOrderCard, getWorkOrders } from '@/api/work/workOrders';
import { enqueue, flushQueue, getQueue, getRefused } from '@/core/queue/offlineQueue';
import { withWaiting } from '@/core/queue/waitingRecords';
import { QueuedOfflineError } from '@/core/server/errors';

const ORG = 'org-1';
const OWN = `organizations/${ORG}`;

type Read = () => Promise<{ id: string | number }[]>;

/**
 * Keeps the list form, so an empty list stays empty and nothing has to be checked for undefined.
 */
const one = <T>(list: T[]) => list.slice(0, 1);

// Each row pairs the address that a change goes to with a read that returns the record of that
// address. Nested records count too: a tick inside a task, or the order inside its card.
test.each<[string, Read]>([
  ['users/:id', () => getOrgUsers(ORG)],
  ['users/:id', async () => [await getProfile()]],
  ['roles/:id', getRoles],
  ['directions/:id', getDirections],
  ['work_objects/:id', () => getWorkObjects(ORG)],
  ['counterparties/:id', () => getCounterparties(ORG)],
  ['timesheet_workers/:id', () => getAllTimesheetWorkers(ORG)],
  ['mini_tasks/:id', async () => (await getTasks({ organization_id: ORG })).flatMap((task) => task.mini_tasks ?? [])],
  [
    'work_orders/:id',
    async () => Promise.all(one(await getWorkOrders(ORG)).map(async ({ id }) => (await getWorkOrderCard(id)).order)),
  ],
  [`${OWN}/materials/:id`, () => getMaterials(ORG)],
  [`${OWN}/materials/warehouses/:id`, () => getWarehouses(ORG)],
  [
    `${OWN}/materials/sale-documents/requisites`,
    async () => [Object.assign(await getSellerRequisites(ORG), { id: ORG })],
  ],
  [`${OWN}/tools/:id`, () => getTools(ORG)],
  [`${OWN}/equipment/:id`, () => getEquipment(ORG)],
  [`${OWN}/equipment/:id`, async () => [await getEquipmentCard(ORG, 'equipment-1')]],
])('a change that waits at %s shows in its record alone, read before it or after', async (address, read) => {
  await freshApp(OWNER);
  const held = await read();
  // The change is aimed at the first record only. The address of the requisites has no :id, so it
  // stays as it is.
  const url = address.replace(':id', String(held[0]?.id));
  await enqueue('patch', url, { title: 'Новое', comment: null });
  // The later change wins field by field: the title becomes the second one, while the null comment
  // of the first stays.
  await enqueue('patch', url, { title: 'Новейшее' });
  const expected = [{ ...held[0], title: 'Новейшее', comment: null }, ...held.slice(1)];
  const shown = withWaiting(held);
  // Both ways must agree: the list held from before the changes, and one read again while they
  // wait.
  expect([shown, await read()]).toEqual([expected, expected]);
  // Applying the changes twice gives back the very same list, so a screen may pass on what a read
  // has already completed.
  expect(withWaiting(shown)).toBe(shown);
});

test('a waiting change of one field, or a blocking, shows too; one of another kind with the same id does not', async () => {
  await freshApp(OWNER);
  const held = one(await getRoles());
  const id = held[0]?.id;
  // Roles and directions can share an id, so the address has to match as well.
  await enqueue('patch', `directions/${id}`, { title: 'Чужое' });
  // The same list object comes back when no waiting change concerns it.
  expect(withWaiting(held)).toBe(held);
  await enqueue('patch', `roles/${id}/permissions`, { permissions: ['x'] });
  // A blocking has no body; what shows, is_blocked, follows from the last part of the address.
  await enqueue('patch', `roles/${id}/block`);
  const expected = [{ ...held[0], permissions: ['x'], is_blocked: true }];
  // The copy shows that a record is found by what it holds, even if it isn't the object that was
  // read.
  expect([withWaiting(held), withWaiting([{ ...held[0] }])]).toEqual([expected, expected]);
});

const shift = { status: 'WORKED', start_time: '09:00:00', end_time: '18:00:00', lunch_minutes: 60 } as const;
const day = { organization_id: ORG, day: 3, month: 7, year: 2019, ...shift };
const waits = (write: Promise<unknown>) => expect(write).rejects.toThrow(QueuedOfflineError);

describe('a step', () => {
  // Leaves two marks of the same day on the server, and an edit of mark-1 waiting that moves its
  // end from 18:00 to 22:00.
  async function withWaitingEdit() {
    const server = await freshApp(OWNER);
    const marks = ['mark-1', 'mark-2'].map((id, at) => ({ id, ...day, worker_id: `worker-${at + 1}` }));
    // Replaces the contents of the array in place, so that the server goes on using the same one.
    server.db.workDays.splice(0, Infinity, ...marks);
    server.fail('PATCH', { drop: true });
    await waits(updateWorkDay('mark-1', { ...day, end_time: '22:00:00' }));
    return server;
  }

  test('sends what waits first', async () => {
    await withWaitingEdit();
    // The answer to the approval holds 22:00, which it can only do if the edit arrived before it.
    expect(await approveWorkDay('mark-1')).toMatchObject({ end_time: '22:00:00', approval_status: 'approved' });
  });

  test('waits for a run that is under way', async () => {
    const server = await withWaitingEdit();
    // The edit is stopped on its way: arrived resolves when it reaches the server, release lets it
    // be answered.
    const { arrived, release } = server.hold('PATCH');
    const both = Promise.all([flushQueue(), approveWorkDay('mark-1')]);
    await arrived;
    // Gives the approval time to go out too early, if it were to; without this the check below
    // would prove little.
    await settle();
    expect(server.sent('POST')).toEqual([]);
    release();
    const [, approved] = await both;
    expect(approved).toMatchObject({ end_time: '22:00:00' });
  });

  test('is refused while a change that it depends on still waits, and only then', async () => {
    const server = await withWaitingEdit();
    // Repeated 503 answers keep the edit in the queue while the steps below are tried.
    server.fail('PATCH', { status: 503 }, 9);
    expect(await refusal(approveWorkDay('mark-1'))).toMatch(/ещё не отправлены/);
    // The waiting edit is of 3 July 2019, so it also holds up the closing of that month.
    expect(await refusal(setTimesheetPeriod('close', 2019, 7))).toMatch(/ещё не отправлены/);
    expect(server.sent('POST')).toEqual([]);
    // mark-2 has the same day but no change waiting, so its approval goes through although the
    // edit of mark-1 is still stuck.
    expect(await refusal(approveWorkDay('mark-2'))).toBe('done');
  });

  test('stops once when that change is refused', async () => {
    const server = await withWaitingEdit();
    // A 422 is final: the edit leaves the queue for the refused ones. The first approval stops to
    // tell of it, and the second finds nothing waiting and goes through.
    server.fail('PATCH', { status: 422 });
    expect(await refusal(approveWorkDay('mark-1'))).toMatch(/сервер отклонил/);
    expect(await refusal(approveWorkDay('mark-1'))).toBe('done');
    expect(getRefused()).toHaveLength(1);
  });

  test('an act goes out with the signatory that waits, who shows in it before that', async () => {
    const server = await freshApp(OWNER);
    const id = (await getIdDocuments(ORG)).find(({ status }) => status === 'draft')?.id ?? '';
    const signatory = { slot_key: 'contractor', full_name: 'Иванов И. И.', position: 'Прораб', signed_date: null };
    server.fail('PATCH', { drop: true });
    await waits(upsertIdDocumentSignatory(id, signatory));
    // The read shows the signatory although the server hasn't got it yet.
    expect((await getIdDocument(id)).signatories).toContainEqual(signatory);
    server.fail('PATCH', { status: 200 });
    await sendIdDocumentEmail(id, { emails: ['a@example.com'], subject: 'Акт' });
    // The order of the last two calls matters: an act mailed first would go out without its
    // signatory.
    expect(server.calls.slice(-2).map(({ path }) => path.split('/').at(-1))).toEqual(['signatories', 'send-email']);
  });
});

test('a tool lies where its waiting move takes it, and is written off only after that move', async () => {
  const server = await freshApp(OWNER);
  const [object] = await getWorkObjects(ORG);
  const held = one(await getTools(ORG, 'available'));
  const id = held[0]?.id ?? '';
  server.fail('POST', { drop: true });
  await waits(
    moveTool(ORG, id, { to_location_type: 'object', to_location_id: object?.id ?? '', comment: null, price: null }),
  );
  // The move sends only the id of the object; its title has to come from the objects that were
  // read above.
  expect(withWaiting(held)).toMatchObject([{ current_location_id: object?.id, current_location_name: object?.title }]);
  // The one dropped call was the move's, so the write-off is queued because of the move and not
  // for want of a network.
  await waits(changeToolStatus(ORG, id, 'retired', 'Сгорел'));
  expect(await flushQueue()).toEqual({ sent: 2, dropped: 0, left: 0 });
});

test('a meter reading does not go past the one that waits', async () => {
  const server = await freshApp(OWNER);
  const reading = { equipment_id: 'equipment-1', meter_type: 'hours', reading_date: '2040-01-01T10:00', comment: null };
  server.fail('POST', { drop: true });
  await waits(postMeterReading(ORG, { ...reading, value: 90_001 }));
  await waits(postMeterReading(ORG, { ...reading, value: 90_002 }));
  // Both readings are kept, in the order they were taken: unlike a mark of the same day, a later
  // reading doesn't replace an earlier one.
  expect(getQueue().map(({ data }) => data)).toMatchObject([{ value: 90_001 }, { value: 90_002 }]);
});

describe('a second entry for the same thing', () => {
  test("replaces that person's mark of that day, unless it may have arrived", async () => {
    const server = await freshApp(OWNER);
    // Two dropped calls, one for each worker's mark.
    server.fail('POST', { drop: true }, 2);
    await waits(createWorkDay({ ...day, worker_id: 'worker-1' }));
    await waits(createWorkDay({ ...day, worker_id: 'worker-2' }));
    await waits(createWorkDay({ ...day, worker_id: 'worker-1', status: 'ABSENCE' }));
    // The absence took the place of the first worker's earlier mark and stands at the end, behind
    // the mark of the other worker.
    expect(getQueue().map(({ data }) => data)).toMatchObject([{ worker_id: 'worker-2' }, { status: 'ABSENCE' }]);
    // A 504 leaves open whether the mark was taken, so another one for that day is refused instead
    // of replacing it.
    server.fail('POST', { status: 504 });
    await flushQueue();
    expect(await refusal(createWorkDay({ ...day, worker_id: 'worker-2', status: 'REST' }))).toMatch(/не сохранена/);
  });

  test('replaces the return of a tool', async () => {
    const server = await freshApp(OWNER);
    const { id = '', tool_id } = (await getToolIssues(ORG)).find(({ status }) => status === 'confirmed') ?? {};
    server.fail('POST', { drop: true });
    await waits(returnToolIssue(ORG, id, {}));
    // The second return adds that the tool is broken, and this is the one that must be sent.
    await waits(returnToolIssue(ORG, id, { is_broken: true }));
    expect((await getToolIssues(ORG)).filter(({ isReturning }) => isReturning)).toMatchObject([{ id }]);
    const tool = (await getTools(ORG)).find((one) => one.id === tool_id);
    // The list of tools shows the return as if it were done: the tool is broken, back in a
    // warehouse, and with nobody.
    expect(tool).toMatchObject({ status: 'broken', current_location_kind: 'warehouse', current_recipient_name: null });
    // One sent for two returns: the first was replaced and doesn't go out as well.
    expect(await flushQueue()).toEqual({ sent: 1, dropped: 0, left: 0 });
    expect(server.sent('POST').at(-1)?.body).toContain('"broken":true');
  });

  test('is refused at once when the deletion of its record waits', async () => {
    const server = await freshApp(OWNER);
    server.fail('DELETE', { drop: true });
    await waits(deleteWorkDay('mark-1', 'Ошибка'));
    // An edit of a record that is about to be deleted is turned down when it is made, and not
    // queued behind the deletion.
    expect(await refusal(updateWorkDay('mark-1', day))).toMatch(/Удаление этой записи/);
  });
});
