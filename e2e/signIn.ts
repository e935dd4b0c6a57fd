import type { Page } from '@playwright/test';
import settings from '../sandbox/settings.json' with { type: 'json' };

/** Opens the home screen as the organization's owner, or as another account of the sandbox. */
export async function signIn(page: Page, username = 'owner', password?: string) {
  const account = settings.accounts.find((one) => one.username === username);
  await page.goto('/login');
  await page.getByLabel('Логин', { exact: true }).fill(username);
  await page.getByLabel('Пароль', { exact: true }).fill(password ?? account?.password ?? '');
  await page.getByRole('button', { name: 'Войти' }).click();
  await page.waitForURL('/');
}
