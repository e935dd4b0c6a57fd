/*
 * Checks the sums, rows and sections of the counterparty page by calling their functions, and the
 * loading of the page by drawing it against a test server. The direct tests look at the edges:
 * canceled records, sums below a kopeck, the sign of a balance and an empty strip. The last one
 * follows a failed load and its retry.
 */
import { screen } from '@testing-library/react-native';
import { open, press, see } from '@tests/screen';
import { moneyFigures } from '@/features/money/operation/moneyOnCards';
import { CounterpartyHubScreen } from './CounterpartyHubScreen';
import { dealingSections } from './counterpartyCard';
import { summarizeObligations } from './obligations';
import type { CounterpartyDealings } from './readCounterparty';

/**
 * Every list is empty by default and empty sections are dropped, so a test sees just the section
 * for the data it passes.
 */
const sectionsOf = (some: Partial<CounterpartyDealings>) =>
  dealingSections({
    counterparty: { id: 'c', title: 'Стройснаб' },
    operations: [],
    movements: [],
    services: [],
    sales: [],
    offsets: [],
    totals: undefined,
    settlement: undefined,
    ...some,
  });

test('obligations leave out what is canceled, and gather no float dust', () => {
  // In floating point 0.1 + 0.2 gives 0.30000000000000004, while the expected total is exactly
  // 0.3. The second service has no `remaining`, so it adds nothing to the rest and isn't counted
  // as open.
  const services = [
    { id: '1', amount: 0.1, remaining: 0.1 },
    { id: '2', amount: 0.2, offset_amount: 0.15, paid_amount: 0.05 },
    { id: '3', amount: 200, remaining: 200, status: 'canceled' as const },
  ];
  const offsets = [
    { id: '1', amount: 0.15 },
    { id: '2', amount: 9, status: 'canceled' as const },
  ];
  expect(summarizeObligations(services, offsets)).toEqual({
    total: 0.3,
    offset: 0.15,
    paid: 0.05,
    remaining: 0.1,
    openCount: 1,
    offsetsAmount: 0.15,
    offsetsCount: 1,
  });
});

// 0.004 is less than a kopeck and gives no row. The sign picks the wording, and the sum itself is
// shown without a minus.
test.each([
  [0.004, []],
  [0.01, ['Мы должны поставщику: 0,01 ₽ · сверка и оплата']],
  [-250, ['Поставщик должен нам: 250,00 ₽ · сверка и оплата']],
])('a closing balance of %d', (closing_balance, expected) => {
  const sections = sectionsOf({ settlement: { closing_balance, totals: {}, by_document: [], by_material: [] } });
  expect(sections.flatMap(({ rows }) => rows.map(({ label, value }) => `${label}: ${value}`))).toEqual(expected);
});

test('a canceled offset still leads to its sale', () => {
  // The link must survive the canceling; only the tone becomes muted.
  const offset = { id: 'o', offset_date: '2026-03-12T10:00:00', amount: 5, status: 'canceled', sale_id: 's' } as const;
  expect(sectionsOf({ offsets: [offset] })[0]?.rows).toEqual([
    { label: '12.03.2026 · отменён', value: '5,00 ₽', href: '/materials?tab=sales&sale=s', tone: 'muted' },
  ]);
});

test('the money strip needs an operation, and shows waiting money only when there is some', () => {
  // In kopecks: 100 reads as 1,00 ₽ and a balance of -1 as -0,01 ₽. With `waiting` at zero there
  // are three figures and no fourth.
  const totals = { income: 100, expense: 101, balance: -1, waiting: 0, allocated: 0, count: 2 };
  expect(moneyFigures(totals, 'Баланс').map(({ value }) => value)).toEqual(['+ 1,00 ₽', '− 1,01 ₽', '-0,01 ₽']);
  expect(moneyFigures({ ...totals, count: 0 }, 'Баланс')).toEqual([]);
});

test('without the counterparty nothing more is read; a part that fails is only left out', async () => {
  const server = await open(<CounterpartyHubScreen />, {
    params: { id: 'counterparty-12' },
    // The counterparty fails on the first load, before the services are asked for. Their refusal
    // is therefore met only after the retry.
    prepare: ({ fail }) => {
      fail('GET counterparties/', { status: 500 });
      fail('GET organizations/org-1/counterparty-services', { status: 403 });
    },
  });
  await see('Не удалось открыть контрагента');
  // The dealings are read under the organization's path, so no such request may have gone out yet.
  expect(server.sent('GET organizations')).toEqual([]);
  await press('Повторить загрузку');
  await see('Зачёты (2)');
  await see('Деньги по контрагенту');
  // Covers both places where the services would show: their section and the note of their strip.
  expect(screen.queryByText(/^Услуги/)).toBeNull();
});
