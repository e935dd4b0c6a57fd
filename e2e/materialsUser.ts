/*
 * Gives the walks short steps bound to one page, each built on the button and field lookups before
 * it.
 */
import { expect, type Page } from '@playwright/test';

/** What the walks through the materials screen all do. */
export function userOf(page: Page) {
  // A sheet may repeat a button of the screen beneath it; the last match is the one on top.
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();
  const fill = (label: string, text: string) => page.getByLabel(label, { exact: true }).fill(text);
  const choose = async (field: RegExp, search: string) => {
    await press(field);
    await page.getByPlaceholder('Поиск…').fill(search);
    // The name matches in part, so a prefix such as "Объект: " takes the first object on offer.
    await page.getByRole('dialog').last().getByRole('button', { name: search }).first().click();
    await expect(page.getByPlaceholder('Поиск…')).toBeHidden();
  };
  const post = async () => {
    await press('Провести');
    // The form closes when the movement is accepted, so a refused one fails here.
    await expect(page.getByLabel('Количество', { exact: true })).toBeHidden();
  };
  const createMaterial = async (title: string) => {
    await page.goto('/materials?new=material');
    await fill('Название', title);
    await press('Создать');
    await expect(page.getByText('Материал создан')).toBeVisible();
  };
  return { press, fill, choose, post, createMaterial };
}
