/*
 * Runs the report list and the report card against a test server, by pressing what a user presses
 * and then checking the screen, the requests and the server's data. Picking media and reading
 * files are mocked; the screens' own loading, locking and uploading run for real. Many tests
 * arrange a failure or a held reply with server.fail before the press it is meant for. Different
 * report ids give the starting states: report-1 is a draft with one slot of two filled, report-3
 * is already submitted.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { promised } from '@tests/draw';
import { button, fill, gone, open, press, pushed, router, see, sentBody } from '@tests/screen';
import { assetToBase64 } from '@/core/files/base64';
import { pickMedia } from '@/core/files/pickMedia';
import { getPendingCount } from '@/core/queue/offlineQueue';
import { WorkerReportDetailScreen } from './WorkerReportDetailScreen';
import { WorkerReportsScreen } from './WorkerReportsScreen';

// Replaced because both reach for the device: a test that dictates or uploads gives its own result
// for them.
jest.mock('@/core/files/base64');
jest.mock('@/core/files/pickMedia');

const PHOTO = { uri: 'file:///photo.jpg', type: 'image' } as const;

const openCard = (id: string) => open(<WorkerReportDetailScreen />, { params: { id } });

// The order is chosen first and the object after it, so that the change of object has an order to
// drop; work_order_id null in the body proves it. The early press without an object must end in a
// message.
test('a new report needs an object, drops the order of another one, and opens its card', async () => {
  const server = await open(<WorkerReportsScreen />);
  await see('Кадры: 2/2 · фото 5');
  await press('Новый отчёт');
  await press('Создать и снимать кадры');
  await see('Выберите объект');
  await press(/^Наряд/);
  await press('Монолит 4-го этажа');
  await press(/^Объект/);
  await press('Спортивный блок');
  await press('Создать и снимать кадры');
  expect(await sentBody(server, 'POST worker_reports/')).toEqual({
    work_object_id: 'object-6',
    work_order_id: null,
    note: null,
  });
  // The new report is expected at the head of the server's list, and its id in the address opened.
  await waitFor(() => expect(pushed()).toEqual([`/worker-reports/${server.db.workerReports[0]?.id}`]));
});

// Both presses come with no wait between them, before the first could finish. Three photos are
// picked and the first is refused, so a single request proves two things: a second pick would have
// sent another, and so would going on after the failure.
test('a double press picks once, and an upload stops at its first failure', async () => {
  jest.mocked(pickMedia).mockResolvedValue([PHOTO, PHOTO, PHOTO]);
  const server = await openCard('report-1');
  await see('Кадры по чек-листу: 1 из 2');
  server.fail('POST worker_reports/report-1/photos', { status: 413 });
  const library = button('Выбрать файл: Узел крупным планом');
  fireEvent.press(library);
  fireEvent.press(library);
  await see(/^Файл слишком большой/);
  expect(server.sent('POST worker_reports/report-1/photos')).toHaveLength(1);

  // The arranged failure is used up by now, so the same slot can be tried again and all three
  // frames go through.
  await press('Выбрать файл: Узел крупным планом');
  await see('Загружено кадров: 3');
  await see('Кадры по чек-листу: 2 из 2');
});

// The two arrangements are used in order: the first frame passes, the second gets 413. The count
// going from 1 to 2 of 2 without another press shows the reload that addFrames makes before it
// passes the failure on.
test('the frames that went before a failure show', async () => {
  jest.mocked(pickMedia).mockResolvedValue([PHOTO, PHOTO]);
  const server = await openCard('report-1');
  server.fail('POST worker_reports/report-1/photos', { pass: true });
  server.fail('POST worker_reports/report-1/photos', { status: 413 });
  await press('Выбрать файл: Узел крупным планом');
  await see(/^Файл слишком большой/);
  await see('Кадры по чек-листу: 2 из 2');
});

test('a draft is deleted after a question', async () => {
  const server = await openCard('report-2');
  await press('Удалить отчёт');
  await see('Отчёт и его кадры будут удалены.');
  // The question is on screen and nothing may have been sent yet.
  expect(server.sent('DELETE')).toHaveLength(0);
  await press('Удалить');
  await waitFor(() => expect(router.replace).toHaveBeenCalledWith('/worker-reports'));
});

// The note is changed in the server's data behind the open card. The first press must show the
// change and send nothing; the second, made with the new note in view, sends it as the works text.
test('an act is made only of the report that its card shows', async () => {
  const server = await openCard('report-3');
  await press('Создать АОСР');
  const report = server.db.workerReports.find(({ id }) => id === 'report-3');
  Object.assign(report ?? {}, { note: 'Переделано' });
  await press('Создать акт');
  await see(/^Пока вы смотрели, запись изменили/);
  await see('Переделано');
  expect(server.sent('POST worker_reports/report-3/create-act')).toEqual([]);
  await press('Создать акт');
  await see(/^Создан акт/);
  expect(await sentBody(server, 'POST worker_reports/report-3/create-act')).toMatchObject({ works_text: 'Переделано' });
});

// 31.02.2025 has the right form but isn't a day of the calendar, so it is refused before any
// request. 05.03.2025 is read day first and goes out as 2025-03-05. After the act the report is no
// longer merely submitted, so its button disappears.
test('an act takes the note for its works, and no date that does not read', async () => {
  const server = await openCard('report-3');
  await press('Создать АОСР');
  // A report that has been sent shows its photos without delete crosses.
  expect(screen.queryByLabelText('Удалить кадр')).toBeNull();
  await fill('Дата акта', '31.02.2025');
  await press('Создать акт');
  await see('Дата акта: такой даты нет');
  expect(server.sent('POST')).toHaveLength(0);

  await fill('Дата акта', '05.03.2025');
  await press('Создать акт');
  expect(await sentBody(server, 'POST worker_reports/report-3/create-act')).toEqual({
    doc_date: '2025-03-05',
    works_text: 'Связали верхнюю сетку плиты, выставили фиксаторы',
    materials_text: null,
  });
  await see(`Кадры по чек-листу: 2 из 2 · акт ${server.db.idDocuments[0]?.number}`);
  await gone('Создать АОСР');
});

// The sheet is closed while recording and opened again, and the stop button is still there. The
// dropped request must end in an error, and the empty queue shows that it wasn't put aside to be
// sent later.
test('a dictation outlives the sheet, and without a network fails in place of waiting', async () => {
  jest.mocked(assetToBase64).mockResolvedValue('AAAA');
  const server = await openCard('report-3');
  server.fail('POST sound_to_text', { drop: true });
  await press('Создать АОСР');
  await press('Надиктовать работы');
  await press('Отмена');
  await press('Создать АОСР');
  await press(/^Остановить и распознать/);
  await see('Не удалось распознать речь');
  expect(getPendingCount()).toBe(0);
});

// The button is checked twice because pending has two halves: first the recording runs, then the
// held reply keeps the recognition going.
test('an act waits for its dictation', async () => {
  jest.mocked(assetToBase64).mockResolvedValue('AAAA');
  const server = await openCard('report-3');
  const reply = promised<void>();
  server.fail('POST sound_to_text', { wait: reply.promise });
  await press('Создать АОСР');
  await press('Надиктовать работы');
  expect(button('Создать акт')).toBeDisabled();
  await press(/^Остановить и распознать/);
  expect(button('Создать акт')).toBeDisabled();
  await reply.resolve();
  await press('Создать акт');
  // The dictated text stands in place of the report's note, which begins with "Связали".
  expect((await sentBody(server, 'POST worker_reports/report-3/create-act')).works_text).not.toMatch(/^Связали/);
});

// The reply for the first slot is held while the second slot's upload finishes. Its success
// message alone must not enable sending, as the count of uploads is still 1; it reaches 0 once the
// held reply arrives.
test('a report waits for the frames of every slot', async () => {
  jest.mocked(pickMedia).mockResolvedValue([PHOTO]);
  const server = await openCard('report-1');
  const reply = promised<void>();
  server.fail('POST worker_reports/report-1/photos', { wait: reply.promise });
  await press('Выбрать файл: Узел крупным планом');
  await press(/^Выбрать файл: Общий/);
  await see('Загружено кадров: 1');
  expect(button('Отправить')).toBeDisabled();
  await reply.resolve();
  await waitFor(() => expect(button('Отправить')).toBeEnabled());
});
