/*
 * Drives the assistant's screen against a fake server and fake timers. Each test opens a demo
 * conversation or the list, changes its data or makes a request fail, acts as the user would, and
 * then checks the visible text or the requests that were sent. Time moves on through `pass`, so
 * the polls can be counted exactly.
 */
import { act, screen } from '@testing-library/react-native';
import { button, cover, fill, gone, open, press, pushed, type Server, see, sentBody, setParams } from '@tests/screen';
import { PlanningAssistantScreen } from './PlanningAssistantScreen';

const ANSWER = 'Ответьте ассистенту…';
const pathOf = (number: number) => `planning_conversations/conversation-${number}`;
/**
 * The async advance lets promises settle between timers, and `act` lets React apply the state they
 * set before the next check.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

const openTalk = (number: number, prepare?: (server: Server) => unknown) =>
  open(<PlanningAssistantScreen />, { params: { id: `conversation-${number}` }, prepare });

/** Changes a demo conversation before it is opened. */
const changed = (number: number, change: object) => (server: Server) =>
  Object.assign(server.db.conversations[number - 1] ?? {}, change);

// The fake timers have to be in place before a screen is opened, or its polls would run on real
// time.
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a new conversation keeps its title while the sheet is closed, and opens', async () => {
  const server = await open(<PlanningAssistantScreen />);
  await press('Новый диалог');
  await fill('Название', ' Насосная ');
  await press('Отмена');
  await press('Новый диалог');
  await press('Начать диалог');
  // The title typed before the cancel is sent, trimmed: ' Насосная ' becomes 'Насосная'.
  expect(await sentBody(server, 'POST')).toEqual({ organization_id: 'org-1', title: 'Насосная' });
  await gone('Новый диалог с ассистентом');
  expect(pushed()).toEqual([`/docs/assistant?id=${server.db.conversations[0]?.id}`]);
});

test('an answer is followed until the reply is there, which fills a check; then the poll ends', async () => {
  const server = await openTalk(1);
  await fill(ANSWER, '   ');
  expect(button('Отправить сообщение')).toBeDisabled();
  await fill(ANSWER, 'до 01.03.2027');
  await press('Отправить сообщение');
  await see('Ассистент думает…');
  await see('Дата окончания работ: 2027-03-01');
  await gone('Ассистент думает…');
  await pass(20_000);
  // A poll asks from one step before the last held message, so 4 means that step 5 was the last.
  // The single entry also shows that the poll ended: 20 s would hold eight more rounds of 2500 ms.
  expect(server.sent(`GET ${pathOf(1)}/messages`).map(({ path }) => path.split('?')[1])).toEqual(['after_step=4']);
});

test('an answer that arrived although a gateway failed stands among the messages', async () => {
  const server = await openTalk(1);
  await fill(ANSWER, 'завтра');
  const messages = server.db.conversations[0]?.messages ?? [];
  // The step after the last one puts the message at the end, since messages are sorted by step.
  messages.push({ id: 'message-arrived', role: 'user', text: 'Дошло', status: 'success', step: messages.length + 1 });
  server.fail('POST', { status: 504 });
  await press('Отправить сообщение');
  await see('Дошло');
});

test('an answer comes back into the input when it was not sent, and only then', async () => {
  const server = await openTalk(1);
  await fill(ANSWER, ' завтра ');
  server.fail('POST', { status: 500 });
  await press('Отправить сообщение');
  await see('Не удалось отправить сообщение');
  expect(screen.getByLabelText(ANSWER)).toHaveDisplayValue('завтра');

  // Now the sending succeeds and the reading after it fails. The input must stay empty, or the
  // user would send the same answer twice; the retry then shows it among the messages.
  server.fail(`GET ${pathOf(1)}`, { status: 500 });
  await press('Отправить сообщение');
  await see('Не удалось открыть диалог');
  expect(screen.getByLabelText(ANSWER)).toHaveDisplayValue('');
  await press('Повторить');
  await see('завтра');
});

test('the first question is waited for sixty times', async () => {
  const server = await openTalk(1, changed(1, { messages: [] }));
  await see('Ассистент готовит вопрос…');
  // Seventy rounds are ten more than the limit of sixty empty polls, so a count of 60 proves that
  // the polling stopped by itself.
  for (let poll = 0; poll < 70; poll += 1) await pass(2500);
  expect(server.sent(`GET ${pathOf(1)}/messages`)).toHaveLength(60);
  expect(screen.queryByText('Ассистент готовит вопрос…')).toBeNull();
});

test('a document is followed silently, and not while the screen is covered', async () => {
  const server = await openTalk(1, changed(1, { documents: [{ id: 'd', title: 'ТЗ', status: 'extracting' }] }));
  await see('Разбираем…');
  server.fail(`GET ${pathOf(1)}`, { status: 500 });
  await pass(5100);
  // This reading was started by the poll, whose errors the hook holds back.
  expect(screen.queryByText('Не удалось открыть диалог')).toBeNull();
  await pass(5100);
  await cover();
  await pass(30_000);
  // The opening, the failed poll at 5 s and the next at 10 s make three. The 30 s under cover
  // would have held six more.
  expect(server.sent(`GET ${pathOf(1)}`)).toHaveLength(3);
});

test('a failed step is retried, and a failed retry is told', async () => {
  const server = await openTalk(3);
  server.fail('POST', { status: 500 });
  await press('Повторить шаг');
  await see('Не удалось повторить шаг');
  await press('Повторить шаг');
  await see('Название проекта/работ: Благоустройство двора');
});

test('the plan is not offered once its only read document is removed; closing asks first', async () => {
  const documents = [{ id: 'd', title: 'ТЗ', status: 'extracted' }];
  const server = await openTalk(2, changed(2, { documents }));
  await press('Удалить документ');
  await see('План: не хватает данных');
  await press('Закрыть диалог');
  await see('Закрыть диалог?');
  // Pressing the first button just opens the question; the closing is sent by the confirmation
  // that follows.
  expect(server.sent('POST')).toHaveLength(0);
  await press('Закрыть');
  await see('Закрыт');
});

test('a conversation that fails to open shows nothing of the one before, and leads to the list', async () => {
  await openTalk(1);
  await see(/^К какой дате/);
  // The screen stays mounted and its id changes. The key on the inner component is what drops the
  // former conversation's messages.
  setParams({ id: 'conversation-99' });
  await see('Не найдено');
  expect(screen.queryByText(/^К какой дате/)).toBeNull();
  await press('Повторить');
  await see('Кровля котельной');
});

test.each([
  ['ready', true, true],
  ['generating', false, true],
  ['plan_ready', false, true],
  ['closed', true, false],
])('with all it needs and the status %s: a plan %p, closing %p', async (status, mayPlan, mayClose) => {
  await openTalk(2, changed(2, { status }));
  await see('Распознанный документ (договор, ТЗ или смета): 2 загр.');
  // A plan button that is shown but disabled counts as no plan, hence `disabled: false`. For
  // closing, the presence of the button is what is checked.
  expect(screen.queryByRole('button', { name: 'Сформировать план', disabled: false }) !== null).toBe(mayPlan);
  expect(screen.queryByRole('button', { name: 'Закрыть диалог' }) !== null).toBe(mayClose);
});
