/*
 * Drives the day timesheet in a browser, from a single mark to the paid report, and then through a
 * spell without a network. Both tests enter through openDay, which signs in, picks a date and
 * insists that nobody is marked on it yet. The dates come from ownDay, so the tests and the two
 * screen sizes work in different months, and a month closed by one can't block another.
 */
import { expect, type Page, test } from '@playwright/test';
import { signIn } from './signIn';

const NAME = 'Васильев Олег Игоревич';

/** Each walk has a month long past to itself, which it may fill and close. */
const ownDay = (firstMonth: number, project: string) =>
  `10.0${firstMonth + (project === 'phone' ? 0 : 1)}.${1950 + (Date.now() % 70)}`;

async function openDay(page: Page, date: string) {
  await signIn(page);
  await page.goto('/timesheet/day');
  await expect(page).toHaveURL('/timesheet');
  await page.getByLabel('ДД.ММ.ГГГГ').fill(date);
  await expect(page.getByText(/^Отмечено: 0 из/)).toBeVisible();
}

test('a day is marked, changed, approved, corrected and closed, and is paid once', async ({ page }, { project }) => {
  // With 1 the phone walk gets 10.01 and the wide one 10.02; the other test passes 3 and gets
  // 10.03 and 10.04. The year falls between 1950 and 2019.
  const date = ownDay(1, project.name);
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const row = button(`${NAME} — открыть отметку дня`);
  await openDay(page, date);
  await page.getByPlaceholder(/^Поиск: ФИО/).fill(NAME);
  await button(`Отметить 09:00–18:00: ${NAME}`).click();
  await expect(row).toContainText('09:00–18:00 · 8 ч');

  await row.click();
  await page.getByLabel('Время ухода', { exact: true }).fill('20');
  await page.getByLabel('Ставка, ₽').fill('500');
  await button('Сохранить отметку').click();
  // 09:00 to 20:00 is 11 hours, less the 60 minutes of lunch.
  await expect(row).toContainText('09:00–20:00 · 10 ч');
  await row.click();
  await button('Утвердить отметку').click();
  await expect(row).toContainText('утверждено');
  await row.click();
  await page.getByLabel('Время ухода', { exact: true }).fill('17:30');
  await page.getByLabel('Причина корректировки').fill('Ушёл раньше');
  await button('Сохранить корректировку').click();
  // 09:00 to 17:30 is 8.5 hours, less one for lunch: 7.5 × 500 ₽ = 3,750 ₽.
  await expect(row).toContainText('7,5 ч · обед 60 мин · 3 750,00 ₽');

  await button('Закрыть или открыть период').click();
  await button('Закрыть месяц').click();
  await expect(page.getByText('Период закрыт (записей: 1)')).toBeVisible();
  await expect(row).toContainText('период закрыт');
  // With the search cleared, unmarked people are listed again, yet a closed month offers them no
  // quick mark.
  await page.getByPlaceholder(/^Поиск: ФИО/).fill('');
  await expect(page.getByText('не отмечено').first()).toBeVisible();
  await expect(page.getByText('09–18')).toHaveCount(0);

  await page.goto('/timesheet/report');
  if (project.name === 'phone') await button('Открыть фильтры').click();
  await page.getByLabel('Дата по', { exact: true }).fill(date);
  await page.getByLabel('Дата с', { exact: true }).fill(date);
  await page.keyboard.press('Escape');
  await expect(page.getByText('7,5 ч · 3 750,00 ₽')).toBeVisible();
  const download = page.waitForEvent('download');
  await button('Excel').click();
  expect((await download).suggestedFilename()).toMatch(/\.xlsx$/);
});

test('ten quick marks made without a network arrive once each', async ({ page, context }, { project }) => {
  await openDay(page, ownDay(3, project.name));
  await context.setOffline(true);
  const people = 'Абрамов Белов Васильев Гусев Дорофеев Жуков Зайцева Исмаилов Каримов Лаптев'.split(' ');
  for (const [before, surname] of people.entries()) {
    await page.getByPlaceholder(/^Поиск: ФИО/).fill(surname);
    // The space after the surname keeps it from matching a longer surname that begins the same
    // way.
    await page
      .getByRole('button', { name: `Отметить 09:00–18:00: ${surname} ` })
      .first()
      .click();
    await expect(page.getByText(`Нет сети · изменений в очереди: ${before + 1}`)).toBeVisible();
  }
  await expect(page.getByText('Нет сети — отметка сохранена и отправится при связи').first()).toBeVisible();

  const statuses: number[] = [];
  // The listener is in place before the network returns, so it sees the queue go out. A repeated
  // POST would make the list longer than ten, and a refused one would show a status other than
  // 201.
  page.on('response', (reply) => reply.request().method() === 'POST' && statuses.push(reply.status()));
  await context.setOffline(false);
  await expect(page.getByText(/^Отмечено: 10 из/)).toBeVisible();
  await expect.poll(() => statuses).toEqual(people.map(() => 201));
});
