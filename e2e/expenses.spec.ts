/*
 * Walks two ways of filling an expense: from a photo of a receipt and from a QR code held before
 * the camera. The photo walk uploads the same receipt twice and expects the second attempt to meet
 * a warning that names the first document. The camera walk writes a one-frame film to a temporary
 * file, which the browser plays in place of a camera. The browser gets that path at launch, so the
 * film must be written before the scanner opens.
 */
import { rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from '@playwright/test';
import { launchOptions } from '../playwright.config';
import { pressLast } from './controls';
import { signIn } from './signIn';
import { startExpense } from './startExpense';

const qrcode: { create(text: string): { modules: { size: number; data: Uint8Array } } } = require('qrcode');

/** What the camera of this worker's browser shows; it is read when the camera is switched on. */
const FILM = join(tmpdir(), `expenses-camera-${process.pid}.y4m`);

test.use({
  launchOptions: { ...launchOptions, args: [...launchOptions.args, `--use-file-for-fake-video-capture=${FILM}`] },
});
// Without force the removal would throw when this worker has written no film.
test.afterAll(() => rmSync(FILM, { force: true }));

/** A film of one grey frame: the code, black on white. */
function holdBeforeCamera(text: string) {
  const { size, data } = qrcode.create(text).modules;
  const [side, scale] = [480, 8];
  // The code sits in the middle: 29 cells of 8 pixels take 232 of 480 and leave 124 on each side,
  // so pixel 123 gives cell -1 and pixel 124 gives cell 0.
  const cell = (pixel: number) => Math.floor((pixel - (side - size * scale) / 2) / scale);
  const light = Uint8Array.from({ length: side * side }, (_, pixel) => {
    const [row, column] = [cell(Math.floor(pixel / side)), cell(pixel % side)];
    // The row needs no bounds, since a row outside the code gives an index outside the array,
    // which reads as undefined and so as light. A column of -1 would read the last cell of the row
    // before.
    return column >= 0 && column < size && data[row * size + column] ? 16 : 235;
  });
  const head = Buffer.from(`YUV4MPEG2 W${side} H${side} F10:1 Ip A1:1 C420jpeg\nFRAME\n`);
  // With 4:2:0 the two colour planes hold a quarter of the pixels each, hence half as many bytes
  // again, and 128 in them means no colour.
  writeFileSync(FILM, Buffer.concat([head, light, Buffer.alloc((side * side) / 2, 128)]));
}

/** All walks share one server, so each has a receipt of its own. */
const receiptNumber = () => `${process.pid}${Date.now() % 10_000}`;

test('a receipt’s photo brings its goods into stock and its expense into the feed, once', async ({ page }) => {
  const number = receiptNumber();
  const photograph = async () => {
    await startExpense(page);
    const chooser = page.waitForEvent('filechooser');
    await pressLast(page, 'Чек по фото');
    const buffer = await page.screenshot({ clip: { x: 0, y: 0, width: 8, height: 8 } });
    // The number travels in the file's name and is looked for later in the title of the goods.
    await (await chooser).setFiles({ name: `receipt-${number}.png`, mimeType: 'image/png', buffer });
    await expect(page.getByRole('button', { name: 'Распознаю чек…' })).toBeDisabled();
    await expect(page.getByLabel('Сумма, ₽')).toHaveValue('4140', { timeout: 30_000 });
    await page.getByRole('checkbox', { name: 'Оприходовать: ДТ зимнее' }).click();
    await pressLast(page, 'Оприходовать и провести');
  };

  await signIn(page);
  await photograph();
  await pressLast(page, 'Подтвердить');
  const done = page.getByText(/^Расход проведён · .+ подтверждён$/);
  const document = /· (.+) подтверждён/.exec(await done.innerText())?.[1] ?? '';
  await page.getByPlaceholder('Поиск: статья').fill(document);
  await expect(page.getByText('Найдено: 1', { exact: true })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Расход на 180,00 ₽ — открыть карточку' })).toBeVisible();

  await page.goto('/materials?tab=balances');
  await page
    .getByPlaceholder(/^Поиск/)
    .last()
    .fill(number);
  await expect(page.getByText('Найдено: 1', { exact: true })).toBeVisible();
  await expect(page.getByText(`Перчатки рабочие ${number}`)).toBeVisible();

  await photograph();
  await expect(page.getByText('Похоже, чек уже проведён')).toBeVisible();
  await expect(page.getByText(`Этот чек уже проведён: ${document}`)).toBeVisible();
});

test('a QR code held before the camera fills the expense', async ({ page, baseURL }) => {
  const outside: string[] = [];
  // Listens before the first page opens, so the sign-in counts too. The slash after baseURL keeps
  // a port that merely begins with the same digits from passing as this server.
  page.on(
    'request',
    (request) => /^http/.test(request.url()) && !request.url().startsWith(`${baseURL}/`) && outside.push(request.url()),
  );
  holdBeforeCamera(`t=20260305T1430&s=1234.50&fn=9960440300000001&i=${receiptNumber()}&fp=123456789&n=1`);

  await signIn(page);
  await startExpense(page);
  await pressLast(page, 'Скан QR');
  await expect(page.getByLabel('Сумма, ₽')).toHaveValue('1234.5', { timeout: 20_000 });
  await expect(page.getByLabel('Комментарий', { exact: true })).toHaveValue('Чек: ООО «Стройснаб», 05.03.2026');
  await expect(page.getByText('Контрагент найден по ИНН')).toBeVisible();
  await expect(page.getByText('Выбрано 3 из 3 · 1 234,50 ₽')).toBeVisible();
  expect(outside).toEqual([]);
});
