/*
 * Reaches a work plan by two roads: from an uploaded estimate, and from a dialogue with the
 * assistant. Both tests end in expectPlan and then go back step by step to see that the list shows
 * the new state. Parsing and answers take the server a while, so those checks get the longer
 * SERVER_WORK timeout. Titles differ by project only, so the tests count on a server without
 * earlier records of the same name.
 */
import { expect, type Locator, type Page, test } from '@playwright/test';
import { signIn } from './signIn';

/** The server takes its time over a file or an answer, and the screen asks only every few seconds. */
const SERVER_WORK = { timeout: 20_000 };

/**
 * Takes the page first and the name later, so that each test can keep a short `button` of its own.
 */
const buttonsOf = (page: Page) => (name: string) => page.getByRole('button', { name, exact: true });

async function chooseFile(button: Locator, name: string) {
  // Both start together: the wait is already on when the click opens the chooser.
  const [chooser] = await Promise.all([button.page().waitForEvent('filechooser'), button.click()]);
  // The file holds a single word, so the seven positions expected later come from the server and
  // not from its contents.
  await chooser.setFiles({ name, mimeType: 'application/vnd.ms-excel', buffer: Buffer.from('позиции') });
}

async function expectPlan(page: Page) {
  await page.waitForURL(/\/docs\/plans\/.+/);
  await expect(buttonsOf(page)('Работы (7)')).toBeVisible();
}

test('an estimate is uploaded, parsed and made into a plan', async ({ page }, { project }) => {
  const title = `Кровля пристройки, ${project.name}`;
  const button = buttonsOf(page);

  await signIn(page);
  await page.goto('/docs');
  await button('Раздел: Сметы').click();
  await button('Загрузить смету').click();
  await chooseFile(button('Выбрать файл сметы'), `${title}.xlsx`);
  // The form takes the title from the file name, without `.xlsx`.
  await expect(page.getByLabel('Название', { exact: true })).toHaveValue(title);
  await page.getByLabel('Стоимость часа, ₽').fill('1500,5');
  await button('Загрузить и разобрать').click();
  await expect(button(`Смета: ${title}`)).toContainText('Разобрана', SERVER_WORK);

  await button(`Смета: ${title}`).click();
  await expect(page.getByText('1 500,50 ₽/ч')).toBeVisible();
  await expect(page.getByText('Позиции (7)')).toBeVisible();
  await button('Сформировать план').click();
  await expectPlan(page);

  await button('Назад').click();
  // Both screens have a «Назад», so the address must change first, or the second press could hit
  // the plan's button again.
  await page.waitForURL(/\/docs\/estimates\/.+/);
  await button('Назад').click();
  await expect(button(`Смета: ${title}`)).toContainText('План готов');
});

test('the assistant gets its answers and a document, and makes a plan', async ({ page }, { project }) => {
  const title = `Насосная, ${project.name}`;
  const button = buttonsOf(page);
  // Waits for the question before it replies; sent sooner, the text could count as the answer to
  // the previous one.
  const answer = async (question: RegExp, text: string) => {
    await expect(page.getByText(question)).toBeVisible(SERVER_WORK);
    await page.getByLabel('Ответьте ассистенту…').fill(text);
    await button('Отправить сообщение').click();
  };

  await signIn(page);
  await page.goto('/docs');
  await button('Раздел: ИИ-ассистент планирования').click();
  await button('Новый диалог').click();
  await page.getByLabel('Название', { exact: true }).fill(title);
  await button('Начать диалог').click();

  await answer(/^Как называется проект/, title);
  await answer(/^К какой дате/, 'До 01.09.2030');
  // Two answers aren't enough: the plan stays locked until the document is attached.
  await expect(button('План: не хватает данных')).toBeDisabled();
  await chooseFile(button('Прикрепить документ'), 'Смета.xlsx');
  await expect(page.getByText('Данных достаточно для плана')).toBeVisible(SERVER_WORK);

  await button('Сформировать план').click();
  // The first press opens a confirmation, and this shorter exact name is its button.
  await button('Сформировать').click();
  await expectPlan(page);

  await button('Назад').click();
  await expect(page.getByText('План сформирован · план создан')).toBeVisible();
  await button('Назад').click();
  await expect(button(`Диалог: ${title}`)).toContainText('План сформирован');
});
