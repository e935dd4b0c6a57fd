/*
 * Checks the worker's card from its arithmetic up to the drawn screen. The first tests feed small
 * sets of marks and payments to the model and compare the finished texts, so rounding, signs and
 * dashes are covered together. The last one opens the screen on a test server and makes requests
 * fail.
 */
import { screen } from '@testing-library/react-native';
import { gone, open, press, pushed, see } from '@tests/screen';
import type { WorkDay } from '@/api/people/timesheet';
import { WorkerCardScreen } from './WorkerCardScreen';
import { buildWorkerCardModel, periodRange, type WorkerCardData, workerFigures } from './workerCardModel';

/**
 * A full day by default: 09:00 to 17:30 is 8.5 hours, less 60 minutes of lunch gives 7.5.
 */
const mark = (day: number, more?: Partial<WorkDay>): WorkDay => ({
  ...{ day, month: 5, year: 2025, status: 'WORKED', start_time: '09:00:00', end_time: '17:30:00' },
  ...{ lunch_minutes: 60, amount: 1000.1, ...more },
});
/**
 * The sum is in kopecks, so 50_000 reads as 500,00 ₽ on the card.
 */
const paid = (expense: number) => ({ expense, income: 0, waiting: 0, allocated: 0, balance: 0, count: 1 });
/**
 * Whatever a case leaves out stays undefined, which the model takes as unknown.
 */
const build = (data: Partial<WorkerCardData>) =>
  buildWorkerCardModel({ worker: { id: 'w' }, periodLabel: 'май', ...data });

/**
 * Two of the five count: the first, and the second mark of day 2. That one ends before it starts,
 * so it adds no hours but still its 1000.10, which makes 7.5 hours and 2000.20 in all.
 */
const workDays = [
  mark(1, { approval_status: 'approved' }),
  mark(2, { is_superseded: true }),
  mark(2, { end_time: '08:00:00' }),
  mark(3, { deleted_at: '2025-05-04' }),
  mark(4, { status: 'REST' }),
];

// The figures stand in the order hours, accrued, paid, to pay. With 500 paid, 2000.20 leaves
// 1500.20 and the sign -1, money going out; with 2500 paid it leaves -499.80 and the sign 1. One
// waiting mark makes the whole accrued sum unknown, and with it what is left to pay, while the
// hours still add up to 15.
test.each([
  ['owed', { workDays, money: paid(50_000) }, '7,5 ч|2 000,20 ₽|500,00 ₽|1 500,20 ₽', -1],
  ['overpaid', { workDays, money: paid(250_000) }, '7,5 ч|2 000,20 ₽|2 500,00 ₽|-499,80 ₽', 1],
  ['nothing at all', { workDays: [], money: paid(0) }, '0 ч|0,00 ₽|0,00 ₽|0,00 ₽', undefined],
  [
    'a change of a mark waits',
    { workDays: [mark(1), mark(2, { waiting: 'change' })], money: paid(50_000) },
    '15 ч|—|500,00 ₽|—',
    undefined,
  ],
  ['payments unknown', { workDays }, '7,5 ч|2 000,20 ₽|—|—', undefined],
  ['marks unknown', { money: paid(50_000) }, '—|—|500,00 ₽|—', undefined],
])('the figures: %s', (_, data, figures, sign) => {
  const model = build(data);
  expect(workerFigures(model).map(({ value }) => value)).toEqual(figures.split('|'));
  expect(model.amount?.sign).toBe(sign);
});

test.each([
  ['per_hour', 'По часам · 4 200,00 ₽/ч'],
  ['per_shift', 'За смену · 4 200,00 ₽/смену'],
  ['piecework', 'Сдельно · 4 200,00 ₽'],
])('the rate of a worker paid %s', (payment_type, subtitle) => {
  expect(build({ worker: { id: 'w', payment_type, hourly_rate: 4200 } }).subtitle).toBe(subtitle);
});

// The first two rows of the section are totals, so the days start at the third. Parsing a row as
// an integer stops at the first dot and gives the day: of twelve marks, 12 down to 3 remain.
test('lists the last ten worked days that count, the last one first', () => {
  const days = (marks: WorkDay[]) =>
    build({ workDays: marks })
      .sections.find(({ key }) => key === 'hours')
      ?.rows.slice(2)
      .map(({ label, value }) => `${label} ${value}`);
  expect(days(workDays)).toEqual(['02.05.2025 0 ч · 1 000,10 ₽', '01.05.2025 7,5 ч · 1 000,10 ₽ · утверждён']);
  const many = days(Array.from({ length: 12 }, (_, index) => mark(index + 1)));
  expect(many?.map((row) => Number.parseInt(row, 10))).toEqual([12, 11, 10, 9, 8, 7, 6, 5, 4, 3]);
});

// Months count from zero, so this is five past midnight on 1 June, local time. A date taken
// through UTC would still be 31 May anywhere east of Greenwich.
test('a period follows the local calendar right after midnight', () => {
  const now = new Date(2025, 5, 1, 0, 5);
  expect(periodRange('month', now)).toMatchObject({ from: '2025-06-01', to: '2025-06-01' });
  expect(periodRange('year', now).from).toBe('2025-01-01');
});

test('the card stands without its payments, and shows no figures of another period when it fails', async () => {
  const server = await open(<WorkerCardScreen />, {
    params: { id: 'worker-1' },
    prepare: ({ fail }) => fail('GET organizations/org-1/finance/operations/summary', { status: 500 }),
  });
  await see('Часы за текущий месяц');
  expect(screen.queryByText(/^Деньги за/)).toBeNull();
  expect(screen.queryByText('к выплате')).toBeNull();

  // From here the worker's own request fails too, and that takes the whole card down, unlike the
  // payments above.
  server.fail('GET timesheet_workers/worker-1', { status: 500 });
  await press('Год');
  await see('Не удалось открыть карточку работника');
  await gone('Начислено');
  // The retry must load the year, the period chosen before the failure, and bring the payments
  // back with it.
  await press('Повторить загрузку');
  await see('Деньги за текущий год');
  await press('Личный кабинет');
  expect(pushed()).toEqual(['/worker/worker-link-1']);
});
