/*
 * Turns what was typed at registration into the form that is sent, and names its first fault.
 * `accountFault` relies on the trimming in `toSignUp`: it tests for empty strings, so untrimmed
 * blanks would pass as filled.
 */
import type { SignUpForm } from '@/api/account/account';
import { normalizePhone } from '@/core/text/parse';

export const emptyAccount = { name: '', surname: '', patronymic: '', phone: '', email: '', username: '', password: '' };

type Typed = typeof emptyAccount;

export const toSignUp = (typed: Typed): SignUpForm => ({
  name: typed.name.trim(),
  surname: typed.surname.trim(),
  patronymic: typed.patronymic.trim() || null,
  phone_number: normalizePhone(typed.phone),
  email: typed.email.trim(),
  username: typed.username.trim(),
  password: typed.password,
});

/** What keeps an account from being made; of several faults the first. */
export function accountFault({ name, surname, phone_number, email, username, password }: SignUpForm) {
  if (!name || !surname) return 'Укажите имя и фамилию';
  if (!phone_number) return 'Укажите телефон';
  if (!email.includes('@')) return 'Укажите корректный email';
  if (!username) return 'Укажите логин';
  // The password isn't trimmed, so blanks count: ' 2345 ' is 6 long and passes.
  if (password.length < 6) return 'Пароль — минимум 6 символов';
  return undefined;
}
