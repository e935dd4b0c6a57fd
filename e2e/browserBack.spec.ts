import { expect, test } from '@playwright/test';
import { press } from './controls';
import { signIn } from './signIn';

test('“back” closes what lies on top, one by one, and then leaves the screen', async ({ page }) => {
  await signIn(page);
  await page.goto('/timesheet');
  // What lies before the first screen of a fresh page is another page, where all that was typed would be gone.
  await page.goto('/tools?new=tool');
  const title = page.getByLabel('Название', { exact: true });
  await title.fill('Дрель');
  await press(page, 'Календарь: Дата ввода в эксплуатацию');
  await expect(page.getByRole('button', { name: 'Месяц назад' })).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('button', { name: 'Месяц назад' })).toBeHidden();
  await expect(title).toHaveValue('Дрель');
  await page.goBack();
  await expect(title).toBeHidden();
  await expect(page).toHaveURL('/tools?new=tool');
  await page.goBack();
  await expect(page).toHaveURL('/timesheet');
  await page.goForward();
  await expect(page).toHaveURL('/tools?new=tool');
});
