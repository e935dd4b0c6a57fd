/*
 * Drives the whole money screen by its visible labels against a fake server whose records sit in
 * `db`. Every test starts from the same ledger of two operations, sometimes changed first, then
 * checks the texts on screen or the bodies that were sent. Failures, waits and held answers are
 * set just before the step that meets them, so their place in a test decides which request they
 * hit.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { promised } from '@tests/draw';
import { WORKER } from '@tests/sandbox';
import {
  button,
  cover,
  fill,
  gone,
  open,
  press,
  pushed,
  reopen,
  type Server,
  see,
  sentBody,
  uncover,
} from '@tests/screen';
import * as texts from '@/features/money/ledger/operationTexts';
import { MoneyScreen } from './MoneyScreen';

const FINANCE = 'organizations/org-1/finance';
/**
 * The closing question mark keeps this apart from `/operations/summary` and from the address of a
 * single operation, which other tests fail on their own.
 */
const LIST = `GET ${FINANCE}/operations?`;
const SUMMARY = 'GET financial_transactions_service/organization/org-1/summary';
const SEARCH = 'Поиск: статья, комментарий, объект, сумма…';

/** A ledger of one income and one expense that waits. */
function smallLedger({ db }: Server) {
  const day = { transaction_date: '2026-03-01', operation_source: 'manual' };
  // Empties the array in place, then puts in the two rows. Amounts are whole kopecks: 125050 shows
  // as 1 250,50 ₽ and 500 as 5,00 ₽.
  db.operations.splice(
    0,
    Infinity,
    {
      ...day,
      id: 'operation-1',
      amount: 125050,
      transaction_type: 'expense',
      operation_kind: 'expense',
      transaction_status: 'waiting',
      category: 'ГСМ',
      comment: 'Солярка',
      work_object_id: 'object-2',
      target_level: 'object',
      target_id: 'object-2',
    },
    {
      ...day,
      id: 'operation-2',
      amount: 500,
      transaction_type: 'income',
      operation_kind: 'income',
      transaction_status: 'accepted',
      comment: 'Аванс',
      target_level: 'organization',
      target_id: 'org-1',
    },
  );
}

const openMoney = (more?: (server: Server) => unknown, opening: Parameters<typeof open>[1] = {}) =>
  open(<MoneyScreen />, {
    ...opening,
    // Stands after the spread, so `opening` can't replace it. The ledger is laid first, which lets
    // `more` change its rows or set a failure that the very first reading meets.
    prepare: (server) => {
      smallLedger(server);
      return more?.(server);
    },
  });

/**
 * The tabs are folded under one control here, so a change of tab takes two presses.
 */
async function openTab(title: string) {
  await press(/^Раздел/);
  await press(title);
}

test('an expense is rejected as its row shows it when its own record is refused', async () => {
  // `Infinity` refuses the record at each reading. Without a count a failure is used up by one
  // request, which is what lets the retries below succeed.
  await openMoney((server) => server.fail(`GET ${FINANCE}/operations/operation-1`, { status: 403 }, Infinity));
  await press('Отклонить');
  await fill('Комментарий (обязателен)', 'Нет чека');
  await press('Отклонить расход');
  await see('Расход отклонён');
});

test('the feed rejects with a comment, reverses after a question, and reloads on return from a card', async () => {
  const server = await openMoney();
  await press('Отклонить');
  await see('1 250,50 ₽ · ГСМ');
  // The comment is obligatory, so the button stays shut until there is text.
  expect(button('Отклонить расход')).toBeDisabled();
  await fill('Комментарий (обязателен)', ' Дорого ');
  await press('Отклонить расход');
  await see('Отклонено');
  // The spaces typed around the comment are gone from the body.
  expect(await sentBody(server, `POST ${FINANCE}/expenses`)).toEqual({ response: 'reject', comment: 'Дорого' });

  await press('Сторно');
  await see('Поступление на 5,00 ₽');
  await press('Сторнировать');
  await see('− 5,00 ₽');

  await press('Расход на 1 250,50 ₽ — открыть карточку');
  expect(pushed()).toEqual(['/money/operation-1']);
  await cover();
  // The ledger is emptied while another screen lies on top, so the empty text can only come from a
  // new reading on return.
  server.db.operations.length = 0;
  await uncover();
  await see('Операций пока нет');
});

test('the device searches until the server has answered, and adds up what the server doesn’t', async () => {
  const server = await openMoney((server) => server.fail(`GET ${FINANCE}/operations/summary`, { status: 500 }));
  await press('Показать: Сводка и действия');
  await see('Сводка по загруженным операциям — серверная недоступна');

  const reply = promised<void>();
  server.fail(LIST, { wait: reply.promise });
  await fill(SEARCH, 'доход');
  // The first request was the opening, the second is the search. Its answer is held, so what
  // follows is the device's own filtering of the rows it has.
  await waitFor(() => expect(server.sent(LIST)).toHaveLength(2));
  await see('Операций: 1');
  expect(screen.queryByText('Солярка')).toBeNull();
  // The server doesn't know this everyday word.
  await reply.resolve();
  await see('Ничего не найдено по фильтру');
  // The summary was set to fail once only, so the next reading brings the server's figures and the
  // note goes.
  await gone(/серверная недоступна/);
});

test('of a thousand operations only some are drawn, and a keystroke draws none of them again', async () => {
  // A card calls `feedLine` as it is drawn, so counting the calls counts the drawing.
  const drawn = jest.spyOn(texts, 'feedLine');
  await openMoney(({ db: { operations } }) => {
    const [expense] = operations;
    // Ids 1 and 2 are taken; 3 to 1000 add 998 copies of the expense, a thousand rows in all.
    for (let n = 3; n <= 1000 && expense; n += 1) operations.push({ ...expense, id: `operation-${n}` });
  });
  await see('Найдено: 1000');
  const before = drawn.mock.calls.length;
  expect(before).toBeGreaterThan(0);
  expect(screen.getAllByText('Солярка').length).toBeLessThan(50);
  await fill(SEARCH, '2026');
  expect(drawn).toHaveBeenCalledTimes(before);
  drawn.mockRestore();
});

test('a failed list is no empty one, and shows no figures', async () => {
  await openMoney((server) => server.fail(LIST, { status: 500 }));
  await see('Не удалось загрузить данные');
  // Neither count may appear: a zero here would pass a failed reading off as an empty ledger.
  expect(screen.queryByText(/Операций|Найдено/)).toBeNull();
  await press('Повторить');
  await see('Солярка');
});

test('while nothing can be read, an expense is entered by the lists read before, and the tab of the articles says so', async () => {
  const server = await openMoney();
  // Set after the first opening, which has read the lists. From here each GET fails, so the
  // pickers below can only offer what was kept.
  server.fail('GET', { status: 500 }, Infinity);
  await reopen(<MoneyScreen />);
  await press('Расход');
  for (const [picker, option] of [
    [/^Статья/, 'ГСМ'],
    [/^Объект/, 'Корпус 2'],
    [/^Внештатное лицо: /, /^Абрамов/],
  ] as const) {
    await press(picker);
    await press(option);
  }
  await press('Отмена');
  // Choosing this tab reads the articles again, so here the failure comes to light although the
  // pickers still worked.
  await openTab('Статьи');
  await see('Не удалось загрузить данные');
});

test('an allocation is checked against a summary read at its opening, never an older one', async () => {
  const server = await openMoney(undefined, { params: { alloc_object: 'object-2' } });
  await see('Доступно у источника: 5,00 ₽');
  // 5,01 ₽ is 501 kopecks against the 500 available, so the sheet refuses it without asking the
  // server.
  await fill('Сумма, ₽', '5,01');
  await press('Выделить');
  await see('Недостаточно средств у источника: доступно 5,00 ₽');
  await press('Отмена');

  // The second opening can't read its summary. The sheet shows dots instead of the 5,00 ₽ it knew,
  // and with nothing to compare with, the same 501 kopecks go to the server.
  server.fail(SUMMARY, { status: 500 });
  await press('Показать: Сводка и действия');
  await press('Выделить средства');
  await see('Доступно у источника: …');
  await fill('Сумма, ₽', '5,01');
  await press(/^Объект-получатель/);
  await press('Корпус 2');
  await press('Выделить');
  await see('Средства выделены');
  expect(await sentBody(server, `POST ${FINANCE}/allocations`)).toEqual({
    amount: 501,
    source_level: 'organization',
    source_id: 'org-1',
    target_level: 'object',
    target_id: 'object-3',
    comment: null,
  });
});

test('only the owner is offered an allocation', async () => {
  // The address asks for the allocation sheet as in the test above, but for this user the
  // parameter has no effect either.
  await openMoney(undefined, { params: { alloc_object: 'object-2' }, user: WORKER });
  await see('Солярка');
  await press('Показать: Сводка и действия');
  expect(screen.queryByText(/Выделение средств|Выделить средства/)).toBeNull();
});

test('an income goes to the organization’s account, and the notice counts it', async () => {
  const server = await openMoney();
  await openTab('Поступления');
  // No summary has been read yet, hence the dash. Saving reads one: 5,00 ₽ from the ledger and the
  // new 100,50 ₽ make 105,50 ₽.
  await see('Поступления за период: —');
  await press('Внести поступление');
  await fill('Сумма, ₽', '100,5');
  await fill('От кого', ' Заказчик ');
  await press('Внести');
  await see('Поступления за период: 105,50 ₽');
  expect(await sentBody(server, `POST ${FINANCE}/incomes`)).toMatchObject({ target_id: 'org-1', from_who: 'Заказчик' });
});

test.each([
  ['На объект', /^Объект зачисления/, /Сосновый берег/, { level: 'object', target_id: 'object-1' }],
  ['На наряд', /^Наряд зачисления/, /Монолит 4-го этажа/, { level: 'order', target_id: 'order-1' }],
])('an income «%s» goes to the chosen one', async (level, field, record, target) => {
  const server = await openMoney();
  await openTab('Поступления');
  await press('Внести поступление');
  await fill('Сумма, ₽', '100');
  // The order matters: the level is picked first, because the field for the record is named after
  // it.
  for (const control of [/^Уровень зачисления/, level, field, record]) await press(control);
  await press('Внести');
  expect(await sentBody(server, `POST ${FINANCE}/incomes`)).toMatchObject(target);
});

test('analytics wait for a press, and lead to an object’s operations and limit', async () => {
  // One failure only: the first press on the dimension meets it, the second builds the analytics.
  await openMoney((server) => server.fail(SUMMARY.replace('summary', 'analytics'), { status: 500 }));
  await openTab('Аналитика');
  await press('По объектам');
  await see('Не удалось загрузить аналитику');
  await see('Выберите измерение, чтобы построить аналитику.');
  await press('По объектам');
  await press('Аналитика: Корпус 1');
  await see('Объект: Корпус 1');
  await see('Найдено: 1');
  await openTab('Обзор');
  await see('перерасход / расходы без выделения');
  // The object has 1 250,50 ₽ of expenses and nothing allocated, so its limit falls below zero by
  // that sum.
  await see('-1 250,50 ₽');
});

test('an article is added, and archived without a question', async () => {
  // Without the articles that are there from the start, archiving the new one leaves the list
  // empty.
  await openMoney(({ db }) => db.financeCategories.splice(0));
  await openTab('Статьи');
  await fill('Новая статья', ' Охрана ');
  await press('Добавить');
  await see('Охрана');
  await press('Архив');
  await see('Статей пока нет');
});

test('an accepted expense offers no second answer while the ledger can’t be read again', async () => {
  const server = await open(<MoneyScreen />, { prepare: smallLedger });
  await see('Солярка');
  // The POST is answered with success while the reading after it fails. The row on screen still
  // waits, so only the memory of the answer keeps its buttons shut.
  server.fail('POST', { status: 200 });
  server.fail(LIST, { status: 500 });
  await press('Принять');
  await see('Не удалось загрузить данные');
  expect(button('Принять')).toBeDisabled();
  expect(button('Отклонить')).toBeDisabled();
});

test('a rejection that arrived unanswered can’t be sent again from its sheet', async () => {
  const server = await open(<MoneyScreen />, { prepare: smallLedger });
  await press('Отклонить');
  await fill('Комментарий (обязателен)', 'Нет чека');
  const rejection = server.hold('POST');
  await press('Отклонить расход');
  await rejection.arrived;
  // The server has carried out the rejection, but its answer is then dropped. The sheet can learn
  // of it only by reading the operation again.
  for (const one of server.db.operations) if (one.id === 'operation-1') one.transaction_status = 'rejected';
  rejection.drop();
  await see('Отклонено');
  expect(button('Отклонить расход')).toBeDisabled();
});

test('an answer that lands under another tab still counts when the ledger comes back much later', async () => {
  const { promise, resolve } = promised<void>();
  const server = await open(<MoneyScreen />, { prepare: smallLedger });
  server.fail('POST', { wait: promise });
  await press('Принять');
  await openTab('Поступления');
  await resolve();
  await see('Расход принят');
  // Moves the clock on by a minute, so the buttons can't stay shut merely because the answer is
  // recent.
  const later = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_000);
  server.fail(LIST, { status: 500 });
  await openTab('Операции');
  later.mockRestore();
  await see('Не удалось загрузить данные');
  // Asks for pressable buttons only: the test holds whether they are disabled or not drawn at all.
  expect(screen.queryByRole('button', { name: /^(Принять|Отклонить)$/, disabled: false })).toBeNull();
});

test('an expense that a colleague has changed is accepted only once that was seen; an answered one no more', async () => {
  const server = await open(<MoneyScreen />, { prepare: smallLedger });
  await see('Солярка');
  const [expense] = server.db.operations;
  if (!expense) throw new Error('No expense');
  // Changes the record behind the screen's back. The press must then show the new sum and send
  // nothing, since the user agreed to 1 250,50 ₽ and not to 900 000,00 ₽.
  expense.amount = 90000000;
  await press('Принять');
  await see(/^Пока вы смотрели/);
  await see('− 900 000,00 ₽');
  expect(server.sent('POST')).toEqual([]);

  // Now the expense is already answered, so the sheet opens with the fresh status and takes no
  // rejection even with a comment.
  expense.transaction_status = 'accepted';
  await press('Отклонить');
  await see('900 000,00 ₽ · ГСМ · Принято');
  await fill('Комментарий (обязателен)', 'Дорого');
  expect(button('Отклонить расход')).toBeDisabled();
  await press('Отмена');
  await gone('Ожидает');
  await press('Показать: Сводка и действия');
  expect(screen.queryByRole('button', { name: 'Принять' })).toBeNull();
});
