/*
 * Sends a text, a photo and a voice message through one chat room with two people in it, and
 * checks that each side shows each of them once. Both pages enter the room first, and the existing
 * photos and voice messages are counted, since a room keeps its history. The photo is drawn in the
 * browser by takePhoto, and the recording is played on the other side at the end.
 */
import { expect, type Page, test } from '@playwright/test';
import { signIn } from './signIn';

const voices = (page: Page) => page.getByRole('button', { name: 'Воспроизвести голосовое сообщение' });
const photos = (page: Page) => page.getByRole('img', { name: 'Фото' });

/** As a phone takes them: too large for a message until it is compressed. */
async function takePhoto(page: Page) {
  const url = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(2400, 1600);
    const grain = new ImageData(canvas.width, canvas.height);
    // Every fourth byte is alpha and stays opaque; the others are random from 90 to 150. Noise
    // compresses poorly, which keeps the JPEG large.
    for (let at = 0; at < grain.data.length; at += 1) grain.data[at] = at % 4 === 3 ? 255 : 90 + Math.random() * 60;
    canvas.getContext('2d')?.putImageData(grain, 0, 0);
    const reader = new FileReader();
    reader.readAsDataURL(await canvas.convertToBlob({ type: 'image/jpeg', quality: 1 }));
    // The listener is in time although reading has begun: `load` can't fire before this code
    // yields.
    await new Promise((done) => reader.addEventListener('load', done));
    // The result of evaluate has to be serialisable, so the bytes leave the page as a data URL and
    // are decoded below, after its comma.
    return String(reader.result);
  });
  return { name: 'фасад.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(url.replace(/^.*,/, ''), 'base64') };
}

async function enter(page: Page, username: string, room: string) {
  await signIn(page, username);
  await page.goto('/chat');
  await page.getByRole('button', { name: `Чат: ${room}` }).click();
  await expect(page.getByText('на связи')).toBeVisible();
  // Waits for a line of the history, so that the counts taken next don't start from an empty room.
  await expect(page.getByText(/^Илья, /)).toBeVisible();
}

test('a text, a photo and a voice message show once on both sides of a room', async ({ page, browser, isMobile }) => {
  // The app makes no rooms, so each width takes one of its own.
  const room = isMobile ? 'Бетонные работы' : 'без названия';
  const foreman = await (await browser.newContext()).newPage();
  const both = [page, foreman];
  await Promise.all([enter(page, 'owner', room), enter(foreman, 'prorab', room)]);
  const before = { photos: await photos(page).count(), voices: await voices(page).count() };

  const text = `Бетон приехал ${Date.now()}`;
  await page.getByLabel('Введите сообщение').fill(text);
  await page.getByLabel('Введите сообщение').press('Enter');
  await expect(page.getByLabel('Введите сообщение')).toHaveValue('');
  for (const side of both) await expect(side.getByText(text)).toBeInViewport();

  const choosing = foreman.waitForEvent('filechooser');
  await foreman.getByRole('button', { name: 'Прикрепить фото' }).click();
  await (await choosing).setFiles(await takePhoto(foreman));
  for (const side of both) {
    await expect(photos(side)).toHaveCount(before.photos + 1);
    // An image that hasn't loaded has a natural width of 0, though its element is already there.
    await expect(photos(side).last()).not.toHaveJSProperty('naturalWidth', 0);
  }

  await page.getByRole('button', { name: 'Записать голосовое' }).click();
  // The click waits until the button's name shows at least 2 seconds, so the recording isn't
  // empty.
  await page.getByRole('button', { name: /Остановить запись \([2-9] с\)/ }).click();
  for (const side of both) await expect(voices(side)).toHaveCount(before.voices + 1);

  // What was recorded really plays on the other side.
  await voices(foreman).last().click();
  await expect(foreman.getByText(/^0:0[1-9] \/ /)).toBeVisible();

  // Counted again at the end, when a late second copy would have had time to appear.
  for (const side of both) {
    await expect(side.getByText(text)).toHaveCount(1);
    await expect(photos(side)).toHaveCount(before.photos + 1);
  }
  await foreman.context().close();
});
