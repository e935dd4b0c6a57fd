/*
 * Follows a foreman's expense from its sending to its acceptance and reversal by another user. The
 * comment carries a unique mark, by which the second user finds the expense among those of other
 * walks. A wide window shows a table and a phone a list, so the way to acceptance differs, but
 * both end on the expense's card, where the reversal starts.
 */
import { expect, type Page, test } from '@playwright/test';
import { signIn } from './signIn';
import { startExpense } from './startExpense';

async function sendExpense(page: Page, comment: string) {
  await signIn(page, 'prorab');
  await startExpense(page);
  await page.getByLabel('Сумма, ₽').fill('1250,5');
  await page.getByLabel('Комментарий', { exact: true }).fill(comment);
  await page.getByRole('button', { name: 'Отправить' }).click();
  await expect(page.getByText('Расход отправлен')).toBeVisible();
}

test('the foreman’s expense is accepted, then reversed', async ({ page, context }, { project }) => {
  // Both sizes share one server.
  const mark = `${project.name}-${Date.now()}`;
  const isTable = project.name === 'wide';
  const row = (kind: string) => page.getByRole('button', { name: `${kind} на 1 250,50 ₽ — открыть карточку` });
  // A session belongs to its tab.
  const foreman = await context.newPage();
  await sendExpense(foreman, `Солярка ${mark}`);
  await foreman.close();

  await signIn(page);
  await page.goto('/money');
  await page.getByPlaceholder('Поиск: статья').fill(mark);
  // A single hit shows that the search has taken effect, and lets row() be used without meeting
  // another expense of the same sum.
  await expect(page.getByText('Найдено: 1', { exact: true })).toBeVisible();
  // The typed 1250,5 must come back with two decimals and as money spent.
  await expect(row('Расход')).toContainText('− 1 250,50 ₽');
  await expect(row('Расход')).toContainText('Ожидает');
  await expect(page.getByText('Статья / кому')).toBeVisible({ visible: isTable });

  // The table has no buttons: there the card accepts.
  if (isTable) await row('Расход').click();
  await page.getByRole('button', { name: isTable ? 'Принять расход' : 'Принять', exact: true }).click();
  await expect(page.getByText('Расход принят')).toBeVisible();
  // On a phone the list itself accepted, so the card is still to be opened; in the table it is
  // open already.
  if (!isTable) await row('Расход').click();

  await page.getByRole('button', { name: 'Сторнировать' }).click();
  await page.getByPlaceholder('Укажите причину').fill(`Проведено дважды ${mark}`);
  await page.getByRole('button', { name: 'Подтвердить' }).click();
  await expect(page.getByText('Операция сторнирована')).toBeVisible();
  // Once reversed, an expense can't be reversed again.
  await expect(page.getByRole('button', { name: 'Сторнировать' })).toBeHidden();

  await page.getByRole('button', { name: 'Назад', exact: true }).click();
  // The reversal is a row of its own with the opposite sign, and its card must name the expense it
  // undoes.
  await expect(row('Сторно')).toContainText('+ 1 250,50 ₽');
  await row('Сторно').click();
  await expect(page.getByText(`Солярка ${mark} · 1 250,50 ₽`)).toBeVisible();
});
