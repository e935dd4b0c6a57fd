import { expect, type Locator, type Page, test } from '@playwright/test';
import { button, fill, press, shown } from './controls';
import { signIn, signInToApi } from './signIn';

test.skip(({ hasTouch }) => !hasTouch, 'A walk of real touches');

/** Two touches at one place, the second a little astray. Unlike a click, a touch waits for nothing. */
async function doubleTap(page: Page, control: Locator, second: 'tap' | 'lifts late' | 'swipe' = 'tap') {
  await control.click({ trial: true });
  const box = await control.boundingBox();
  if (!box) throw new Error('The control is out of sight');
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  // Timers of more than 250 ms wait: however busy the machine, for the page the touches are no further apart.
  await page.evaluate(() => {
    const { setTimeout } = window;
    const held: (() => unknown)[] = [];
    const hold = (run: () => void, ms = 0) => (ms > 250 ? held.push(run) : setTimeout(run, ms));
    Object.assign(window, { setTimeout: hold });
    addEventListener('release', () => Object.assign(window, { setTimeout }) && held.map((go) => go()), { once: true });
  });
  await page.touchscreen.tap(x, y);
  await page.waitForTimeout(1000);
  const release = () => page.evaluate(() => dispatchEvent(new Event('release')));
  const screen = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove', up = 0) =>
    screen.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x: x + 8, y: y + 8 - up }] });
  const steps: Promise<unknown>[] = [touch('touchStart')];
  if (second === 'swipe') steps.push(...[30, 60, 90].map((up) => touch('touchMove', up)));
  if (second === 'lifts late') await steps[0]?.then(release);
  await Promise.all([...steps, screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })]);
  await page.waitForTimeout(500);
  await release();
}

test('a double tap makes one change: a step, a row that moves up, a sheet that closes', async ({ page, request }) => {
  const post = await signInToApi(request);
  const title = `Двойное касание ${Date.now()}`;
  const material = await post('organizations/org-1/materials/', { title, unit: 'шт' });
  const lines = [{ material_id: material.id, quantity: 1, price: 100 }];
  const order = await post('organizations/org-1/purchase-orders/', { counterparty_id: 'counterparty-1', lines });
  await signIn(page);
  const writes: string[] = [];
  page.on('request', (call) => call.method() !== 'GET' && writes.push(`${call.method()} ${call.url()}`));

  // «Отменить заказ» takes the place of the button.
  await page.goto(`/purchases/${order.id}`);
  await doubleTap(page, button(page, 'Отправить поставщику'), 'lifts late');
  await expect(button(page, 'Отменить заказ')).toBeEnabled();
  expect(writes.splice(0)).toEqual([expect.stringMatching(/\/send$/)]);

  await page.goto('/work-journal');
  for (const turn of [1, 2]) {
    await press(page, 'Добавить запись');
    await fill(page, 'Что выполнено', `${title}, запись ${turn}`);
    await page.getByRole('dialog').getByRole('button', { name: 'Добавить' }).click();
    await expect(page.getByRole('dialog')).toBeHidden();
    await shown(page, `${title}, запись ${turn}`);
  }
  writes.length = 0;
  await doubleTap(page, button(page, 'Удалить запись').first());
  await shown(page, `${title}, запись 1`);
  expect(writes).toEqual([expect.stringMatching(/^DELETE /)]);

  // The bottom bar lies under the sheet's way out.
  await press(page, 'Добавить запись');
  await doubleTap(page, button(page, 'Отмена'));
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page).toHaveURL('/work-journal');

  // A list scrolls from the very place of a tap.
  await page.goto('/equipment?tab=reports');
  const firstReport = button(page, /^PDF рапорта/).first();
  const before = await firstReport.boundingBox();
  await doubleTap(page, firstReport, 'swipe');
  expect((await firstReport.boundingBox())?.y).not.toBe(before?.y);

  await page.goto('/timesheet');
  const date = page.getByRole('textbox').first();
  await date.fill('10.03.2021');
  await doubleTap(page, button(page, 'Следующий день'));
  await expect(date).toHaveValue('12.03.2021');
});
