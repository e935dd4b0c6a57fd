/*
 * Walks through the admin screen in a real browser: one test creates, blocks and turns away a
 * user, the other queues a new direction while offline. Each starts from signIn and names its data
 * after the current time, so runs against one server don't collide. The first test keeps the
 * administrator in one browser context and opens others for the user.
 */
import { expect, type Page, test } from '@playwright/test';
import { signIn } from './signIn';

/**
 * Fills in the sign-in form by hand and doesn't wait for the outcome, so that the caller can
 * expect either a greeting or a refusal.
 */
async function enter(page: Page, login: string, password: string) {
  await page.goto('/login');
  await page.getByLabel('Логин', { exact: true }).fill(login);
  await page.getByLabel('Пароль', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Войти' }).click();
}

test('a new user signs in, is blocked, and is refused', async ({ page, browser }) => {
  const now = String(Date.now());
  const login = `novik${now}`;
  // The last ten digits of the time in milliseconds: 1767225600123 gives 7225600123, typed below
  // as 8 (722) 560-01-23 and expected in the list as +77225600123.
  const digits = now.slice(-10);
  await signIn(page);
  await page.goto('/admin');
  await page.getByRole('button', { name: 'Создать пользователя' }).click();
  const phone = digits.replace(/(...)(...)(..)(..)/, '8 ($1) $2-$3-$4');
  const texts = { Имя: 'Семён', Фамилия: 'Новиков', Телефон: phone, 'E-mail': `${login}@example.test` };
  for (const [label, text] of Object.entries({ ...texts, Логин: login, Пароль: 'kran2026' })) {
    await page.getByLabel(label, { exact: true }).fill(text);
  }
  await page.getByRole('button', { name: 'Роль: без роли' }).click();
  await page.getByRole('button', { name: 'Механик' }).click();
  await page.getByRole('button', { name: 'Создать', exact: true }).last().click();
  await expect(page.getByText('Пользователь создан')).toBeVisible();

  // A context of its own has its own cookies and storage, so the administrator stays signed in on
  // the first page.
  const newcomer = await (await browser.newContext()).newPage();
  await enter(newcomer, login, 'kran2026');
  await expect(newcomer.getByText('Здравствуйте, Семён')).toBeVisible();

  await page.getByPlaceholder('Поиск: ФИО, логин, телефон…').fill(login);
  await expect(page.getByText(`@${login} · Механик · +7${digits}`)).toBeVisible();
  await page.getByRole('button', { name: 'Заблокировать' }).click();
  await expect(page.getByText('Семён Новиков потеряет доступ ко всем клиентам до разблокировки.')).toBeVisible();
  // The row's button has the same name as the one that confirms, so the last is taken.
  await page.getByRole('button', { name: 'Заблокировать' }).last().click();
  await expect(page.getByText('заблокирован', { exact: true })).toBeVisible();

  // Another empty context, so that this sign-in can't lean on the session opened before the block.
  const again = await (await browser.newContext()).newPage();
  await enter(again, login, 'kran2026');
  await expect(again.getByText('Учётная запись заблокирована')).toBeVisible();
});

test('a direction made without a network is sent when it is back', async ({ page, context }) => {
  const title = `Кровля ${Date.now()}`;
  await signIn(page);
  await page.goto('/admin');
  await page.getByRole('button', { name: 'Направления' }).click();
  await expect(page.getByText('Инженерные сети')).toBeVisible();
  // The network goes only after the list is on the screen.
  await context.setOffline(true);
  await page.getByRole('button', { name: 'Создать направление' }).click();
  await page.getByLabel('Название', { exact: true }).fill(title);
  await page.getByRole('button', { name: 'Создать', exact: true }).last().click();
  await expect(page.getByText('Нет сети · изменений в очереди: 1')).toBeVisible();
  await context.setOffline(false);
  // The reload must wait for the queue's notices to go; after it, the page has to load the
  // direction anew.
  await expect(page.getByText(/изменений в очереди|Ждут отправки/)).toBeHidden();
  await page.reload();
  await page.getByRole('button', { name: 'Направления' }).click();
  await expect(page.getByText(title)).toBeVisible();
});
