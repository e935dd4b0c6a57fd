import { expect, type Locator, type Page, test } from '@playwright/test';
import { button, fill, press, shown } from './controls';
import { signIn, signInToApi } from './signIn';

test.skip(({ hasTouch }) => !hasTouch, 'A walk of real touches');

/**
 * Two touches at one place, the second a little astray. Unlike a click, a touch waits for nothing. However busy the
 * machine, for the page they are as far apart as their own times say.
 */
async function doubleTap(
  page: Page,
  control: Locator,
  second: 'tap' | 'lifts late' | 'swipe' = 'tap',
  gap = 300,
  between = () => page.waitForTimeout(1000),
) {
  await control.scrollIntoViewIfNeeded();
  const box = await control.boundingBox();
  if (!box) throw new Error('The control is out of sight');
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2];
  const screen = await page.context().newCDPSession(page);
  const start = Date.now();
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', after: number, astray = 0, up = 0) =>
    screen.send('Input.dispatchTouchEvent', {
      type,
      timestamp: (start + after) / 1000,
      touchPoints: type === 'touchEnd' ? [] : [{ x: x + astray, y: y + astray - up }],
    });
  await Promise.all([touch('touchStart', 0), touch('touchEnd', 0)]);
  await between();
  const steps = [touch('touchStart', gap, 8)];
  if (second === 'swipe') steps.push(...[30, 60, 90].map((up) => touch('touchMove', gap + up, 8, up)));
  await Promise.all([...steps, touch('touchEnd', gap + (second === 'lifts late' ? 400 : 100))]);
  await page.waitForTimeout(500);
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
  await doubleTap(page, button(page, 'Отправить поставщику'), 'lifts late', 500);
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
  // Other walks write into the same journal.
  const newest = page.locator('div', { hasText: `${title}, запись 2` }).filter({ has: button(page, 'Удалить запись') });
  const removal = newest.last().getByRole('button', { name: 'Удалить запись' });
  let letThrough = async () => {};
  await page.route('**/work-journal/*', (route) => {
    letThrough = () => route.continue();
  });
  await removal.tap();
  await expect(removal).toBeDisabled();
  await page.waitForTimeout(700);
  // Impatient taps: the first finds the button off, the second the next row.
  await doubleTap(page, removal, 'tap', 450, async () => {
    await letThrough();
    await expect(removal).toBeHidden();
  });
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

  // A row's button opens a sheet, and a field of it lies under the finger.
  await page.goto('/materials');
  await doubleTap(page, button(page, 'Изменить').first(), 'tap', 100);
  await expect(page.getByLabel('Артикул', { exact: true })).toBeFocused();
});
