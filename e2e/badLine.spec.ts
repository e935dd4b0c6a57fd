/*
 * Checks how the app behaves on a bad connection: queued changes are sent later, an expired
 * sign-in leads back to the form, and sheets still offer their lists offline. The first test
 * chains keepWarehouse, openLoaded and reconnect, which must run in that order: the first
 * overrides navigator.onLine, the second opens a screen under that override, the third lifts it.
 * The queue is watched through localStorage.
 */
import { expect, type Page, test } from '@playwright/test';
import { button, fill, pressLast, shown } from './controls';
import { signIn } from './signIn';

/**
 * Gives null when the key is absent, so the wait for null below means that the key has been
 * removed, not that it holds an empty list.
 */
const waiting = (page: Page) => page.evaluate(() => localStorage.getItem('crm_offline_queue'));

/** Leaves a new warehouse waiting and due; the pages opened after it believe that there is no network. */
async function keepWarehouse(page: Page, title: string) {
  await page.goto('/places?new=place');
  await fill(page, 'Название', title);
  await page.context().setOffline(true);
  await pressLast(page, 'Создать');
  await shown(page, 'Нет сети · изменений в очереди: 1');
  // Runs in each document opened from now on, not in the current one. Without `configurable`,
  // reconnect couldn't redefine the property and would throw.
  await page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { value: false, configurable: true }));
  // The app is unloaded before the network returns; left open, it would get the browser's own
  // `online` event and could send the queue too early.
  await page.goto('about:blank');
  await page.context().setOffline(false);
}

/** Opens a screen and waits until it has read all that it reads. */
async function openLoaded(page: Page, address: string) {
  let [asked, ended] = [0, 0];
  await page.goto('about:blank');
  // Each matching call adds 1, any other adds 0; `users/me` stays out of both counts.
  page.on('request', (call) => (asked += Number(/\/api\/(?!users\/me)/.test(call.url()))));
  page.on('requestfinished', (call) => (ended += Number(/\/api\/(?!users\/me)/.test(call.url()))));
  await page.goto(address);
  // Before the first request both counts are 0 and equal, hence `asked > 0`. A request that fails
  // never counts as ended, so the poll would time out.
  await expect.poll(() => asked > 0 && asked === ended).toBe(true);
}

const reconnect = (page: Page) =>
  page.evaluate(() => {
    // The real network is already back, so the page must be told by hand: first the value, then
    // the event, as a listener may read the value.
    Object.defineProperty(navigator, 'onLine', { value: true });
    window.dispatchEvent(new Event('online'));
  });

test('what waits goes out when the network returns, on a screen without the banner too', async ({ page }, info) => {
  const title = `Склад из задачи, ${info.project.name} ${Date.now()}`;
  await signIn(page);
  await keepWarehouse(page, title);
  await openLoaded(page, '/tasks/task-1');
  expect(await waiting(page)).toContain(title);
  await reconnect(page);
  await expect.poll(() => waiting(page)).toBeNull();
});

test('a sign-in that has run out leads to the sign-in screen', async ({ page }) => {
  await signIn(page);
  await page.route('**/api/**', (route) => route.fulfill({ status: 401, json: { detail: 'Не авторизован' } }));
  await page.goto('/places');
  await expect(button(page, 'Войти')).toBeVisible();
  await shown(page, 'Срок входа истёк — войдите снова');
});

const SHEETS = [
  { address: '/money', opener: 'Расход', steps: ['Контрагент'], field: /^Контрагент:/ },
  { address: '/services', opener: 'Начислить услугу', steps: [], field: /^Клиент/ },
  { address: '/docs/plans', opener: 'Новый план', steps: [], field: /^Объект/ },
];

for (const { address, opener, steps, field } of SHEETS) {
  test(`without a network, a sheet of ${address} has the lists of its screen`, async ({ page, context }) => {
    await signIn(page);
    await openLoaded(page, address);
    await context.setOffline(true);
    await button(page, opener).first().click();
    const sheet = page.getByRole('dialog');
    // Some fields appear only after a choice in the sheet: on /money, «Контрагент» is picked
    // first.
    for (const step of steps) await sheet.getByText(step, { exact: true }).click();
    await sheet.getByLabel(field).click();
    await expect(
      page
        .getByRole('dialog')
        .last()
        .getByText(/ООО|ЖК/)
        .first(),
    ).toBeVisible();
    await expect(page.getByText(/^Не удалось загрузить|^Не загружено/)).toHaveCount(0);
  });
}
