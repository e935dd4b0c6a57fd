/*
 * Runs the tool calls against a sandbox server and checks them at two levels. The table compares
 * the exact request a call sends; the other tests start from `freshApp`, make several calls in
 * order and read the resulting state back through the API, the queue or the server's own data.
 * Steps inside a test build on each other, so their order matters.
 */
import { freshApp, OWNER, refusal, requestsOf } from '@tests/sandbox';
import { mediaUrl } from '@/core/files/files';
import { getQueue } from '@/core/queue/offlineQueue';
import { getToolDocuments, renameToolDocument, toolDocumentUrl, uploadToolDocument } from './toolDocuments';
import {
  confirmPublicToolIssue,
  createToolIssue,
  getPublicToolIssue,
  getToolIssues,
  respondToolIssue,
  returnToolIssue,
} from './toolIssues';
import { changeToolStatus, createTool, getTool, getToolBalances, getToolMovements, getTools, moveTool } from './tools';

/**
 * Shared by the tests that issue a tool. No work object is named, and worker-2 is the person whose
 * name the tool later shows.
 */
const issue = {
  recipient_type: 'worker',
  recipient_id: 'worker-2',
  work_object_id: null,
  issue_date: null,
  comment: null,
  send_sms: true,
};

// The expected request doubles as the test's title. The rows also pin down that an undefined
// status leaves no query, that the slash in `../x` is escaped, and that a return renames its
// fields and fills in its defaults.
test.each<[request: string, send: () => Promise<unknown>]>([
  ['GET organizations/o/tools/', () => getTools('o')],
  ['GET organizations/o/tools/?tool_status=broken', () => getTools('o', 'broken')],
  ['GET organizations/o/tools/..%2Fx', () => getTool('o', '../x')],
  [
    'POST organizations/o/tools/issues/i/respond {"response":"accept","comment":null}',
    () => respondToolIssue('o', 'i', 'accept'),
  ],
  [
    'POST organizations/o/tools/issues/i/return {"return_comment":"Цел","broken":false,"warehouse_id":null}',
    () => returnToolIssue('o', 'i', { comment: 'Цел' }),
  ],
  [
    'POST public/tools/issues/i/confirm {"token":"t","response":"confirm","comment":null}',
    () => confirmPublicToolIssue('i', { token: 't', response: 'confirm' }),
  ],
])('%s', async (request, send) => expect(await requestsOf(send)).toEqual([request]));

test('a tool goes to an object, to a person and back, and its balance follows', async () => {
  await freshApp(OWNER);
  const tool = await createTool('o', { title: 'Рубанок', inventory_number: null, price: 9000, warehouse_id: null });
  const id = tool?.id ?? '';
  // Asks the server anew on each call. An empty result means the tool lies in no place, as when a
  // person holds it.
  const places = async () =>
    (await getToolBalances('o', { tool_id: id })).map((row) => [row.location_name, row.quantity]);
  expect(await places()).toEqual([['Основной склад', 1]]);

  await moveTool('o', id, { to_location_type: 'object', to_location_id: 'object-2', comment: null, price: null });
  expect(await places()).toEqual([['Корпус 1', 1]]);

  const given = await createToolIssue('o', id, issue);
  expect(await places()).toEqual([]);
  expect(await getTool('o', id)).toMatchObject({
    status: 'issued',
    current_recipient_name: 'Белов Николай',
    active_issue: { status: 'waiting' },
  });
  // The first issue is still unanswered, yet it already blocks a second one.
  await expect(createToolIssue('o', id, issue)).rejects.toMatchObject({ response: { status: 409 } });

  await respondToolIssue('o', given?.id ?? '', 'accept');
  // The `is_broken` flag alone makes the tool broken; no separate status change is sent.
  await returnToolIssue('o', given?.id ?? '', { is_broken: true, warehouse_id: 'warehouse-2' });
  expect(await places()).toEqual([['Склад на Лесной', 1]]);
  expect(await getTool('o', id)).toMatchObject({ status: 'broken', issued_count: 1, active_issue: null });
  // The journal runs newest first and holds four movements by now. Offset 1 skips the return, and
  // limit 3 leaves the issue, the transfer and the receipt.
  const journal = await getToolMovements('o', { tool_id: id, limit: 3, offset: 1 });
  expect(journal.map(({ movement_type }) => movement_type)).toEqual(['issue', 'transfer', 'receipt']);
});

test('a written-off tool stays written off, and a broken one broken, whatever its holder answers', async () => {
  await freshApp(OWNER);
  const [waiting] = await getToolIssues('o', { tool_id: 'tool-1' });
  const [held] = await getToolIssues('o', { tool_id: 'tool-5' });
  // Marking the tool broken leaves its issue open, so the holder can still decline. Declining then
  // closes the issue without making the tool available again.
  await changeToolStatus('o', 'tool-1', 'broken', 'Искрит');
  await respondToolIssue('o', waiting?.id ?? '', 'decline', 'Искрит');
  expect(await getTool('o', 'tool-1')).toMatchObject({ status: 'broken', active_issue: null });

  // Writing off closes the open issue as well, which is why the return after it is refused as
  // already answered.
  await changeToolStatus('o', 'tool-5', 'retired', 'Утонул');
  expect(await refusal(returnToolIssue('o', held?.id ?? '', {}))).toBe('На эту выдачу уже ответили');
  expect(await refusal(changeToolStatus('o', 'tool-5', 'retired', 'Утонул'))).toBe('Инструмент уже списан');
  expect(await getTool('o', 'tool-5')).toMatchObject({
    status: 'retired',
    active_issue: null,
    condition_comment: null,
  });
  // The reason for a write-off is kept on its movement, while the tool's `condition_comment` stays
  // null.
  expect(await getToolMovements('o', { tool_id: 'tool-5', limit: 1 })).toMatchObject([
    { movement_type: 'write_off', comment: 'Утонул' },
  ]);
});

test('a tool for somebody unknown is not registered', async () => {
  await freshApp(OWNER);
  const stranger = { issue_recipient_type: 'worker', issue_recipient_id: 'nobody' };
  expect(await refusal(createTool('o', { title: 'Рубанок', inventory_number: null, ...stranger }))).toBe(
    'Получатель не найден',
  );
  // The refusal must leave nothing half done: the tool itself is not created without its
  // recipient.
  expect((await getTools('o')).map(({ title }) => title)).not.toContain('Рубанок');
});

test('whoever holds the link refuses a tool without signing in, and it lies where it lay', async () => {
  // No user is passed, so the calls below rely on the link's token alone.
  const server = await freshApp();
  const shown = await getPublicToolIssue('tool-link-1');
  expect(shown).toMatchObject({
    status: 'waiting',
    tool_inventory_number: 'ИН-101',
    worker_view_token: 'worker-link-3',
  });
  // `as const` keeps 'reject' a literal, which the type of `response` requires.
  const answer = { response: 'reject', comment: 'Не работает' } as const;
  // A token from another link is turned down first. The right token still works afterwards, so the
  // failed try did not use up the answer.
  await expect(confirmPublicToolIssue(shown.id, { ...answer, token: 'tool-link-4' })).rejects.toThrow();
  expect(await confirmPublicToolIssue(shown.id, { ...answer, token: 'tool-link-1' })).toMatchObject({
    status: 'rejected',
  });
  expect(server.db.tools[0]).toMatchObject({ status: 'available', current_location_kind: 'warehouse' });
  await expect(getPublicToolIssue('made up')).rejects.toMatchObject({ response: { status: 404 } });
});

test('an issue is made now or not at all', async () => {
  const server = await freshApp(OWNER);
  // `createToolIssue` passes no `waits`, so a dropped request rejects at once instead of entering
  // the queue, and the server holds no issue either.
  server.fail('POST', { drop: true });
  await expect(createToolIssue('o', 'tool-2', issue)).rejects.toThrow();
  expect(getQueue()).toEqual([]);
  expect(await getToolIssues('o', { tool_id: 'tool-2' })).toEqual([]);
});

test('an upload holds the file itself, which then opens by its address', async () => {
  const server = await freshApp(OWNER);
  const photo = { uri: 'file:///photo', fileName: 'перфоратор.png' };
  // Undefined lets the kind fall back to 'photo'.
  const made = await uploadToolDocument('tool-1', photo, undefined, 'Общий вид');
  expect(made).toMatchObject({
    tool_id: 'tool-1',
    kind: 'photo',
    title: 'Общий вид',
    source_file_name: photo.fileName,
  });
  // The sandbox keeps the uri text as the file's content, so reading it back proves which file was
  // sent.
  const file = await server.api.request(mediaUrl(made?.source_file_url) ?? '');
  expect([file.headers.get('Content-Type'), await file.text()]).toEqual(['image/png', photo.uri]);

  // The document's address answers with a redirect to the stored file rather than with the file
  // itself.
  const opened = await server.api.request(toolDocumentUrl({ id: made?.id ?? '' }));
  expect(opened.headers.get('Location')).toBe(made?.source_file_url);

  await renameToolDocument(made?.id ?? '', 'Сбоку');
  expect(await getToolDocuments('tool-1')).toMatchObject([{ title: 'Сбоку' }]);
  expect(toolDocumentUrl({ id: 'a/b' })).toBe('http://sandbox/api/tool_documents/a%2Fb/file');

  // A successful reply of the wrong shape is read as no documents, even though it contains one.
  server.fail('GET tool_documents/', { status: 200, body: { items: [made] } });
  expect(await getToolDocuments('tool-1')).toEqual([]);
});
