import { expect, type Page } from '@playwright/test';

export const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

export const press = (page: Page, name: string | RegExp) => button(page, name).click();

/** Of several buttons with this name, the one in the sheet or screen that opened last. */
export const pressLast = (page: Page, name: string | RegExp) => button(page, name).last().click();

export const fill = (page: Page, label: string, text: string) => page.getByLabel(label, { exact: true }).fill(text);

export const shown = (page: Page, text: string | RegExp) =>
  expect(page.getByText(text, { exact: true }).filter({ visible: true }).first()).toBeVisible();
