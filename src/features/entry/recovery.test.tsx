/*
 * Walks through registration and the ways to recover an account, typing and pressing as a user
 * would against the sandbox server. Most flows end by signing in with the new password, which
 * proves that the server took the change and not just that a text appeared. `server.fail` prepares
 * a reply in advance, so it has to come before the press it is meant for.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { draw, settle } from '@tests/draw';
import { freshApp } from '@tests/sandbox';
import { useAuthStore } from '@/core/session/auth';
import { RecoverUsernameScreen } from './RecoverUsernameScreen';
import { RecoveryScreen } from './RecoveryScreen';
import { RegisterScreen } from './RegisterScreen';
import { ResetPasswordScreen } from './ResetPasswordScreen';

/**
 * Changed in place by the test of the letter's link; without a token at first, so that the missing
 * one can be reported.
 */
const mockParams: { token?: string } = {};
jest.mock('expo-router', () => ({ router: { replace: jest.fn() }, useLocalSearchParams: () => mockParams }));

const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const signIn = (login: string, password: string) => useAuthStore.getState().signIn(login, password);

test('a new account is made once, and signs in; a refusal keeps what was typed', async () => {
  const server = await freshApp();
  draw(<RegisterScreen />);
  type('Имя', 'Лев');
  type('Фамилия', 'Орехов');
  type('Телефон', '999 555 00 00');
  type('E-mail', 'lev@example.test');
  // The sandbox already has this login, which brings the first refusal.
  type('Логин', 'owner');
  type('Пароль', 'parol1');
  press('Зарегистрироваться');
  await settle();
  expect(screen.getByText('Этот логин уже занят')).toBeTruthy();
  type('Логин', 'lev');
  // Here the request gets no reply at all, so the general text is expected instead of a reason
  // from the server.
  server.fail('POST users/signup', { drop: true });
  press('Зарегистрироваться');
  await settle();
  expect(screen.getByText('Не удалось зарегистрироваться')).toBeTruthy();
  // Emptied so that the count below covers just the double press, not the two failed attempts.
  server.calls.length = 0;
  const button = screen.getByRole('button', { name: 'Зарегистрироваться' });
  fireEvent.press(button);
  // Pressed again before the first request has settled; the second press must send nothing.
  fireEvent.press(button);
  await settle();
  expect(screen.getByText('Аккаунт создан. Войдите с указанным логином.')).toBeTruthy();
  expect(server.sent('POST users/signup')).toHaveLength(1);
  expect(await signIn('lev', 'parol1')).toBe(true);
});

test('the link of a letter sets a new password, and is spent by that', async () => {
  const server = await freshApp();
  draw(<RecoveryScreen />);
  press('Отправить ссылку');
  expect(screen.getByText('Укажите email')).toBeTruthy();
  type('E-mail аккаунта', ' owner@example.test ');
  press('Отправить ссылку');
  await settle();
  expect(screen.getByText(/^Если email зарегистрирован/)).toBeTruthy();
  screen.unmount();

  draw(<ResetPasswordScreen />);
  press('Изменить пароль');
  expect(screen.getByText('Ссылка недействительна: в ней нет токена сброса')).toBeTruthy();
  mockParams.token = 'new-password';
  // The mocked parameters are read on render, so the new token takes effect with this redraw.
  screen.rerender(<ResetPasswordScreen />);
  type('Новый пароль', 'Zamena1');
  type('Повторите пароль', 'Zamena1');
  server.fail('POST users/reset_password/new-password', { status: 500 });
  press('Изменить пароль');
  await settle();
  expect(screen.queryByText(/ссылка могла истечь/)).toBeNull();
  // The prepared failure served one request, so the next press succeeds; the count starts from
  // here.
  server.calls.length = 0;
  press('Изменить пароль');
  await settle();
  expect(screen.getByText('Пароль изменён — войдите с новым паролем')).toBeTruthy();
  // The submit key gets past a disabled button, so both ways of sending again are tried on the
  // spent link.
  fireEvent(screen.getByLabelText('Повторите пароль'), 'submitEditing');
  press('Изменить пароль');
  await settle();
  expect(server.sent('POST users/reset_password/new-password')).toHaveLength(1);
  expect(await signIn('owner', 'Zamena1')).toBe(true);
});

test('by SMS: a code that comes with the reply waits for the new password; a change of mode keeps what was typed', async () => {
  const server = await freshApp();
  draw(<RecoveryScreen />);
  press('По SMS');
  press('Получить код');
  expect(screen.getByText('Укажите телефон')).toBeTruthy();
  type('Телефон', '8 (999) 000-00-01');
  press('Получить код');
  await settle();
  expect(screen.getByText('Режим разработки: код 4321')).toBeTruthy();
  // The code came with the reply, yet nothing is verified at once: a new password is still needed.
  expect(server.calls.map(({ path }) => path)).toEqual(['users/reset_password_sms']);
  press('Изменить пароль');
  expect(screen.getByText('Новый пароль — минимум 6 символов')).toBeTruthy();
  type('Код из SMS', '0000');
  // Cyrillic letters and a blank are accepted here, though `newPasswordFault` would refuse them
  // for the link of a letter.
  type('Новый пароль', 'смена 1');
  press('Изменить пароль');
  await settle();
  expect(screen.getByText('Неверный код')).toBeTruthy();

  // Choosing the current mode again starts over: the error and the code field go, but the typed
  // code is kept.
  press('По SMS');
  expect(screen.queryByText('Неверный код')).toBeNull();
  expect(screen.queryByLabelText('Код из SMS')).toBeNull();
  // An empty reply carries no code, so the typed '0000' must still be in the field afterwards.
  server.fail('POST users/reset_password_sms', { status: 200, body: '' });
  press('Получить код');
  await settle();
  expect(screen.getByText('Код отправлен по SMS')).toBeTruthy();
  expect(screen.getByLabelText('Код из SMS').props.value).toBe('0000');
  // The blanks around the code must not spoil it.
  type('Код из SMS', ' 4321 ');
  press('Изменить пароль');
  await settle();
  expect(screen.getByText('Пароль изменён — войдите с новым паролем')).toBeTruthy();
  // The phone typed above belongs to this account, so its password is the one that changed.
  expect(await signIn('prorab', 'смена 1')).toBe(true);
});

test('a forgotten login is mailed; a server out of reach is said, and the button sends again', async () => {
  const server = await freshApp();
  draw(<RecoverUsernameScreen />);
  type('E-mail аккаунта', 'owner@example.test');
  server.fail('POST users/recover_username', { drop: true });
  press('Отправить логин');
  await settle();
  expect(screen.getByText('Не удалось отправить')).toBeTruthy();
  press('Отправить логин');
  await settle();
  // A new attempt has to remove the old failure, not just add its own text.
  expect(screen.queryByText('Не удалось отправить')).toBeNull();
  expect(screen.getByText('Если email зарегистрирован — логин отправлен на почту')).toBeTruthy();
});
