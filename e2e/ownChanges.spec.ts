/*
 * Checks that a list covered by a card comes back where it was left, and that a payment with an
 * unknown outcome is sent once. Each test signs in for itself and shares no state with the other.
 */
import { expect, test } from '@playwright/test';
import { button, fill, press, pressLast } from './controls';
import { signIn } from './signIn';

test('a covered list keeps its scroll position', async ({ page }) => {
  await signIn(page);
  await page.goto('/money');
  const rows = button(page, /открыть карточку$/);
  const scrolled = () =>
    page.evaluate(() => Math.max(...[...document.querySelectorAll('div')].map(({ scrollTop }) => scrollTop)));
  await rows.first().hover();
  await page.mouse.wheel(0, 1500);
  await expect.poll(scrolled).toBe(1500);
  // A real click would first scroll to the row.
  await rows.first().dispatchEvent('click');
  await expect(page).toHaveURL(/money\/./);
  // The covered rows may stay in the document, so the count takes the visible ones.
  await expect(rows.filter({ visible: true })).toHaveCount(0);
  await page.goBack();
  await expect(rows.first()).toBeVisible();
  expect(await scrolled()).toBe(1500);
});

test('Enter doesn’t repeat a payment that may have arrived while the debt can’t be read anew', async ({ page }) => {
  await signIn(page);
  await page.goto('/settlement/counterparty-1');
  await press(page, 'Оплатить поставщику');
  await fill(page, 'Сумма, ₽', '100');
  let payments = 0;
  // The first POST is counted before the answer is chosen, so it gets a 504 itself and never
  // reaches the server. Every later API request fails too, the reading of the debt included.
  await page.route('**/api/**', (route) => {
    if (route.request().method() === 'POST') payments += 1;
    // The debt is read once more just before it is paid.
    return payments ? route.fulfill({ status: 504, body: '' }) : route.continue();
  });
  await pressLast(page, 'Оплатить');
  await expect(page.getByRole('dialog').getByRole('button', { name: 'Повторить' })).toBeVisible();
  await page.getByLabel('Сумма, ₽', { exact: true }).press('Enter');
  await pressLast(page, 'Отмена');
  expect(payments).toBe(1);
});
