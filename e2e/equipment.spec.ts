/*
 * Takes one machine through its first days: it is created with a price and a photo, moved from a
 * warehouse to an object, and given a reading that is then annulled. The card's address is kept
 * after creation, and the test returns to it at the end to see that all these steps have reached
 * it. The steps depend on each other, so their order matters.
 */
import { expect, test } from '@playwright/test';
import { signIn } from './signIn';

const PIXEL = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';

test('a new machine with a photo goes to an object, gets a reading, and its card shows it all', async ({ page }, {
  project,
}) => {
  // Both sizes share one server.
  const title = `Автовышка 22 м, ${project.name} ${Date.now()}`;
  // Exact names keep «Внести» apart from «Внести показание» when a string is passed; a pattern
  // matches by its own rules.
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const field = (label: string) => page.getByLabel(label, { exact: true });

  await signIn(page);
  await page.goto('/equipment?new=equipment');
  await field('Название').fill(title);
  await field('Цена покупки, ₽').fill('1 500 000,50');
  // Listening begins before the click that opens the chooser, so its event can't be missed.
  const chooser = page.waitForEvent('filechooser');
  await button('Документ (PDF/фото)').click();
  await (await chooser).setFiles({ name: 'вышка.png', mimeType: 'image/png', buffer: Buffer.from(PIXEL, 'base64') });
  await expect(page.getByText('Будет загружен после создания')).toBeVisible();
  await page.getByRole('dialog').getByRole('button', { name: 'Создать' }).click();
  await expect(page.getByText('Единица техники заведена')).toBeVisible();
  await page.getByPlaceholder(/^Поиск: название/).fill(title);
  // The photo was chosen before the machine existed, so this button shows that the upload after
  // creation took place.
  await expect(button(`Фото: ${title}`)).toBeVisible();
  await button(`Открыть карточку: ${title}`).click();
  await expect(page.getByText('Паспорт', { exact: true })).toBeVisible();
  const card = page.url();

  await button('Движение').click();
  await button(/^Откуда/).click();
  await button(/^Склад: /)
    .first()
    .click();
  await button(/^Куда/).click();
  const object = button(/^Объект: /).first();
  // The option is read before it is clicked, while it is still in the list. «Объект: Школа» would
  // give «Школа», the name expected in the journal and on the card.
  const objectTitle = (await object.innerText()).replace('Объект: ', '').trim();
  await object.click();
  await button('Провести').click();
  await expect(page.getByText(`Только машина: ${title}`)).toBeVisible();
  await expect(page.getByText(`→ ${objectTitle}`)).toBeVisible();

  await button('Показания').click();
  await button('Внести показание').click();
  // Typed with a comma, shown below with a point: 12,5 becomes 12.5.
  await field('Значение').fill('12,5');
  await button('Внести').click();
  await expect(page.getByText('Моточасы: 12.5')).toBeVisible();
  await button('Аннулировать').click();
  await page.getByText('Аннулировать', { exact: true }).click();
  await expect(page.getByText('· аннулировано')).toBeVisible();

  await page.goto(card);
  await expect(page.getByText('В работе', { exact: true })).toBeVisible();
  await expect(page.getByText('1 500 000,50 ₽')).toBeVisible();
  // Label and count are joined in the parent's text. A string must match in full, so
  // «Документов10» would fail: the photo is the one document.
  await expect(page.getByText('Документов', { exact: true }).locator('..')).toHaveText('Документов1');
  await expect(button(`Место: ${objectTitle}`)).toBeVisible();
  await expect(button('Движения (1)')).toBeVisible();
  // The annulled reading stays in the history, and doesn't count as the latest.
  await expect(page.getByText('нет показаний')).toBeVisible();
  await button('Показания (1)').click();
  await expect(page.getByText('12.5', { exact: true })).toBeVisible();
  // Only the wide project shows the journal beside the card.
  await expect(page.getByText('Журнал движений')).toHaveCount(project.name === 'wide' ? 1 : 0);
});
