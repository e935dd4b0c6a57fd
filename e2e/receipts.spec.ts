/*
 * Follows goods from a recognised document to a draft receipt, through its correction and
 * confirmation, to the stock balance and the money ledger, and then sends part of them back. The
 * document number taken from the creation message and the unique title link the stages, so each
 * screen is searched for the same goods. The return at the end needs the 50 pieces that the
 * confirmed receipt put into stock.
 */
import { expect, test } from '@playwright/test';
import { userOf } from './materialsUser';
import { signIn } from './signIn';

test('a recognised delivery note becomes a draft, is mended and confirmed into stock and the ledger', async ({
  page,
}, info) => {
  // Both sizes share one server.
  const mark = `${info.project.name}-${Date.now()}`;
  const title = `Плита пазогребневая ${mark}`;
  const isPhone = info.project.name === 'phone';
  // Each size has its own price, so their ledger totals differ. 22% is added to the price: 50 ×
  // 470 × 1.22 = 28 670, and the other three lines bring 17 995, together 46 665. With 480 it is
  // 29 280 + 17 995 = 47 275.
  const [price, total] = isPhone ? ['470', '46 665,00'] : ['480', '47 275,00'];
  const { press } = userOf(page);
  const field = (label: string) => page.getByLabel(label, { exact: true });
  // A locator is resolved anew at each use, so this means whichever dialog is last at that moment.
  const sheet = page.getByRole('dialog').last();

  await signIn(page);
  await page.goto('/materials');
  if (isPhone) await press(/Действия/);
  await press('Импорт материалов');
  const chooser = page.waitForEvent('filechooser');
  await press('Файл (pdf, excel, doc)');
  // The file holds nothing but a PDF header, so the lines and the sum expected below do not depend
  // on its contents.
  await (await chooser).setFiles({ name: 'упд.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });
  await press('Распознать');
  await expect(page.getByText('В документе 40 687,00 ₽ — совпадает')).toBeVisible({ timeout: 30_000 });
  await field('Номер документа').fill(mark);
  await field('Наименование').first().fill(title);
  await press(/^Куда приходовать/);
  await sheet
    .getByRole('button', { name: /^Объект: / })
    .first()
    .click();
  await press('Создать документ поступления');
  const created = await page.getByText(/^Создан черновик ПН-\d+: позиций 4/).innerText();
  // The locator above has already matched this pattern, so a number is found.
  const number = /ПН-\d+/.exec(created)?.[0];

  await page.goto('/materials?tab=receipts');
  await press(`Документ ${number}, открыть`);
  await press('Изменить черновик');
  await press(`Изменить ${title}`);
  await field('Количество').fill('50');
  await field('Цена за единицу, ₽').fill(price);
  await press('Сохранить');
  await expect(page.getByText(`Материал · 50 шт · цена ${price}`)).toBeVisible();
  await press('Готово');
  await press('Отправить на согласование');
  await press('Подтвердить');
  await expect(page.getByText('Расход проведён')).toBeVisible();

  await press('История');
  for (const step of ['Создан', 'Изменена строка', 'Отправлен на согласование', 'Деньги проведены', 'Подтверждён']) {
    await expect(sheet.getByText(step, { exact: true })).toBeVisible();
  }

  await page.goto('/materials?tab=balances');
  await page.getByPlaceholder(/^Поиск: материал/).fill(title);
  await expect(page.getByRole('button', { name: `Остаток: ${title}, открыть карточку` })).toHaveText(/Объект: .*50 шт/);

  await page.goto('/money');
  // An earlier run of the same size leaves an expense with the same total, hence the first match.
  await expect(page.getByRole('button', { name: `Расход на ${total} ₽` }).first()).toBeVisible();

  await test.step('two of the goods go back to their supplier', async () => {
    await page.goto('/materials?tab=receipts');
    await press(`Документ ${number}, открыть`);
    await press('Оформить возврат поставщику');
    await field('Причина возврата').fill('сколы');
    // One more than was received: the draft must be refused, with the available 50 named.
    await field('Количество (шт)').first().fill('51');
    await press('Создать черновик');
    await expect(page.getByText(`«${title}»: доступно к возврату только 50 шт`)).toBeVisible();
    await field('Количество (шт)').first().fill('2');
    await press('Создать черновик');
    await press('Отправить на согласование');
    await press('Подтвердить');
    // A return asks once more under the same caption. Waiting for the question keeps the next
    // press from hitting the button that opened it.
    await expect(page.getByText('Подтвердить возврат?')).toBeVisible();
    await press('Подтвердить');
    await expect(page.getByText('Возврат подтверждён')).toBeVisible();

    await page.goto('/materials?tab=balances');
    await page.getByPlaceholder(/^Поиск: материал/).fill(title);
    // 50 received less 2 returned.
    await expect(page.getByRole('button', { name: `Остаток: ${title}, открыть карточку` })).toHaveText(/48 шт/);
  });
});
