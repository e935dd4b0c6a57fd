/*
 * Tests the shared polling of `recognizeFile`, directly and through the material, receipt and
 * registry calls built on it. Fake timers stand in for the minutes of waiting, and replies lined
 * up with `server.fail` take the place of the sandbox's own. The callers differ in how they report
 * an unreadable file: materials and registries return an `error` field, receipts reject.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import { recognizeMaterialFile } from '@/api/materials/materialImport';
import { recognizeExpenseReceipt } from './expenseReceipts';
import { recognizeFile } from './recognition';
import { recognizeRegistryFile } from './registryImport';

/**
 * Only the start of the path, as the job's id follows it.
 */
const STATUS = 'GET organizations/org-1/materials/import/recognize-file/status/';
const scan = { uri: 'file:///scan', fileName: 'scan.pdf' };

/** Lets the job run, and gives its result or the text of its failure. */
async function finish<T>(job: Promise<T>, ms = 10 * 60_000) {
  // Ten minutes is twice the five-minute limit tested below, so a job that never ends has failed
  // by then.
  const end = job.catch((error: Error) => error.message);
  await jest.advanceTimersByTimeAsync(ms);
  return end;
}

// The fake clock moves `Date.now()` as well, which the deadline of `recognizeFile` is measured by.
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('asks until the job is done, whatever single polls do', async () => {
  const server = await freshApp(OWNER);
  // Each of these spoils one poll, in order: no connection, a 500, and "done" without a result.
  // None ends the job, so the sandbox's own three polls follow, six in all.
  server.fail(STATUS, { drop: true });
  server.fail(STATUS, { status: 500 });
  server.fail(STATUS, { status: 200, body: { status: 'done' } });
  const found = await finish(recognizeMaterialFile('org-1', scan));
  expect(found).toMatchObject({ file_name: 'scan.pdf', document_number: 'УПД-418', error: null });
  expect(server.sent(STATUS)).toHaveLength(6);
});

test('a document that cannot be read comes back empty, with the reason', async () => {
  const server = await freshApp(OWNER);
  const empty = { items: [], document_total: null };
  const unreadable = await finish(recognizeMaterialFile('org-1', { uri: 'file:///x', fileName: 'bad.jpg' }));
  expect(unreadable).toMatchObject({ ...empty, file_name: 'bad.jpg', error: expect.stringContaining('не читается') });
  // An error state without a text makes the caller fall back on its own wording, and a file
  // without a name is called "файл".
  server.fail(STATUS, { status: 200, body: { status: 'error' } });
  const nameless = await finish(recognizeMaterialFile('org-1', { uri: 'file:///x' }));
  expect(nameless).toMatchObject({ ...empty, file_name: 'файл', error: 'Не удалось распознать документ' });
});

test('a purchase receipt is read whole, or fails with the reason', async () => {
  await freshApp(OWNER);
  const receipt = await finish(recognizeExpenseReceipt('org-1', { uri: 'file:///receipt' }));
  expect(receipt).toMatchObject({ total: 414000, goods_list: [{ name: 'ДТ зимнее' }, { name: 'Перчатки рабочие' }] });
  // The server's reason arrives here as the message of a thrown error, which `finish` turns into a
  // string.
  const unreadable = await finish(recognizeExpenseReceipt('org-1', { uri: 'file:///x', fileName: 'bad.jpg' }));
  expect(unreadable).toBe('Документ не читается: переснимите его');
});

test('a registry gives its records, and none where nothing can be read', async () => {
  const server = await freshApp(OWNER);
  const registry = await finish(recognizeRegistryFile('org-1', 'tool', scan));
  expect(registry).toMatchObject({ file_name: 'scan.pdf', error: null, entities: { length: 3 } });
  server.fail('GET organizations/org-1/imports/tool', { status: 200, body: { status: 'error' } });
  const empty = await finish(recognizeRegistryFile('org-1', 'tool', { uri: 'file:///x' }));
  expect(empty).toEqual({ file_name: 'файл', entities: [], error: 'Не удалось распознать документ' });
});

// The last number is the polls sent. Five minutes hold 120 polls of 2.5 seconds; the 120th falls
// exactly on the deadline, which still allows another, hence 121.
test.each<[string, string, object, number]>([
  ['is not taken on', 'POST', { status: 200, body: {} }, 0],
  ['is lost', STATUS, { status: 404 }, 1],
  ['never ends', STATUS, { status: 200, body: { status: 'processing' } }, 121],
])('a job that %s fails', async (_, match, reply, polls) => {
  const server = await freshApp(OWNER);
  // The row's own status overrides the 200, and 1000 replies are more than any row uses up.
  server.fail(match, { status: 200, ...reply }, 1000);
  const failure = await finish(recognizeFile('organizations/org-1/materials/import', scan, 5));
  expect(failure).toBe(
    {
      0: 'Сервер не вернул идентификатор задачи распознавания',
      1: 'Задача распознавания потеряна — попробуйте ещё раз',
      121: 'Распознавание не завершилось за 5 минут — попробуйте ещё раз',
    }[polls],
  );
  expect(server.sent(STATUS)).toHaveLength(polls);
});

test('ends with its owner', async () => {
  const server = await freshApp(OWNER);
  const owner = new AbortController();
  const job = recognizeMaterialFile('org-1', scan, owner.signal).catch(() => 'ended');
  // The first poll goes out at 2500 ms, so the owner leaves during the second pause. That pause
  // must end at once and clear its timer, and no second poll may follow.
  await jest.advanceTimersByTimeAsync(2600);
  owner.abort();
  expect(await job).toBe('ended');
  expect(jest.getTimerCount()).toBe(0);
  expect(server.sent(STATUS)).toHaveLength(1);
});
