/*
 * Works the account screen against a sandbox server, and checks what the user sees, what is sent
 * and what the server holds in the end. Each test starts with freshApp, then sets up failures or
 * held replies before the press that is to meet them. The name in the head is the sign that the
 * profile has been read, so the tests wait for it before they type.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { draw, promised, settle } from '@tests/draw';
import { freshApp, OWNER, WORKER } from '@tests/sandbox';
import { Image } from 'expo-image';
import type { PropsWithChildren } from 'react';
import { pickMedia } from '@/core/files/pickMedia';
import { flushQueue } from '@/core/queue/offlineQueue';
import { ShownContext } from '@/core/screen/shown';
import { useAuthStore } from '@/core/session/auth';
import { resetSession } from '@/core/session/session';
import { useSessionStore } from '@/core/session/sessionStore';
import { AccountScreen } from './AccountScreen';

// With useFocusEffect doing nothing, no callback given to it runs in these tests.
jest.mock('expo-router', () => ({ router: { push: jest.fn() }, useFocusEffect: jest.fn() }));
jest.mock('@/features/shell/PageShell', () => ({ PageShell: ({ children }: PropsWithChildren) => children }));
// With cameraAvailable true the camera button is drawn. Until a test gives pickMedia a result it
// returns undefined, which changePhoto can't take apart as a list.
jest.mock('@/core/files/pickMedia', () => ({ cameraAvailable: true, pickMedia: jest.fn() }));

/**
 * press and type throw when no element, or more than one, fits, so each use also checks that the
 * control is there exactly once.
 */
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
/**
 * Waits for the text to appear, so it serves for what comes after a reply.
 */
const shown = (text: string | RegExp) => screen.findByText(text);

test('a profile that can’t be read shows no fields to save; read again, it is saved trimmed, once', async () => {
  const server = await freshApp(OWNER);
  server.fail('GET users/me', { drop: true });
  draw(<AccountScreen />);
  expect(await shown('Не удалось загрузить профиль')).toBeTruthy();
  expect(screen.queryByText('Сохранить профиль')).toBeNull();
  press('Повторить');
  expect(await shown('Воронцов Андрей Павлович')).toBeTruthy();

  type('Фамилия', ' Лунин ');
  // An emptied field and one of mere spaces both have to reach the server as null.
  type('Имя', '');
  type('Отчество', '  ');
  expect(screen.getByText('Лунин')).toBeTruthy();
  const save = screen.getByRole('button', { name: 'Сохранить профиль' });
  fireEvent.press(save);
  // The second press comes before the first save has ended, and the list of sent bodies below may
  // still hold only one.
  fireEvent.press(save);
  expect(await shown('Профиль сохранён')).toBeTruthy();
  await waitFor(() => expect(useSessionStore.getState().fullName).toBe('Лунин'));
  expect(server.sent('PATCH users/').map(({ body }) => JSON.parse(body))).toEqual([
    { surname: 'Лунин', name: null, patronymic: null, phone_number: '+79990000000', email: 'owner@example.test' },
  ]);
  // Trimming concerns what is sent; the field keeps its spaces.
  expect(screen.getByLabelText('Фамилия').props.value).toBe(' Лунин ');
  // Now all three parts of the name are blank, so the head falls back to the username.
  type('Фамилия', '');
  expect(screen.getByText('owner')).toBeTruthy();
});

test('a profile saved without a connection holds nobody up, and is not undone by the next save', async () => {
  const server = await freshApp(OWNER);
  const session = promised<void>();
  const view = draw(<AccountScreen />);
  await shown('Воронцов Андрей Павлович');
  type('Фамилия', 'Лунин');
  server.fail('PATCH users/', { drop: true });
  // Of the two readings of users/me, the one before the save passes. The next, made by loadSession
  // after it, hangs until the test lets it go, and the button has to be enabled all the same.
  server.fail('GET users/me', { pass: true });
  server.fail('GET users/me', { wait: session.promise });
  press('Сохранить профиль');
  await shown(/^Нет сети/);
  expect(await screen.findByRole('button', { name: 'Сохранить профиль' })).toBeEnabled();
  await session.resolve();
  view.unmount();

  draw(<AccountScreen />);
  // The form must open with the surname whose request was dropped: a save sends the whole record,
  // so an old surname here would undo the change.
  await shown('Лунин Андрей Павлович');
  type('Имя', 'Лев');
  press('Сохранить профиль');
  await shown(/^Изменение сохранено/);
  // Sends what still waits, after which the server must hold both changes.
  await flushQueue();
  expect(server.db.users[0]).toMatchObject({ surname: 'Лунин', name: 'Лев' });
});

test('a profile changed elsewhere while another screen covered it is not undone by a quick save', async () => {
  const server = await freshApp(OWNER);
  const account = (shown: boolean) => (
    <ShownContext value={shown}>
      <AccountScreen />
    </ShownContext>
  );
  const view = draw(account(true));
  await shown('Воронцов Андрей Павлович');
  view.rerender(account(false));
  // Changed on the server while the screen is covered, so the form still has 'Павлович' when the
  // user comes back.
  Object.assign(server.db.users[0] ?? {}, { patronymic: 'Львович' });
  const newest = server.hold('GET users/me');
  view.rerender(account(true));
  type('Имя', 'Лев');
  press('Сохранить профиль');
  // Nothing may be sent while the newest reading is held: a body made now would carry 'Павлович'
  // and overwrite 'Львович'.
  expect(server.sent('PATCH')).toEqual([]);
  await settle(newest.release);
  await shown('Профиль сохранён');
  expect(server.db.users[0]).toMatchObject({ name: 'Лев', patronymic: 'Львович' });
});

test('a profile saved on the way out keeps what was changed elsewhere since it was read, or goes out at once', async () => {
  const server = await freshApp(OWNER);
  const view = draw(<AccountScreen />);
  await shown('Воронцов Андрей Павлович');
  // The screen isn't told of this change; it learns of it from the reading that comes before the
  // save.
  Object.assign(server.db.users[0] ?? {}, { patronymic: 'Львович' });
  type('Имя', 'Лев');
  press('Сохранить профиль');
  await shown('Профиль сохранён');
  expect(server.db.users[0]).toMatchObject({ name: 'Лев', patronymic: 'Львович' });

  type('Фамилия', 'Лунин');
  const { release } = server.hold('GET users/me');
  press('Сохранить профиль');
  // Still the one request of the first save, since the second waits for the held reading. Leaving
  // the screen then has to send it without that reading, which is released only at the end.
  expect(server.sent('PATCH')).toHaveLength(1);
  view.unmount();
  await waitFor(() => expect(server.db.users[0]).toMatchObject({ surname: 'Лунин' }));
  release();
});

test('a text that is changed back after a save is saved as well', async () => {
  const server = await freshApp(OWNER);
  draw(<AccountScreen />);
  await shown('Воронцов Андрей Павлович');
  // The second surname equals the one first read. If the first save didn't update the held
  // profile, the field would count as untouched and 'Ворнцов' would stay on the server.
  for (const surname of ['Ворнцов', 'Воронцов']) {
    type('Фамилия', surname);
    press('Сохранить профиль');
    await waitFor(() => expect(server.db.users[0]).toMatchObject({ surname }));
    await settle();
  }
});

test('a new photo leaves what is being typed; without a picked one nothing happens', async () => {
  const server = await freshApp(OWNER);
  draw(<AccountScreen />);
  await shown('Воронцов Андрей Павлович');
  type('Фамилия', 'Лунин');
  // An empty list stands for a picker closed without a choice; after it no request but GET may
  // have been made.
  jest.mocked(pickMedia).mockResolvedValueOnce([]);
  press('Сменить фото профиля');
  await waitFor(() => expect(screen.getByRole('button', { name: 'Снять фото' })).toBeEnabled());
  expect(server.calls.filter(({ method }) => method !== 'GET')).toEqual([]);

  // From here on each pick gives a file. The first upload is answered with 413 and the second goes
  // through.
  jest.mocked(pickMedia).mockResolvedValue([{ uri: 'file:///me', fileName: 'me.jpg', type: 'image' }]);
  server.fail('POST users/', { status: 413 });
  press('Снять фото');
  expect(await shown(/^Файл слишком большой/)).toBeTruthy();
  press('Снять фото');
  expect(await shown('Фото обновлено')).toBeTruthy();
  expect(pickMedia).toHaveBeenLastCalledWith({ source: 'camera', quality: 0.8 });
  // A source among the server's files shows that the profile was read again after the upload,
  // while the next line checks that this reading left the typed surname alone.
  await waitFor(() => expect(screen.UNSAFE_getByType(Image).props.source).toMatch(/files/));
  expect(screen.getByLabelText('Фамилия').props.value).toBe('Лунин');
});

test('a newcomer without an organization edits the profile, and finds nothing of an organization', async () => {
  const server = await freshApp(WORKER);
  for (const user of server.db.users) user.organization_id = null;
  // The session already held has to agree with the server's records. setState merges, so the rest
  // of the session stays as it was.
  useSessionStore.setState({ organizationId: undefined });
  draw(<AccountScreen />);
  expect(await shown('Кравцов Илья Сергеевич')).toBeTruthy();
  expect(screen.queryByText('Контроль записей')).toBeNull();
  press('Реквизиты организации для УПД');
  expect(await shown('Вы пока не состоите в организации')).toBeTruthy();
});

test('who could not be told at the sign-in is asked for again before an organization is denied', async () => {
  const server = await freshApp(OWNER);
  // Forgets who the user is, so the row has to read the session before it can tell whether there
  // is an organization.
  resetSession();
  draw(<AccountScreen />);
  await shown('Воронцов Андрей Павлович');
  // Set only after the profile is shown, so that it meets the reading of the session and not that
  // of the profile. The first press then reports the failure, and the second reads the session and
  // opens the sheet.
  server.fail('GET users/me', { drop: true });
  press('Реквизиты организации для УПД');
  expect(await shown('Не удалось загрузить профиль')).toBeTruthy();
  press('Реквизиты организации для УПД');
  expect(await screen.findByLabelText('КПП')).toBeTruthy();
  expect(screen.queryByText('Вы пока не состоите в организации')).toBeNull();
});

test('signing out asks first, and names the changes that would be lost', async () => {
  const server = await freshApp(OWNER);
  draw(<AccountScreen />);
  await shown('Воронцов Андрей Павлович');
  press('Выйти из аккаунта');
  expect(await shown('Выйти из аккаунта?')).toBeTruthy();
  press('Отмена');
  // The dropped request leaves one change waiting, which the question about signing out then has
  // to count.
  server.fail('PATCH users/', { drop: true });
  press('Сохранить профиль');
  await shown('Нет сети — изменение сохранено и отправится автоматически');
  press('Выйти из аккаунта');
  expect(await shown('Не отправлено изменений: 1. При выходе они пропадут.')).toBeTruthy();
  expect(useAuthStore.getState().isAuthenticated).toBe(true);
  // The name is matched as a whole, so this is the button of the question and not 'Выйти из
  // аккаунта'.
  press('Выйти');
  await waitFor(() => expect(useAuthStore.getState().isAuthenticated).toBe(false));
});

test('the password is changed by a code, without leaving the screen', async () => {
  await freshApp(OWNER);
  draw(<AccountScreen />);
  await shown('Воронцов Андрей Павлович');
  press('Сменить пароль');
  // The profile card has a field with this label too; the sheet is drawn after it, so its field is
  // the last. The fallback to screen.root is there for the type, as at() may give undefined.
  fireEvent.changeText(screen.getAllByLabelText('Телефон').at(-1) ?? screen.root, '8 999 000-00-00');
  press('Получить код');
  await shown('Режим разработки: код 4321');
  type('Новый пароль', 'novyi2026');
  press('Изменить пароль');
  expect(await shown('Пароль изменён')).toBeTruthy();
  expect(screen.queryByLabelText('Новый пароль')).toBeNull();
  screen.unmount();
  // Signing in with the new password shows that the server took it, not merely that the screen
  // said so.
  expect(await useAuthStore.getState().signIn('owner', 'novyi2026')).toBe(true);
});
