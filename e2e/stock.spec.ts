/*
 * Takes a warehouse through creation, a stock count, an edit form opened and left, and the
 * archive. Along the way it presses twice, or holds a key, where a second press could land on
 * something that has just appeared. The warehouse is found by its title at each step, so later
 * steps rely on the earlier ones.
 */
import { expect, test } from '@playwright/test';
import { signIn } from './signIn';

test('a new warehouse is created, counted, and archived', async ({ page }, { project }) => {
  // Both sizes share one server.
  const title = `Склад на Садовой, ${project.name}`;
  await signIn(page);
  await page.goto('/places?new=place');
  await page.getByLabel('Название', { exact: true }).fill(title);
  await page.getByRole('dialog').getByRole('button', { name: 'Создать' }).click();
  await expect(page.getByText('Склад создан')).toBeVisible();

  await page.goto('/inventory');
  await page.getByRole('button', { name: 'Начать инвентаризацию' }).click();
  await page.getByRole('button', { name: 'Снять остатки' }).click();
  await expect(page.getByText('Выберите склад или объект')).toBeVisible();
  // A double press in the list must not reach the form's button under it.
  const start = await page.getByRole('button', { name: 'Снять остатки' }).boundingBox();
  const openPlaces = page.getByRole('button', { name: /^Где считаем/ });
  await openPlaces.click();
  await expect(page.getByPlaceholder('Поиск…')).toBeVisible();
  await expect(page.getByRole('button', { name: /^Склад: / }).first()).toBeVisible();
  // Waits until no element carries the guard attribute, so that the double press is not made too
  // early.
  await expect(page.locator('[data-tap-guard]')).toHaveCount(0);
  // The first press falls on the list, the second on whatever is there once the list closes.
  // Twenty pixels in from the corner is still inside the button.
  await page.mouse.dblclick((start?.x ?? 0) + 20, (start?.y ?? 0) + 20);
  await expect(page.getByPlaceholder('Поиск…')).toBeHidden();
  await expect(page.getByText('Новая инвентаризация')).toBeVisible();
  await openPlaces.click();
  // Goods in transit are not offered as a place to count.
  await page.getByPlaceholder('Поиск…').fill('в пути');
  await expect(page.getByText('Ничего не найдено')).toBeVisible();
  await page.getByPlaceholder('Поиск…').fill(title);
  await page.getByRole('button', { name: `Склад: ${title}` }).click();
  await page.getByRole('button', { name: 'Снять остатки' }).click();
  await page.getByRole('button', { name: 'Провести (создать движения)' }).click();
  await expect(page.getByText('Проведена', { exact: true })).toBeVisible();

  await page.goto('/places');
  await page.getByPlaceholder(/^Поиск: название/).fill(title);
  // The second half of a double press, or a key held down, must not send the form that it has just opened.
  const changes: string[] = [];
  // Listens from before the form opens, so a PATCH sent by any of the strokes is recorded.
  page.on('request', (request) => request.method() === 'PATCH' && changes.push(request.url()));
  await expect(page.getByRole('button', { name: 'Изменить' })).toHaveCount(1);
  await page.getByRole('button', { name: 'Изменить' }).focus();
  // The strokes carry one time: however busy the machine, for the page they are no further apart.
  const keys = await page.context().newCDPSession(page);
  const enter = { key: 'Enter', code: 'Enter', windowsVirtualKeyCode: 13, timestamp: Date.now() / 1000 };
  // The first down opens the form, the two repeats are the key held, and the last pair is a second
  // press.
  for (const stroke of ['down', 'repeat', 'repeat', 'up', 'down', 'up']) {
    const kind = stroke === 'up' ? ({ type: 'keyUp' } as const) : ({ type: 'keyDown', text: '\r' } as const);
    await keys.send('Input.dispatchKeyEvent', { ...enter, ...kind, autoRepeat: stroke === 'repeat' });
  }
  await expect(page.getByText('Склад: правка')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByText('Склад: правка')).toBeHidden();
  // Checked once the form has closed: none of the extra strokes has saved it.
  expect(changes).toEqual([]);
  await page.getByRole('button', { name: 'В архив' }).click();
  await expect(page.getByText('Склад в архиве')).toBeVisible();
  // The search text is still in place, so the title is missing because the warehouse has left the
  // list.
  await expect(page.getByText(title, { exact: true })).toHaveCount(0);
  await page.getByRole('button', { name: 'Архив', exact: true }).click();
  await expect(page.getByText(title, { exact: true })).toBeVisible();
});
