/*
 * Takes workers and counterparties from the creation form to the places where they are seen later:
 * the list, the archive, the timesheet, the report and the card. Names carry the project and the
 * time, so a search finds just the record of this run. The helpers above the tests look for fields
 * inside the open dialog and feed files to the file chooser.
 */
import { readFileSync } from 'node:fs';
import { expect, type Page, test } from '@playwright/test';
import { button } from './controls';
import { signIn } from './signIn';

const field = (page: Page, label: string) => page.getByRole('dialog').getByLabel(label, { exact: true });
const search = (page: Page, text: string) => page.getByPlaceholder(/^Поиск: (ФИО|название)/).fill(text);

async function pickFiles(page: Page, caption: string, names: string[]) {
  // The wait starts before the click and is awaited after it; otherwise the chooser could open
  // before anyone listens.
  const choosing = page.waitForEvent('filechooser');
  await button(page, caption).click();
  // Every file gets the bytes of this one picture, and they differ by name alone. The path is
  // relative to the directory the tests are run from.
  const buffer = readFileSync('assets/icon.png');
  await (await choosing).setFiles(names.map((name) => ({ name, mimeType: 'image/png', buffer })));
}

test('a new worker is archived and brought back; his card and the report agree', async ({ page }, { project }) => {
  const surname = `Новиков-${project.name}-${Date.now()}`;
  const name = `${surname} Пётр`;
  await signIn(page);
  await page.goto('/people?new=worker');
  await field(page, 'Имя').fill('Пётр');
  await field(page, 'Фамилия').fill(surname);
  // Typed with a leading 8, brackets and dashes; the list below has to show it as +79990000000.
  await field(page, 'Телефон').fill('8 (999) 000-00-00');
  await button(page, /^Режим оплаты/).click();
  await page.getByText('Повременно (₽/час)').click();
  await field(page, 'Ставка, ₽').fill('500');
  await page.getByRole('dialog').getByRole('button', { name: 'Создать' }).click();
  await expect(page.getByText('Работник заведён')).toBeVisible();
  await search(page, surname);
  await expect(page.getByText('Найдено: 1', { exact: true })).toBeVisible();
  await expect(page.getByText('+79990000000 · ₽/час · 500,00 ₽')).toBeVisible();

  await button(page, 'В архив').click();
  await page.getByText('В архив', { exact: true }).click();
  await expect(page.getByText('Ничего не найдено по фильтру')).toBeVisible();
  // On the phone the archive filter sits behind a button that has to be pressed first.
  if (project.name === 'phone') await button(page, 'Открыть фильтры').click();
  await button(page, 'Архив (1)').click();
  await page.keyboard.press('Escape');
  await button(page, 'Вернуть из архива').click();
  await button(page, 'Вернуть').click();
  await expect(page.getByText('Работник возвращён из архива')).toBeVisible();

  // A corrected day leaves its first version behind, which neither screen may count.
  await page.goto('/timesheet');
  await search(page, surname);
  await button(page, `Отметить 09:00–18:00: ${name}`).click();
  const day = button(page, `${name} — открыть отметку дня`);
  // 09:00–18:00 spans nine hours and counts as 8, so one hour is taken off.
  await expect(day).toContainText('8 ч');
  await day.click();
  await button(page, 'Утвердить отметку').click();
  await expect(day).toContainText('утверждено');
  // The day is already approved, so this change is a correction and comes with a reason.
  await day.click();
  await field(page, 'Время ухода').fill('17:30');
  await page.getByLabel('Причина корректировки').fill('Ушёл раньше');
  await button(page, 'Сохранить корректировку').click();
  // 09:00–17:30 is 8.5 hours, less the same hour: 7.5.
  await expect(day).toContainText('7,5 ч');

  await page.goto('/timesheet/report');
  await page.getByPlaceholder(/^Поиск/).fill(surname);
  // 7.5 hours × 500 ₽ = 3 750 ₽. Counting the replaced 8 hours as well would give 15.5 hours and 7
  // 750 ₽.
  await expect(page.getByText('7,5 ч · 3 750,00 ₽').first()).toBeVisible();
  await page.goto('/people');
  await search(page, surname);
  await button(page, `Открыть карточку: ${name}`).click();
  // The caption and its figure are separate elements, so the check reads their common parent.
  await expect(page.getByText('Часы', { exact: true }).locator('..')).toContainText('7,5 ч');
  await expect(page.getByText('Начислено', { exact: true }).locator('..')).toContainText('3 750,00 ₽');
});

test('a new counterparty gets a document', async ({ page }, { project }) => {
  const title = `ООО «Опора ${project.name} ${Date.now()}»`;
  await signIn(page);
  await page.goto('/people?new=counterparty');
  await field(page, 'Название').fill(title);
  // The spaces must be gone in the list, which shows 0278000111.
  await field(page, 'ИНН').fill('0278 000 111');
  await page.getByRole('dialog').getByRole('button', { name: 'Создать' }).click();
  await expect(page.getByText('Контрагент заведён')).toBeVisible();
  await search(page, title);
  await expect(page.getByText('Найдено: 1', { exact: true })).toBeVisible();
  await expect(page.getByText('ИНН 0278000111')).toBeVisible();

  await button(page, 'Документы контрагента').click();
  await expect(page.getByText('Документов пока нет.')).toBeVisible();
  await field(page, 'Название').fill('Договор поставки');
  await pickFiles(page, 'Прикрепить файл', ['dogovor.png']);
  await expect(button(page, 'Удалить документ: Договор поставки')).toBeVisible();
  // The name field is emptied once the document is attached.
  await expect(field(page, 'Название')).toHaveValue('');
});

test('two workers are imported from photos, each once', async ({ page }, { project }) => {
  // One digit for the project and seven from the clock. With +79 before it and one digit after it,
  // this makes a full number: +7 and ten digits.
  const mark = `${project.name === 'phone' ? 1 : 2}${String(Date.now()).slice(-7)}`;
  await signIn(page);
  await page.goto('/people');
  await button(page, 'Импорт из файлов').click();
  await pickFiles(page, 'Выбрать фото', [`first${mark}.png`, `second${mark}.png`]);
  await button(page, 'Распознать').click();
  // Recognition may take far longer than the default wait allows.
  await expect(button(page, 'Создать работников (2)')).toBeVisible({ timeout: 45_000 });

  await field(page, 'Телефон').first().fill(`+79${mark}1`);
  // The second phone is still empty. The first worker is created all the same, and the second
  // stays in the form with an error.
  await button(page, 'Создать работников (2)').click();
  await expect(page.getByText('Строка 2: Укажите телефон')).toBeVisible();
  await field(page, 'Телефон').last().fill(`+79${mark}2`);
  // The caption now counts one worker, so this press sends just the row that failed.
  await button(page, 'Создать работников (1)').click();
  await expect(page.getByText('Создано работников: 1')).toBeVisible();
  await search(page, mark);
  // A third card would mean that the second press had created the first worker again.
  await expect(button(page, /^Открыть карточку: /)).toHaveCount(2);
});
