// What a keystroke costs among many rows or lines, against few.
import type { Browser, Locator, Page } from '@playwright/test';
import { signIn } from '../e2e/signIn';

export const PHONE = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true };

/**
 * Sorts the given array in place. With an even count it takes the upper of the two middle values:
 * 1, 2, 3, 4 gives 3. An empty list gives 0.
 */
export const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0;

/** Opens a screen with so many rows or lines, and gives the field to type into. */
type Opening = (page: Page, size: number) => Promise<Locator>;

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click();

export const warehouseSearch: Opening = async (page, length) => {
  const json = Array.from({ length }, (_, index) => ({ id: `w-${index}`, title: `Склад на Лесной ${index}` }));
  // The route is set before the page opens, so that the list's first request already gets the
  // made-up rows. The other openings keep the same order.
  await page.route('**/materials/warehouses?*', (route) => route.fulfill({ json }));
  await page.goto('/places');
  await page.getByText('Склад на Лесной 0').waitFor();
  return page.getByRole('textbox').first();
};

export const actEditor: Opening = async (page, length) => {
  const items = Array.from({ length }, (_, index) => ({ name: `Кладка ${index}`, unit: 'м3', quantity: 2, price: 90 }));
  const act = { id: 'long', kind: 'ks2', number: 'А-1', status: 'draft', items };
  // The list and the single act are requested separately, so both replies carry the same act.
  await page.route('**/ks_documents/?*', (route) => route.fulfill({ json: [act] }));
  await page.route('**/ks_documents/ks2/long', (route) => route.fulfill({ json: act }));
  await page.goto('/docs/ks');
  await press(page, 'Открыть документ');
  await press(page, 'Изменить');
  return page.getByLabel('Кол-во').nth(1);
};

export const importReview: Opening = async (page, length) => {
  const items = Array.from({ length }, (_, index) => ({ title: `Песок ${index}`, unit: 'т', quantity: 2, price: 90 }));
  // The status is done from the first answer, so the rows come from here and their number does not
  // depend on the file chosen below.
  const json = { status: 'done', result: { items, vat_rate: 22, document_total: 1000 } };
  await page.route('**/recognize-file/status/*', (route) => route.fulfill({ json }));
  await page.goto('/materials');
  await press(page, 'Показать: Действия');
  await press(page, 'Импорт материалов');
  // The wait for the chooser begins before the click; begun after it, the wait could miss the
  // event.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press(page, 'Файл (pdf, excel, doc)')]);
  await chooser.setFiles({ name: 'счёт.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') });
  await press(page, 'Распознать');
  return page.getByLabel('Количество').nth(1);
};

async function readyToType(browser: Browser, baseURL: string, open: Opening, size: number) {
  // The base address lets the openings go to paths such as /places.
  const page = await browser.newPage({ ...PHONE, baseURL });
  await signIn(page);
  // The click puts the focus in the field, which the key presses later rely on.
  await (await open(page, size)).click();
  // A slow phone; it also lifts the times above the steps of the browser's clock.
  await (await page.context().newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 6 });
  // Added after signing in and opening, so only the measured keys are counted. The timer set
  // inside the animation frame runs after that frame's work, so the time takes in the redraw as
  // well as the handlers. The event's timestamp and performance.now share one clock.
  await page.evaluate(`window.times = []; addEventListener('keydown', ({ timeStamp }) =>
    requestAnimationFrame(() => setTimeout(() => window.times.push(performance.now() - timeStamp))), true)`);
  return page;
}

/** The time from a keystroke until the field is drawn anew. Both pages take each key in turn, under the same load. */
export async function keystrokeRatio(browser: Browser, baseURL: string, open: Opening, sizes: [number, number]) {
  const pages = await Promise.all(sizes.map((size) => readyToType(browser, baseURL, open, size)));
  // Each digit is followed by Backspace, so the text is back to its start after every pair. That
  // makes 20 presses, numbered from 0.
  for (const [done, key] of [...'0123456789'].flatMap((digit) => [digit, 'Backspace']).entries()) {
    for (const page of pages) {
      await page.keyboard.press(key);
      // Press number 0 waits for one recorded time, press 1 for two, and so on, so a key is not
      // sent to a page before its last one was measured.
      await page.waitForFunction(`window.times.length > ${done}`);
      await page.waitForTimeout(350);
    }
  }
  const times = await Promise.all(pages.map((page) => page.evaluate<number[]>('window.times')));
  await Promise.all(pages.map((page) => page.close()));
  // Follows the order of sizes, so the first must be the larger. Medians of 30 ms and 24 ms give
  // 1.25.
  const [many = 0, few = 0] = times.map(median);
  return many / few;
}
