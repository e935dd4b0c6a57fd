/*
 * Runs the admin screen tab by tab against a sandbox server, through the same buttons and fields a
 * user has. open draws the screen, goes to a tab, waits for its content and clears the log of
 * calls, so a test sees just the requests made after that. Tests then drop, hold or alter what the
 * server answers to check drafts, late answers, offline saves and edits made by someone else in
 * the meantime.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import type { PropsWithChildren, ReactNode } from 'react';
import { saveInWebEdition } from '@/core/files/webEdition';
import { readScore } from '@/features/admin/ops/RatingsTab';
import { AdminScreen } from './AdminScreen';

jest.mock('expo-router', () => ({ useIsFocused: () => true }));
// False stands for a platform that didn't take the file, which leads to the message that exports
// are available in the web edition.
jest.mock('@/core/files/webEdition', () => ({ saveInWebEdition: jest.fn(() => false) }));
// Jest hoists this factory above the imports, so it fetches React itself; just the header buttons
// and the content are kept of the shell.
jest.mock('@/features/shell/PageShell', () => ({
  PageShell: ({ headerRight, children }: PropsWithChildren<{ headerRight: ReactNode }>) => {
    const { createElement, Fragment } = jest.requireActual('react');
    return createElement(Fragment, null, headerRight, children);
  },
}));

const said = (text: string | RegExp) => screen.findByText(text);
const type = (texts: Record<string, string>) => {
  for (const [label, text] of Object.entries(texts)) fireEvent.changeText(screen.getByLabelText(label), text);
};
/** Of several buttons of one name the last: that of the sheet or the dialog on top. */
async function press(name: string | RegExp, place = -1) {
  // A row's own button is reached by its place counted from 0, as the default -1 takes the last
  // match.
  const button = screen.getAllByRole('button', { name }).at(place);
  if (!button) throw new Error(`No button ${name}`);
  fireEvent.press(button);
  await settle();
}
async function pick(field: RegExp, option: string) {
  await press(field);
  await press(option);
}

async function open(tab: string, shown: string | RegExp, unanswered?: string) {
  const server = await freshApp(OWNER);
  if (unanswered) server.fail(unanswered, { drop: true }, 3);
  draw(<AdminScreen />);
  await press(tab);
  await said(shown);
  // Emptied in place: the spread below copies the reference, so the array that the test reads
  // stays the server's own.
  server.calls.length = 0;
  const body = (match: string) => server.sent(match).map((call) => JSON.parse(call.body || 'null'));
  return { ...server, body };
}

test('a new user goes out with a clean phone and the password as typed; a change with neither login nor password', async () => {
  const server = await open('Пользователи', 'Кравцов Илья');
  await press('Создать пользователя');
  type({ Имя: ' Семён ', Фамилия: 'Новиков', Телефон: '8 (912) 555-44-33', 'E-mail': 'n@example.test' });
  type({ Логин: 'novikov', Пароль: '12345' });
  // '12345' is five characters, one too few; below, '12345 ' passes because the trailing space
  // counts, and it is sent untrimmed.
  await press('Создать');
  await said('Пароль — минимум 6 символов');
  expect(server.calls).toEqual([]);
  type({ Пароль: '12345 ' });
  await pick(/^Роль: /, 'Механик');
  await press('Создать');
  await said('Пользователь создан');
  const profile = { surname: 'Новиков', patronymic: null, phone_number: '+79125554433', email: 'n@example.test' };
  const account = { username: 'novikov', password: '12345 ', organization_id: 'org-1' };
  expect(server.body('POST users/signup')).toMatchObject([
    { name: 'Семён', ...profile, ...account, role_id: 'role-7' },
  ]);

  type({ 'Поиск: ФИО, логин, телефон…': 'novikov' });
  await said('@novikov · Механик · +79125554433');
  await press('Изменить');
  // An emptied name goes out as '' while the empty patronymic goes out as null, and the exact
  // comparison also shows that no login or password is sent.
  type({ Имя: '' });
  await press('Сохранить');
  await said('Пользователь обновлён');
  expect(server.body('PATCH users/')).toEqual([{ name: '', ...profile, role_id: 'role-7' }]);
});

test('nobody locks their own account; another one is locked after a question, and a refusal is said', async () => {
  const server = await open('Пользователи', 'Кравцов Илья');
  // Place 0 is the owner's own row and is refused outright; place 1 opens a question, and the
  // plain press after it hits the dialog's button.
  await press('Заблокировать', 0);
  await said('Нельзя заблокировать собственную учётную запись');
  await press('Заблокировать', 1);
  await said('Илья Кравцов потеряет доступ ко всем клиентам до разблокировки.');
  expect(server.calls).toEqual([]);
  server.fail('PATCH', { status: 403 });
  await press('Заблокировать');
  await said('Ошибка');
  await press('Заблокировать', 1);
  await press('Заблокировать');
  expect(await screen.findAllByText('заблокирован')).toHaveLength(2);
});

test('a search narrows the loaded users at once and asks the server when the typing pauses', async () => {
  const server = await open('Пользователи', 'Кравцов Илья');
  type({ 'Поиск: ФИО, логин, телефон…': 'соколова ' });
  expect([screen.queryByText('Кравцов Илья'), screen.queryByText('Соколова Ирина')]).toEqual([null, expect.anything()]);
  expect(server.calls).toEqual([]);
  type({ 'Поиск: ФИО, логин, телефон…': 'ыыы' });
  await said('Ничего не найдено по фильтру');
  await waitFor(() => expect(server.calls).not.toEqual([]));
  // One call with the last text: the earlier search was replaced before the pause ran out, so it
  // was not sent.
  expect(server.calls.map(({ path }) => decodeURIComponent(path))).toEqual(['users/organization/org-1?search=ыыы']);
});

test('a role is edited only with the rights at hand; a new one shows how many it grants', async () => {
  const server = await open('Роли и права', 'Механик');
  // While the rights can't be read the form must stay shut; the second press reads them again and
  // opens it.
  server.fail('GET permissions/', { drop: true });
  await press('Изменить', 1);
  await said('Не удалось загрузить права');
  expect(screen.queryByText('Роль: правка')).toBeNull();
  await press('Изменить', 1);
  await said('Роль: правка');
  for (const right of screen.getAllByRole('checkbox', { checked: true })) fireEvent.press(right);
  await press('Сохранить');
  await said('Роль обновлена');
  // Title and rights are two requests; unticking everything sends an empty list rather than
  // leaving the rights out.
  expect(server.body('PATCH roles/')).toEqual([{ title: 'Прораб' }, { permissions: [] }]);

  await press('Создать роль');
  await press('Создать');
  await said('Укажите название роли');
  type({ 'Название роли': 'Сметчик' });
  const rights = screen.getAllByRole('checkbox');
  // Place 5 is pressed twice and ends up off again, which leaves 3 and 0: two rights granted.
  for (const place of [3, 0, 5, 5]) fireEvent.press(rights[place] ?? screen.root);
  await press('Создать');
  await said('Роль создана');
  expect(await said('Сметчик')).toBeTruthy();
  expect(screen.getAllByText('роль организации · прав: 2')).toHaveLength(2);
});

test('a new role stays one, though the rights for an earlier press on a pencil come late', async () => {
  const server = await open('Роли и права', 'Механик');
  const rights = server.hold('GET permissions/');
  fireEvent.press(screen.getAllByRole('button', { name: 'Изменить' })[1] ?? screen.root);
  await press('Создать роль');
  type({ 'Название роли': 'Сметчик' });
  // The rights asked for by the pencil arrive while the new role's form is open. They must not
  // turn it into an edit, so one POST and no PATCH is expected.
  await settle(rights.release);
  await press('Создать');
  expect([server.body('POST roles/'), server.body('PATCH roles/')]).toEqual([
    [{ title: 'Сметчик', organization_id: 'org-1', permissions: [] }],
    [],
  ]);
});

test('an edit leaves alone what a colleague has changed since the list was read', async () => {
  const roles = await open('Роли и права', 'Механик');
  // Changed on the server after the list was read, so the form opens with outdated rights.
  Object.assign(roles.db.roles[1] ?? {}, { permissions: ['materials.move', 'finance.view'] });
  // Held so that the read before saving can't finish: no PATCH may leave until the newest role is
  // known.
  const newest = roles.hold('GET roles/');
  await press('Изменить', 1);
  type({ 'Название роли': 'Мастер' });
  fireEvent.press(screen.getByRole('checkbox', { name: 'Инструменты: выдача и возврат' }));
  await press('Сохранить');
  expect(roles.sent('PATCH')).toEqual([]);
  await settle(newest.release);
  await said('Роль обновлена');
  // The one right toggled here is applied to the colleague's set; the form's old set is not sent
  // over it.
  expect(roles.body('PATCH roles/')).toEqual([
    { title: 'Мастер' },
    { permissions: ['materials.move', 'finance.view'] },
  ]);
  screen.unmount();

  const users = await open('Пользователи', 'Кравцов Илья');
  // The role is taken away behind the form's back; saving a patronymic must send that null and not
  // the role the list had shown.
  Object.assign(users.db.users[1] ?? {}, { role_id: null });
  await press('Изменить', 1);
  type({ Отчество: 'Львович' });
  await press('Сохранить');
  await said('Пользователь обновлён');
  expect(users.body('PATCH users/')).toMatchObject([{ patronymic: 'Львович', role_id: null }]);
});

test('an open form stays with its role, though the rights for an earlier press come late', async () => {
  const server = await open('Роли и права', 'Механик');
  const rights = server.hold('GET permissions/');
  const pencils = screen.getAllByRole('button', { name: 'Изменить' });
  // The first press waits for its rights while the second opens the form for the other role; the
  // late answer must not swap it, so both requests go to role-7.
  fireEvent.press(pencils[1] ?? screen.root);
  fireEvent.press(pencils[6] ?? screen.root);
  await said('Роль: правка');
  type({ 'Название роли': 'Механик участка' });
  await settle(rights.release);
  await press('Сохранить');
  await said('Роль обновлена');
  expect(server.sent('PATCH roles/').map(({ path }) => path)).toEqual(['roles/role-7', 'roles/role-7/permissions']);
});

test('a department needs a director, and says when the users to choose from are missing', async () => {
  const server = await open('Отделы', 'Бухгалтерия', 'GET users/organization');
  await press('Создать отдел');
  type({ Название: 'ПТО', Описание: 'Сметы и чертежи' });
  await press('Создать');
  await said('Укажите название, описание и руководителя');
  await said('Не удалось загрузить пользователей');
  await press('Повторить');
  await pick(/^Руководитель: /, 'Кравцов Илья');
  await press('Создать');
  await said('Отдел создан');
  expect(server.body('POST departaments/')).toEqual([{ title: 'ПТО', text: 'Сметы и чертежи', director_id: 'user-2' }]);
});

test('the users that were read with the departments can be chosen without a network', async () => {
  const server = await open('Отделы', 'Бухгалтерия');
  // From here on no read succeeds, so the choices must come from what the tab loaded on opening.
  server.fail('GET', { drop: true }, Infinity);
  await press('Создать отдел');
  await pick(/^Руководитель: /, 'Кравцов Илья');
  expect(screen.queryByText('Не удалось загрузить пользователей')).toBeNull();
});

test('a direction that waits for a network is accepted; the rows stay, without an error', async () => {
  const server = await open('Направления', 'Отделка');
  server.fail('POST directions/', { drop: true });
  // The reload after the save fails as well. It is still made once, but as the change is just
  // waiting for a network the old rows stay and no error shows.
  server.fail('GET directions/', { drop: true });
  await press('Создать направление');
  type({ Название: 'Кровля' });
  await press('Создать');
  await said('Нет сети — изменение сохранено и отправится автоматически');
  expect(screen.queryByText('Новое направление')).toBeNull();
  await waitFor(() => expect(screen.queryByLabelText('Обновление')).toBeNull());
  expect(server.sent('GET directions/')).toHaveLength(1);
  expect(screen.queryByText('Не удалось загрузить данные')).toBeNull();
  await said('Отделка');
});

test('a request goes on by its buttons; its rows stay when reading them again fails', async () => {
  const server = await open('Обращения', 'Загородный дом');
  await said(/^Сайт · Громов Пётр Ильич · 480000 · Калуга, Полевая, 3/);
  // Lets the first read after the press through and drops the next, so the change itself succeeds
  // and the reload of the list fails.
  server.fail('GET appeals/', { pass: true });
  server.fail('GET appeals/', { drop: true });
  await press('В работу обращение Загородный дом');
  await said('В работу: готово');
  await said('Не удалось загрузить данные');
  expect(screen.getAllByText('В работе')).toHaveLength(3);
  await press('Повторить');
  expect(await screen.findAllByText('В работе')).toHaveLength(3);
  await press('Закрытые');
  expect(screen.queryByText('Загородный дом')).toBeNull();
});

test('a form keeps what was typed while its tab is left for a neighbour, and starts anew after the first tabs', async () => {
  const server = await open('Обращения', 'Загородный дом');
  await press('Новое обращение');
  await pick(/^Клиент: /, 'Кравцов Илья Сергеевич');
  type({ Объект: 'Дача', 'Суть обращения': 'Забор', 'Сумма, ₽': '12 тыс' });
  await press('Создать');
  await said('Сумма: укажите число');
  await press('Отмена');
  // A cancelled draft outlives a visit to the neighbouring tab: object and text aren't typed again
  // but are in the POST below.
  await press('Новости');
  await press('Обращения');
  await press('Новое обращение');
  // '12 тыс' was no number; '1 234,56' is one, with its space and comma, and is sent rounded as
  // 1235.
  type({ 'Сумма, ₽': '1 234,56' });
  await press('Создать');
  await said('Обращение создано');
  expect(server.body('POST appeals/')).toMatchObject([
    { client_id: 'user-2', object: 'Дача', info: 'Забор', price: 1235, city: '', type: 'call' },
  ]);
  // After a successful save the client is kept for the next request and the object is cleared.
  await press('Новое обращение');
  expect(screen.getByLabelText('Клиент: Кравцов Илья Сергеевич')).toBeTruthy();
  expect(screen.getByLabelText('Объект').props.value).toBe('');
  await press('Отмена');
  // Going by way of the departments drops the draft, the kept client included.
  await press('Отделы');
  await press('Обращения');
  await press('Новое обращение');
  expect(screen.getByLabelText('Клиент: Выберите…')).toBeTruthy();
});

// A comma works as the decimal mark and an empty text counts as 0; 5.1 and -1 fall outside the
// range and give undefined, as a word does.
test.each([
  [' 4,5 ', 4.5],
  ['', 0],
  ['0', 0],
  ['5.1', undefined],
  ['-1', undefined],
  ['пять', undefined],
])('the score "%s" reads as %s', (text, score) => expect(readScore(text)).toBe(score));

test('news wants a picture, is accepted once, and hidden after a question', async () => {
  const server = await open('Новости', 'Спецодежда к зиме');
  await press('Новость');
  type({ Заголовок: 'Премия', Текст: 'К празднику' });
  await press('Создать');
  await said('Выберите картинку — новость без изображения бэкенд не принимает');
  expect(server.sent('POST')).toEqual([]);
  await press('Отмена');
  await press(/^Принять новость/);
  await said('Новость принята');
  expect(screen.queryByLabelText(/^Принять новость/)).toBeNull();
  await press('Заблокировать новость', 0);
  await said('Заблокированная новость скрывается от пользователей.');
  await press('Заблокировать');
  await screen.findByLabelText('Разблокировать новость');
  expect(server.sent('PATCH').map(({ path }) => path)).toEqual(['events/event-1/accept', 'events/event-1/block']);
});

test('news that a colleague has rewritten is accepted only once its new text has been shown', async () => {
  const server = await open('Новости', 'Спецодежда к зиме');
  const item = server.db.news.find(({ is_accepted }) => !is_accepted);
  Object.assign(item ?? {}, { text: 'Премии отменены' });
  await press(/^Принять новость/);
  await said(/^Пока вы смотрели, запись изменили/);
  await said('Премии отменены');
  expect(server.sent('PATCH')).toEqual([]);
  // The same press now goes through, because the row shows the text that the server holds.
  await press(/^Принять новость/);
  await said('Новость принята');
});

test('a report is named by its period, and the phone says where to get it; what the server says in its place is read out', async () => {
  const server = await open('Аналитика', /^Выгрузки/);
  // The two-digit year is what fails; once '1.2.2024' replaces it, '29/2/2024' is taken with its
  // slashes and sent as 2024-02-29.
  type({ 'С даты': '01.02.24', 'По дату': '29/2/2024' });
  await press('Excel по заданиям');
  await said('Период — в формате ДД.ММ.ГГГГ');
  type({ 'С даты': '1.2.2024' });
  await press('Excel по счёту');
  await said('Выберите пользователя');
  expect(server.sent('POST')).toEqual([]);
  server.fail('POST analytic/tasks', { status: 400, body: { detail: 'Слишком долгий период' } });
  await press('Excel по заданиям');
  await said('Слишком долгий период');
  await pick(/^Пользователь/, 'Кравцов Илья Сергеевич');
  await press('Excel по счёту');
  const period = { from_date: '2024-02-01', to_date: '2024-02-29' };
  expect(server.body('POST analytic/accounts')).toEqual([{ ...period, user_id: 'user-2' }]);
  await said('Выгрузка доступна в веб-версии');
  // One file: the report that the server refused didn't get as far as being saved.
  expect(jest.mocked(saveInWebEdition).mock.calls).toEqual([[expect.any(Blob), 'Счёт 2024-02-01 — 2024-02-29.xlsx']]);
});
