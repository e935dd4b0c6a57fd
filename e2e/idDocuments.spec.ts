/*
 * Takes one act through its whole life: created from an object's data, given signatories and a
 * photo, saved as DOCX, sent to a chat, signed, and then remarked on. A unique note in the act
 * finds it again in the list, and the number read from that row proves at the end that the message
 * in the chat is about this act. Each step waits for its own message, because the next one builds
 * on what was saved.
 */
import { expect, test } from '@playwright/test';
import { signIn } from './signIn';

test('an act is filled from its object, sent to a chat and signed; a remark is added and resolved', async ({
  page,
}) => {
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const field = (label: string) => page.getByLabel(label, { exact: true });
  const see = (text: string | RegExp) => expect(page.getByText(text, { exact: true }).last()).toBeVisible();
  const note = `Захватка ${test.info().project.name}${Date.now()}`;

  await signIn(page);
  await page.goto('/id-documents');
  await button('Создать акт').click();
  await button(/^Тип акта/).click();
  await button('Акт освидетельствования скрытых работ').click();
  // The pattern takes the bare label or the label followed by a chosen value, but not a longer
  // word that begins the same way.
  await button(/^Объект(:|,|$)/)
    .last()
    .click();
  await button('Корпус 1').click();
  await button('Заполнить из объекта').click();
  // The filling has to finish first, so the note is typed into a form that no longer changes.
  await expect(field('Выполненные работы')).not.toBeEmpty();
  await field('Примечания').fill(note);
  await button('Создать').last().click();
  await see('Акт создан');

  await page.getByPlaceholder('Поиск: номер, тип, объект, работы…').fill(note);
  const row = button(/^Открыть акт /);
  await expect(row).toHaveCount(1);
  // The label consists of the fixed words and the number, so removing the words leaves the number
  // for the check in the chat.
  const number = (await row.getAttribute('aria-label'))?.replace('Открыть акт ', '');
  await row.click();
  const signatories = ['Белов Олег', 'Кравцов Илья'];
  for (const [slot, name] of signatories.entries()) {
    await field('ФИО').nth(slot).fill(name);
    await field('Должность').nth(slot).fill('Инженер');
  }
  // Both signatories are typed before either is saved. Saving the first must therefore leave the
  // second's fields as they are, or the second message would lack its name.
  for (const [slot, name] of signatories.entries()) {
    await button('Сохранить подписанта').nth(slot).click();
    await see(`сохранён: ${name}`);
  }
  // The wait starts before the click, since an event that fires earlier would be missed.
  const choosing = page.waitForEvent('filechooser');
  await button('Из галереи').click();
  await (await choosing).setFiles('assets/icon.png');
  await see('Фото (1)');

  const saving = page.waitForEvent('download');
  await button('Скачать DOCX').last().click();
  expect((await saving).suggestedFilename()).toMatch(/\.docx$/);
  await button(/^Чат(:|,|$)/)
    .last()
    .click();
  await button('Снабжение').click();
  await button('Отправить в чат').click();
  await see('Акт отправлен в чат');
  await button('Закрыть').click();

  await button('Открыть карточку акта').click();
  await see('Акт ИД');
  await button('Подписать').last().click();
  await see('Подписан');
  await field('Новое замечание').fill('Нет паспорта на бетон');
  await button('Добавить замечание').click();
  await see('открыто · Андрей Воронцов');
  await button('Снять: Нет паспорта на бетон').click();
  await see('снято · Андрей Воронцов');

  await page.goto('/chat');
  await button('Чат: Снабжение').click();
  await see(`Акт освидетельствования скрытых работ № ${number}`);
});
