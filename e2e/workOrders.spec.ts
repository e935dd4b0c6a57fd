/*
 * Drives two areas through their forms: work orders from creation to the figures on the card, and
 * then the work journal together with assignments. Both tests choose values through pick and
 * submit dialogs through create; figure turns the text of a card into a number so that sums can be
 * compared. Titles carry the project name and the time, so that searches find what the same run
 * has made.
 */
import { expect, type Page, test } from '@playwright/test';
import { fill, press, shown } from './controls';
import { signIn } from './signIn';

const create = (page: Page) => page.getByRole('dialog').getByRole('button', { name: 'Создать', exact: true }).click();

async function pick(page: Page, field: RegExp, option: string) {
  await press(page, field);
  await page.getByPlaceholder('Поиск…').fill(option);
  await press(page, option);
}

/** The roubles that stand beside a label of the card's figures. */
async function figure(page: Page, label: string) {
  const text = await page.getByText(label, { exact: true }).first().locator('..').innerText();
  // Drops everything but digits, commas and hyphens, then makes the comma a point: "9 000 000 ₽"
  // gives 9000000. The text includes the label itself, so a label with a digit or a comma in it
  // would spoil the number.
  return Number(text.replace(/[^\d,-]/g, '').replace(',', '.'));
}

test('an order with a foreman and a sub-work is confirmed and closed, and its card shows the margin', async ({
  page,
}, info) => {
  const title = `Кладка ${info.project.name}-${Date.now()}`;
  await signIn(page);
  await page.goto('/work-orders?new=order');
  await fill(page, 'Название', title);
  await pick(page, /^Объект:/, 'Корпус 1');
  await fill(page, 'Сумма, ₽ (справочно)', '9 000 000');
  await page.getByRole('checkbox', { name: 'Оплата после подтверждения исполнения' }).click();
  await create(page);
  await shown(page, 'Наряд заведён');

  await page.getByPlaceholder('Поиск: название, объект, бригада…').fill(title);
  await press(page, `Развернуть: ${title}`);
  await shown(page, 'Бригада: 0');
  // The unfolded row comes back under a search that is being typed, and must leave it the focus.
  const search = page.getByPlaceholder('Поиск: название, объект, бригада…');
  await search.fill(`${title}ъ`);
  await shown(page, 'Найдено: 0');
  await search.press('Backspace');
  await shown(page, 'Бригада: 0');
  // Checked after the row has returned, because it is the return that could take the focus.
  await expect(search).toBeFocused();
  // Ticked before the person is added, so that he joins as the senior one.
  await page.getByRole('checkbox', { name: 'старший (прораб)' }).click();
  await pick(page, /^Добавить участника/, 'Абрамов Сергей');
  await press(page, 'Добавить в бригаду');
  await shown(page, '• Абрамов Сергей (старший)');
  await fill(page, 'Новая подработа', 'Разметка');
  await press(page, 'Добавить подработу');
  await shown(page, '• Разметка');
  await press(page, 'Подтвердить');
  await shown(page, /исполнение подтверждено$/);
  await press(page, 'Закрыть');
  await shown(page, 'Закрыт');

  await press(page, `Открыть карточку наряда: ${title}`);
  for (const text of ['подтверждено', 'Абрамов Сергей', '1 чел.', '0 из 1']) await shown(page, text);
  // The cost is read, not fixed in the test; the margin must be 9,000,000 less whatever it is, to
  // within half a kopeck.
  const cost = await figure(page, 'Себестоимость');
  expect(cost).toBeGreaterThan(0);
  expect(await figure(page, 'Бюджет')).toBe(9_000_000);
  expect(await figure(page, 'Маржа')).toBeCloseTo(9_000_000 - cost);

  await press(page, 'Объект: Корпус 1');
  await expect(page).toHaveURL('/objects/object-2');
  await press(page, 'Назад');
  await shown(page, 'Паспорт наряда');
  await press(page, 'Назад');
  // Seeing the sub-work means that the row is still unfolded after two steps back.
  await shown(page, '• Разметка');
});

test('the journal takes an entry, and an assignment is given, found and done', async ({ page }, info) => {
  const mark = `${info.project.name}-${Date.now()}`;
  await signIn(page);
  await page.goto('/work-journal');
  await pick(page, /^Объект:/, 'Корпус 2');
  await press(page, 'Добавить запись');
  await fill(page, 'Что выполнено', `Монтаж лесов ${mark}`);
  await press(page, 'Добавить');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await shown(page, `Монтаж лесов ${mark}`);

  await page.goto('/assignments');
  await press(page, 'Создать поручение');
  await fill(page, 'Что поручено', `Вывоз ${mark}`);
  await fill(page, 'Сумма, ₽', '2500');
  await pick(page, /^Кому поручить/, 'Абрамов Сергей');
  await create(page);
  await shown(page, 'Поручение создано');
  await page.getByPlaceholder('Поиск: что поручено, кому…').fill(mark);
  // The search leaves one open assignment, so the press below can't hit another one, and the count
  // can fall to 0 once it is done.
  await expect(page.getByRole('button', { name: 'Отметить выполненным' })).toHaveCount(1);
  await press(page, 'Отметить выполненным');
  await shown(page, 'Отмечено выполненным');
  await expect(page.getByRole('button', { name: 'Отметить выполненным' })).toHaveCount(0);
});
