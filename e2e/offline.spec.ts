/*
 * Walks a change made without a network through the app's queue and out of it again. Both queue
 * tests load the form first, go offline, submit, and set a route before the network returns,
 * because the queue is sent without a further press once it does. One route withholds the server's
 * reply, the other refuses the change, and in both the user removes the entry by hand.
 */
import { expect, test } from '@playwright/test';
import { signIn } from './signIn';

test('a create whose reply is cut off by a reload is made once, and its user decides', async ({
  page,
  context,
}, info) => {
  const title = `Склад без связи, ${info.project.name} ${Date.now()}`;
  await signIn(page);
  await page.goto('/places?new=place');
  await page.getByLabel('Название', { exact: true }).fill(title);
  await context.setOffline(true);
  await page.getByRole('dialog').getByRole('button', { name: 'Создать' }).click();
  await expect(page.getByText('Нет сети · изменений в очереди: 1')).toBeVisible();

  let made = 0;
  await page.route('**/materials/warehouses', async (route) => {
    // The server gets it, and the reply never comes.
    await route.fetch();
    made += 1;
  });
  await context.setOffline(false);
  // The count rises after the server has answered, so the reload below comes when the create has
  // been handled there and the page still waits for its reply.
  await expect.poll(() => made).toBe(1);
  await page.goto('/places');

  await page.getByRole('button', { name: 'Отправить изменения сейчас' }).click();
  await expect(page.getByRole('dialog').getByText(title)).toBeVisible();
  await page.getByRole('button', { name: 'Удалить' }).click();
  await page.getByRole('alert', { name: 'Удалить изменение?' }).getByRole('button', { name: 'Удалить' }).click();
  await expect(page.getByText(/^Ждут отправки/)).toBeHidden();
  // Pressing send opened the question instead of sending again; a second request would make this
  // 2.
  expect(made).toBe(1);
});

test('a change that the server refuses stays in sight over a restart, until its user removes it', async ({
  page,
  context,
}) => {
  await signIn(page);
  await page.goto('/places?new=place');
  await page.getByLabel('Название', { exact: true }).fill('Склад у реки');
  await context.setOffline(true);
  await page.getByRole('dialog').getByRole('button', { name: 'Создать' }).click();
  await expect(page.getByText('Нет сети · изменений в очереди: 1')).toBeVisible();

  // Set while still offline, so that the queued create meets this 409 and its fixed title never
  // reaches the server.
  await page.route('**/materials/warehouses', (route) =>
    route.fulfill({ status: 409, json: { detail: 'Такой склад уже есть' } }),
  );
  await context.setOffline(false);
  await expect(page.getByText('Сервер отклонил изменения: 1')).toBeVisible();
  // A full load drops the page's memory, so the refused change has to come back from storage.
  await page.goto('/places');

  await page.getByRole('button', { name: 'Показать отклонённые изменения' }).click();
  await expect(page.getByRole('dialog').getByText('Склад у реки')).toBeVisible();
  await expect(page.getByText('Причина: Такой склад уже есть')).toBeVisible();
  await page.getByRole('button', { name: 'Удалить' }).click();
  await page.getByRole('alert', { name: 'Удалить изменение?' }).getByRole('button', { name: 'Удалить' }).click();
  await expect(page.getByText(/^Отклонено сервером/)).toBeHidden();
});

test("a stranger gets no list of the app's addresses", async ({ page }) => {
  await page.goto('/_sitemap');
  await expect(page).toHaveURL('/login');
});
