/*
 * Drives the act list and the act card against a fake server: `open` mounts a screen and gives
 * back that server, whose `db` can be read or changed and whose requests can be made to fail or
 * wait. Steps go by visible text and accessibility labels, and `see` or `gone` is awaited after a
 * press so that the next step meets a settled screen. What was sent or stored is then checked on
 * the server's side. The small helpers below serve the signatories, whose fields and buttons
 * repeat under the same label and are told apart only by position.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { fill, gone, open, press, type Server, see, sentBody } from '@tests/screen';
import { getNetworkStateAsync } from 'expo-network';
import { createActFromReport } from '@/api/people/workerReports';
import { pickMedia } from '@/core/files/pickMedia';
import { getPendingCount } from '@/core/queue/offlineQueue';
import { IdDocumentCardScreen } from './IdDocumentCardScreen';
import { IdDocumentsScreen } from './IdDocumentsScreen';

jest.mock('@/core/files/pickMedia');

// One test below takes the network down. The mocked answer would outlast that test, so the
// connection is put back after each one.
afterEach(() => jest.mocked(getNetworkStateAsync).mockResolvedValue({ isConnected: true }));

/**
 * Values come in the order of the fields on the screen, so index 1 is the second signatory.
 * `getAllByLabelText` throws when nothing matches, so an empty list is never returned.
 */
const values = (label: string) => screen.getAllByLabelText(label).map((field) => field.props.value);
/**
 * A slot beyond the last field is passed over in silence; a wrong index shows up only in a later
 * expectation.
 */
function type(label: string, slot: number, text: string) {
  const field = screen.getAllByLabelText(label)[slot];
  if (field) fireEvent.changeText(field, text);
}
function saveSlot(slot: number) {
  const button = screen.getAllByRole('button', { name: 'Сохранить подписанта' })[slot];
  if (button) fireEvent.press(button);
}
/**
 * Waits for the signatories' heading, so a caller can reach for their fields straight away.
 */
async function openAct(number: string) {
  await press(`Открыть акт ${number}`);
  await see('Подписанты');
}
const openCard = (id: string, prepare?: (server: Server) => unknown) =>
  open(<IdDocumentCardScreen />, { params: { id }, prepare });

test('KS kinds are neither listed nor offered; an act made from a report is listed', async () => {
  const server = await open(<IdDocumentsScreen />, {
    prepare: ({ db }) => {
      const report = db.workerReports.find(({ status }) => status === 'submitted');
      return createActFromReport(report?.id ?? '', { doc_date: null, works_text: 'По отчёту', materials_text: null });
    },
  });
  await see('По отчёту');
  // Counts on the act made from the report standing first in the server's array.
  await openAct(server.db.idDocuments[0]?.number ?? '');
  // The digit class shuts out «Фото (0)»: at least one photo must have come with the report.
  await see(/^Фото \([1-9]/);
  await press('Закрыть');
  await fill(/^Поиск/, 'Монолитные работы за месяц');
  // Once this act has gone, the search has taken effect, so the absence checked next is that of
  // the filtered list.
  await gone('По отчёту');
  expect(screen.queryByText('КС2-7')).toBeNull();
  await press('Создать акт');
  await press(/^Тип акта/);
  await see('Акт в свободной форме');
  expect(screen.queryByText(/КС-2/)).toBeNull();
});

test('a new act needs a type and a date that reads; a fill keeps the text it has nothing for', async () => {
  // Without movements the object has no materials to offer, which is what lets the typed «Бетон»
  // survive the fill.
  const server = await open(<IdDocumentsScreen />, { prepare: ({ db }) => db.movements.splice(0) });
  await see('АОСР-1');
  await press('Создать акт');
  await press('Создать');
  await see('Выберите тип акта');
  await press(/^Тип акта/);
  await press('Акт в свободной форме');
  await press(/^Объект/);
  await press(String(server.db.objects[1]?.title));
  await fill('Применённые материалы', ' Бетон ');
  await press('Заполнить из объекта');
  await see('Тексты заполнены из объекта');
  // January has no 32nd day, so the sheet must complain and stay open; 05.03.2026 then goes out as
  // 2026-03-05.
  await fill('Дата акта', '32.01.2026');
  await press('Создать');
  await see(/^Дата акта: /);
  await fill('Дата акта', '05.03.2026');
  await press('Создать');
  // `objects[1]` is the one picked above, hence `object-2`. The spaces around « Бетон » are cut,
  // and the untouched notes are sent as null, not as an empty string.
  expect(await sentBody(server, 'POST id_documents/')).toMatchObject({
    work_object_id: 'object-2',
    doc_date: '2026-03-05',
    works_text: expect.stringMatching(/\S/),
    materials_text: 'Бетон',
    notes: null,
  });
  await gone('Новый акт');
  await press('Создать акт');
  // The reopened sheet keeps the date of the act just made but not its materials.
  expect([...values('Дата акта'), ...values('Применённые материалы')]).toEqual(['05.03.2026', '']);
});

test('a saved signatory and a photo keep what is typed for the others, and the next act gets none of it', async () => {
  jest.mocked(pickMedia).mockResolvedValue([{ uri: 'file:///photo.jpg', type: 'image' }]);
  const server = await open(<IdDocumentsScreen />);
  await openAct('АОСР-1');
  type('ФИО', 0, ' Белов ');
  type('ФИО', 1, 'Кравцов');
  // Slot 0 has a name and no position yet, so this save must be refused.
  saveSlot(0);
  await see('У подписанта нужны ФИО и должность');
  type('Должность', 0, 'Технадзор');
  // February has no 31st day. An unreadable date blocks the save, while an emptied one is allowed
  // and stored as null.
  type('Дата подписания', 0, '31.02.2026');
  saveSlot(0);
  await see('Дата подписания — в формате ДД.ММ.ГГГГ');
  type('Дата подписания', 0, '');
  saveSlot(0);
  await see('сохранён: Белов');
  await press('Из галереи');
  await see('Фото (1)');
  // `toMatchObject` compares arrays by length too, so the single entry proves that «Кравцов»,
  // typed in the second slot, was not saved along with the first.
  expect(server.db.idDocuments.find(({ id }) => id === 'act-1')).toMatchObject({
    signatories: [{ slot_key: 'customer', full_name: 'Белов', position: 'Технадзор', signed_date: null }],
    photos: [{ checklist_slot: 'overview', title: 'Общий вид участка' }],
  });
  expect(values('ФИО')[1]).toBe('Кравцов');
  await press('Удалить фото Общий вид участка');
  await see('Фото (0)');

  await press('Закрыть');
  // The failed read must not offer signatories to save. After the retry the three names are empty,
  // so nothing typed for the first act has leaked into the second.
  server.fail('GET id_documents/act-2', { status: 500 });
  await press('Открыть акт АОСР-2');
  await see('Повторить');
  expect(screen.queryByText('Сохранить подписанта')).toBeNull();
  await press('Повторить');
  await see('Подписанты');
  expect(values('ФИО')).toEqual(['', '', '']);
});

test('an act without the types doesn’t say that nobody signs it', async () => {
  const prepare = (server: Server) => server.fail('GET id_documents/types', { status: 500 });
  await open(<IdDocumentsScreen />, { prepare });
  await press('Открыть акт АОСР-1');
  await press('Повторить');
  await see('Подписанты');
  // Three fields after the retry show that a failed read of the types did not end as an empty set
  // of signatories.
  expect(values('ФИО')).toHaveLength(3);
});

test('until a pressed signatory is saved, no other is and the act goes to nobody', async () => {
  const server = await open(<IdDocumentsScreen />);
  await openAct('АОСР-1');
  type('ФИО', 0, 'Белов');
  type('Должность', 0, 'Технадзор');
  // Holds the read that follows the save, not the save itself: the other buttons must stay away
  // until the act has been read again.
  const reading = server.hold('GET id_documents/act-1');
  saveSlot(0);
  await reading.arrived;
  await gone(/^(Сохранить подписанта|Отправить на e-mail)$/);
  reading.release();
  await see('сохранён: Белов');
  await see('Отправить на e-mail');
});

test('a refused address is no success, and neither sending waits offline', async () => {
  const server = await open(<IdDocumentsScreen />);
  await openAct('АОСР-1');
  // Nothing but separators: it splits into no addresses, so the sheet asks for one.
  await fill('E-mail получателя', ' ,; ');
  await press('Отправить на e-mail');
  await see('Укажите e-mail получателя');
  // The semicolon and line break count as one separator, and the empty piece after the last comma
  // is dropped, which leaves exactly two addresses.
  await fill('E-mail получателя', 'a@b.ru;\nбелов, ');
  await press('Отправить на e-mail');
  await see('Неверный адрес: белов');
  expect(await sentBody(server, 'POST id_documents/act-1/send-email')).toEqual({
    emails: ['a@b.ru', 'белов'],
    subject: 'Акт АОСР-1',
  });
  expect(screen.queryByText('Акт отправлен на e-mail')).toBeNull();

  await press('Отправить в чат');
  await see('Выберите чат');
  await press(/^Чат/);
  await press('Снабжение');
  // With the network down and both requests dropped, each sending must report its failure and
  // leave the offline queue at 0.
  jest.mocked(getNetworkStateAsync).mockResolvedValue({ isConnected: false });
  server.fail('POST id_documents/act-1/send-chat', { drop: true });
  server.fail('POST id_documents/act-1/send-email', { drop: true });
  await press('Отправить в чат');
  await see(/^Не удалось отправить акт в чат/);
  await press('Отправить на e-mail');
  // The lookahead keeps the chat's failure, told just before, from passing for the e-mail's.
  await see(/^Не удалось отправить акт(?! в чат)/);
  expect(getPendingCount()).toBe(0);
});

test.each([
  [
    'list',
    () =>
      open(<IdDocumentsScreen />, {
        // The filter runs before `splice` empties the array, since arguments are evaluated first.
        // One act is left because `findByRole` throws when several buttons match.
        prepare: ({ db }) => db.idDocuments.splice(0, Infinity, ...db.idDocuments.filter(({ id }) => id === 'act-1')),
      }),
  ],
  ['card', () => openCard('act-1')],
])('an act is signed in its %s only as it is shown there', async (_, openIt) => {
  const server = await openIt();
  const act = server.db.idDocuments.find(({ id }) => id === 'act-1');
  await screen.findByRole('button', { name: 'Подписать' });
  // Changes the stored act behind the screen's back. The first press must then only show the new
  // text and leave the draft unsigned; the second one signs what is now in view.
  Object.assign(act ?? {}, { works_text: 'Снос плиты' });
  await press('Подписать');
  await see(/^Пока вы смотрели/);
  await see('Снос плиты');
  expect(act?.status).toBe('draft');
  await press('Подписать');
  await gone('Черновик');
});

// The VAT is added on top in act-3 (88 000 + 17 600 = 105 600) and contained in the total in act-4
// (57 600 − 9 600 = 48 000).
test.each([
  ['act-1', 'строк нет', 'акт без строк (свободный текст)'],
  ['act-3', '88 000,00 ₽ + НДС 17 600,00 ₽ = 105 600,00 ₽', '2.4 т × 18 000,00 ₽ = 43 200,00 ₽ · НДС 20%'],
  ['act-4', '57 600,00 ₽ (в т.ч. НДС 9 600,00 ₽; без НДС 48 000,00 ₽)', 'Отправлен'],
])('the card of %s sums up as "%s"', async (id, total, more) => {
  await openCard(id);
  await see(total);
  await see(more);
});

test('remarks that were not read are not told as none, and a failed action leaves the card', async () => {
  // A failed read has to look different from an empty list of remarks, and it must not take the
  // rest of the card down.
  const server = await openCard('act-3', (server) => server.fail('GET id_documents/act-3/comments', { status: 500 }));
  await see('не загружено · повторить');
  expect(screen.queryByText('замечаний нет')).toBeNull();
  await fill('Новое замечание', 'Нет схемы');
  await press('Добавить замечание');
  await see('Замечания (3)');

  // The server's own `detail` is what the user reads, and the count of 3 stays because nothing was
  // removed.
  server.fail('POST id_documents/act-3/comments', { status: 409, body: { detail: 'Акт закрыт' } });
  await press('Снять: Указать в исполнительной схеме отметки в');
  await see('Акт закрыт');
  await see('Замечания (3)');
});

test('what a bad line holds back of an act is no change by a colleague', async () => {
  const server = await openCard('act-1');
  await screen.findByRole('button', { name: 'Подписать' });
  // With both reads failing, the press must end in a loading error and not in the message about a
  // colleague's change.
  server.fail('GET id_documents/act-1/revisions', { status: 500 });
  server.fail('GET id_documents/act-1/comments', { status: 500 });
  await press('Подписать');
  await see('Не удалось загрузить замечания');
  expect(screen.queryByText(/изменили/)).toBeNull();
  await press('Повторить');
  await see('замечаний нет');
  // Revisions alone failing doesn't stop the signing: the draft badge goes.
  server.fail('GET id_documents/act-1/revisions', { status: 500 });
  await press('Подписать');
  await gone('Черновик');
});
