/*
 * Drives the worker's page from the opened link through sign-in, tabs and reports, against a
 * sandbox server whose replies a test can fail, hold or drop. A staff user is signed in on the
 * same device throughout, so a mix-up of the two sign-ins would show. Most tests start from
 * openSignedIn, which stores a worker's token before the page is drawn; the rest begin at the bare
 * link. Checks look at the screen, at the calls that were sent and at the stored token.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { settle } from '@tests/draw';
import { OWNER } from '@tests/sandbox';
import { fill, gone, open, press, type Server, see, sentBody } from '@tests/screen';
import { postWorkerVerifyCode } from '@/api/people/workerPortal';
import { assetToBase64 } from '@/core/files/base64';
import { pickMedia } from '@/core/files/pickMedia';
import { getPendingCount } from '@/core/queue/offlineQueue';
import { getTokens } from '@/core/session/tokens';
import { deleteItem } from './lastingStore';
import { keepPortalToken, readPortalToken } from './portalToken';
import { WorkerPublicScreen } from './WorkerPublicScreen';

// Files can't be picked or read in a test, so each test that needs them supplies its own results.
jest.mock('@/core/files/base64');
jest.mock('@/core/files/pickMedia');

const LINK = 'worker-link-1';
const PHONE = '+79991110100';
const BASE = `public/worker/${LINK}`;
const PHOTO = { uri: 'file:///photo.jpg', type: 'image' } as const;

// A token left by one test would open the next one already signed in.
beforeEach(() => deleteItem(`worker_token_${LINK}`));

/**
 * The token parameter is the link from the address, not the worker's sign-in token.
 */
const openLink = (prepare?: (server: Server) => unknown, token = LINK) =>
  open(<WorkerPublicScreen />, { params: { token }, user: OWNER, prepare });

const openSignedIn = (prepare?: (server: Server) => unknown) =>
  openLink(async (server) => {
    // The real verify call gives a token that the sandbox accepts. It comes before prepare, so
    // failures set up by a test don't touch it.
    await keepPortalToken(LINK, String(await postWorkerVerifyCode(LINK, PHONE, '4321')));
    await prepare?.(server);
  });

test('a typed code signs in; no call carries the token of the staff user on the same device', async () => {
  const server = await openLink((server) => {
    // Both calls succeed without their usual body: the first gives no code back, so it has to be
    // typed, and the second gives no token, which must read as a wrong code.
    server.fail(`POST ${BASE}/send_code`, { status: 200 });
    server.fail(`POST ${BASE}/verify_code`, { status: 200 });
  });
  await fill('Телефон', ' 8 999 111 01 00 ');
  await press('Получить код');
  // The spaces around the number are trimmed, those inside it are kept.
  expect(await sentBody(server, `POST ${BASE}/send_code`)).toEqual({ phone: '8 999 111 01 00' });
  await fill('Код из SMS', '4321');
  await press('Войти');
  await see('Неверный код');
  expect(await readPortalToken(LINK)).toBeNull();

  // The prepared reply has been used up, so the same code now reaches the sandbox and signs in.
  await press('Войти');
  await see(/^Мои дни/);
  await gone(/Неверный код|Код отправлен/);
  const own = `Bearer ${await readPortalToken(LINK)}`;
  // Four calls come before the sign-in and carry no token: the card, the code request and two
  // checks of the code. The timesheet and the tool issues follow with the worker's own.
  expect(server.calls.map(({ headers }) => headers.get('Authorization'))).toEqual([null, null, null, null, own, own]);
});

test('a refused token leads back to the sign-in and leaves the staff user signed in', async () => {
  // The staff access token is stored as if it were the worker's, which the portal's calls refuse.
  const server = await openLink(async () => keepPortalToken(LINK, String((await getTokens()).access)));
  await see('Вход по номеру телефона');
  await see('Войдите по коду из SMS');
  await waitFor(async () => expect(await readPortalToken(LINK)).toBeNull());
  expect((await getTokens()).access).toBeTruthy();
  // A refusal in the portal must not set off a refresh of the staff session.
  expect(server.sent('POST users/refresh')).toHaveLength(0);
});

test('whoever leaves is forgotten: the next one needs a code, and sees nothing of what was still under way', async () => {
  const server = await openSignedIn();
  // Keeps the reply back, so the worker can leave while the call is still under way.
  const payments = server.hold(`GET ${BASE}/payments`);
  await press('Выплаты');
  await payments.arrived;
  await press('Выйти');
  await see('Вход по номеру телефона');
  expect(await readPortalToken(LINK)).toBeNull();
  // The call fails only now, when the page that made it has been replaced, so its error has
  // nowhere to appear.
  await settle(payments.drop);
  await gone('Не удалось загрузить выплаты');
});

test('on a bad line the link isn’t called bad, and the worker stays signed in', async () => {
  // A dropped connection isn't a refusal by the server, so the load fails with a retry instead of
  // the text about a bad link.
  await openSignedIn((server) => server.fail(`GET ${BASE}`, { drop: true }));
  await see('Не удалось загрузить данные');
  await press('Повторить');
  await see(/^Мои дни/);
});

test('a made-up link steers no path', async () => {
  const server = await openLink(undefined, '../../users/me');
  await see('Ссылка недействительна или устарела');
  await see('Войти по логину и паролю →');
  // The slashes are encoded, so the whole value stays one segment of the path, and a single call
  // is made.
  expect(server.calls.map(({ path }) => path)).toEqual(['public/worker/..%2F..%2Fusers%2Fme']);
});

test('superseded and deleted marks are neither shown nor paid', async () => {
  const day = { day: 5, month: 3, year: 2025, status: 'WORKED', amount: 100 };
  // Three marks of 100 each, of which two must be left out: the count is 1 and the sum 100, not
  // 300.
  const work_days = [day, { ...day, is_superseded: true }, { ...day, deleted_at: '2025-03-06' }];
  await openSignedIn((server) => server.fail(`GET ${BASE}/timesheet`, { status: 200, body: { work_days } }));
  await see('Мои дни (1)');
  await see('100 ₽');
});

test.each([
  ['Табель', 'timesheet', 'Не удалось загрузить табель'],
  ['Инструменты', 'tool_issues', 'Не удалось загрузить выдачи инструмента'],
  ['Материалы', 'materials', 'Не удалось загрузить материалы'],
  ['Выплаты', 'payments', 'Не удалось загрузить выплаты'],
  ['Фотоотчёты', 'reports', 'Не удалось загрузить отчёты'],
  ['Акты нарядов', 'orders', 'Не удалось загрузить акты нарядов'],
])('a failed load of "%s" is told, and is no empty list', async (tab, path, text) => {
  // The failure has to outlast the first read, because pressing the tab of a failed timesheet or
  // tool list reads it again.
  await openSignedIn((server) => server.fail(`GET ${BASE}/${path}`, { status: 500 }, 9));
  await press(tab);
  await see(text);
  // The wording of the empty states must be absent, as a failed load says nothing about whether
  // there are records.
  expect(screen.queryByText(/пока нет|нарядам нет/)).toBeNull();
});

test('an answer without a network fails at once; the next one declines the tool', async () => {
  const server = await openSignedIn(({ db, fail }) => {
    // Gives the first issue to the signed-in worker, so that it appears in the list.
    Object.assign(db.toolIssues[0] ?? {}, { recipient_id: 'worker-1' });
    fail(`POST ${BASE}/tool_issues`, { drop: true });
  });
  await press('Инструменты');
  await press('Отказ');
  await see(/^Не удалось отправить ответ/);
  // The failed answer wasn't put into the offline queue, where it could have been sent later
  // behind the worker's back.
  expect(getPendingCount()).toBe(0);
  await press('Отказ');
  await see('Выдач пока нет');
  await gone(/^Не удалось/);
  expect(server.db.toolIssues[0]?.status).toBe('rejected');
});

test('a tool is accepted as it is shown, and not offered again when the list fails to be read anew', async () => {
  const server = await openSignedIn(({ db }) => Object.assign(db.toolIssues[0] ?? {}, { recipient_id: 'worker-1' }));
  await press('Инструменты');
  await see('Принял');
  // Changed on the server after the list was drawn, so the worker is now looking at an outdated
  // row.
  Object.assign(server.db.toolIssues[0] ?? {}, { comment: 'С двумя дисками' });
  await press('Принял');
  // The first press sends no acceptance; it shows the new comment and leaves the decision to a
  // second press.
  await see(/^Пока вы смотрели/);
  await see('С двумя дисками');
  // Two reads follow the next press. The one that compares the row before the answer passes, and
  // the one after the answer fails.
  server.fail(`GET ${BASE}/tool_issues`, { pass: true });
  server.fail(`GET ${BASE}/tool_issues`, { status: 500 });
  await press('Принял');
  await see('Не удалось обновить данные после изменения');
  // The issue is still on the screen from the old list, but it has been answered, so its buttons
  // must not work.
  expect(screen.getByRole('button', { name: 'Отказ' })).toBeDisabled();
  await press('Повторить');
  await see('Выдач пока нет');
});

test('a report drops the order of another object, takes a dictation, and is deleted without a question', async () => {
  // Stands in for the recorded sound of the dictation.
  jest.mocked(assetToBase64).mockResolvedValue('AAAA');
  const server = await openSignedIn();
  await press('Фотоотчёты');
  await press('Новый отчёт');
  // An order is chosen first and then a different object, which must clear the order: the body
  // below has object-3 and a null order. The dictated text is appended to the typed note after a
  // space.
  await press('Монолит 4-го этажа');
  await press('Корпус 2');
  await fill('Заметка', 'Сняли леса.');
  await press('Надиктовать заметку');
  await press(/^Остановить и распознать/);
  await see('Надиктовать заметку');
  await press('Создать отчёт');
  expect(await sentBody(server, `POST ${BASE}/reports`)).toEqual({
    work_object_id: 'object-3',
    work_order_id: null,
    note: 'Сняли леса. Работы выполнены по проекту, замечаний нет.',
  });
  await press('Отправить отчёт');
  // The server refuses a report without its frames, and the draft stays open, so it can still be
  // deleted.
  await see(/^Не хватает кадров/);
  await press('Удалить');
  await see('Отчёт удалён');
  await gone(/^Не хватает кадров/);
  await press('Новый отчёт');
  // The form's state outlives the form itself, so this checks that creating the report cleared it.
  expect(screen.getByLabelText('Заметка')).toHaveDisplayValue('');
});

test('each cross deletes its own frame, also while another is being deleted and a file is on its way', async () => {
  jest.mocked(pickMedia).mockResolvedValueOnce([PHOTO]);
  const server = await openSignedIn(({ db }) => {
    // The report starts with three frames that differ in id: the existing one and two copies, all
    // in one slot.
    const [first] = db.workerReports.find(({ id }) => id === 'report-1')?.photos ?? [];
    if (first) first.checklist_slot = 'overview';
    if (first) db.workerReports[0]?.photos.push({ ...first, id: 'second' }, { ...first, id: 'third' });
  });
  await press('Фотоотчёты');
  await press(/^ОТЧ-7/);
  const upload = server.hold(`POST ${BASE}/reports/report-1/photos`);
  await press('Выбрать файл: Узел крупным планом');
  await settle(() => upload.arrived);
  const removal = server.hold(`DELETE ${BASE}/reports/report-1/photos`);
  const crosses = screen.getAllByRole('button', { name: 'Удалить кадр' });
  // The first cross is pressed twice and the second once while the replies are held: three
  // presses, but two deletions, one for each frame.
  for (const cross of [crosses[0], crosses[0], crosses[1]]) await settle(() => cross && fireEvent.press(cross));
  expect(server.sent(`DELETE ${BASE}/reports/report-1/photos`).map(({ path }) => path.split('/').at(-1))).toEqual([
    'report-1-photo-1',
    'second',
  ]);
  // Frames are still on their way, so the report can't be submitted yet.
  expect(screen.getByRole('button', { name: 'Отправить отчёт' })).toBeDisabled();
  removal.release();
  upload.release();
  await see('кадров: 1');
});

test('the frames of an act go to the order that it belongs to', async () => {
  // The camera gives nothing the first time, and the library then gives two photos. The slot has
  // to stay open after the empty choice for the second press to find its button.
  jest.mocked(pickMedia).mockResolvedValueOnce([]).mockResolvedValueOnce([PHOTO, PHOTO]);
  const server = await openSignedIn(({ db }) => {
    db.idDocuments = db.idDocuments.filter(({ id }) => id === 'act-1');
  });
  await press('Акты нарядов');
  await press('Добавить кадр: Видеообход');
  await press('Снять: Видеообход');
  await press('Выбрать файл: Видеообход');
  await see('Кадров загружено: 2');
  // Two frames went into one slot, and the line counts slots, so one of four is filled.
  await see(/кадры: 1 из 4/);
  await see('Заменить');
  expect(pickMedia).toHaveBeenLastCalledWith(expect.objectContaining({ mediaTypes: 'all', allowsMultiple: true }));
  // One request for each photo, with both the order and the act in the path.
  expect(server.sent(`POST ${BASE}/orders/order-1/documents/act-1/photos`)).toHaveLength(2);
});
