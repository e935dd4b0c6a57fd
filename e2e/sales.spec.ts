/*
 * Sells materials in two ways: from stock on credit with delivery, and from transit, where the
 * goods must be received before they can be sold. Both tests create their own material, and a
 * shared helper fills the sale form without submitting it, so each can add its own details. The
 * totals include 22% on top of the entered prices.
 */
import { expect, type Page, type TestInfo, test } from '@playwright/test';
import { userOf } from './materialsUser';
import { signIn } from './signIn';

/** Both sizes share one server, so each walk sells a material of its own. */
const titleFor = (name: string, info: TestInfo) => `${name} ${info.project.name} ${Date.now()}`;

async function startSale(page: Page, title: string, from: string) {
  const { press, fill, choose } = userOf(page);
  // The caption may be the short or the long one, depending on the screen.
  await press(/^Продажа( материала)?$/);
  await choose(/^Контрагент:/, 'Жилстрой-Инвест');
  await choose(/^Откуда/, from);
  await choose(/^Материал:/, title);
  await fill('Количество', '1');
  await fill('Цена за ед., ₽', '100');
}

test('a sale on credit with a delivery is saved, marked as paid and printed', async ({ page }, info) => {
  const { press, fill, choose, post, createMaterial } = userOf(page);
  const title = titleFor('Щебень на продажу', info);
  await signIn(page);
  await createMaterial(title);
  await press('Провести движение');
  await choose(/^Материал:/, title);
  // Five pieces are received first, so the sale of one has stock to draw on.
  await fill('Количество', '5');
  await fill('Цена за единицу, ₽', '60');
  await choose(/^Куда/, 'Склад: Центральный склад');
  await post();

  await startSale(page, title, 'Склад: Центральный склад');
  await press(/^Оплата:/);
  await press('В долг (ожидает оплаты)');
  await page.getByRole('checkbox', { name: 'Доставка покупателю' }).click();
  await fill('Стоимость доставки покупателю, ₽', '50');
  // The delivery is taxed together with the goods: (100 + 50) × 1.22 = 183.
  await expect(page.getByText('Итого покупателю: 183,00 ₽')).toBeVisible();
  await press('Провести продажу');

  const card = page.getByRole('dialog');
  await expect(card.getByText('Итого 183,00 ₽')).toBeVisible();
  await expect(card.getByText('В долг — ожидает оплаты')).toBeVisible();
  await press('Отметить оплату');
  await press('Оплачено');
  await expect(card.getByText('счёт создан · оплата проведена')).toBeVisible();
  // The wait starts before the press; otherwise the download could begin unnoticed.
  const download = page.waitForEvent('download');
  await press('УПД PDF');
  expect((await download).suggestedFilename()).toMatch(/^upd-РН-\d+\.pdf$/);
});

test('goods sold from transit are received first, and the sale is back with every entry', async ({ page }, info) => {
  const { press, fill, createMaterial } = userOf(page);
  const field = (label: string) => page.getByLabel(label, { exact: true });
  const title = titleFor('Песок под заказ', info);
  await signIn(page);
  await createMaterial(title);
  await startSale(page, title, 'Склад: В пути');
  // Typed before the detour through the receipt, to show later that the half-filled sale has kept
  // it.
  await fill('Комментарий', 'к пятнице');
  await expect(page.getByText(/^Остаток на .*: 0 шт$/)).toBeVisible();

  await press('Оформить поступление в «В пути»');
  await expect(field('Комментарий')).toHaveValue('Закупка для продажи');
  // The receipt opens with the quantity of the sale filled in; the price is still to be entered.
  await expect(field('Количество')).toHaveValue('1');
  await fill('Цена за единицу, ₽', '60');
  await press('Провести');

  await expect(page.getByText(/^Остаток на .*: 1 шт$/)).toBeVisible();
  // The receipt had a comment of its own, and it must not replace the one of the sale.
  await expect(field('Комментарий')).toHaveValue('к пятнице');
  await press('Провести продажу');
  await expect(page.getByText(`1. ${title}`)).toBeVisible();
  // 100 × 1.22, with no delivery this time.
  await expect(page.getByText('Итого 122,00 ₽')).toBeVisible();
});
