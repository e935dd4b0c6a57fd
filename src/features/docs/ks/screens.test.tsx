/*
 * Runs the list, the detail sheet, the forms and the card against a test server, and checks the
 * requests they send. Most tests open a document through the search and then make the server fail,
 * drop or hold a request at a chosen moment. The order matters: a failure is set right before the
 * step that should meet it. Some tests also change the stored data midway, as a colleague or a
 * half-failed save would.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { fill, gone, open, press, pushed, see, sentBody } from '@tests/screen';
import { flushQueue } from '@/core/queue/offlineQueue';
import { KsCardScreen } from './KsCardScreen';
import { KsDocumentsScreen } from './KsDocumentsScreen';

/**
 * The start of the request patterns; kind and id are added to it where a test needs them.
 */
const BASE = 'organizations/org-1/ks_documents';

/**
 * Waits for the first document to leave the list, as until then several rows offer the same
 * button. It therefore can't be used to open number 0001 itself.
 */
async function openDetail(number: string) {
  await fill('Поиск: номер, объект, работы…', number);
  await gone(/^[АС]-0001$/);
  await press('Открыть документ');
}

test('an act without a number shows among the others', async () => {
  await open(<KsDocumentsScreen />, {
    prepare: ({ db }) => Object.assign(db.ksDocuments.find(({ id }) => id === 'ks2-4') ?? {}, { number: null }),
  });
  await see('А-0005');
});

test('a draft is edited only once it is read whole, and stays without VAT', async () => {
  const server = await open(<KsDocumentsScreen />);
  await see('А-0001');
  // Set after the list has come in, so that it hits the reading of the single document.
  server.fail(`GET ${BASE}/ks2/`, { status: 500 });
  await openDetail('А-0004');
  await see('Не удалось открыть документ');
  expect(screen.queryByText('Изменить')).toBeNull();
  await press('Повторить');
  await press('Изменить');
  await press('Удалить позицию 1');
  await fill('Примечания', 'Сверено');
  await press('Сохранить');
  const body = await sentBody(server, `PATCH ${BASE}/ks2/ks2-4`);
  expect(body).toMatchObject({ vat_rate: 0, notes: 'Сверено', items: [{ quantity: 64, price: 2150 }] });
  expect(body).not.toHaveProperty('work_object_id');
  // 64 × 2 150 is 137 600, and at a rate of 0 the total with VAT is the same.
  await see('Всего с НДС: 137 600,00 ₽');

  // The first press asks for confirmation; the second one, with the shorter label, gives it.
  await press('Удалить документ');
  await press('Удалить');
  await see('Документ удалён');
  await gone(/А-0004/);
});

test('an edit that waits shows with its sums, and the next one starts from it', async () => {
  const server = await open(<KsDocumentsScreen />);
  await see('А-0001');
  await openDetail('А-0004');
  await press('Изменить');
  await press('Удалить позицию 1');
  server.fail('PATCH', { drop: true });
  // With reading cut off too, the new sum can come from nowhere but the waiting edit.
  server.fail('GET', { drop: true });
  await press('Сохранить');
  await see('Итого: 137 600,00 ₽');
  await press('Открыть документ');
  await press('Изменить');
  await fill('Примечания', 'Сверено');
  await press('Сохранить');
  await see('Изменение сохранено и отправится после предыдущих');
  await act(() => flushQueue());
  // One line in the second body shows that the form opened over the waiting edit: the stored act
  // still had two.
  expect(await sentBody(server, 'PATCH')).toMatchObject({ notes: 'Сверено', items: [{ quantity: 64, price: 2150 }] });
});

test('an edit of one line leaves the others, and its name, as a colleague has changed them', async () => {
  const server = await open(<KsDocumentsScreen />);
  await see('А-0001');
  await openDetail('А-0004');
  // The act must be read before the store is changed below, so that the form opens over the older
  // state.
  await screen.findByText('Изменить');
  const items = server.db.ksDocuments.find(({ id }) => id === 'ks2-4')?.items ?? [];
  Object.assign(items[0] ?? {}, { quantity: 77 });
  Object.assign(items[1] ?? {}, { name: 'Стены' });
  // Holds back the fresh reading while the form is already being typed into.
  const { release } = server.hold(`GET ${BASE}/ks2/ks2-4`);
  await press('Изменить');
  fireEvent.changeText(screen.getAllByLabelText('Цена, ₽')[1] ?? screen.root, '2200');
  await press('Сохранить');
  // The save waits for that reading; sent now, it would put the older quantity and name back.
  expect(server.sent('PATCH')).toEqual([]);
  release();
  // 77 and "Стены" are the colleague's, 2200 is typed here. The second line changed its name but
  // not its figures or place, so it is still taken for the same line.
  expect(await sentBody(server, 'PATCH')).toMatchObject({
    items: [{ quantity: 77 }, { name: 'Стены', quantity: 64, price: 2200 }],
  });
});

test('a line whose save failed after it was carried out is not added once more', async () => {
  const server = await open(<KsDocumentsScreen />);
  await see('А-0001');
  await openDetail('А-0004');
  await press('Изменить');
  await press('Добавить строку');
  await fill('Наименование 3', 'Окна');
  server.fail('PATCH', { status: 500 });
  await press('Сохранить');
  await see('Не удалось сохранить документ');
  const { items } = await sentBody(server, 'PATCH');
  // Stores the body that was answered with a failure, as if the server had carried it out before
  // failing.
  Object.assign(server.db.ksDocuments.find(({ id }) => id === 'ks2-4') ?? {}, { items });
  await fill('Наименование 3', 'Окна ПВХ');
  // This save isn't carried out, so the stored lines match the first body sent and not the latest.
  // Comparing with the last one alone would take "Окна" for a colleague's line.
  server.fail('PATCH', { status: 500 });
  await press('Сохранить');
  await see('Не удалось сохранить документ');
  await press('Сохранить');
  await see('Документ сохранён');
  // Three entries also fix the length: a separate "Окна" would make a fourth.
  expect(await sentBody(server, 'PATCH')).toMatchObject({ items: [{}, {}, { name: 'Окна ПВХ' }] });
});

test('a signed act can only be downloaded, and its row opens the card', async () => {
  await open(<KsDocumentsScreen />);
  await see('А-0001');
  await openDetail('А-0002');
  await see('Позиции работ (2)');
  // Checked after the lines are shown, since before that the buttons would be missing anyway.
  expect(screen.queryByText(/Изменить|Удалить/)).toBeNull();
  await press('Закрыть');
  await press('Открыть карточку КС-2 А-0002');
  expect(pushed()).toEqual(['/docs/ks/ks2-2?kind=ks2']);
});

test('a certificate forgets the ticks of another object, and tells unread acts from none', async () => {
  const server = await open(<KsDocumentsScreen />, { params: { kind: 'ks3' } });
  await press('Создать КС-3');
  await press('Создать');
  await see('Выберите объект');
  await press(/^Объект/);
  await press('Спортивный блок');
  await press('Акт А-0003', 'checkbox');

  server.fail(`GET ${BASE}/?kind=ks2`, { status: 500 });
  await press(/^Объект/);
  await press('Корпус 1');
  await see('Не удалось загрузить акты КС-2');
  // A failed reading must not be told as an object that has no acts.
  expect(screen.queryByText(/На объекте нет актов/)).toBeNull();
  await press('Повторить');
  await press('Акт А-0002', 'checkbox');
  await press('Акт А-0005', 'checkbox');
  await press('Создать');
  // The act ticked for the first object is gone from the body, though it was never unticked by
  // hand.
  expect(await sentBody(server, `POST ${BASE}/ks3`)).toMatchObject({
    work_object_id: 'object-2',
    included_document_ids: ['ks2-2', 'ks2-5'],
  });
  await see('За период: 302.5 м3 × 7 800,00 ₽ = 2 359 500,00 ₽');
  await see(/С начала работ: 3 810 300,00 ₽/);
});

test('a certificate keeps its acts beside those of another object; a refused save keeps the form', async () => {
  const server = await open(<KsDocumentsScreen />, { params: { kind: 'ks3' } });
  await see('С-0001');
  await openDetail('С-0002');
  await press('Изменить');
  await press(/^Объект/);
  await press('Спортивный блок');
  server.fail('PATCH', { status: 500 });
  await press('Сохранить');
  await see('Не удалось сохранить документ');
  // The certificate moved to another object and still sends the act it came with.
  expect(await sentBody(server, 'PATCH')).toMatchObject({ included_document_ids: ['ks2-5'] });
  // Unlike the refusal above, a dropped connection lets the form close.
  server.fail('PATCH', { drop: true });
  await press('Сохранить');
  await gone('Изменить КС-3 С-0002');
});

test('the card is read again after a failure, and the phone is told where its form is', async () => {
  await open(<KsCardScreen />, {
    params: { id: 'ks3-1', kind: 'ks3' },
    // The card reads its document as soon as it opens, so the failure has to be in place
    // beforehand.
    prepare: (server) => server.fail(`GET ${BASE}`, { status: 500 }),
  });
  await see('Не удалось открыть документ');
  await press('Повторить загрузку');
  await see('КС-3 № С-0001');
  await press('Скачать DOCX');
  // The tests run as on a phone, where the button answers with this message instead of a file.
  await see('Скачивание доступно в веб-версии');
});
