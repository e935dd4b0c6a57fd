/*
 * Checks the names, types and addresses that uploads and downloads are given. `download` and
 * `offer` are mocks, so the tests read the arguments these were called with instead of touching a
 * disk or a share sheet. The rest of `./deviceFiles` stays real, so forms are filled by the
 * phone's own `appendFile`.
 */
import { freshApp, OWNER } from '@tests/sandbox';
import { download, offer } from './deviceFiles';
import { downloadSaleForm, downloadServerFile, guessType, makeFileForm, mediaUrl, safeFileName } from './files';

jest.mock('./deviceFiles', () => ({
  ...jest.requireActual('./deviceFiles'),
  download: jest.fn(async (_url: string, name: string) => ({ status: 200, uri: `file:///docs/${name}` })),
  offer: jest.fn(),
}));

// Clearing forgets the recorded calls but keeps the mocks' implementations, so `download` still
// answers 200 in every test that gives it no other reply.
beforeEach(() => jest.clearAllMocks());

test.each([
  ['/media/a.jpg', 'http://sandbox/media/a.jpg'],
  ['media/a.jpg', 'http://sandbox/media/a.jpg'],
  ['HTTPS://x/y', 'HTTPS://x/y'],
  ['', undefined],
])('the address of the media file "%s"', (file, address) => expect(mediaUrl(file)).toBe(address));

// A known extension wins over the given type. "txt" is not in the table, so the given type counts,
// in lower case, unless it is the generic octet-stream; then JPEG is left.
test.each([
  ['scan.PDF', null, 'application/pdf'],
  ['note.txt', 'Text/Plain', 'text/plain'],
  ['note.txt', 'application/octet-stream', 'image/jpeg'],
  ['photo', null, 'image/jpeg'],
])('"%s" given as %s is sent as %s', (name, mimeType, type) => expect(guessType(name, { mimeType })).toBe(type));

test('an upload holds the file, then the fields that are filled', async () => {
  // Only undefined, null and the empty string are dropped, so the slot 0 is sent. With no file
  // name, one is made from the clock, and its ".jpg" gives the type.
  const form = await makeFileForm({ uri: 'file:///photo' }, { title: '', slot: 0, note: undefined, kind: 'act' });
  const file = form.get('file');
  expect([...form.keys()]).toEqual(['file', 'slot', 'kind']);
  expect(file).toMatchObject({ type: 'image/jpeg', name: expect.stringMatching(/^file_\d+\.jpg$/) });
});

test.each([
  ['Смета кровля №2.xlsx', 'Смета кровля №2.xlsx'],
  ['Скидка 5%.pdf', 'Скидка 5%.pdf'],
  ['ООО "Юг"\r\nX-Part: 1.pdf', 'ООО %22Юг%22%0D%0AX-Part: 1.pdf'],
  ['../акт 1/2\\', '.._акт 1_2_'],
])("the phone's own form sends the name %j as %j", async (fileName, sent) => {
  const network = 'react-native/Libraries/Network';
  const standIn = FormData;
  // `makeFileForm` looks up the global FormData when it runs, so React Native's class has to be in
  // place before the call. It is put back even when the call fails, or later tests would get the
  // wrong class.
  globalThis.FormData = jest.requireActual(`${network}/FormData`).default;
  const file = { uri: 'file:///cache/1', fileName, mimeType: 'application/pdf' };
  const form = await makeFileForm(file, { title: 'Смета' }).finally(() => {
    globalThis.FormData = standIn;
  });
  // What a request hands to Android.
  expect(jest.requireActual(`${network}/convertRequestBody`).default(form).formData).toMatchObject([
    {
      uri: file.uri,
      headers: { 'content-disposition': `form-data; name="file"; filename="${sent}"`, 'content-type': file.mimeType },
    },
    { string: 'Смета', headers: { 'content-disposition': 'form-data; name="title"' } },
  ]);
});

// The limit is 200 bytes with the ending included: 97 letters of two bytes and ".xlsx" make 199,
// and one more would make 201. Without an ending 100 letters fit exactly. Two dots are stripped to
// nothing, which leaves "file".
test.each([
  ['5/2', '5_2'],
  ['a:b*c?.pdf', 'abc.pdf'],
  [`${'Я'.repeat(150)}.xlsx`, `${'Я'.repeat(97)}.xlsx`],
  ['Я'.repeat(150), 'Я'.repeat(100)],
  ['..', 'file'],
])('on disk "%s" is named "%s"', (name, onDisk) => expect(safeFileName(name)).toBe(onDisk));

test('a downloaded file is saved under a safe name and offered under its own', async () => {
  await freshApp(OWNER);
  await downloadServerFile('reports/1', '../Акт 1/2: «Фасад».xlsx');
  expect(download).toHaveBeenCalledWith('http://sandbox/api/reports/1', '_Акт 1_2 «Фасад».xlsx', {
    Authorization: expect.stringMatching(/^Bearer ./),
  });
  expect(offer).toHaveBeenCalledWith(
    'file:///docs/_Акт 1_2 «Фасад».xlsx',
    '../Акт 1/2: «Фасад».xlsx',
    'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  );
  await downloadSaleForm('org', 5, 'torg12', 'pdf');
  expect(offer).toHaveBeenLastCalledWith(expect.anything(), 'torg12-5.pdf', 'application/pdf');
});

test('downloads say why they fail, and outlive an expired token', async () => {
  await freshApp();
  await expect(downloadServerFile('reports/1', 'a.pdf')).rejects.toThrow('Нужен вход в приложение');
  const server = await freshApp(OWNER);
  jest.mocked(download).mockResolvedValueOnce({ status: 404, uri: '' });
  await expect(downloadServerFile('reports/1', 'a.pdf')).rejects.toThrow('Не удалось скачать файл (HTTP 404)');
  jest.mocked(download).mockRejectedValueOnce(new Error('unexpected end of stream'));
  await expect(downloadServerFile('reports/1', 'a.pdf')).rejects.toThrow('Не удалось скачать файл');
  // The single 401 is used up by the first try. One refresh follows, and the second try meets the
  // mock's usual 200.
  server.auth.expire();
  jest.mocked(download).mockResolvedValueOnce({ status: 401, uri: '' });
  expect(await downloadServerFile('reports/1', 'a.pdf')).toBe('file:///docs/a.pdf');
  expect(server.sent('POST users/refresh')).toHaveLength(1);
});
