/*
 * Walks the stock from three sides: a receipt, a transfer and its reversal; the way back through a
 * warehouse, a stock card and a movement; and an order that is received in part. The first and the
 * last create a material with a unique title, so their quantities start from nothing and can be
 * checked exactly. The shared steps come from userOf, whose post returns once the movement's form
 * has closed, so the balances are read afterwards.
 */
import { expect, test } from '@playwright/test';
import { userOf } from './materialsUser';
import { signIn } from './signIn';

/** A movement on the stock card: a row on a phone, a line of the table in a wide window. */
const ENTRY = /^Открыть (движение|карточку движения)/;

test('a new material is received, partly moved to an object, and the transfer is reversed', async ({ page }, info) => {
  // Both sizes share one server.
  const title = `Смесь ремонтная ${info.project.name} ${Date.now()}`;
  const { press, fill, choose, post, createMaterial } = userOf(page);

  await signIn(page);
  await createMaterial(title);

  await page.goto('/materials?tab=balances');
  await page.getByPlaceholder(/^Поиск: материал/).fill(title);
  // Shows that the new material has no balance yet, so all that appears below comes from these
  // movements.
  await expect(page.getByText(/^Ничего не найдено/)).toBeVisible();

  await press('Провести движение');
  await choose(/^Материал:/, title);
  await fill('Количество', '10');
  await fill('Цена за единицу, ₽', '350');
  await choose(/^Куда/, 'Склад: Центральный склад');
  await post();
  const rows = page.getByRole('button', { name: `Остаток: ${title}, открыть карточку` });
  // A list of one pattern also demands that there is exactly one row.
  await expect(rows).toHaveText([/Центральный склад.*10 шт · средняя 350,00\s₽.*3 500,00 ₽/]);

  await press('Провести движение');
  await press('Перемещение');
  await fill('Количество', '4');
  await choose(/^Откуда/, 'Склад: Центральный склад');
  await choose(/^Куда/, 'Объект: ');
  await post();
  // The average price moves along with the goods: 6 × 350 = 2 100 stays in the warehouse and 4 ×
  // 350 = 1 400 goes to the object.
  await expect(rows.filter({ hasText: 'Склад: ' })).toHaveText(/Остаток: 6 шт.*2 100,00 ₽/);
  await expect(rows.filter({ hasText: 'Объект: ' })).toHaveText(/Остаток: 4 шт.*1 400,00 ₽/);

  await page.goto('/materials?tab=movements');
  await page.getByPlaceholder(/^Поиск: материал/).fill(title);
  await expect(page.getByText('Найдено: 2', { exact: true })).toBeVisible();
  if (info.project.name === 'phone') {
    await page.getByRole('button', { name: 'Сторнировать движение' }).first().click();
  } else {
    // The table has no such link: there a movement is reversed on its card.
    await page
      .getByRole('button', { name: `${title}: движение` })
      .filter({ hasText: 'Перемещение' })
      .click();
    await press('Сторнировать');
  }
  // Two characters are one short of the minimum, so the form must refuse and stay open for a
  // better reason.
  await fill('Причина', 'ок');
  await press('Сторнировать');
  await expect(page.getByText('Укажите причину — минимум 3 символа')).toBeVisible();
  await fill('Причина', 'не тот объект');
  await press('Сторнировать');
  await expect(page.getByText('Сторно проведено')).toBeVisible();

  await page.goto('/materials?tab=balances');
  await page.getByPlaceholder(/^Поиск: материал/).fill(title);
  // The object's row must be gone altogether, not left standing at zero, for the list again has to
  // hold one row.
  await expect(rows).toHaveText([/Центральный склад.*Остаток: 10 шт/]);
  await rows.click();
  // The reversal is an entry of its own beside the receipt and the transfer, which makes three;
  // nothing is deleted.
  await expect(page.getByText(`${title} · ед. изм.: шт · операций: 3`)).toBeVisible();
  const entries = page.getByRole('button', { name: ENTRY });
  await expect(entries).toHaveCount(3);
  // The newest entry stands first: the 4 come back to the warehouse, and the balance after it is
  // 10 again.
  await expect(entries.first()).toHaveText(/Перемещение.*4 шт.*→ Центральный склад.*10 шт/);
});

test('the way from a warehouse over a stock card to a movement leads back', async ({ page }) => {
  await signIn(page);
  await page.goto('/places/warehouse/warehouse-1');
  await page.getByText(/₽\/ед/).first().click();
  await page.getByRole('button', { name: ENTRY }).first().click();
  await expect(page.getByText('Дата документа')).toBeVisible();
  // The movement must take the place of the stock card, otherwise the check after going back would
  // pass without any return.
  await expect(page.getByText('Карточка М-17')).toBeHidden();

  await page.goBack();
  await expect(page.getByText('Карточка М-17')).toBeVisible();
  // The card is a sheet, and goes first.
  await page.goBack();
  await expect(page.getByText('Карточка М-17')).toBeHidden();
  // Two steps forward need three steps back, because the open sheet has a place of its own in the
  // history.
  await page.goBack();
  await expect(page).toHaveURL('/places/warehouse/warehouse-1');
  await expect(page.getByText('Стоимость остатков')).toBeVisible();
});

test('an order is sent and partly received', async ({ page }, info) => {
  const title = `Анкер клиновой ${info.project.name} ${Date.now()}`;
  const { press, fill, choose, post, createMaterial } = userOf(page);
  await signIn(page);
  await createMaterial(title);

  await page.goto('/purchases');
  await press('Заказ поставщику');
  await choose(/^Материал 1/, title);
  await fill('Кол-во', '10');
  await fill('Цена, ₽', '150');
  await press('Создать заказ');
  await press('Отправить поставщику');
  await expect(page.getByText('Отправлен', { exact: true })).toBeVisible();
  // The address is kept now, since the walk leaves the order and has to come back to this very
  // one.
  const card = page.url();
  const number = await page
    .getByText(/^ЗП-\d+$/)
    .first()
    .innerText();

  await page.goto('/materials');
  await press('Провести движение');
  await choose(/^Материал:/, title);
  await fill('Количество', '4');
  await fill('Цена за единицу, ₽', '150');
  await choose(/^Куда/, 'Склад: Центральный склад');
  await press(/^Заказ поставщику/);
  // The word boundary keeps a number such as ЗП-1 from also matching ЗП-12.
  await press(new RegExp(`^${number}\\b`));
  await post();

  await page.goto(card);
  await expect(page.getByText('Частично получен')).toBeVisible();
  // 4 of the 10 ordered have arrived.
  await expect(page.getByText('40%', { exact: true })).toBeVisible();
});
