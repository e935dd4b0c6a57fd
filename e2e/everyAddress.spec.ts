import { readdirSync } from 'node:fs';
import { expect, type Page, type Request, test } from '@playwright/test';
import { signIn } from './signIn';

/** The demo record behind each address that takes one, by the address up to its parameter. */
const RECORDS: Record<string, string> = {
  '/chat/': 'chat-1',
  '/counterparty/': 'counterparty-3',
  '/docs/estimates/': 'estimate-1',
  '/docs/ks/': 'ks2-1',
  '/docs/plans/': 'plan-1',
  '/equipment/': 'equipment-1',
  '/equipment/rental-acts/': 'rental-act-1',
  '/equipment/rental-contracts/': 'rental-contract-1',
  '/id-documents/': 'act-1',
  '/inventory/': 'inventory-1',
  '/materials/movements/': 'receipt-31-line-1',
  '/money/': 'operation-1',
  '/object-materials/': 'object-1',
  '/objects/': 'object-1',
  '/people/': 'worker-1',
  '/places/warehouse/': 'warehouse-1',
  '/purchases/': 'purchase-order-3',
  '/reset-password/': 'any-token',
  '/settlement/': 'counterparty-3',
  '/tasks/': 'task-1',
  '/tasks/edit/': 'task-1',
  '/timesheet/': 'worker-1',
  '/tools/': 'tool-link-1',
  '/tools/card/': 'tool-1',
  '/work-orders/': 'order-1',
  '/worker-reports/': 'report-1',
  '/worker/': 'worker-link-1',
};

/** The addresses of a route group, from its files: a new screen is walked without being named here. */
const addressesOf = (group: string) =>
  readdirSync(`src/routes/(${group})`, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.tsx') && !file.endsWith('_layout.tsx'))
    .map((file) => `/${file.replace(/(\/?index)?\.tsx$/, '')}`)
    .map((address) =>
      address.replace(/^(.*)\[\w+\]$/, (_, start: string) => {
        if (!RECORDS[start]) throw new Error(`No demo record for ${address}`);
        return start + RECORDS[start];
      }),
    );

/** A screen has read all that it needs when it has asked nothing for so long. */
const QUIET_MS = 500;

/** Gathers what goes wrong on a page: its errors, and the calls that the sandbox refuses or doesn't know. */
function watch(page: Page) {
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(error.message));
  page.on('response', (reply) => {
    if (reply.status() >= 400) faults.push(`${reply.status()} ${reply.url()}`);
  });
  const underWay = new Set<Request>();
  let lastAt = 0;
  const note = (change: (call: Request) => unknown) => (call: Request) => {
    if (!call.url().includes('/api/')) return;
    change(call);
    lastAt = Date.now();
  };
  const ended = note((call) => underWay.delete(call));
  page.on(
    'request',
    note((call) => underWay.add(call)),
  );
  page.on('requestfinished', ended).on('requestfailed', ended);
  return { faults, isQuiet: () => underWay.size === 0 && Date.now() - lastAt > QUIET_MS };
}

/** The texts that reach over the side of the window, but for those in a strip that scrolls sideways. */
function textsCutOff() {
  const scrolls = (element: Element | null): boolean =>
    element !== null && (/auto|scroll/.test(getComputedStyle(element).overflowX) || scrolls(element.parentElement));
  return [...document.querySelectorAll('#root *')]
    .filter((element) => element.getBoundingClientRect().right > screen.width + 1 && !scrolls(element.parentElement))
    .filter((element) => getComputedStyle(element.parentElement ?? element).textOverflow !== 'ellipsis')
    .map((element) => element.textContent?.slice(0, 60));
}

async function expectSound(page: Page, { faults, isQuiet }: ReturnType<typeof watch>, address: string) {
  await expect(page.locator('#root'), address).toContainText(/[а-я]{3}/i);
  await expect(page.getByLabel('Загрузка', { exact: true }), address).toHaveCount(0);
  await expect.poll(isQuiet, { message: address, intervals: [QUIET_MS / 2] }).toBe(true);
  const errors = page.getByText(/^(Повторить$|Не удалось|Такой страницы)/).filter({ visible: true });
  expect.soft(await errors.allTextContents(), address).toEqual([]);
  expect.soft(await page.evaluate(textsCutOff), address).toEqual([]);
  expect.soft(faults.splice(0), address).toEqual([]);
}

const SIGNED_IN = addressesOf('app');
const SHARES = 4;

test.beforeEach(({ isMobile }) => test.skip(!isMobile, 'what is too wide shows on a phone'));

for (let share = 0; share < SHARES; share += 1) {
  test(`every signed-in address opens, share ${share + 1} of ${SHARES}`, async ({ page }) => {
    const watched = watch(page);
    await signIn(page);
    for (const address of SIGNED_IN.filter((_, index) => index % SHARES === share)) {
      await page.goto(address);
      await expectSound(page, watched, address);
      await expect(page).toHaveURL(address === '/timesheet/day' ? '/timesheet' : address);
    }
  });
}

test('every other address opens without a sign-in', async ({ page }) => {
  const watched = watch(page);
  // The return from another provider needs its code, and has tests of its own.
  for (const address of [...addressesOf('entry'), ...addressesOf('link')].filter((one) => one !== '/oauth-callback')) {
    await page.goto(address);
    await expectSound(page, watched, address);
    await expect(page).toHaveURL(address);
  }
});
