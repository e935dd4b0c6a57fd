/*
 * Drives the estimate list, the item sheet and the card by their visible texts, against a test
 * server whose records, failures and received requests can be reached from here. A test sets up
 * the server, opens a screen, presses by label and waits for a text before it checks what was
 * sent, stored or opened. Those waits matter, since replies and repeated reads arrive later than
 * the press.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { promised } from '@tests/draw';
import { button, cover, fill, gone, open, press, pushed, router, type Server, see, uncover } from '@tests/screen';
import { getDocumentAsync } from 'expo-document-picker';
import { getPendingCount } from '@/core/queue/offlineQueue';
import { EstimateCardScreen } from './EstimateCardScreen';
import { EstimatesScreen } from './EstimatesScreen';

jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));

/**
 * The tests that change `db.estimates[0]` expect it to be this same estimate.
 */
const ONE = 'estimate_documents/estimate-1';
const openCard = (id: string, prepare?: (server: Server) => unknown) =>
  open(<EstimateCardScreen />, { params: { id }, prepare });

test('the list is narrowed by status, and searched by file and status code', async () => {
  await open(<EstimatesScreen />);
  await see('Кровля склада');
  await press('Разбираются');
  await gone('Кровля склада');
  await see('Кровля спортивного блока');
  await press('Все');
  // The two words sit in different fields, the status code and the file name, and both have to
  // match.
  await fill('Поиск: название, файл…', 'planning docx');
  await gone('Кровля спортивного блока');
  await see('Кровля склада');
});

test('an upload is checked, named after its file, and looked at again when it is parsed', async () => {
  const server = await open(<EstimatesScreen />);
  await press('Загрузить смету');
  // Pressed while the form is still empty, so the missing title is what gets reported.
  await press('Загрузить и разобрать');
  await see('Укажите название сметы');
  const assets = [{ name: 'Узел.v2.xlsx', uri: 'file:///a', lastModified: 0 }];
  // Serves a single pick; a second call would get undefined from the bare mock.
  jest.mocked(getDocumentAsync).mockResolvedValueOnce({ canceled: false, assets });
  await press('Выбрать файл сметы');
  // Two commas make no number, so the form must stop before anything is posted.
  await fill('Стоимость часа, ₽', '1,2,3');
  await press('Загрузить и разобрать');
  await see('Стоимость часа: укажите число');
  expect(server.sent('POST')).toHaveLength(0);

  // A space between thousands and a decimal comma are accepted: this is stored as 1500.5.
  await fill('Стоимость часа, ₽', '1 500,5');
  await press('Загрузить и разобрать');
  await see('Смета загружена — идёт разбор');
  // The title was never typed. It comes from the file name, which loses '.xlsx' but keeps the dot
  // in 'Узел.v2'.
  expect(server.db.estimates[0]).toMatchObject({ title: 'Узел.v2', hour_rate: 1500.5 });
  // With no object chosen the field is absent from the body, not sent empty.
  expect(server.sent('POST')[0]?.body).not.toContain('work_object_id');
  await see(/^Узел\.v2\.xlsx · 1 074 250,00 ₽/);
});

test('the sheet tells unread items from none, and makes one plan at a time', async () => {
  const server = await open(<EstimatesScreen />);
  server.fail(`GET ${ONE}/items`, { status: 500 });
  await press('Позиции сметы: Кровля корпуса 1');
  await see('Не удалось загрузить позиции');
  // A failed read must not be told as a file in which nothing was recognised.
  expect(screen.queryByText(/Позиции не распознаны/)).toBeNull();
  await press('Повторить');
  await see('Позиции (7)');

  // Holding the reply back keeps the plan under way long enough to find the other button disabled.
  const reply = promised<void>();
  server.fail(`POST ${ONE}/generate_plan`, { wait: reply.promise });
  await press('Сформировать план');
  await press('Сформировать');
  expect(button('Разобрать заново')).toBeDisabled();
  await reply.resolve();
  await see('План сформирован');
  // Exactly one page is opened, that of the new plan.
  expect(pushed()).toEqual([`/docs/plans/${server.db.plans[0]?.id}`]);
});

// Both places keep one rule: if the items on the server differ from those shown, the new ones are
// shown and no plan is requested.
test.each([
  ['card', () => openCard('estimate-1')],
  [
    'sheet',
    async () => {
      const server = await open(<EstimatesScreen />);
      await press('Позиции сметы: Кровля корпуса 1');
      return server;
    },
  ],
])('a plan is made in the %s only of the items that are shown', async (place, openIt) => {
  const server = await openIt();
  await see('Позиции (7)');
  // Drops one item behind the screen's back, so it shows 7 while the server holds 6.
  server.db.estimates[0]?.items.pop();
  await press('Сформировать план');
  // The sheet asks for a confirmation first; the card does not.
  if (place === 'sheet') await press('Сформировать');
  await see(/^Пока вы смотрели/);
  await see('Позиции (6)');
  expect(server.sent('POST')).toEqual([]);
});

test('a parse that somebody else has begun is followed in the sheet', async () => {
  const server = await open(<EstimatesScreen />, {
    prepare: ({ db }) => Object.assign(db.estimates[0] ?? {}, { status: 'parsing' }),
  });
  await press('Позиции сметы: Кровля корпуса 1');
  await see(/^Разбор… · /);
  // Nothing is pressed after this, so the items can appear only if the sheet asks again by itself.
  Object.assign(server.db.estimates[0] ?? {}, { status: 'parsed' });
  await see('Позиции (7)');
});

test('a new parse is followed to its end, on the card and in the sheet', async () => {
  // With the items emptied first, the seven seen later can come only from the new parse.
  const unparsed = ({ db }: Server) => Object.assign(db.estimates[0] ?? {}, { items: [], total_amount: null });
  await openCard('estimate-1', unparsed);
  await press('Разобрать заново');
  await see('Разбор…');
  await see('Позиции (7)');

  await open(<EstimatesScreen />, { prepare: unparsed });
  await press('Позиции сметы: Кровля корпуса 1');
  await see('Позиции (0)');
  await press('Разобрать заново');
  await see(/^Разбор… · /);
  await see('Позиции (7)');
});

test('a card whose items are unread shows dashes, not zeros', async () => {
  await openCard('estimate-1', (server) => server.fail(`GET ${ONE}/items`, { status: 500 }));
  await see('Не удалось загрузить позиции');
  // Two figures depend on the items, and neither may pass for a real zero.
  expect(screen.getAllByText('—')).toHaveLength(2);
  await press(/Повторить/);
  await see('1 поз.');
});

test('neither a plan nor a parse waits for a connection', async () => {
  const server = await openCard('estimate-1');
  // Two drops, one for each of the two presses below.
  server.fail('POST', { drop: true }, 2);
  await press('Сформировать план');
  await see(/Не удалось сформировать план/);
  await press('Разобрать заново');
  await see(/Не удалось перезапустить разбор/);
  // An empty queue proves that neither request was kept to be sent later.
  expect(getPendingCount()).toBe(0);
});

test('the card no longer offers a plan once it is made', async () => {
  await open(<EstimateCardScreen />, { params: { id: 'estimate-1' } });
  await press('Сформировать план');
  await see('План сформирован');
  // Leaves the card and comes back to it, after which it must show the new status and no longer
  // the button.
  await cover();
  await uncover();
  await see('План готов');
  expect(screen.queryByRole('button', { name: 'Сформировать план' })).toBeNull();
});

test('a plan that is made after the user has left the card does not open', async () => {
  const server = await openCard('estimate-1');
  const reply = promised<void>();
  server.fail(`POST ${ONE}/generate_plan`, { wait: reply.promise });
  await press('Сформировать план');
  // The card is left before the reply comes. Success is still told, but no page may open over the
  // one the user has moved to.
  await cover();
  await reply.resolve();
  await see('План сформирован');
  expect(pushed()).toEqual([]);
});

test('a failed estimate says why, and is deleted after a question', async () => {
  const server = await openCard('estimate-6');
  await see('Ошибка разбора: в файле не найдена таблица с позициями');
  await press('Удалить');
  await see('Документ и его позиции будут удалены. План работ останется.');
  await press('Отмена');
  expect(server.sent('DELETE')).toHaveLength(0);
  await press('Удалить');
  // With the question open, two buttons bear this name; the second is the one that confirms.
  const [, yes] = await screen.findAllByRole('button', { name: 'Удалить' });
  if (yes) fireEvent.press(yes);
  await see('Смета удалена');
  expect(router.replace).toHaveBeenCalledWith('/docs/estimates');
});
