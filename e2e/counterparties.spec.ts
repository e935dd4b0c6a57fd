/*
 * Follows money in both directions: a debt to a supplier is paid in full, and a service sold to a
 * client is paid by half. The API prepares what isn't under test, and the rest goes through the
 * screens. Each test marks its names with the project and the time, then searches by them, so
 * records of other runs don't disturb the counts.
 */
import { expect, type Page, test } from '@playwright/test';
import { pressLast } from './controls';
import { signIn, signInToApi } from './signIn';

const MATERIALS = 'organizations/org-1/materials';

const shown = (page: Page, text: string) => page.getByText(text).filter({ visible: true });

test('a supplier’s debt is paid from its card, and the statement is downloaded', async ({ page, request }, info) => {
  // Both sizes share one server.
  const title = `Поставщик ${info.project.name}-${Date.now()}`;
  const post = await signInToApi(request);
  const supplier = await post('counterparties/', { title, organization_id: 'org-1' });
  // One delivery at 12 500,50 taken on credit, so exactly this sum is owed once the receipt is
  // confirmed.
  const { receipt_id } = await post(`${MATERIALS}/import/confirm`, {
    counterparty_id: supplier.id,
    settlement_mode: 'credit',
    items: [{ item_type: 'service', title: 'Доставка', quantity: 1, price: 12500.5 }],
  });
  // The steps run one after the other, since a receipt is submitted before it is confirmed.
  for (const step of ['submit', 'confirm']) await post(`${MATERIALS}/receipts/${receipt_id}/${step}`);

  await signIn(page);
  await page.goto(`/counterparty/${supplier.id}`);
  await page.getByText('12 500,50 ₽ · сверка и оплата').click();
  // The label's parent holds the sum too. A locator is looked up anew at each use, so the same one
  // serves before and after the payment.
  const debt = page.getByText('Мы должны', { exact: true }).locator('..');
  await expect(debt).toContainText('12 500,50 ₽');

  await pressLast(page, 'Оплатить поставщику');
  // Names match exactly, so this can't press «Оплатить поставщику» again.
  await pressLast(page, 'Оплатить');
  await expect(page.getByText('Оплата поставщику проведена')).toBeVisible();
  // The parent's text joins label and sum with no space. Anchored this way, a sum that merely ends
  // in 0,00 doesn't pass.
  await expect(debt).toHaveText(/^Мы должны0,00 ₽/);

  // The wait starts before the press, or a quick download could be missed.
  const download = page.waitForEvent('download');
  await pressLast(page, 'Скачать Excel');
  expect((await download).suggestedFilename()).toMatch(new RegExp(`^Сверка_${title}_\\d{4}-\\d\\d-\\d\\d\\.xlsx$`));

  await pressLast(page, 'Назад');
  await expect(shown(page, 'Реквизиты')).toBeVisible();
  await expect(page.getByText('сверка и оплата')).toBeHidden();
});

test('a service of the price list is accrued and half paid', async ({ page, request }, info) => {
  const mark = `${info.project.name}-${Date.now()}`;
  const post = await signInToApi(request);
  await post('counterparties/', { title: `Клиент ${mark}`, organization_id: 'org-1' });

  await signIn(page);
  await page.goto('/services');
  await pressLast(page, 'Прайс');
  await pressLast(page, 'Добавить услугу в прайс');
  await page.getByLabel('Название', { exact: true }).fill(`Выезд ${mark}`);
  await page.getByLabel('Продажная цена, ₽').fill('1 500');
  await pressLast(page, 'Сохранить');
  await expect(page.getByText('Услуга добавлена в прайс')).toBeVisible();

  await pressLast(page, 'Начислить услугу');
  // The pattern fits only the start of the name, as the rest can change with the chosen value.
  await pressLast(page, /^Услуга из прайса/);
  await pressLast(page, `Выезд ${mark} · 1 500,00 ₽`);
  await pressLast(page, /^Клиент:/);
  await page.getByPlaceholder('Поиск…', { exact: true }).fill(mark);
  await pressLast(page, `Клиент ${mark}`);
  await page.getByLabel('Количество').fill('2');
  await pressLast(page, 'Начислить');
  await expect(page.getByText('Услуга начислена')).toBeVisible();

  await pressLast(page, 'Начисления');
  await page.getByPlaceholder('Поиск: услуга').fill(mark);
  await expect(page.getByRole('button', { name: /^Оплатить УС-/ })).toHaveCount(1);
  await pressLast(page, /^Оплатить УС-/);
  // Two visits at 1 500 make 3 000; paying 1 500 leaves 1 500, the sum expected under the debts.
  await page.getByLabel('Сумма, ₽').fill('1500');
  await pressLast(page, 'Провести оплату');
  await expect(shown(page, 'Частично оплачено')).toBeVisible();

  await pressLast(page, 'Долги');
  await expect(page.getByText(`Клиент ${mark}`).locator('../..')).toContainText('1 500,00 ₽');

  await page.goto('/money');
  await page.getByPlaceholder('Поиск: статья').fill(mark);
  await expect(page.getByText('Найдено: 1', { exact: true })).toBeVisible();
  // The money screen must show the payment, not the whole accrual: 1 500 and not 3 000.
  await expect(page.getByRole('button', { name: /^Поступление на 1 500,00 ₽/ })).toContainText('+ 1 500,00 ₽');
});
