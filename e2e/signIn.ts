import type { Page } from '@playwright/test';
import settings from '../sandbox/settings.json' with { type: 'json' };

/** Opens the home screen as the organization's owner. */
export async function signIn(page: Page) {
  const [owner] = settings.accounts;
  await page.goto('/login');
  await page.getByLabel('Логин', { exact: true }).fill(owner?.username ?? '');
  await page.getByLabel('Пароль', { exact: true }).fill(owner?.password ?? '');
  await page.getByRole('button', { name: 'Войти' }).click();
  await page.waitForURL('/');
}
