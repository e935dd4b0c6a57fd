/*
 * Checks the form readers directly with tables of typed texts, then drives the whole people screen
 * against a test server. The screen tests press buttons by their labels and look at both the shown
 * text and the requests sent. Many of them cover bad timing: double presses, held or dropped
 * replies, and records changed by somebody else. The server's data can be altered in the middle of
 * a test to play that other person.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { button, fill, gone, open, press, see, sentBody, setParams } from '@tests/screen';
import { getDocumentAsync } from 'expo-document-picker';
import { PeopleScreen } from './PeopleScreen';
import { counterpartyTexts, readCounterparty, readWorker, workerTexts } from './peopleForms';

// The system's file picker cannot open in a test; the upload test below gives this mock its
// answer.
jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));

// Each row holds the texts that differ from the stored worker, whether the worker is new, and the
// expected result. With no phone the same empty text is an error for a new worker and null for a
// stored one.
test.each([
  [{ name: ' ' }, true, { error: 'Укажите имя' }],
  [{ phone: '' }, true, { error: 'Укажите телефон' }],
  [{ phone: 'нет' }, false, { error: 'Укажите телефон' }],
  [{ rate: '45о' }, false, { error: 'Ставка: укажите число' }],
  [
    { phone: '', surname: ' ' },
    false,
    { value: { phone_number: null, surname: null, hourly_rate: 0, payment_type: 'daily' } },
  ],
  [
    { phone: '8 (999) 000-00-00', rate: '450,5' },
    true,
    { value: { phone_number: '+79990000000', hourly_rate: 450.5 } },
  ],
])('a worker typed as %j (new: %s)', (typed, isNew, result) => {
  // The rate of 0 and a payment type other than the default show that neither is replaced on the
  // way through the form.
  const stored = {
    id: 'w',
    name: 'Иван',
    phone_number: '+79991112233',
    payment_type: 'daily',
    hourly_rate: 0,
  };
  // The form is filled from the stored worker even in the rows for a new one, so only the typed
  // field can cause the error. toMatchObject compares just the fields named in the row.
  expect(readWorker({ ...workerTexts(stored), ...typed }, isNew ? undefined : stored)).toMatchObject(result);
});

// Spaces inside an INN are allowed, letters are not, and the length must be 10 or 12: '402711122'
// has nine digits and is refused.
test.each([
  [{ title: ' ' }, { error: 'Укажите название' }],
  [{ inn: '4027 1x' }, { error: 'ИНН: укажите только цифры' }],
  [{ inn: '402711122' }, { error: 'ИНН: должно быть 10 или 12 цифр' }],
  [
    { inn: '4027 111 222', kpp: ' ' },
    { value: { INN: 4027111222, kpp: null, bank_name: 'Банк', entity_type: 'legal' } },
  ],
  [{ phone: ' 8 999 ' }, { value: { INN: null, phone: '8 999' } }],
])('a counterparty typed as %j', (typed, result) => {
  // The INN of 0 stands for none: when it is left alone, the body carries null.
  const stored = counterpartyTexts({ id: 'c', title: 'Опора', INN: 0, bank_name: 'Банк' });
  expect(readCounterparty({ ...stored, ...typed })).toMatchObject(result);
});

test('an odd INN or phone of a stored record stops no other change, and stays', () => {
  // Eight digits would be refused if typed anew; they pass because the firm itself is handed over
  // as the stored record.
  const firm = { id: 'c', title: 'Опора', INN: 12345678 };
  expect(readCounterparty({ ...counterpartyTexts(firm), kpp: '1' }, firm)).toMatchObject({ value: { INN: 12345678 } });
  const worker = { id: 'w', name: 'Иван', phone_number: '8 495 111-22-33 доб. 5' };
  expect(readWorker(workerTexts(worker), worker)).toMatchObject({ value: { phone_number: worker.phone_number } });
});

/**
 * Waiting for exactly one result matters: the presses that follow name a button which every row
 * has, and it must be the only one.
 */
async function narrowTo(text: string) {
  fireEvent.changeText(screen.getByPlaceholderText(/^Поиск/), text);
  await see('Найдено: 1');
}

test('two presses send one SMS; a blocked worker leaves the pass list', async () => {
  const server = await open(<PeopleScreen />);
  await see('Абрамов Сергей Петрович');
  // Takes the button of the top row, which is worker-1 here. The fallback to the root only
  // satisfies the type of an indexed element.
  const first = (name: string) => screen.getAllByRole('button', { name })[0] ?? screen.root;
  fireEvent.press(first('SMS со ссылкой'));
  // Pressed again with no wait between, so the second press comes while the first request is still
  // running.
  fireEvent.press(first('SMS со ссылкой'));
  await see('SMS со ссылкой отправлена');
  expect(server.sent('POST timesheet_workers/worker-1/send_sms_link')).toHaveLength(1);

  // The row must be free again after the SMS, or the press on the block button would do nothing.
  await waitFor(() => expect(first('Заблокировать')).toBeEnabled());
  fireEvent.press(first('Заблокировать'));
  await see('+79991110100 · за смену · 4 200,00 ₽ · заблокирован');
  await press('Список на пропуск');
  // The request goes out here as well, although saving the Word file is offered only on the web.
  const { worker_ids } = await sentBody(server, 'POST timesheet_workers/pass_list');
  expect(worker_ids).toContain('worker-2');
  expect(worker_ids).not.toContain('worker-1');
  await see('Скачивание Word доступно в веб-версии');
});

test('an edit shows in the journal, and a journal that fails is not an empty one', async () => {
  const server = await open(<PeopleScreen />);
  await narrowTo('белов николай');
  await press('Изменить');
  // Typed with a space as a thousands separator; the journal below shows the number as 4100.
  await fill('Ставка, ₽', '4 100');
  await press('Сохранить');
  await see(/4 100,00 ₽/);
  // Fails a single request, so the retry further down gets the real history.
  server.fail('GET timesheet_workers/worker-2/history', { status: 500 });
  await press('Журнал изменений');
  await see('Не удалось загрузить журнал');
  // The empty text would tell the user that nothing was ever changed, which a failed read cannot
  // know.
  expect(screen.queryByText('Изменений пока не зафиксировано.')).toBeNull();
  await press('Повторить');
  await see('было: 3900 → стало: 4100');
});

test('a form saved before its record is read sends the state of a colleague in all that it leaves alone', async () => {
  const server = await open(<PeopleScreen />);
  await narrowTo('белов николай');
  // Changes the server's copy after the list was read: the row on the screen still has the old
  // rate and e-mail.
  Object.assign(server.db.workers.find(({ id }) => id === 'worker-2') ?? {}, {
    hourly_rate: 5000,
    email: 'new@stroy.ru',
  });
  // Holds back the reply with the fresh record, so the form is filled in and saved while only the
  // row's data is known.
  const { release } = server.hold('GET timesheet_workers/worker-2');
  await press('Изменить');
  await fill('Телефон', '8 999 123-45-67');
  await press('Сохранить');
  // The save waits for the held record; sending at once would write the old rate over 5000.
  expect(server.sent('PATCH')).toEqual([]);
  release();
  expect(await sentBody(server, 'PATCH timesheet_workers/worker-2')).toMatchObject({
    phone_number: '+79991234567',
    hourly_rate: 5000,
    email: 'new@stroy.ru',
  });
  await gone('Работник: правка');
});

test('a save keeps what a colleague has changed under the open form', async () => {
  const server = await open(<PeopleScreen />);
  await narrowTo('белов николай');
  await press('Изменить');
  // This time the record changes after the form was opened. The 5000 expected in the body was
  // never typed, so it can only have come from the server.
  Object.assign(server.db.workers.find(({ id }) => id === 'worker-2') ?? {}, { hourly_rate: 5000 });
  await fill('E-mail', 'new@stroy.ru');
  await press('Сохранить');
  expect(await sentBody(server, 'PATCH timesheet_workers/worker-2')).toMatchObject({
    hourly_rate: 5000,
    email: 'new@stroy.ru',
  });
  await gone('Работник: правка');
});

// The opposite of waiting forever: once the read is lost, the save goes on with the data of the
// list row, as the unchanged INN in the body shows.
test('a form whose record gives no reply saves with what is held', async () => {
  const server = await open(<PeopleScreen />, { params: { tab: 'counterparties' } });
  await narrowTo('4027111222');
  const { drop } = server.hold('GET counterparties/counterparty');
  await press('Изменить');
  await fill('Комментарий', 'Звонить утром');
  await press('Сохранить');
  // Dropped only after the press on save, so the save is already waiting for this reply.
  drop();
  expect(await sentBody(server, 'PATCH counterparties/')).toMatchObject({ comment: 'Звонить утром', INN: 4027111222 });
});

test('without a network an archived worker leaves the list, and another is still found', async () => {
  const server = await open(<PeopleScreen />);
  await see('Абрамов Сергей Петрович');
  // Both the change and any reading after it fail, so the row can leave the list only through what
  // the app itself remembers.
  server.fail('PATCH', { drop: true }, 9);
  server.fail('GET', { drop: true }, 9);
  fireEvent.press(screen.getAllByRole('button', { name: 'В архив' })[0] ?? screen.root);
  await see('Перенести работника в архив?');
  // getByText throws if it finds more than one match, so this is the button of the question and
  // not one of the rows.
  fireEvent.press(screen.getByText('В архив'));
  await gone('Абрамов Сергей Петрович');
  await narrowTo('белов николай');
  // Two calls, because one search reads the active and the archived workers. Both fail, and the
  // worker is found among the records already loaded.
  await waitFor(() => expect(server.calls.filter(({ path }) => path.includes('search='))).toHaveLength(2));
  await press('Изменить');
  await see('Работник: правка');
});

// An unknown tab leaves the counterparties open, while a request for a new worker opens the form
// and brings up the workers tab.
test('the address chooses the tab and opens an empty form', async () => {
  await open(<PeopleScreen />, { params: { tab: 'counterparties' } });
  await see('Импорт контрагентов');
  await setParams({ tab: 'other' });
  expect(button('Завести контрагента')).toBeTruthy();
  await setParams({ new: 'worker' });
  await see('Новый работник');
  await see('Импорт из файлов');
});

test('a document is deleted and attached; a failed reload is not the failure of the upload', async () => {
  const server = await open(<PeopleScreen />, { params: { tab: 'counterparties' } });
  await narrowTo('4027111222');
  await press('Документы контрагента');
  await press('Удалить документ: Договор поставки');
  await press('Удалить');
  await see('Документ удалён');
  // The other document is still there, so the deletion took away just the one that was named.
  await see('Карточка организации');
  await gone('Договор поставки');

  const assets = [{ name: 'ustav.docx', uri: 'file:///ustav.docx', lastModified: 0 }];
  jest.mocked(getDocumentAsync).mockResolvedValueOnce({ canceled: false, assets });
  // Set before the upload, so it hits the reading of the list that follows it and not the upload
  // itself.
  server.fail('GET counterparty_documents', { status: 500 });
  await press('Прикрепить файл');
  await see('Документ загружен');
  await see('Не удалось загрузить документы');
  // The two messages differ by one letter. A string is matched against the whole text, so the
  // longer message about the list does not count here.
  expect(screen.queryByText('Не удалось загрузить документ')).toBeNull();
  await press(/Повторить/);
  await see('ustav.docx');
});
