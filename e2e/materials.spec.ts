import { expect, test } from '@playwright/test';
import { signIn } from './signIn';

test('a new material is received, partly moved to an object, and shows in the balances', async ({ page }, info) => {
  // Both sizes share one server.
  const title = `Смесь ремонтная ${info.project.name} ${Date.now()}`;
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();
  const fill = (label: string, text: string) => page.getByLabel(label, { exact: true }).fill(text);
  const choose = async (field: RegExp, search: string) => {
    await press(field);
    await page.getByPlaceholder('Поиск…').fill(search);
    await page.getByRole('dialog').last().getByRole('button', { name: search }).first().click();
    await expect(page.getByPlaceholder('Поиск…')).toBeHidden();
  };
  const post = async () => {
    await press('Провести');
    await expect(page.getByLabel('Количество', { exact: true })).toBeHidden();
  };

  await signIn(page);
  await page.goto('/materials?new=material');
  await fill('Название', title);
  await press('Создать');
  await expect(page.getByText('Материал создан')).toBeVisible();

  await page.goto('/materials?tab=balances');
  await page.getByPlaceholder(/^Поиск: материал/).fill(title);
  await expect(page.getByText(/^Ничего не найдено/)).toBeVisible();

  await press('Провести движение');
  await choose(/^Материал:/, title);
  await fill('Количество', '10');
  await fill('Цена за единицу, ₽', '350');
  await choose(/^Куда/, 'Склад: Центральный склад');
  await post();
  const rows = page.getByRole('button', { name: `Остаток: ${title}, открыть карточку` });
  await expect(rows).toHaveText([/Центральный склад.*10 шт · средняя 350,00 ₽.*3 500,00 ₽/]);

  await press('Провести движение');
  await press('Перемещение');
  await fill('Количество', '4');
  await choose(/^Откуда/, 'Склад: Центральный склад');
  await choose(/^Куда/, 'Объект: ');
  await post();
  await expect(rows.filter({ hasText: 'Склад: ' })).toHaveText(/Остаток: 6 шт.*2 100,00 ₽/);
  await expect(rows.filter({ hasText: 'Объект: ' })).toHaveText(/Остаток: 4 шт.*1 400,00 ₽/);
});
