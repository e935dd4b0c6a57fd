/*
 * Runs the counterparty client, and the calls for services bought from a counterparty, against the
 * sandbox server that `freshApp` starts signed in as the owner. The first test checks `innText`
 * alone. The others write something, then read it back through the matching list or record, so
 * both directions of a call are checked together. Each of these starts its own app, so none relies
 * on records made by another.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import {
  cancelCounterpartyService,
  createCounterpartyService,
  listCounterpartyServices,
  markCounterpartyServicePaid,
} from '@/api/money/counterpartyServices';
import {
  archiveCounterparty,
  createCounterparty,
  getCounterparties,
  getCounterparty,
  getCounterpartyDocuments,
  innText,
  uploadCounterpartyDocument,
} from './counterparties';

// Nine digits get one 0 in front and so do eleven, while ten and twelve stay as they are, number
// or text. 0 and null both read as an empty text.
test.each([
  [4027111222, '4027111222'],
  [278777888, '0278777888'],
  [27870055566, '027870055566'],
  ['402700555666', '402700555666'],
  [0, ''],
  [null, ''],
])('the INN %s reads "%s"', (inn, text) => {
  expect(innText(inn)).toBe(text);
});

test('an INN of the first regions comes back with its 0, and the archive holds what was put there', async () => {
  const server = await freshApp(OWNER);
  // `Number('0278001122')` is 278001122, so the record is sent without its 0 and `innText` has to
  // put it back.
  const id =
    (await createCounterparty({ organization_id: 'org-1', title: 'ООО «Башкирлес»', INN: Number('0278001122') }))?.id ??
    '';
  expect(innText((await getCounterparty(id)).INN)).toBe('0278001122');

  await archiveCounterparty(id, true);
  expect(server.sent(`PATCH counterparties/${id}/archive`)[0]?.body).toBe('{}');
  expect((await getCounterparties('org-1')).map((one) => one.id)).not.toContain(id);
  expect((await getCounterparties('org-1', true)).map((one) => one.id)).toContain(id);
});

test('a document travels as the file itself, under its own name unless it is given a title', async () => {
  const server = await freshApp(OWNER);
  const file = { uri: 'file:///cache/card.pdf', fileName: 'card.pdf', mimeType: 'application/pdf' };
  // An empty title counts as none, so the first document is listed under its file name.
  await uploadCounterpartyDocument('counterparty-3', file, '');
  await uploadCounterpartyDocument('counterparty-3', file, 'Карточка');
  const documents = await getCounterpartyDocuments('counterparty-3');
  expect(documents.map(({ title, file_name }) => [title, file_name])).toEqual([
    ['card.pdf', 'card.pdf'],
    ['Карточка', 'card.pdf'],
  ]);
  expect(server.sent('POST counterparty_documents/')[0]?.headers.get('Content-Type')).toMatch('multipart/form-data');
});

test('a bought service is open until it is paid, and then can’t be cancelled', async () => {
  await freshApp(OWNER);
  const service = await createCounterpartyService('org-1', {
    counterparty_id: 'counterparty-9',
    work_object_id: null,
    number: null,
    service_date: '2026-12-01T09:00:00',
    amount: 1500.5,
    vat_rate: 22,
    description: null,
  });
  expect(service).toMatchObject({ status: 'open', remaining: 1500.5, counterparty_name: 'ООО «СпецТехАренда»' });
  // A function rather than a stored list: each call asks the server again, before and after the
  // payment.
  const open = () => listCounterpartyServices('org-1', { status: 'open', counterparty_id: 'counterparty-9' });
  expect((await open()).map(({ id }) => id)).toContain(service.id);
  expect(await markCounterpartyServicePaid('org-1', service.id)).toMatchObject({ status: 'paid', remaining: 0 });
  expect((await open()).map(({ id }) => id)).not.toContain(service.id);
  await expect(cancelCounterpartyService('org-1', service.id, 'Ошибка')).rejects.toMatchObject({
    response: { status: 409 },
  });
});
