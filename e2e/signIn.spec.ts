/*
 * Checks the border between signed-in and signed-out use in one walk: a closed address, an empty
 * form, a sign-in, a reload and a sign-out. It fills the form itself, since the form is what it
 * tests.
 */
import { expect, test } from '@playwright/test';
import settings from '../sandbox/settings.json' with { type: 'json' };

const owner = settings.accounts[0];

test('a closed address leads to the sign-in; signed in, a reload keeps it; signed out, there is no way back', async ({
  page,
}) => {
  await page.goto('/tasks/17');
  await expect(page.getByRole('heading', { name: 'Вход' })).toBeVisible();
  await page.getByRole('button', { name: 'Войти' }).click();
  await expect(page.getByText('Заполните логин и пароль')).toBeVisible();
  await page.getByLabel('Логин', { exact: true }).fill(owner?.username ?? '');
  await page.getByLabel('Пароль', { exact: true }).fill(owner?.password ?? '');
  await page.keyboard.press('Enter');
  await expect(page.getByText(`Здравствуйте, ${owner?.name}`)).toBeVisible();
  // The sign-in ends on the home screen, not at the address asked for at the start.
  await expect(page).toHaveURL('/');
  await page.reload();
  await expect(page.getByText(`Здравствуйте, ${owner?.name}`)).toBeVisible();
  await page.goto('/account');
  await page.getByRole('button', { name: 'Выйти из аккаунта' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Выйти' }).click();
  await expect(page).toHaveURL('/login');
  // History still holds the account page, but going back must show the sign-in again.
  await page.goBack();
  await expect(page.getByRole('heading', { name: 'Вход' })).toBeVisible();
});
