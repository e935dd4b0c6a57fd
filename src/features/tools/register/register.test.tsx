/*
 * Drives the tools screen as a user would, by labels and buttons, against a server object that
 * belongs to each test. A test can edit that server's records through `db`, make its requests fail
 * or wait, and read back what was sent. Most cases follow one path: open the screen with a tool
 * and an action in its params, fill the sheet, submit, then check both the request body and the
 * text that shows. Several change `db` after the screen has read it, to play a colleague's edit,
 * so the order of reading, changing and pressing is what they test.
 */
import { screen } from '@testing-library/react-native';
import { promised } from '@tests/draw';
import { button, fill, gone, open, press, type Server, see, sentBody, setParams } from '@tests/screen';
import { getDocumentAsync } from 'expo-document-picker';
import { createToolIssue } from '@/api/tools/toolIssues';
import { getQueue } from '@/core/queue/offlineQueue';
import { balanceFigures, inventoryFigures } from './registerRules';
import { ToolsScreen } from './ToolsScreen';

// The picker is a native dialog, so it is replaced by a bare mock; `attach` gives it an answer for
// each file.
jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }));

/**
 * Requests are matched by method and path, so a slash after this means the list and an id after it
 * means one tool.
 */
const TOOLS = 'organizations/org-1/tools';
const SMS = 'Отправить SMS со ссылкой подтверждения';

/**
 * The params do the work of a link: the screen opens with the sheet of that action for that tool.
 * `prepare` gets the server, to change records or plan failures as part of opening.
 */
const openFor = (tool_id: string, action: string, prepare?: (server: Server) => unknown) =>
  open(<ToolsScreen />, { params: { tool_id, action }, prepare });

/** The list stays under a sheet, and its rows have buttons of the same names. */
const narrowToNothing = () => fill(/^Поиск: название/, 'нет такого');

/**
 * The first press opens the list of options and the second takes one. Fields are mostly matched by
 * the start of their label, since the chosen value follows it, as in "На склад: Основной склад
 * организации".
 */
async function choose(field: RegExp, option: string | RegExp) {
  await press(field);
  await press(option);
}

/**
 * The answer is queued for one call only, so two files need two calls. Waiting for the name makes
 * sure that the form holds the file before the next step.
 */
async function attach(name: string) {
  const assets = [{ uri: `file:///${name}`, name, lastModified: 0 }];
  jest.mocked(getDocumentAsync).mockResolvedValueOnce({ canceled: false, assets });
  await press('Другой файл');
  await see(name);
}

// Of the three tools, two are issued and one is retired. The prices 0, 1200.5 and none add up to 1
// 200,50 ₽, and only the tool with no price at all counts as unpriced.
test('the figures count a price of zero as a price', () => {
  const tool = { id: 't', title: '', inventory_number: null, status: 'issued' };
  const tools = [{ ...tool, price: 0 }, { ...tool, price: 1200.5, status: 'retired' }, tool];
  expect(inventoryFigures(tools).map(({ value }) => value)).toEqual(['3', '1 200,50 ₽', '2', '1', '1 шт']);
  const balance = { tool_id: 't', tool_title: '', location_type: 'object', location_id: null, quantity: 3 };
  // Both lines add to the quantity, 3 + 3 = 6, but only the priced one adds to the cost, 3 × 100 =
  // 300.
  const balances = [{ ...balance, avg_price: 100 }, balance];
  expect(balanceFigures(balances).map(({ value }) => value)).toEqual(['2', '6', '300,00 ₽']);
});

test('the server narrows by status, the device by words, and a row offers what its status allows', async () => {
  const server = await open(<ToolsScreen />);
  await choose(/^Статус/, 'Сломан');
  await see(/^Инструментов: 2 ·/);
  // Exactly one request carries the status; the words typed next are matched against the rows
  // already loaded.
  expect(server.sent(`GET ${TOOLS}/?tool_status=broken`)).toHaveLength(1);
  await fill(/^Поиск: название/, 'щеток фен');
  await gone('Тепловая пушка 30 кВт');
  expect(button('Переместить')).toBeEnabled();
  // A broken tool can be moved, but it can be neither issued nor marked as broken again.
  expect(screen.queryByRole('button', { name: /^(Выдать|Сломан или списан)$/ })).toBeNull();
  await narrowToNothing();
  await see('Ничего не найдено по фильтру');
  // The search has hidden every row, yet the figures still count both broken tools: they follow
  // the status filter and not the words.
  await see(/^Инструментов: 2 ·/);
});

// A 504 leaves it open whether the server did the work. The record is changed by hand to play a
// move that did arrive, and the sheet has to read the tool again to show the new place.
test('after a move that may have arrived, its sheet tells where the tool is now', async () => {
  const server = await openFor('tool-2', 'move');
  await see(/^Сейчас: /);
  await narrowToNothing();
  await press('Объект');
  // The select leaves out the place where the tool already is, so the test needs an object other
  // than that one.
  const [object] = server.db.objects.filter(({ id }) => id !== server.db.tools[1]?.current_location_id);
  await choose(/^Куда/, object?.title ?? '');
  server.fail('POST', { status: 504 });
  const place = { current_location_kind: 'object', current_location_type: 'object', current_location_id: object?.id };
  Object.assign(server.db.tools.find(({ id }) => id === 'tool-2') ?? {}, place);
  await press('Переместить');
  await see(`Сейчас: ${object?.title}`);
});

// The list has read the tool as issued before the record changes. Holding the single read keeps
// the sheet on that old copy, so both states can be checked in turn.
test('a tool that a colleague took back since the list was read can be moved, and from where it lies', async () => {
  const server = await open(<ToolsScreen />);
  const issued = server.db.tools.find(({ id }) => id === 'tool-5') ?? {};
  const place = { current_location_kind: 'warehouse', current_location_type: 'warehouse', current_location_id: null };
  Object.assign(issued, { status: 'available', ...place });
  const { release } = server.hold(`GET ${TOOLS}/tool-5`);
  await setParams({ tool_id: 'tool-5', action: 'move' });
  await see('Сейчас: у получателя');
  // The old copy says issued, but only a fresh record may block the move, so no refusal shows yet.
  await gone(/^Инструмент выдан/);
  release();
  await see('Сейчас: Основной склад');
  await narrowToNothing();
  // The fresh record is available and lies in a warehouse, so the sheet now starts with the list
  // of warehouses.
  await choose(/^Куда \(склад\)/, 'Склад на Лесной');
  await press('Переместить');
  expect(await sentBody(server, 'POST')).toMatchObject({
    to_location_type: 'warehouse',
    to_location_id: 'warehouse-2',
  });
});

// A reason of one space counts as empty, and the spaces around a real one are cut before it is
// sent.
test('a link opens its sheet once, and a write-off needs a reason', async () => {
  const server = await openFor('tool-2', 'write_off');
  await fill('Причина', ' ');
  await press('Применить');
  await see('Укажите причину');
  await fill('Причина', ' Украден ');
  await press('Применить');
  expect(await sentBody(server, 'PATCH')).toEqual({ status: 'retired', comment: 'Украден' });
  await see(/Списано: 2/);
  await gone('Применить');
});

describe('an issue', () => {
  const ISSUE = `POST ${TOOLS}/tool-2/issues`;
  // The search is narrowed first, so that "Выдать" can only mean the button of the sheet and not
  // that of a row.
  async function issueToBelov() {
    await narrowToNothing();
    await choose(/^Внештатное лицо:/, /^Белов Николай/);
    await press('Выдать');
  }

  // Two submits fail here before anything is sent, one for want of a recipient and one for the
  // date "5 марта".
  test('needs a person and a date that reads; the date stays, the SMS is for workers only', async () => {
    const server = await openFor('tool-2', 'issue');
    await narrowToNothing();
    await press(SMS, 'checkbox');
    await press('Выдать');
    await see('Выберите, кому выдаётся');
    await fill('Дата выдачи', '5 марта');
    await issueToBelov();
    await see(/^Дата выдачи: укажите дату/);
    expect(server.sent('POST')).toEqual([]);

    await fill('Дата выдачи', '5.3.2025');
    // The box was ticked while a worker was to be chosen. For a counterparty it disappears, and
    // the old tick must not leak into the body: `send_sms` goes as false.
    await press('Контрагент');
    await gone(SMS);
    await choose(/^Контрагент:/, String(server.db.counterparties[0]?.title));
    await press('Выдать');
    expect(await sentBody(server, ISSUE)).toMatchObject({ issue_date: '2025-03-05', send_sms: false });
    await see('Инструмент выдан');
    // Another tool opens with the same date, because the screen keeps it and not the sheet.
    await setParams({ tool_id: 'tool-3', action: 'issue' });
    expect(await screen.findByLabelText('Дата выдачи')).toHaveDisplayValue('5.3.2025');
  });

  const LATE = 'Инструмент выдан (ответ пришёл с задержкой)';
  // Each row gives the fault, whether the issue is really in the list, and the text expected. A
  // dropped or 500 answer turns into success if the issue is found; a 409 shows the server's own
  // words even then.
  test.each([
    [{ drop: true } as const, true, LATE],
    [{ status: 500 }, true, LATE],
    [{ status: 409, body: { detail: 'Уже выдан' } }, true, 'Уже выдан'],
    [{ drop: true } as const, false, 'Не удалось выдать — проверьте список выдач, возможно, запись создана'],
  ])('that fails with %j while it stands in the list (%s) says: %s', async (fault, isMade, text) => {
    const belov = { recipient_type: 'worker', recipient_id: 'worker-2', send_sms: false };
    const body = { ...belov, work_object_id: null, issue_date: null, comment: null };
    await openFor('tool-2', 'issue', async (server) => {
      // When the issue is not made, one for the same person still exists but for another tool, so
      // matching by recipient alone would give a false success.
      await createToolIssue('org-1', isMade ? 'tool-2' : 'tool-3', body);
      // The fault is set after the issue is created, or it could hit that request instead of the
      // one from the sheet.
      server.fail(ISSUE, fault);
    });
    await issueToBelov();
    await see(text);
    // The sheet closes only when the issue is known to stand; otherwise it stays open with what
    // was typed.
    await (text === LATE ? gone : see)(/^Выдать: /);
    expect(getQueue()).toEqual([]);
  });

  test('is declined in the list, and another one returned', async () => {
    const server = await open(<ToolsScreen />, {
      // Keeps just the second and third issues. The slice is copied before `splice` empties the
      // array, so the two survive.
      prepare: ({ db }) => db.toolIssues.splice(0, Infinity, ...db.toolIssues.slice(1, 3)),
    });
    await press('Выдачи');
    await press('Отклонить');
    expect(await sentBody(server, 'POST')).toEqual({ response: 'decline', comment: null });
    await see(/· Отклонён ·/);
    await press('Вернуть');
    await see(/^Возврат: Шуруповёрт/);
    expect(button('На склад: Основной склад организации')).toBeEnabled();
  });

  // The recipient changes after the list was read. The first press sends nothing and shows the new
  // recipient; only the second press, made with that in view, is sent.
  test('that a colleague has changed is answered only as it shows now', async () => {
    const server = await open(<ToolsScreen />, { prepare: ({ db }) => db.toolIssues.splice(1) });
    await press('Выдачи');
    Object.assign(server.db.toolIssues[0] ?? {}, { recipient_id: 'worker-2' });
    await press('Подтвердить');
    await see(/^Пока вы смотрели, запись изменили/);
    await see(/^Белов Николай · Ожидает/);
    expect(server.sent('POST')).toEqual([]);
    await press('Подтвердить');
    await see('Получение подтверждено');
  });
});

// The checks run in order, place first and then price. "1 500" is read as 1500 in spite of the
// space, and the single POST shows that the refused attempts sent nothing.
test('a move needs a place and a price that reads; the main warehouse goes as null', async () => {
  const server = await openFor('tool-2', 'move');
  await narrowToNothing();
  await press('Переместить');
  expect(await screen.findByRole('alert')).toHaveTextContent('Выберите объект');
  await press('Склад');
  await choose(/^Куда \(склад\)/, 'Основной склад организации');
  await fill(/^Цена/, 'полторы');
  await press('Переместить');
  await see('Цена: укажите число');
  await fill(/^Цена/, '1 500');
  await press('Переместить');
  await see('Инструмент перемещён');
  expect(server.sent('POST').map(({ body }) => JSON.parse(body))).toEqual([
    { to_location_type: 'warehouse', to_location_id: null, comment: null, price: 1500 },
  ]);
});

describe('the form', () => {
  // Fills a new tool with a title, the tick for no number yet and the main warehouse, and leaves
  // it unsaved so that each test can add its files or an issue.
  async function fillNew() {
    const server = await open(<ToolsScreen />, { params: { new: 'tool' } });
    await fill('Название', 'Рубанок');
    await press('Номер пока не присвоен', 'checkbox');
    await choose(/^Склад, куда завести/, 'Основной склад организации');
    return server;
  }

  test('names the file that was lost, and uploads the next', async () => {
    const server = await fillNew();
    await attach('чек.pdf');
    await attach('паспорт.pdf');
    // With no count given, the fault is spent on one request: the first file is lost and the
    // second goes through.
    server.fail('POST tool_documents', { status: 500 });
    await press('Создать');
    await see('Инструмент заведён');
    await see('Не удалось загрузить файл «чек.pdf»');
    expect(server.db.toolDocuments.filter(({ tool_id }) => tool_id === server.db.tools[0]?.id)).toMatchObject([
      { title: 'паспорт.pdf', kind: 'other' },
    ]);
  });

  // The same failure ends in two ways. With an issue ticked, the save reports an error and the
  // queue stays empty; without it, the tool is queued, and the file is named because it does not
  // wait with it.
  test('without a network a tool waits and its files are named; one that is issued at once does not wait', async () => {
    const server = await fillNew();
    await attach('чек.pdf');
    await press('Выдать подотчётному лицу', 'checkbox');
    await choose(/^Внештатное лицо:/, /^Белов Николай/);
    // `Infinity` keeps the fault for every attempt, so that the second press meets it as well.
    server.fail(`POST ${TOOLS}/`, { drop: true }, Infinity);
    await press('Создать');
    await see(/^Не удалось сохранить/);
    expect(getQueue()).toEqual([]);
    await press('Выдать подотчётному лицу', 'checkbox');
    await press('Создать');
    await see('Не удалось загрузить файл «чек.pdf»');
    expect(getQueue()).toHaveLength(1);
  });

  // Saving waits for the read that is held. The body then takes the typed title and, for untouched
  // fields, the fresh values: price 7777 and no number, not those that the list had read.
  test('saved before its tool is read, sends what a colleague has changed in all that it leaves alone', async () => {
    const server = await open(<ToolsScreen />);
    Object.assign(server.db.tools[1] ?? {}, { price: 7777, inventory_number: null });
    const { release } = server.hold(`GET ${TOOLS}/tool-2`);
    await setParams({ tool_id: 'tool-2', action: 'edit' });
    await fill('Название', 'Перфоратор');
    await press('Сохранить');
    expect(server.sent('PATCH')).toEqual([]);
    release();
    expect(await sentBody(server, 'PATCH')).toMatchObject({ title: 'Перфоратор', price: 7777, inventory_number: null });
  });

  test('a number typed for a tool without one is saved, unless the form says that there is none', async () => {
    const server = await openFor('tool-2', 'edit', ({ db }) => {
      Object.assign(db.tools[1] ?? {}, { inventory_number: null });
    });
    await fill('Инвентарный номер', 'Р-99');
    // Ticking the box empties the field on the screen, but the typed number is kept and comes back
    // once the tick is removed.
    await press('Номер пока не присвоен', 'checkbox');
    expect(screen.getByLabelText('Инвентарный номер')).toHaveDisplayValue('');
    await press('Номер пока не присвоен', 'checkbox');
    await press('Сохранить');
    expect(await sentBody(server, 'PATCH')).toMatchObject({ inventory_number: 'Р-99' });
  });

  // The documents of the first tool are held until the second tool is open and shown to have none.
  // Letting them arrive then must not put them under the wrong tool.
  test('late documents of one tool do not show under the next', async () => {
    const late = promised<void>();
    await openFor('tool-14', 'edit', (server) => server.fail('GET tool_documents', { wait: late.promise }));
    await see('Инструмент: правка');
    await setParams({ tool_id: 'tool-2', action: 'edit' });
    await see('Фото и документы не прикреплены');
    await late.resolve();
    await gone('Свидетельство о поверке');
    await press('Переместить на другой склад/объект');
    await see('Переместить: Перфоратор SDS-max 1500 Вт');
    await gone('Инструмент: правка');
  });
});
