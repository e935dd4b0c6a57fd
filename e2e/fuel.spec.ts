/*
 * Follows one refill through two users: the driver's side sends it for approval, the other user
 * accepts its expense in the money feed and then pays the driver back. The steps depend on each
 * other, since the payment button stays hidden until the expense is accepted. The refill is found
 * by its comment among the refills and by its sum in the feed.
 */
import { expect, test } from '@playwright/test';
import { signIn } from './signIn';

test('a refill bought by the driver is approved, and he is paid back once', async ({ page, browser }, { project }) => {
  // Both sizes share one server. The refill's comment doesn't reach the ledger, so it is known there by its sum.
  const mark = `${project.name}-${Date.now()}`;
  const isTable = project.name === 'wide';
  const cents = String(Date.now() % 100).padStart(2, '0');
  const price = `${isTable ? 71 : 72},${cents}`;
  // A hundred litres turn the price into the sum by moving the comma: 71,05 a litre gives 7
  // 105,00. The first figures differ between the two sizes, so they can't take each other's
  // expense.
  const sum = `${isTable ? '7 1' : '7 2'}${cents},00 ₽`;
  const pay = page.getByRole('button', { name: 'Возместить водителю' });
  const findRefill = async () => {
    await page.goto('/equipment?tab=fuel');
    await page.getByPlaceholder('Поиск: техника').fill(mark);
    // Waits until the search has narrowed the list to this one refill, so that later checks can't
    // match another's status.
    await expect(page.getByText(/^\d+ л · /)).toHaveCount(1);
  };

  const driver = await browser.newPage();
  await signIn(driver, 'prorab');
  await driver.goto('/equipment?tab=fuel');
  // The form proposes its machine, fuel and object from the tab's lists.
  await driver
    .getByText(/^\d+ л · /)
    .first()
    .waitFor();
  await driver.waitForLoadState('networkidle');
  await driver.getByRole('button', { name: 'Заправить' }).click();
  await driver.getByLabel('Количество, л', { exact: true }).fill('100');
  await driver.getByLabel('Цена за литр, ₽').fill(price);
  await driver.getByLabel('Комментарий').fill(mark);
  await driver.getByRole('button', { name: 'Отправить на согласование' }).click();
  await expect(driver.getByText('Заправка отправлена на согласование')).toBeVisible();
  await driver.close();

  await signIn(page);
  await findRefill();
  await expect(page.getByText('На согласовании')).toBeVisible();
  await expect(page.getByText(sum)).toBeVisible();
  await expect(pay).toBeHidden();

  await page.goto('/money');
  await page.getByPlaceholder('Поиск: статья').fill('требуется возмещение');
  await page
    .getByRole('button', { name: `Расход на ${sum} — открыть карточку` })
    .first()
    .click();
  await page.getByRole('button', { name: 'Принять расход' }).click();
  await expect(page.getByText('Расход принят')).toBeVisible();

  const payments: string[] = [];
  page.on('request', (request) => request.url().endsWith('/withdraw_funds') && payments.push(request.url()));
  await findRefill();
  await expect(page.getByText('В расходах')).toBeVisible();
  // The second click comes before the first payment can be confirmed, and the count of requests
  // below must still be one.
  await pay.dblclick();
  await expect(page.getByText('Возмещение водителю проведено')).toBeVisible();
  await expect(pay).toBeHidden();
  expect(payments).toHaveLength(1);
});
