import { type APIRequestContext, expect, type Page, test } from '@playwright/test';
import settings from '../sandbox/settings.json' with { type: 'json' };
import { signIn } from './signIn';

const MATERIALS = 'organizations/org-1/materials';

/** Gives the way to make records as the owner. */
async function ownerOf(request: APIRequestContext) {
  const { username = '', password = '' } = settings.accounts.find((one) => one.username === 'owner') ?? {};
  const tokens = await (await request.post('/api/users/signin', { form: { username, password } })).json();
  return async (path: string, data: object = {}) => {
    const reply = await request.post(`/api/${path}`, {
      headers: { Authorization: `Bearer ${tokens.access_token}` },
      data,
    });
    await expect(reply).toBeOK();
    return reply.json();
  };
}

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();
const shown = (page: Page, text: string) => page.getByText(text).filter({ visible: true });

test('a supplier’s debt is paid from its card, and the statement is downloaded', async ({ page, request }, info) => {
  // Both sizes share one server.
  const title = `Поставщик ${info.project.name}-${Date.now()}`;
  const post = await ownerOf(request);
  const supplier = await post('counterparties/', { title, organization_id: 'org-1' });
  const { receipt_id } = await post(`${MATERIALS}/import/confirm`, {
    counterparty_id: supplier.id,
    settlement_mode: 'credit',
    items: [{ item_type: 'service', title: 'Доставка', quantity: 1, price: 12500.5 }],
  });
  for (const step of ['submit', 'confirm']) await post(`${MATERIALS}/receipts/${receipt_id}/${step}`);

  await signIn(page);
  await page.goto(`/counterparty/${supplier.id}`);
  await page.getByText('12 500,50 ₽ · сверка и оплата').click();
  const debt = page.getByText('Мы должны', { exact: true }).locator('..');
  await expect(debt).toContainText('12 500,50 ₽');

  await press(page, 'Оплатить поставщику');
  await press(page, 'Оплатить');
  await expect(page.getByText('Оплата поставщику проведена')).toBeVisible();
  await expect(debt).toHaveText(/^Мы должны0,00 ₽/);

  const download = page.waitForEvent('download');
  await press(page, 'Скачать Excel');
  expect((await download).suggestedFilename()).toMatch(new RegExp(`^Сверка_${title}_\\d{4}-\\d\\d-\\d\\d\\.xlsx$`));

  await press(page, 'Назад');
  await expect(shown(page, 'Реквизиты')).toBeVisible();
  await expect(page.getByText('сверка и оплата')).toBeHidden();
});

test('a service of the price list is accrued and half paid', async ({ page, request }, info) => {
  const mark = `${info.project.name}-${Date.now()}`;
  const post = await ownerOf(request);
  await post('counterparties/', { title: `Клиент ${mark}`, organization_id: 'org-1' });

  await signIn(page);
  await page.goto('/services');
  await press(page, 'Прайс');
  await press(page, 'Добавить услугу в прайс');
  await page.getByLabel('Название', { exact: true }).fill(`Выезд ${mark}`);
  await page.getByLabel('Продажная цена, ₽').fill('1 500');
  await press(page, 'Сохранить');
  await expect(page.getByText('Услуга добавлена в прайс')).toBeVisible();

  await press(page, 'Начислить услугу');
  await press(page, /^Услуга из прайса/);
  await press(page, `Выезд ${mark} · 1 500,00 ₽`);
  await press(page, /^Клиент:/);
  await page.getByPlaceholder('Поиск…', { exact: true }).fill(mark);
  await press(page, `Клиент ${mark}`);
  await page.getByLabel('Количество').fill('2');
  await press(page, 'Начислить');
  await expect(page.getByText('Услуга начислена')).toBeVisible();

  await press(page, 'Начисления');
  await page.getByPlaceholder('Поиск: услуга').fill(mark);
  await expect(page.getByRole('button', { name: /^Оплатить УС-/ })).toHaveCount(1);
  await press(page, /^Оплатить УС-/);
  await page.getByLabel('Сумма, ₽').fill('1500');
  await press(page, 'Провести оплату');
  await expect(shown(page, 'Частично оплачено')).toBeVisible();

  await press(page, 'Долги');
  await expect(page.getByText(`Клиент ${mark}`).locator('../..')).toContainText('1 500,00 ₽');

  await page.goto('/money');
  await page.getByPlaceholder('Поиск: статья').fill(mark);
  await expect(page.getByText('Найдено: 1', { exact: true })).toBeVisible();
  await expect(page.getByRole('button', { name: /^Поступление на 1 500,00 ₽/ })).toContainText('+ 1 500,00 ₽');
});
