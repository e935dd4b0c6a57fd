/*
 * Follows money between three people, each in a browser context of their own: the owner gives
 * 5,000 ₽ to a new foreman, he sends 1.56 ₽ on to his chief, and the chief accepts the foreman's
 * expense report. hire creates the two employees; visit signs a person in and hands back the
 * helpers that drive their page. A transfer reaches the recipient's balance after he accepts it,
 * so the steps must keep this order.
 */
import { randomInt } from 'node:crypto';
import { expect, type Page, test } from '@playwright/test';
import { userOf } from './materialsUser';
import { signIn, signInToApi } from './signIn';

const PASSWORD = 'perevod2026';

/** All walks share one server and its balances, so this one hires its own people: a foreman and his chief. */
async function hire(page: Page, mark: string) {
  const post = await signInToApi(page.request);
  for (const [index, surname] of ['Начальников', 'Прорабов'].entries()) {
    // Index 0 is the chief with role-1, index 1 the foreman with role-2; the index also keeps
    // their phone numbers apart, as +790… and +791….
    await post('users/signup', {
      username: `${index ? 'foreman' : 'chief'}${mark}`,
      password: PASSWORD,
      phone_number: `+79${index}${mark}`,
      surname: `${surname}${mark}`,
      name: 'Олег',
      role_id: `role-${index + 1}`,
      is_verified: true,
    });
  }
}

/** Opens the transfers in a browser of this person's own. */
async function visit(page: Page, username: string, password?: string) {
  await signIn(page, username, password);
  await page.goto('/transfers');
  return { page, ...userOf(page), see: (text: string) => expect(page.getByText(text).first()).toBeVisible() };
}

test('money goes under report, on to a colleague, and is reported on with a receipt', async ({ page, browser }) => {
  // The upper bound is excluded, so this is 10000000 to 99999999: eight digits, which complete a
  // phone number of eleven.
  const mark = String(randomInt(10_000_000, 100_000_000));
  await hire(page, mark);

  const owner = await visit(page, 'owner');
  await owner.press('Под отчёт');
  await owner.press('Перевести под отчёт');
  await owner.press('Сотрудник');
  await owner.choose(/^Сотрудник.+/, `Прорабов${mark}`);
  await owner.fill('Сумма, ₽', '5000');
  await owner.fill('Комментарий', 'На топливо');
  await owner.press('Перевести');
  await owner.see('Перевод ожидает подтверждения получателя');

  const foreman = await visit(await browser.newPage(), `foreman${mark}`, PASSWORD);
  await foreman.press('Принять перевод');
  await foreman.press('Принять');
  await foreman.see('Мой счёт: 5 000,00 ₽');
  await foreman.press('Перевод');
  await foreman.choose(/^Сотрудник.+/, `Начальников${mark}`);
  await foreman.fill('Сумма, ₽', '1,56');
  await foreman.fill('Комментарий', 'Сдача');
  await foreman.press('Отправить');
  await foreman.see('−1,56 ₽');

  await foreman.press('Отчёты о тратах');
  await foreman.press('Создать отчёт');
  await foreman.fill('Название', `Солярка ${mark}`);
  await foreman.fill('Описание', 'Для генератора');
  const chooser = foreman.page.waitForEvent('filechooser');
  await foreman.press('Чек по фото');
  // A corner of the page, 8 by 8 pixels, serves as a real PNG, so no picture file is needed.
  const buffer = await foreman.page.screenshot({ clip: { x: 0, y: 0, width: 8, height: 8 } });
  await (await chooser).setFiles({ name: `receipt-${mark}.png`, mimeType: 'image/png', buffer });
  await foreman.press('Добавить чек в отчёт');
  // The test never types this sum: it is there once the receipt is added.
  await expect(foreman.page.getByLabel('Сумма, ₽')).toHaveValue('4140');
  await foreman.press('Отправить отчёт');
  await foreman.see('Отчёт отправлен');

  const chief = await visit(await browser.newPage(), `chief${mark}`, PASSWORD);
  // The 1.56 ₽ still waits for his answer and isn't in the balance yet.
  await chief.see('Мой счёт: 0,00 ₽');
  await chief.press('Принять перевод');
  await chief.press('Принять');
  await chief.see('Мой счёт: 1,56 ₽');
  await chief.press('Отчёты о тратах');
  // Outer divs pass both filters too; the last match is the innermost, this report alone.
  const report = chief.page
    .locator('div')
    .filter({ hasText: `Солярка ${mark}` })
    .filter({ has: chief.page.getByRole('button', { name: 'Чек: ООО «Топливная сеть»' }) })
    .last();
  await report.getByRole('button', { name: 'Принять отчёт' }).click();
  await chief.press('Принять');
  await chief.see('Ответ отправлен');

  // Loading the page anew brings in the chief's answer. The balance is 5,000 − 1.56 = 4,998.44 ₽.
  await foreman.page.goto('/transfers?tab=reports');
  await foreman.see('Мой счёт: 4 998,44 ₽');
  await expect(foreman.page.getByText('Принят', { exact: true })).toBeVisible();
  await Promise.all([foreman.page.close(), chief.page.close()]);
});
