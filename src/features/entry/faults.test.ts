/*
 * Checks the rules for new accounts and new passwords as plain functions, without a screen or a
 * server. The account cases run through `toSignUp` first, as the registration screen does.
 */
import { accountFault, emptyAccount, toSignUp } from './newAccount';
import { newPasswordFault } from './newPasswordFault';

/**
 * A valid account that the cases below spoil field by field. Its password reaches the minimum of 6
 * only because the two blanks count.
 */
const typed = {
  ...emptyAccount,
  name: ' Лев ',
  surname: 'Орехов',
  phone: '8 999 555-00-00',
  email: ' lev@example.test ',
  username: ' lev ',
  password: ' 2345 ',
};

test('an account is sent trimmed, with its phone in one form and the password as typed', () => {
  expect(toSignUp(typed)).toEqual({
    name: 'Лев',
    surname: 'Орехов',
    patronymic: null,
    phone_number: '+79995550000',
    email: 'lev@example.test',
    username: 'lev',
    password: ' 2345 ',
  });
});

// The rows with two faults pin the order: a blank name is reported before a missing phone, and a
// phone before an email.
test.each([
  [{}, undefined],
  [{ name: ' ', phone: '' }, 'Укажите имя и фамилию'],
  [{ surname: '' }, 'Укажите имя и фамилию'],
  [{ phone: 'нет', email: '' }, 'Укажите телефон'],
  [{ email: 'lev.example.test' }, 'Укажите корректный email'],
  [{ username: ' ' }, 'Укажите логин'],
  [{ password: '12345' }, 'Пароль — минимум 6 символов'],
])('an account with %j: %s', (change, fault) => {
  expect(accountFault(toSignUp({ ...typed, ...change }))).toBe(fault);
});

// 'пароль1' has a digit but no Latin letter and fails the second check; 'abc123я' passes that one
// and fails the third.
test.each([
  ['abc123', 'abc123', undefined],
  ['ab123', 'ab123', 'Пароль — минимум 6 символов'],
  ['abcdef', 'abcdef', 'Пароль должен содержать буквы и цифры'],
  ['123456', '123456', 'Пароль должен содержать буквы и цифры'],
  ['пароль1', 'пароль1', 'Пароль должен содержать буквы и цифры'],
  ['abc 123', 'abc 123', 'В пароле допустимы только латинские буквы и цифры'],
  ['abc123я', 'abc123я', 'В пароле допустимы только латинские буквы и цифры'],
  ['abc123', 'abc124', 'Пароли не совпадают'],
])('a new password %s, repeated as %s: %s', (password, repeated, fault) => {
  expect(newPasswordFault(password, repeated)).toBe(fault);
});
