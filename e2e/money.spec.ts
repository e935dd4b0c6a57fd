import { type APIRequestContext, expect, test } from '@playwright/test';
import settings from '../sandbox/settings.json' with { type: 'json' };
import { signIn } from './signIn';

async function sendExpense(request: APIRequestContext, comment: string) {
  const { username = '', password = '' } = settings.accounts.find((one) => one.username === 'prorab') ?? {};
  const tokens = await (await request.post('/api/users/signin', { form: { username, password } })).json();
  const reply = await request.post('/api/organizations/org-1/finance/expenses', {
    headers: { Authorization: `Bearer ${tokens.access_token}` },
    data: { amount: 125050, category: 'ГСМ', work_object_id: 'object-2', payment_method: 'cash', comment },
  });
  await expect(reply).toBeOK();
}

test('the foreman’s expense is accepted, then reversed', async ({ page, request }, { project }) => {
  // Both sizes share one server.
  const mark = `${project.name}-${Date.now()}`;
  const isTable = project.name === 'wide';
  const row = (kind: string) => page.getByRole('button', { name: `${kind} на 1 250,50 ₽ — открыть карточку` });
  await sendExpense(request, `Солярка ${mark}`);

  await signIn(page);
  await page.goto('/money');
  await page.getByPlaceholder('Поиск: статья').fill(mark);
  await expect(page.getByText('Найдено: 1', { exact: true })).toBeVisible();
  await expect(row('Расход')).toContainText('− 1 250,50 ₽');
  await expect(row('Расход')).toContainText('Ожидает');
  await expect(page.getByText('Статья / кому')).toBeVisible({ visible: isTable });

  // The table has no buttons: there the card accepts.
  if (isTable) await row('Расход').click();
  await page.getByRole('button', { name: isTable ? 'Принять расход' : 'Принять', exact: true }).click();
  await expect(page.getByText('Расход принят')).toBeVisible();
  if (!isTable) await row('Расход').click();

  await page.getByRole('button', { name: 'Сторнировать' }).click();
  await page.getByPlaceholder('Укажите причину').fill(`Проведено дважды ${mark}`);
  await page.getByRole('button', { name: 'Подтвердить' }).click();
  await expect(page.getByText('Операция сторнирована')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Сторнировать' })).toBeHidden();

  await page.getByRole('button', { name: 'Назад', exact: true }).click();
  await expect(row('Сторно')).toContainText('+ 1 250,50 ₽');
  await row('Сторно').click();
  await expect(page.getByText(`Солярка ${mark} · 1 250,50 ₽`)).toBeVisible();
});
