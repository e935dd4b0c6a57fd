import type { Page } from '@playwright/test';

/** Picks the first option with this text in a searchable field of the open sheet. */
async function choose(page: Page, field: string, option: string) {
  await page
    .getByRole('button', { name: new RegExp(`^${field}`) })
    .last()
    .click();
  await page.getByPlaceholder('Поиск…').fill(option);
  await page.getByRole('dialog').last().getByRole('button', { name: option }).first().click();
}

/** Opens the expense sheet, with its article and its object chosen. */
export async function startExpense(page: Page) {
  await page.goto('/money');
  await page.getByRole('button', { name: 'Расход', exact: true }).click();
  await choose(page, 'Статья', 'ГСМ');
  await choose(page, 'Объект', 'Сосновый берег');
}
