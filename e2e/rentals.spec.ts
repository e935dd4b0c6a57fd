/*
 * Turns a rental contract into money: a machine is created from within the contract form, the
 * contract is activated, a work report is confirmed, an act is built from it and posted as income.
 * Each stage needs the one before it, and the machine's unique name is the search text that finds
 * its records on every tab. The sum comes from one report, so it can be followed to the ledger.
 */
import { expect, test } from '@playwright/test';
import { signIn } from './signIn';

test('a draft rental contract becomes income, once', async ({ page }, { project }) => {
  // Both sizes share one server.
  const machine = `Манипулятор ${project.name} ${Date.now()}`;
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const field = (label: string) => page.getByLabel(label, { exact: true });
  const inSheet = (name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true });
  const see = (text: string | RegExp) => expect(page.getByText(text).first()).toBeVisible();
  // Loads the tab by its address and narrows it to this machine, so that the buttons pressed next
  // belong to its records.
  const openTab = async (tab: string) => {
    await page.goto(`/equipment?tab=${tab}`);
    await page.getByPlaceholder(/^Поиск: номер/).fill(machine);
  };

  await signIn(page);
  await openTab('rental');
  await button('Договор аренды').click();
  await button(/^Техника: /).click();
  // Nothing has this name yet, so the picker offers to create the machine.
  await page.getByPlaceholder('Поиск…').fill(machine);
  await button(/Создать технику/).click();
  await inSheet('Создать').click();
  await button(/^Арендатор/).click();
  await button(/^ООО/).first().click();
  await button(/^Объект: /).click();
  await button(/^ЖК/).first().click();
  await field('Ставка, ₽').fill('2500,5');
  await button('Создать договор').click();
  await see('Договор аренды создан');

  // A machine that has lost its mark holds the draft up.
  await button('Техника').last().click();
  await page.getByPlaceholder(/^Поиск: название/).fill(machine);
  await button(`Открыть карточку: ${machine}`).waitFor();
  // Waits until the search has left one card; the press below would fail on several matches.
  await expect(button(/^Изменить/)).toHaveCount(1);
  await button(/^Изменить/).click();
  // The machine came out of the contract form open for rent, so this click clears the mark.
  await page.getByRole('checkbox', { name: 'Доступна для сдачи в аренду' }).click();
  await inSheet('Сохранить').click();
  await expect(page.getByRole('dialog')).toBeHidden();

  await openTab('rental');
  await expect(button(/^Открыть договор/)).toHaveCount(1);
  await button('Разрешить аренду').click();
  await button(/^Активировать договор/).click();
  await see('Активен');

  await openTab('reports');
  await button('Новый рапорт (ЭСМ-2)').click();
  await button(/^Договор аренды \(для начислений\)/).click();
  // The name goes into the pattern unescaped, so it must hold no characters special to a regular
  // expression.
  await button(new RegExp(machine)).click();
  await page.getByLabel(/^Отработано/).fill('8');
  await button('Создать рапорт').click();
  await expect(button(/^PDF рапорта/)).toHaveCount(1);
  // Cancelling comes up in the same place and asks nothing; a cancelled report would leave the act empty.
  await button(/^Подтвердить рапорт/).dblclick({ delay: 120 });
  await see('Рапорт подтверждён');

  await openTab('rental');
  await button('Собрать акт').click();
  await button(/^Договор: /).click();
  await button(new RegExp(`^АР-.*${machine}`)).click();
  await inSheet('Собрать акт').click();
  await see(/собран: строк 1$/);
  await expect(page).toHaveURL(/\/equipment\/rental-acts\//);
  // 8 hours × 2 500.5 ₽ = 20 004 ₽.
  await see('20 004,00 ₽ · рапорт');
  await button('Подтвердить').click();
  // The double press tries to post the income twice; the count of entries in the ledger below
  // shows whether it did.
  await button('Провести в доход').dblclick();
  await see('Доход проведён в «Деньги»');
  await expect(button('Провести в доход')).toBeHidden();

  await page.goBack();
  await button('Акты').click();
  await see('Проведён в финансы');

  await page.goto('/money');
  await page.getByPlaceholder('Поиск: статья').fill(machine);
  await expect(button(/— открыть карточку$/)).toHaveCount(1);
  await expect(button(/ на 20 004,00 ₽ — открыть карточку$/)).toBeVisible();
});
