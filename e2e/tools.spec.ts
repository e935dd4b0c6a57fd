/*
 * Follows one new tool from its creation to its write-off, as the owner and as the person who
 * receives it. The owner's page creates and issues the tool; the token in the server's reply opens
 * a page for the recipient, who confirms receipt there. The owner then takes it back as broken,
 * and the journal, the card and the list must agree with what was done. The unique title finds the
 * tool throughout.
 */
import { expect, type Page, test } from '@playwright/test';
import { button } from './controls';
import { signIn } from './signIn';

/**
 * The sheet's submit button can bear the same name as the button that opened it, such as Выдать,
 * so the search is limited to the dialog.
 */
const inSheet = (page: Page, name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true });

async function findTool(page: Page, title: string) {
  await page.getByPlaceholder(/^Поиск: название/).fill(title);
  // One journal button means that the search has narrowed the list to one tool; the callers then
  // press its buttons by name alone.
  await expect(button(page, 'Журнал движений')).toHaveCount(1);
}

test('a new tool is issued, confirmed by its link and returned broken', async ({ page, browser }, { project }) => {
  // Both sizes share one server.
  const title = `Рубанок ${project.name} ${Date.now()}`;
  await signIn(page);
  await page.goto('/tools?new=tool');
  await page.getByLabel('Название', { exact: true }).fill(title);
  await page.getByLabel('Инвентарный номер').fill('Р-17');
  await button(page, /^Склад, куда завести/).click();
  await button(page, 'Основной склад организации').click();
  await page.getByLabel('Цена, ₽').fill('9 000');
  await inSheet(page, 'Создать').click();
  await expect(page.getByText('Инструмент заведён')).toBeVisible();
  await findTool(page, title);

  await button(page, 'Переместить').click();
  await button(page, /^Куда \(склад\)/).click();
  await expect(button(page, 'Склад на Лесной')).toBeVisible();
  // The tool already lies in the main warehouse, so that one isn't offered as a destination.
  await expect(button(page, 'Основной склад организации')).toHaveCount(0);
  await button(page, 'Склад на Лесной').click();
  await inSheet(page, 'Отмена').click();

  await button(page, 'Выдать').click();
  await button(page, /^Внештатное лицо:/).click();
  await button(page, /^Белов Николай/).click();
  await page.getByRole('checkbox', { name: 'Отправить SMS со ссылкой подтверждения' }).click();
  // Listening starts before the click, and the first reply to a POST from then on is taken as the
  // issue.
  const reply = page.waitForResponse((response) => response.request().method() === 'POST');
  await inSheet(page, 'Выдать').click();
  const { link_token } = await (await reply).json();
  await expect(page.getByText('Выдано, SMS со ссылкой отправлена')).toBeVisible();
  await expect(page.getByText('у Белов Николай · 9 000,00 ₽')).toBeVisible();

  await button(page, 'Переместить').click();
  await expect(page.getByText('Инструмент выдан — сначала оформите возврат.')).toBeVisible();
  await expect(inSheet(page, 'Переместить')).toBeDisabled();
  await inSheet(page, 'Отмена').click();

  // browser.newPage brings a fresh context, so the recipient has none of the owner's session.
  const worker = await browser.newPage();
  await worker.goto(new URL(`/tools/${link_token}`, page.url()).href);
  await expect(worker.getByText(title)).toBeVisible();
  await button(worker, 'Подтверждаю получение').click();
  await expect(worker.getByText('Вы подтвердили получение')).toBeVisible();
  await expect(button(worker, 'Открыть мой кабинет')).toBeVisible();
  await worker.close();

  await button(page, 'Выдачи').click();
  // Enclosing divs hold the title and the button too; the last match in document order is the
  // innermost, the row itself.
  const row = page
    .locator('div', { has: page.getByText(title, { exact: true }) })
    .filter({ has: button(page, 'Вернуть') })
    .last();
  await row.getByRole('button', { name: 'Вернуть' }).click();
  await expect(page.getByText(`Возврат: ${title}`)).toBeVisible();
  await page.getByLabel('Комментарий / дефекты').fill('Сгорел двигатель');
  await page.getByRole('checkbox', { name: 'Инструмент сломан' }).click();
  await inSheet(page, 'Вернуть').click();
  await expect(page.getByText('Инструмент возвращён')).toBeVisible();

  await button(page, 'Инвентарь').click();
  await findTool(page, title);
  await button(page, 'Журнал движений').click();
  // Newest first: return, issue, creation. The array must match in number and order, and the first
  // movement has no source before its arrow.
  await expect(page.getByRole('dialog').getByText('→')).toHaveText([
    'Белов Николай → Основной склад',
    'Основной склад → Белов Николай',
    '→ Основной склад',
  ]);
  await expect(page.getByText('9 000,00 ₽ за шт · сумма 9 000,00 ₽')).toBeVisible();
  await inSheet(page, 'Закрыть').click();

  await button(page, `Открыть карточку: ${title}`).click();
  await expect(page.getByText('Р-17 · Сгорел двигатель')).toBeVisible();
  await expect(page.getByText('Сломан', { exact: true }).filter({ visible: true })).toHaveCount(1);
  await expect(button(page, 'Журнал движений (3)')).toBeVisible();
  await button(page, 'История выдач (1)').click();
  await expect(page.getByText('Возвращён', { exact: true })).toBeVisible();

  await button(page, 'Списать').click();
  await page.getByLabel('Причина').fill('Ремонт дороже нового');
  await inSheet(page, 'Применить').click();
  await expect(page.getByText('Инструмент списан')).toBeVisible();

  // Through the card to the list as it was left.
  await page.goBack();
  await expect(button(page, 'Списать')).toBeVisible();
  await page.goBack();
  await expect(page.getByPlaceholder(/^Поиск: название/).filter({ visible: true })).toHaveValue(title);
  await expect(page.getByText('Списан', { exact: true }).filter({ visible: true })).not.toHaveCount(0);
});
