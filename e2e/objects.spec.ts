/*
 * Builds an object with a parent, a crew and a budget through the screens, then adds deliveries,
 * expenses and orders to it straight through the API. After that the object's card is the centre:
 * the walk follows its links one by one and returns to the same address each time. The id that the
 * API calls need is the last part of that address, so the card has to be open first.
 */
import { type APIRequestContext, expect, test } from '@playwright/test';
import { fill, press, shown } from './controls';
import { signIn, signInToApi } from './signIn';

/** What the other areas put on an object: a delivery that is partly used up, an expense and an order. */
async function workOn(request: APIRequestContext, id: string) {
  const post = await signInToApi(request);
  const org = 'organizations/org-1';
  // The cut at 19 characters drops the milliseconds and the Z, which leaves a date and time
  // without a zone.
  const movement_date = new Date().toISOString().slice(0, 19);
  const material = await post(`${org}/materials/`, { title: `Пеноблок ${id}`, unit: 'шт' });
  const move = (movement: object) =>
    post(`${org}/materials/movements`, { material_id: material.id, work_object_id: id, movement_date, ...movement });
  // The delivery goes first, so that there is stock to write off: 10 come in, 4 go out and 6
  // remain.
  await move({ movement_type: 'receipt', quantity: 10, price: 200, to_location_type: 'object', to_location_id: id });
  await move({
    movement_type: 'write_off',
    quantity: 4,
    comment: 'Уложено',
    from_location_type: 'object',
    from_location_id: id,
  });
  // The amount is in kopecks: the card shows 125050 as 1 250,50.
  await post(`${org}/finance/expenses`, {
    amount: 125050,
    category: 'ГСМ',
    work_object_id: id,
    payment_method: 'cash',
  });
  await post('work_orders/', { organization_id: 'org-1', title: 'Кладка стен', object_id: id });
}

test('an object gets a child, a crew and a budget, and its card leads on and back', async ({ page, request }, info) => {
  // Both sizes share one server.
  const mark = `${info.project.name}-${Date.now()}`;
  const [parent, child] = [`Посёлок ${mark}`, `Дом ${mark}`];
  const create = () => page.getByRole('dialog').getByRole('button', { name: 'Создать' }).click();
  await signIn(page);
  await page.goto('/objects');
  await page.getByPlaceholder('Поиск: название, адрес…').fill(mark);
  await press(page, 'Новый объект');
  await fill(page, 'Название', parent);
  await create();
  await shown(page, parent);
  await press(page, 'Новый объект');
  await fill(page, 'Название', child);
  await press(page, /^Родительский объект/);
  // Both names carry the mark, and the parent is the one that exists by now, so it is there to be
  // chosen.
  await page.getByPlaceholder('Поиск…').fill(mark);
  await press(page, parent);
  await create();
  await shown(page, `└ ${child}`);

  await press(page, `Бригада: ${child}`);
  await press(page, /^Человек/);
  await press(page, 'Абрамов Сергей');
  await press(page, 'Назначить');
  await shown(page, 'весь период объекта');
  await press(page, 'Закрыть бригаду');

  await press(page, `Открыть карточку объекта ${child}`);
  await shown(page, '1 чел.');
  const card = page.url();
  await press(page, 'Бюджет');
  await fill(page, 'Общий бюджет, ₽', '900 000');
  await page.getByLabel(/^Статьи/).fill('Кладка — 600 000\nГСМ: 5000');
  await press(page, 'Сохранить план');
  // The plan adds up its items, 600 000 + 5 000, apart from the overall budget of 900 000. The two
  // lines also show that a dash and a colon both part a name from its sum.
  await shown(page, '605 000,00 ₽');

  await workOn(request, card.split('/').at(-1) ?? '');
  // Uses the screen's own button unless another step is given, and fails if the way back ends
  // anywhere but on the card.
  const back = async (step: () => Promise<unknown> = () => press(page, 'Назад')) => {
    await step();
    await expect(page).toHaveURL(card);
  };
  // The records were made behind the page's back, so the card is left and opened again before they
  // are looked for.
  await press(page, `Родительский объект: ${parent}`);
  await shown(page, 'не задан');
  await back();
  for (const text of ['Деньги по объекту', 'Материалы на объекте (1)', 'Кладка стен']) await shown(page, text);

  await press(page, /^Полный отчёт и Excel/);
  // The cost is that of the 4 written off at 200, not of all 10 delivered.
  await shown(page, '800,00 ₽ · выдано 0 · списано 4');
  const saved = page.waitForEvent('download');
  await press(page, 'Скачать Excel');
  expect((await saved).suggestedFilename()).toBe(`Потребление_${child}.xlsx`);
  await back();

  await press(page, /^Списание · Пеноблок/);
  // The dot after the slash demands an id, so landing on the list wouldn't pass.
  await expect(page).toHaveURL(/\/materials\/movements\/./);
  await back();
  await press(page, /^Расход · .*1 250,50/);
  await expect(page).toHaveURL(/\/money\/./);
  await back();

  // These two are whole sections, whose own way back leads home.
  await press(page, /^Все остатки объекта/);
  await expect(page).toHaveURL(/\/materials/);
  await shown(page, /^Пеноблок /);
  await back(() => page.goBack());
  await press(page, 'Выделить средства');
  // The object must be filled in already, since the link was followed from its card.
  await expect(page.getByRole('button', { name: `Объект-получатель: ${child}` })).toBeVisible();
  await press(page, 'Отмена');
  await back(() => page.goBack());

  await press(page, 'Назад');
  await shown(page, `└ ${child}`);
});
