/*
 * Runs the object screens against a sandbox server: the tree with its sheets, the card of one
 * object, and the consumption report. Tests act through visible labels and then check what is seen
 * and which requests were sent. Changing server.db or calling the API directly plays a colleague's
 * edit, and server.fail makes matching requests fail.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { WORKER } from '@tests/sandbox';
import { button, cover, fill, gone, open, press, pushed, type Server, see, sentBody, uncover } from '@tests/screen';
import { updateWorkObject } from '@/api/work/workObjects';
import { download } from '@/core/files/deviceFiles';
import { ObjectHubScreen } from '@/features/work/objects/card/ObjectHubScreen';
import { ObjectMaterialsScreen } from '@/features/work/objects/consumption/ObjectMaterialsScreen';
import { ObjectsScreen } from '@/features/work/objects/list/ObjectsScreen';

// The spreadsheet test needs just the address and file name that download is called with, so no
// file is fetched or offered for real.
jest.mock('@/core/files/deviceFiles', () => ({
  download: jest.fn(async () => ({ status: 200, uri: 'file:///report.xlsx' })),
  offer: jest.fn(),
}));

const SEARCH = 'Поиск: название, адрес…';
const params = { id: 'object-2' };

describe('the tree', () => {
  test('a new object needs a name and dates that read, also when its type hides them', async () => {
    const server = await open(<ObjectsScreen />);
    await press('Новый объект');
    // No such day. The type is switched afterwards to one that hides the dates, and the error must
    // keep the field in sight.
    await fill('Дата начала', '32.01.2025');
    await press(/^Тип/);
    await press('Постоянный');
    await press('Создать');
    await see('Укажите название');
    await see(/^Дата начала: укажите дату/);
    // Both errors have been shown by now, and neither attempt may have reached the server.
    expect(server.sent('POST')).toEqual([]);

    await fill('Название', ' Ангар ');
    await fill('Дата начала', '3.1.2025');
    // Once the date reads, nothing holds the field in view for a permanent object, yet its value
    // still goes out in the body below.
    await gone('Дата начала');
    await press('Создать');
    expect(await sentBody(server, 'POST work_objects/')).toEqual({
      organization_id: 'org-1',
      title: 'Ангар',
      type: 'PERMANENT',
      address: null,
      parent_id: null,
      responsible_id: null,
      date_start: '2025-01-03',
      date_end: null,
    });
    await see('Ангар');
  });

  test('an edited object is not offered its own children, and sends back what others have made of the rest', async () => {
    const server = await open(<ObjectsScreen />);
    // A colleague's edit made after the screen was opened. The sheet has to pick it up, or saving
    // would write the older address and responsible person back.
    Object.assign(server.db.objects[0] ?? {}, { address: 'Лесная, 9', responsible_id: 'worker-2' });
    const { title, type, address, responsible_id, date_start, date_end } = server.db.objects[0] ?? {};
    await fill(SEARCH, 'сосновый');
    await press('Изменить');
    await press(/^Родительский объект/);
    await see('Школа на 550 мест');
    // It lies below the edited object, so choosing it as the parent would close a circle.
    await gone('Корпус 1');
    await press('Школа на 550 мест');
    // The first save fails and the second goes through without anything being filled in again, so
    // the sheet has to keep the chosen parent.
    server.fail('PATCH', { status: 500 });
    await press('Сохранить');
    await see('Не удалось сохранить');
    await press('Сохранить');
    await see('└ ЖК «Сосновый берег»');
    expect(await sentBody(server, 'PATCH')).toEqual({
      ...{ title, type, address, responsible_id, date_start, date_end },
      parent_id: 'object-5',
    });
  });

  test('an object is completed and resumed', async () => {
    await open(<ObjectsScreen />);
    await fill(SEARCH, 'гараж');
    await press('Завершить');
    // The status filter starts at the active ones, so the object leaves the list as soon as it is
    // completed, although the search still matches it.
    await see('Ничего не найдено по фильтру');
    await press('Завершённые');
    await see(/^Постоянный · завершён · /);
    await press('Возобновить');
    await see('Объект возобновлён');
    await gone('База и гараж');
  });

  test('a crew that failed to load is not an empty one; a worker joins it and leaves', async () => {
    const server = await open(<ObjectsScreen />, {
      // Just the first read of the crew fails; the retry below gets through.
      prepare: (server) => server.fail('GET work_objects/object-10/members', { status: 500 }),
    });
    await press('Бригада: База и гараж');
    await see('Не удалось загрузить бригаду');
    // The text for an empty crew must not stand beside the error, as nothing is known about the
    // crew yet.
    await gone('В бригаде пока никого нет.');
    await press('Повторить');
    await press(/^Человек/);
    await press('Абрамов Сергей');
    await fill('С даты', '32.01.2025');
    await press('Назначить');
    await see(/^С даты: укажите дату/);
    expect(server.sent('POST')).toEqual([]);
    await fill('С даты', '2.1.2025');
    await press('Назначить');
    await see('с 2025-01-02');
    // With the worker added, the button must be off again, so that a second press can't add
    // anyone.
    expect(button('Назначить')).toBeDisabled();
    await press('Снять с объекта: Абрамов Сергей');
    await press('Снять');
    await see('В бригаде пока никого нет.');
  });
});

describe('the card', () => {
  const BUDGET = 'organizations/org-1/objects/object-2/budget';

  test('a budget that was not read can not be saved over; one that was goes back whole', async () => {
    const server = await open(<ObjectHubScreen />, {
      params,
      // Two reads of the budget fail, so that it is still missing when the form opens; the retry
      // is the first to succeed.
      prepare: (server) => server.fail(`GET ${BUDGET}`, { status: 500 }, 2),
    });
    // Kept to compare with the request: a change of the total alone must send these lines back as
    // they were.
    const { lines } = server.db.budgets.find(({ object_id }) => object_id === params.id) ?? {};
    await see('Лимит средств');
    await press('Бюджет');
    await see('Не удалось загрузить бюджет');
    expect(button('Сохранить план')).toBeDisabled();
    await press('Повторить');
    // Dots between the thousands do not read as a number. Below, spaces and a decimal comma do: "7
    // 777 777,5" is sent as 7777777.5.
    await fill('Общий бюджет, ₽', '1.000.000');
    await press('Сохранить план');
    await see('Общий бюджет: укажите число');
    expect(server.sent('PUT')).toEqual([]);

    await fill('Общий бюджет, ₽', '7 777 777,5');
    await press('Сохранить план');
    expect(await sentBody(server, `PUT ${BUDGET}`)).toEqual({ total_budget: 7777777.5, lines });
    await see('7 777 777,50 ₽');
    await gone('Сохранить план');
    // Saving the budget must not read the object itself again: one request for it since the card
    // was opened.
    expect(server.sent('GET work_objects/object-2')).toHaveLength(1);
  });

  test('a plan starts from what a colleague has made of it since the card was read', async () => {
    const server = await open(<ObjectHubScreen />, { params });
    await see('Лимит средств');
    const lines = [{ category: 'Кровля', amount: 5000 }];
    // Replaced after the card has shown its own copy. The request can carry the line of 5000 only
    // if the form reads the budget again when it opens.
    server.db.budgets = [{ object_id: params.id, total_budget: 9000, lines }];
    await press('Бюджет');
    await fill('Общий бюджет, ₽', '8000');
    await press('Сохранить план');
    expect(await sentBody(server, `PUT ${BUDGET}`)).toEqual({ total_budget: 8000, lines });
  });

  test('a plan keeps the category that a colleague adds under the open form', async () => {
    const plan = [{ category: 'Кровля', amount: 5000 }];
    const prepare = (server: Server) => {
      server.db.budgets = [{ object_id: params.id, total_budget: 9000, lines: plan }];
    };
    const server = await open(<ObjectHubScreen />, { params, prepare });
    await see('Лимит средств');
    await press('Бюджет');
    await fill(/^Статьи/, 'Кровля — 6000');
    // This is the very array that the server's budget holds, so the push changes the stored plan
    // while the form is open. The form has not shown "Фасад", yet the save must keep its 700 next
    // to the typed 6000.
    plan.push({ category: 'Фасад', amount: 700 });
    await press('Сохранить план');
    expect(await sentBody(server, `PUT ${BUDGET}`)).toEqual({
      total_budget: 9000,
      lines: [
        { category: 'Кровля', amount: 6000 },
        { category: 'Фасад', amount: 700 },
      ],
    });
  });

  test('it leads on, and is read again on return', async () => {
    await open(<ObjectHubScreen />, { params });
    // Pressed one after another without going back, so the addresses below stand in the same
    // order.
    for (const link of [/^Родительский объект/, /^Полный отчёт/, /^Все остатки/, 'Выделить средства'])
      await press(link);
    expect(pushed()).toEqual([
      '/objects/object-1',
      '/object-materials/object-2',
      '/materials?tab=balances&object=object-2',
      '/money?alloc_object=object-2',
    ]);
    await cover();
    // Goes to the server past the covered screen, so the new title can appear only through a fresh
    // read on return.
    await updateWorkObject('object-2', { title: 'Первый корпус' });
    await uncover();
    await see('Первый корпус');
  });

  test('a list that fails leaves the rest; only the convener allocates', async () => {
    await open(<ObjectHubScreen />, {
      params,
      user: WORKER,
      // Just the orders fail; the materials must still show their heading and count.
      prepare: (server) => server.fail('GET work_orders/', { status: 500 }),
    });
    await see('Не удалось загрузить наряды');
    await see(/^Материалы на объекте \(\d+\)$/);
    // queryByText gives null for a missing text, where getByText would throw.
    expect(screen.queryByText('Выделить средства')).toBeNull();
  });
});

describe('the consumption', () => {
  const REPORT = 'GET organizations/org-1/materials/consumption/';

  test('it follows the whole dates and the grouping, and so does its spreadsheet', async () => {
    const server = await open(<ObjectMaterialsScreen />, {
      params,
      // A title with slashes tells the two uses apart: the heading shows it unchanged, while in
      // the file name each slash becomes "_", giving ".._Корпус 1_2".
      prepare: () => updateWorkObject('object-2', { title: '../Корпус 1/2' }),
    });
    await see('Материалы · ../Корпус 1/2');
    // A date without its year is not whole, so the query below has no date_from. "1.2.2001" is
    // whole and goes out as 2001-02-01.
    await fill('С', '01.05');
    await fill('По', '1.2.2001');
    await press('По нарядам');
    await see('Потребления за период нет');
    const query = 'work_object_id=object-2&date_to=2001-02-01&group_by=order';
    // Each change of the filters may send a request of its own, so the last one is what counts,
    // and it may take a moment to go out.
    await waitFor(() => expect(server.sent(REPORT).at(-1)?.path).toContain(`?${query}`));
    await press('Скачать Excel');
    await see('Excel сформирован');
    // The same query as the report on screen, so the spreadsheet can't cover other dates or
    // another grouping.
    expect(download).toHaveBeenCalledWith(
      `http://sandbox/api/organizations/org-1/materials/consumption/excel?${query}`,
      'Потребление_.._Корпус 1_2.xlsx',
      expect.anything(),
    );
  });

  test('a failed report shows no rows of the one before', async () => {
    const server = await open(<ObjectMaterialsScreen />, { params });
    await see(/ · выдано /);
    server.fail(REPORT, { status: 500 });
    await press('По объектам');
    await see(/^Не удалось загрузить потребление: .*500/);
    // Rows of the earlier grouping under the new one would pass for its result, so the error must
    // replace them.
    await gone(/ · выдано /);
    await press('Повторить');
    await see('Корпус 1');
  });
});
