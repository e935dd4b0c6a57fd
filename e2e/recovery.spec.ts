/*
 * Takes a new account through registration, a forgotten password and the first sign-in, with each
 * form first refusing a bad password. The login and the e-mail come from the clock, so every run
 * registers someone new. The reset link is built from the token in the sandbox settings, after the
 * letter has been requested.
 */
import { expect, test } from '@playwright/test';
import settings from '../sandbox/settings.json' with { type: 'json' };

test('a newcomer registers, forgets the password, sets a new one by the link of the letter, and signs in', async ({
  page,
  isMobile,
}) => {
  // Runs for the mobile project alone; two runs at once would compete for the single link.
  test.skip(!isMobile, 'the sandbox knows one recovery link at a time');
  const now = Date.now();
  const login = `new${now}`;
  // Screens visited earlier may stay in the document with fields of the same label, so hidden ones
  // are left out.
  const field = (label: string) => page.getByLabel(label, { exact: true }).filter({ visible: true });

  await page.goto('/login');
  await page.getByRole('link', { name: 'Зарегистрироваться' }).click();
  await field('Имя').fill('Лев');
  await field('Фамилия').fill('Орехов');
  // A 9 and the last nine digits of the clock make ten: 1700000123456 gives 9000123456.
  await field('Телефон').fill(`9${String(now).slice(-9)}`);
  await field('E-mail').fill(`${login}@example.test`);
  await field('Логин').fill(login);
  await field('Пароль').fill('12345');
  await page.getByRole('button', { name: 'Зарегистрироваться' }).click();
  await expect(page.getByText('Пароль — минимум 6 символов')).toBeVisible();
  // Six digits are enough here, while the reset form below also wants letters.
  await field('Пароль').fill('123456');
  await page.getByRole('button', { name: 'Зарегистрироваться' }).click();
  await expect(page.getByText('Аккаунт создан. Войдите с указанным логином.')).toBeVisible();
  await page.getByRole('button', { name: 'Перейти ко входу' }).click();

  await page.getByRole('link', { name: 'Забыли пароль?' }).click();
  await field('E-mail аккаунта').fill(`${login}@example.test`);
  await page.getByRole('button', { name: 'Отправить ссылку' }).click();
  await expect(page.getByText('Если email зарегистрирован')).toBeVisible();

  await page.goto(`/reset-password/${settings.resetToken}`);
  const change = page.getByRole('button', { name: 'Изменить пароль' });
  await field('Новый пароль').fill('abcdef');
  await change.click();
  await expect(page.getByText('Пароль должен содержать буквы и цифры')).toBeVisible();
  // Letters and a digit pass the first rule, and the still empty repeat field then fails the
  // second.
  await field('Новый пароль').fill('abcdef1');
  await change.click();
  await expect(page.getByText('Пароли не совпадают')).toBeVisible();
  await field('Повторите пароль').fill('abcdef1');
  await change.click();
  await expect(page.getByText('Пароль изменён — войдите с новым паролем')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Вход' })).toBeVisible();

  // Signing in with the new password shows that the link changed this very account.
  await field('Логин').fill(login);
  await field('Пароль').fill('abcdef1');
  await page.getByRole('button', { name: 'Войти' }).click();
  await expect(page).toHaveURL('/');
  await expect(page.getByText('Лев')).toBeVisible();
});
