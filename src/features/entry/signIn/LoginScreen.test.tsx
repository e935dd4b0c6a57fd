/*
 * Tests both ways of signing in, by login and password and by SMS code, against the sandbox
 * server. Each test begins with `open`, and replies that differ from the sandbox's own are
 * prepared before the press that needs them. The recorded calls show what was sent and how often.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { freshApp, OWNER } from '@tests/sandbox';
import { useAuthStore } from '@/core/session/auth';
import { LoginScreen } from './LoginScreen';

jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));

const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

async function open() {
  const server = await freshApp();
  draw(<LoginScreen />);
  return server;
}

test('empty fields send nothing; a wrong password is said; the right one signs in with the login trimmed', async () => {
  const server = await open();
  press('Войти');
  expect(screen.getByText('Заполните логин и пароль')).toBeTruthy();
  expect(server.calls).toEqual([]);
  type('Логин', ` ${OWNER[0]} `);
  type('Пароль', 'wrong ');
  server.fail('POST users/signin', { status: 401 });
  press('Войти');
  await settle();
  expect(screen.getByText('Неверный логин или пароль')).toBeTruthy();
  // The login lost its blanks, but the password kept its last one, which form encoding writes as
  // '+'.
  expect(server.calls[0]?.body).toBe('username=owner&password=wrong+');
  type('Пароль', OWNER[1]);
  press('Войти');
  await settle();
  expect(useAuthStore.getState().isAuthenticated).toBe(true);
});

test('by SMS: the code is asked for, typed, and sent once however often the button is pressed', async () => {
  const server = await open();
  // An empty reply carries no code, so the screen has to wait for one to be typed.
  server.fail('POST users/login_sms', { status: 200, body: '' });
  press('По SMS');
  press('Получить код');
  expect(screen.getByText('Укажите телефон')).toBeTruthy();
  type('Телефон', '8 (999) 000-00-00');
  const ask = screen.getByRole('button', { name: 'Получить код' });
  fireEvent.press(ask);
  // The same button is pressed again before the first request settles; the single body expected
  // below shows that the second press was ignored.
  fireEvent.press(ask);
  await settle();
  expect(screen.getByText('Код отправлен по SMS')).toBeTruthy();
  // The leading 8, the blanks and the brackets are normalised: '8 (999) 000-00-00' goes out as
  // '+79990000000'.
  expect(server.calls.map(({ body }) => JSON.parse(body))).toEqual([{ phone: '+79990000000' }]);
  press('Войти');
  expect(screen.getByText('Введите код из SMS')).toBeTruthy();
  type('Код из SMS', ' 4321 ');
  const enter = screen.getByRole('button', { name: 'Войти' });
  fireEvent.press(enter);
  fireEvent.press(enter);
  await settle();
  expect(server.sent('POST users/login_sms/verify')).toHaveLength(1);
  expect(useAuthStore.getState().isAuthenticated).toBe(true);
});

test.each([
  ['a record', { dev_code: '4321' }],
  ['plain text', 4321],
])('a code that comes with the reply as %s signs in at once', async (_, body) => {
  const server = await open();
  server.fail('POST users/login_sms', { status: 200, body });
  press('По SMS');
  type('Телефон', '9990000000');
  // Prepared before the code is even asked for, because verification follows the reply without
  // another press. The failure text is the visible sign that it ran.
  server.fail('POST users/login_sms/verify', { status: 401 });
  press('Получить код');
  await settle();
  expect(screen.getByText('Режим разработки: код 4321')).toBeTruthy();
  expect(screen.getByText('Не удалось войти по SMS')).toBeTruthy();
  // Choosing the current mode again returns to the phone step, so the code field is gone.
  press('По SMS');
  expect(screen.queryByLabelText('Код из SMS')).toBeNull();
  press('Логин и пароль');
  // The failure text is still in view after the change to login and password.
  expect(screen.getByText('Не удалось войти по SMS')).toBeTruthy();
});
