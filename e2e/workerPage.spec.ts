/*
 * Plays a worker who answers for a tool and sends a photo report by his personal link, and an
 * owner who turns that report into an act. hireWorker prepares the worker and the tool through the
 * API and returns the link; reportAsWorker and makeAct then act in the browser. One test gives the
 * two people separate contexts, while the other runs both on one page to see that the owner's
 * session survives.
 */
import { type APIRequestContext, expect, type Page, test } from '@playwright/test';
import { press } from './controls';
import { signIn, signInToApi } from './signIn';

const PHONE = '+79995550011';

/** A worker of this walk's own, with a tool that waits for his answer. */
async function hireWorker(request: APIRequestContext, surname: string) {
  const post = await signInToApi(request);
  const worker = await post('timesheet_workers/', {
    organization_id: 'org-1',
    surname,
    name: 'Пётр',
    phone_number: PHONE,
    payment_type: 'per_shift',
  });
  // The tool is created already issued to the worker, so it waits on his page for Принял.
  await post('organizations/org-1/tools/', {
    title: `Правило ${surname}`,
    issue_recipient_type: 'worker',
    issue_recipient_id: worker.id,
  });
  return `/worker/${worker.view_token}`;
}

async function reportAsWorker(page: Page, link: string) {
  await page.goto(link);
  await page.getByLabel('Телефон').fill(PHONE);
  await press(page, 'Получить код');
  await press(page, 'Инструменты');
  await press(page, 'Принял');
  await expect(page.getByText('Выдач пока нет')).toBeVisible();

  await press(page, 'Фотоотчёты');
  await press(page, 'Новый отчёт');
  await press(page, 'База и гараж');
  await page.getByLabel('Заметка').fill('Залили отмостку');
  await press(page, 'Создать отчёт');
  for (const [index, frame] of ['Общий вид участка', 'Узел крупным планом'].entries()) {
    // The chooser is awaited before the click that opens it, and the counter before the next
    // frame, so the uploads run one by one.
    const choosing = page.waitForEvent('filechooser');
    await press(page, `Выбрать файл: ${frame}`);
    await (await choosing).setFiles('assets/icon.png');
    await expect(page.getByText(`Кадры: ${index + 1} из 2`)).toBeVisible();
  }
  await press(page, 'Отправить отчёт');
  await expect(page.getByText('Отчёт отправлен — кадры и удаление недоступны.')).toBeVisible();
}

async function makeAct(page: Page, surname: string) {
  await page.goto('/worker-reports');
  await page.getByPlaceholder(/^Поиск: номер/).fill(surname);
  await expect(page.getByRole('button', { name: /Кадры: / })).toHaveCount(1);
  await press(page, new RegExp(surname));
  const photos = page.getByRole('img', { name: 'Кадр', exact: true });
  await expect(photos).toHaveCount(2);
  // An image that failed to load has a natural width of 0, so this checks that the picture really
  // arrived.
  await expect(photos.last()).not.toHaveJSProperty('naturalWidth', 0);

  await press(page, 'Создать АОСР');
  await press(page, 'Надиктовать работы');
  // The pattern matches once the count in brackets begins with 1 to 9, so the recording isn't
  // stopped at zero.
  await press(page, /^Остановить и распознать \([1-9]/);
  await expect(page.getByLabel('Выполненные работы')).toHaveValue(/^Работы выполнены/);
  await press(page, 'Создать акт');
  await expect(page.getByText(/^Кадры по чек-листу: 2 из 2 · акт АОСР-\d+/)).toBeVisible();
}

test('a worker reports from his own phone, and the owner makes the act', async ({ page, browser, request }, info) => {
  const surname = `Отчётов-${info.project.name}-${Date.now()}`;
  const link = await hireWorker(request, surname);
  await reportAsWorker(page, link);

  const owner = await (await browser.newContext()).newPage();
  await signIn(owner);
  await makeAct(owner, surname);

  // The link opens in a new tab the next day, without another code.
  const again = await page.context().newPage();
  // A tab of the same context shares its cookies and local storage.
  await again.goto(link);
  await press(again, 'Фотоотчёты');
  await expect(again.getByText(/^Кадры: 2\/2 · акт АОСР-\d+/)).toBeVisible();
});

test('the owner stays signed in when a worker has used his device', async ({ page, request }, info) => {
  const surname = `Гостев-${info.project.name}-${Date.now()}`;
  await signIn(page);
  await reportAsWorker(page, await hireWorker(request, surname));
  // There is no second sign-in: reaching the reports shows that the owner's session is still
  // there.
  await makeAct(page, surname);
});
