/*
 * Writes an act of two lines, builds a certificate from it, downloads that as DOCX and follows its
 * card to the object. The act's number, read from its heading, picks the act when the certificate
 * is made, and the certificate's own heading then gives the expected file name and the card to
 * open. Both documents must be made for the same object.
 */
import { expect, test } from '@playwright/test';
import { signIn } from './signIn';

test('an act is written line by line, a certificate is built from it and saved as DOCX', async ({ page }, {
  project,
}) => {
  const work = `Кладка перегородок, ${project.name}`;
  const sheet = page.getByRole('dialog');
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const inSheet = (name: string | RegExp) => sheet.getByRole('button', { name, exact: true });
  const field = (label: string) => page.getByLabel(label, { exact: true });
  // The field is pressed inside the sheet, but the choice is looked for on the whole page, as the
  // list need not be part of that sheet.
  const chooseObject = async () => {
    await inSheet(/^Объект/).click();
    await button('Подземная парковка').click();
  };

  await signIn(page);
  await page.goto('/docs');
  await button('Раздел: КС-2 и КС-3').click();
  await button('Создать КС-2').click();
  await chooseObject();
  await field('Наименование 1').fill(work);
  // While there is one line this label is unique; once a second is added, the fields without a
  // number have to be reached with last().
  await field('Кол-во').fill('2');
  await field('Цена, ₽').fill('1 000,50');
  await button('Добавить строку').click();
  await field('Наименование 2').fill('Уборка');
  await field('Кол-во').last().fill('1,5');
  await field('Цена, ₽').last().fill('100');
  // 2 × 1 000,50 + 1,5 × 100 = 2 151,00; tax at 20% adds 430,20, which makes 2 581,20. The comma
  // and the space in the typed numbers must both be understood for this to come out.
  await expect(sheet).toContainText('Без НДС: 2 151,00 ₽ · НДС: 430,20 ₽ · Всего: 2 581,20 ₽');
  await inSheet('Создать').click();
  await expect(sheet.getByText('Всего с НДС: 2 581,20 ₽')).toBeVisible();
  const number = (await sheet.getByRole('heading', { name: /^КС-2 / }).innerText()).replace('КС-2 ', '');

  await page.goto('/docs/ks?kind=ks3');
  await button('Создать КС-3').click();
  await chooseObject();
  await page.getByRole('checkbox', { name: `Акт ${number}` }).click();
  await inSheet('Создать').click();
  await expect(sheet.getByText('Свод по актам КС-2 (2)')).toBeVisible();
  await expect(sheet.getByText('За период без НДС: 2 151,00 ₽')).toBeVisible();
  const certificate = await sheet.getByRole('heading', { name: /^КС-3 / }).innerText();

  const download = page.waitForEvent('download');
  await inSheet('Скачать DOCX').click();
  expect((await download).suggestedFilename()).toBe(`${certificate}.docx`);

  // The sheet has to close before the card's button in the list beneath can be pressed.
  await page.keyboard.press('Escape');
  await button(`Открыть карточку ${certificate}`).click();
  await expect(page.getByText(`1. ${work}`)).toBeVisible();
  await button('Объект: Подземная парковка').click();
  await page.waitForURL('/objects/object-4');
});
