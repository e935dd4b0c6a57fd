import { type APIRequestContext, expect, type Page } from '@playwright/test';
import settings from '../sandbox/settings.json' with { type: 'json' };

const passwordOf = (username: string) => settings.accounts.find((one) => one.username === username)?.password ?? '';

/** Opens the home screen as the organization's owner, or as another account of the sandbox. */
export async function signIn(page: Page, username = 'owner', password = passwordOf(username)) {
  await page.goto('/login');
  await page.getByLabel('Логин', { exact: true }).fill(username);
  await page.getByLabel('Пароль', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Войти' }).click();
  await page.waitForURL('/');
}

/** Signs in past the screens, and gives the way to make a walk's own records. */
export async function signInToApi(request: APIRequestContext, username = 'owner', password = passwordOf(username)) {
  const tokens = await (await request.post('/api/users/signin', { form: { username, password } })).json();
  const headers = { Authorization: `Bearer ${tokens.access_token}` };
  return async (path: string, data: object = {}) => {
    const reply = await request.post(`/api/${path}`, { headers, data });
    await expect(reply).toBeOK();
    return reply.json();
  };
}
