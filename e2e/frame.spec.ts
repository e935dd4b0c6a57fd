/*
 * Checks what surrounds the screens: the search, the folding of the home screen's chapters, and
 * the way to the install page. The search walk steers the network itself, holding back one reply
 * and making up another, so that the order of replies and the address of a result don't depend on
 * the server.
 */
import { expect, test } from '@playwright/test';
import { signIn } from './signIn';

test('the search keeps to what was typed last, says when nothing is found, and opens a result', async ({ page }) => {
  await signIn(page);
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  // The reply to the first query waits here until release is called, so it is sure to arrive after
  // the reply to the second.
  await page.route(
    (url) => url.searchParams.get('q') === 'ар',
    async (route) => {
      await held;
      await route.continue();
    },
  );
  await page.getByRole('button', { name: 'Поиск по CRM' }).click();
  const box = page.getByPlaceholder('Материал, техника, человек');
  const asked = page.waitForRequest(/search/);
  const late = page.waitForResponse((reply) => new URL(reply.url()).searchParams.get('q') === 'ар');
  await box.fill('ар');
  // The second text may be typed only once the first query has gone out, or there might be no late
  // reply to test.
  await asked;
  await box.fill('арматура');
  const results = page.getByRole('dialog').getByRole('button', { name: ': ' });
  await expect(results.filter({ hasText: 'Арматура А500С 12 мм' })).toBeVisible();
  const shown = await results.allTextContents();
  release();
  // The late body has to be read to its end before the list is compared, or an unchanged list
  // would prove nothing.
  await (await late).finished();
  expect(await results.allTextContents()).toEqual(shown);
  await box.fill('ыыы');
  await expect(page.getByText('Ничего не найдено по запросу «ыыы».')).toBeVisible();
  await page.route(
    (url) => url.searchParams.get('q') === 'ПН-2',
    (route) => route.fulfill({ json: [{ type: 'receipt', id: '2', title: 'ПН-2', path: '/create' }] }),
  );
  await box.fill('ПН-2');
  await page.getByRole('button', { name: 'Документы поступления: ПН-2' }).click();
  await expect(page).toHaveURL('/create');
  await expect(box).toBeHidden();
});

test('folded chapters of the home screen stay folded after a reload', async ({ page }) => {
  await signIn(page);
  const materials = page.getByRole('button', { name: /^Материалы.*Движения/ });
  await page.getByRole('button', { name: 'Учёт: 5 разделов' }).click();
  await page.reload();
  await expect(materials).toBeHidden();
  await page.getByRole('button', { name: 'Развернуть все главы' }).click();
  await expect(materials).toBeVisible();
});

test('a stranger finds the install page from the sign-in, and the way back', async ({ page, isMobile }) => {
  await page.goto('/login');
  await page.getByRole('link', { name: 'Установить приложение' }).click();
  await expect(page.getByRole('heading', { name: 'Установить приложение' })).toBeVisible();
  // A phone is expected to show no QR codes, a wide window two.
  await expect(page.getByRole('img', { name: 'QR-код' })).toHaveCount(isMobile ? 0 : 2);
  await page.getByRole('button', { name: 'Назад' }).click();
  await expect(page).toHaveURL('/login');
});
