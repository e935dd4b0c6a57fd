/*
 * Walks one task through its whole life with two signed-in people. The owner creates it, the
 * foreman moves it, ticks its only checklist item, comments and finishes it in a second context,
 * and the owner then confirms it. The unique title is the thread between them: both searches and
 * the last check find the task by it.
 */
import { expect, test } from '@playwright/test';
import { press } from './controls';
import { signIn } from './signIn';

test('the owner gives a task, the foreman does it, the owner accepts it', async ({ page, browser }, { project }) => {
  // Both sizes share one server.
  const title = `Укрыть бетон, ${project.name} ${Date.now()}`;
  await signIn(page);
  await page.goto('/tasks');
  await press(page, '＋ Задача');
  await press(page, 'Исполнитель: Воронцов Андрей');
  await press(page, 'Кравцов Илья');
  await page.getByLabel('Название', { exact: true }).fill(title);
  await page.getByLabel('Дедлайн', { exact: true }).fill('05.05.2040');
  await press(page, '＋ Пункт');
  await page.getByLabel('Пункт', { exact: true }).fill('Привезти плёнку');
  await press(page, 'Создать задачу');
  // Only the date was typed; the card shows 18:00 as its time.
  await expect(page.getByText('05.05.2040, 18:00')).toBeVisible();
  await expect(page.getByText('Чек-лист (0/1)')).toBeVisible();

  // A separate context keeps the foreman's session apart from the owner's, whose page stays open
  // for the second half.
  const phone = await browser.newContext();
  const foreman = await phone.newPage();
  await signIn(foreman, 'prorab');
  await foreman.goto('/tasks');
  await press(foreman, 'Канбан');
  await foreman.getByPlaceholder('Поиск: название, исполнитель, срок…').fill(title);
  await press(foreman, `Задача: ${title}`);
  await press(foreman, 'В работе');
  // The task is clicked inside its new column, which proves that the status change moved it there.
  await foreman.getByLabel('Колонка: В работе').getByText(title).click();
  await press(foreman, 'Открыть карточку');
  await foreman.getByRole('checkbox', { name: 'Отметить: Привезти плёнку' }).click();
  await expect(foreman.getByText('Чек-лист (1/1)')).toBeVisible();
  await foreman.getByPlaceholder('Комментарий…').fill('Укрыли в два слоя');
  await press(foreman, 'Отправить');
  await expect(foreman.getByText('Комментарии (1)')).toBeVisible();
  await press(foreman, 'Завершить');
  await expect(foreman.getByText('Действий для вашей роли нет')).toBeVisible();
  await phone.close();

  // The card took the form's place, so the way back leads to the list.
  await press(page, 'Назад');
  await expect(page).toHaveURL('/tasks');
  await press(page, 'Я создатель');
  // This filter lets through only new and running tasks, so the finished one would stay hidden.
  await press(page, 'Снять фильтр: Активные (новые и в работе)');
  await page.getByPlaceholder(/^Поиск: название/).fill(title);
  await press(page, `Задача: ${title}`);
  await expect(page.getByText('Укрыли в два слоя')).toBeVisible();
  await press(page, 'Подтвердить завершение');
  await expect(page.getByText('Статус обновлён')).toBeVisible();
  await press(page, 'Назад');
  await expect(page.getByRole('button', { name: `Задача: ${title}` })).toContainText('Завершено');
});
