/*
 * Leads one plan through its whole life: two works, a link between them, a recalculation of dates,
 * approval of a work, then approval of the plan. The order matters, since each stage uses what the
 * one before it left, and the approved plan must offer no more editing. The dates are fixed, so
 * the expected bars can be worked out by hand.
 */
import { expect, test } from '@playwright/test';
import { signIn } from './signIn';

test('a plan is made by hand, scheduled and approved, and can then only be read', async ({ page }, { project }) => {
  const title = `Узел ХВС, ${project.name}`;
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const inSheet = (name: string) => page.getByRole('dialog').getByRole('button', { name, exact: true });
  const field = (label: string) => page.getByLabel(label, { exact: true });

  await signIn(page);
  await page.goto('/docs');
  await button('Раздел: Планирование').click();
  await button('Новый план').click();
  await field('Название').fill(title);
  await button('Создать план').click();
  await page.waitForURL(/\/docs\/plans\/.+/);

  await button('Работы (0)').click();
  // The entries come in the order written, which gives Демонтаж number 1 and Монтаж number 2 in
  // the bar names below.
  for (const [work, days] of Object.entries({ Демонтаж: '2', Монтаж: '4' })) {
    await button('Добавить работу').click();
    await field('Название').fill(work);
    await field('Длительность, дней').fill(days);
    // Both works start on the same day, so the link added later contradicts the dates until they
    // are recalculated.
    await field('Начало').fill('02.03.2026');
    await inSheet('Добавить').click();
    await expect(button(`Открыть работу: ${work}`)).toBeVisible();
  }

  await button('Связи (0)').click();
  await button('Добавить связь').click();
  await button(/^После работы/).click();
  await button('Демонтаж').click();
  await button(/^Начинается работа/).click();
  await button('Монтаж').click();
  await inSheet('Добавить связь').click();
  await expect(page.getByText('Демонтаж → Монтаж')).toBeVisible();

  await button('Гант').click();
  // Four days counted from 02.03 with both ends included: 02, 03, 04, 05. The link alone has moved
  // nothing.
  await expect(button('Полоса: 2. Монтаж')).toHaveText('02.03–05.03');
  await button('Пересчитать сроки').click();
  await expect(page.getByText('работ: 2 · связей: 1 · окончание 07.03.2026')).toBeVisible();
  // Демонтаж takes 02.03 and 03.03, so Монтаж starts on 04.03 and its four days end on 07.03, the
  // end of the plan too.
  await expect(button('Полоса: 2. Монтаж (критический путь)')).toHaveText('04.03–07.03');
  const bar = button('Полоса: 1. Демонтаж (критический путь)').locator('> div');
  await expect(bar).toHaveCSS('background-color', 'rgb(198, 40, 40)');

  await bar.click();
  await field('Новая задача').fill('Перекрыть воду');
  await inSheet('Добавить').first().click();
  await page.getByRole('checkbox', { name: 'Перекрыть воду' }).click();
  await inSheet('На согласование').click();
  await inSheet('Согласовать').click();
  await expect(inSheet('Согласовать')).toBeHidden();
  await button('Закрыть карточку работы').click();
  // The card has a button with the same caption as the plan's; it must be gone before the next
  // press.
  await expect(page.getByRole('dialog')).toBeHidden();

  await button('На согласование').click();
  await button('Утвердить').click();
  await expect(page.getByText('План утверждён — работы и связи доступны только для чтения.')).toBeVisible();
  await button('Работы (2)').click();
  await expect(page.getByText('Запланирована · согласование: Согласовано · задачи 1/1')).toBeVisible();
  // Checked after the work is on screen, so the buttons are not absent merely because the page is
  // still loading.
  await expect(button(/^(Пересчитать сроки|Добавить работу|Удалить работу)/)).toHaveCount(0);

  await button('Назад').click();
  await expect(button(`План: ${title}`)).toContainText('Утверждён');
});
