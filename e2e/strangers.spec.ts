/*
 * Walks through two cases where something from another person reaches the user's browser. The
 * first uploads a picture and an HTML file through the API with the browser's own session token,
 * then opens both from the tool's card. The second follows an OAuth start address and cancels it,
 * then signs in through the same provider by choice.
 */
import { readFileSync } from 'node:fs';
import { expect, type Page, test } from '@playwright/test';
import { press } from './controls';
import { signIn, signInToApi } from './signIn';

const FILES = [
  { name: 'Фото.png', mimeType: 'image/png', buffer: readFileSync('assets/icon.png') },
  { name: 'Паспорт.html', mimeType: 'text/html', buffer: Buffer.from('<script>document.title = "run"</script>') },
];

const open = (page: Page, file: string) => page.getByRole('button', { name: `Открыть ${file}` }).click();

test('a colleague’s picture opens; their web page is saved, and never runs as the app', async ({ page, request }) => {
  const post = await signInToApi(request);
  const { id: tool_id } = await post('organizations/org-1/tools/', { title: `Уровень ${Date.now()}` });
  await signIn(page);
  const token = await page.evaluate(() => sessionStorage.getItem('crm_access_token'));
  for (const file of FILES) {
    const headers = { Authorization: `Bearer ${token}` };
    await request.post('/api/tool_documents/', { headers, multipart: { tool_id, kind: 'passport', file } });
  }

  await page.goto(`/tools/card/${tool_id}`);
  await press(page, 'Изменить');
  // The wait is set up before the click: a tab that opens before anyone listens would be missed.
  const opened = page.context().waitForEvent('page');
  await open(page, 'Фото.png');
  await expect(await opened).toHaveURL(/\.png$/);
  const saved = page.waitForEvent('download');
  await open(page, 'Паспорт.html');
  expect((await saved).suggestedFilename()).toMatch(/\.html$/);
  // The two pages are the app and the picture; the HTML file must not have opened a third.
  expect(page.context().pages()).toHaveLength(2);
});

test('a link from a stranger signs nobody in unasked; one’s own way through a provider does', async ({ page }) => {
  await page.goto('/api/oauth/vk/start?platform=mobile');
  await press(page, 'Отмена');
  await expect(page).toHaveURL('/login');

  const opened = page.context().waitForEvent('page');
  await press(page, 'ВКонтакте');
  await expect((await opened).getByText(/^Здравствуйте/)).toBeVisible();
});
