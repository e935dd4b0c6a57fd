/*
 * Builds a generated set of finance records: bought services, their offsets, ledger operations,
 * expense categories and approval settings. Tables and repeating schedules are turned into entries
 * dated backwards from today, with random amounts and sites, and fixed ones are added for special
 * cases. All entries pass through one helper that supplies defaults, then are sorted, numbered and
 * joined by reversals and self-paid expenses. The service rows are made first because each also
 * becomes an expense. Prices are written in roubles, while ledger amounts are in kopecks.
 */
import { between, day, pick, rows } from '../../kit/random';
import { ORG } from '../../kit/settings';
import { type Entry, type Operation, reversalOf } from '../ledger';
import { makeOffsets, makeServices } from './services';

type BoughtService = ReturnType<typeof makeServices>[number];

/**
 * Expenses that no receipt stands behind: article, purpose, payee, roubles from and to, days between two of them, and
 * where they come from.
 */
const EXPENSES: [string, string, number | null, from: number, to: number, days: number, source: string][] = [
  ['ГСМ', 'Дизельное топливо', 8, 22000, 74000, 5, 'equipment'],
  ['Аренда техники', 'Автокран 25 т', 9, 60000, 190000, 11, 'equipment'],
  ['Доставка', 'Перевозка материалов между объектами', 10, 12000, 38000, 8, 'equipment'],
  ['Проживание бригад', 'Аренда квартиры для бригады', null, 28000, 52000, 15, 'manual'],
  ['Хозяйственные расходы', 'Вода, перчатки, расходники', null, 1500, 9800, 4, 'manual'],
];
/** The articles of receipts. */
const MATERIALS = ['Бетон и раствор', 'Металлопрокат', 'Стройматериалы', 'Электрика', 'Сантехника'];
const WAGES = 'Оплата работ';
const SERVICES = 'Услуги подрядчиков';
const SITES = ['object-2', 'object-3', 'object-4', 'object-5', 'object-7', 'object-8', 'object-9'];
/**
 * Days of history. A schedule repeats as many whole times as fit in it: 18 times for a step of 5
 * days, 3 times for a step of 30.
 */
const PERIOD = 92;

const kopecks = (from: number, to: number) => between(from, to) * 100;
/**
 * The remainder `days % 4` shifts each schedule so that they don't all start today. A step of 5
 * gives ages 1, 6, 11 and so on to 86; a step of 8 starts at 0, a step of 30 gives 2, 32 and 62.
 */
const everyDays = <T>(days: number, make: (age: number) => T) =>
  Array.from({ length: Math.floor(PERIOD / days) }, (_, index) => make(index * days + (days % 4)));

/**
 * `fields` is spread last, so a caller can replace any default, dates included. Hours and minutes
 * start at 10, which keeps both at two digits without padding, and `created_at` stays sortable as
 * text.
 */
function entry(age: number, fields: Partial<Entry> & Pick<Entry, 'amount' | 'transaction_type'>): Entry {
  const time = `${between(10, 18)}:${between(10, 59)}`;
  return {
    transaction_status: 'accepted',
    transaction_date: day(-age),
    transaction_time: time,
    created_at: `${day(-age)}T${time}:00`,
    created_by: pick(['user-1', 'user-2']),
    operation_kind: fields.transaction_type,
    operation_source: 'manual',
    ...fields,
  };
}

/** An expense waits for its approval during the first days; now and then one was rejected. */
const expense = (age: number, site: string, fields: Partial<Entry> & Pick<Entry, 'amount'>) =>
  entry(age, {
    transaction_type: 'expense',
    transaction_status: age < 3 ? 'waiting' : age % 31 === 0 ? 'rejected' : 'accepted',
    payment_method: pick(['card', 'card', 'cash']),
    work_object_id: site,
    target_level: 'object',
    target_id: site,
    ...fields,
  });

/**
 * Money given out by the organization. The amount comes to whole thousands of roubles: a draw of
 * 10 becomes 1000 kopecks, then 1,000,000, which is 10,000 roubles. As with expenses, the first
 * three days are still waiting.
 */
const transfer = (age: number, recipient_kind: Entry['recipient_kind'], recipient_id: string, comment: string) =>
  entry(age, {
    amount: kopecks(10, 45) * 1000,
    transaction_type: 'списание',
    transaction_source: 'organization_to_user',
    transaction_status: age < 3 ? 'waiting' : 'accepted',
    operation_kind: 'transfer_to_report',
    operation_source: 'transfers',
    created_by: 'user-1',
    recipient_kind,
    recipient_id,
    comment,
  });

/** A bought service lessens the budget of its object at once, however it is settled. */
function serviceExpense(service: BoughtService): Entry {
  const { id, number, counterparty_id, work_object_id } = service;
  // Only an offset for the full price settles a service. Service 8 costs 184900 and is offset by
  // 184900, so it becomes `offset`; service 5 costs 312400 with 150000 offset, so it stays
  // `unpaid`. Payment is tested before this result.
  const isOffset = makeOffsets().some(({ items }) =>
    items.some(({ service_id, amount }) => service_id === id && amount === service.amount),
  );
  // Age 0 is a placeholder, since both dates below replace the ones derived from it. No status is
  // given, so the default `accepted` makes the expense count at once.
  return entry(0, {
    transaction_date: service.service_date.slice(0, 10),
    created_at: service.service_date,
    amount: service.amount * 100,
    transaction_type: 'expense',
    operation_source: 'services',
    settlement_status: service.paid_amount ? 'paid' : isOffset ? 'offset' : 'unpaid',
    category: SERVICES,
    comment: service.description,
    counterparty_id,
    work_object_id,
    target_level: work_object_id ? 'object' : 'organization',
    target_id: work_object_id ?? ORG,
    document: { kind: 'counterparty_service', id, counterparty_id, title: 'Акт услуг', number },
  });
}

/**
 * The entries come out grouped by kind and without ids; `makeOperations` sorts and numbers them.
 * Each monthly limit is one allocation for every site, so three months and seven sites give 21
 * entries.
 */
const makeEntries = (services: BoughtService[]): Entry[] => [
  ...EXPENSES.flatMap(([category, comment, payee, from, to, days, operation_source]) =>
    everyDays(days, (age) =>
      expense(age, pick(SITES), {
        amount: kopecks(from, to),
        category,
        comment,
        operation_source,
        counterparty_id: payee ? `counterparty-${payee}` : null,
      }),
    ),
  ),
  ...everyDays(3, (age) =>
    expense(age, pick(SITES), {
      amount: kopecks(8, 35) * 1000,
      category: WAGES,
      comment: 'Оплата за отработанные смены',
      counterparty_worker_id: `worker-${between(1, 20)}`,
    }),
  ),
  ...everyDays(7, (age) =>
    entry(age, {
      amount: kopecks(2400, 4800) * 1000,
      transaction_type: 'income',
      target_level: 'organization',
      target_id: ORG,
      counterparty_id: `counterparty-${between(11, 16)}`,
      comment: pick(['Оплата по договору подряда', 'Аванс по договору подряда', 'Оплата проданных материалов']),
    }),
  ),
  ...everyDays(30, (age) => age).flatMap((age) =>
    SITES.map((target_id) =>
      entry(age, {
        amount: kopecks(1500, 2300) * 1000,
        transaction_type: 'allocation',
        operation_source: 'transfers',
        created_by: 'user-1',
        source_level: 'organization',
        source_id: ORG,
        target_level: 'object',
        target_id,
        work_object_id: target_id,
        comment: 'Лимит на месяц',
      }),
    ),
  ),
  ...[
    ['object-2', 'order-1'],
    ['object-7', 'order-6'],
  ].map(([source_id, target_id]) =>
    entry(24, {
      amount: kopecks(150, 300) * 1000,
      transaction_type: 'allocation',
      operation_source: 'transfers',
      created_by: 'user-1',
      source_level: 'object',
      source_id,
      target_level: 'order',
      target_id,
      comment: 'Лимит на наряд',
    }),
  ),
  ...services.map(serviceExpense),
  transfer(1, 'user', 'user-2', 'На мелкие закупки'),
  transfer(16, 'user', 'user-2', 'На мелкие закупки'),
  transfer(34, 'worker', 'worker-5', 'На инструмент для бригады'),
  transfer(47, 'counterparty', 'counterparty-5', 'На оформление пропусков'),
  transfer(61, 'user', 'user-2', 'Командировка в Обнинск'),
  entry(12, {
    amount: 640000,
    transaction_type: 'внесение',
    transaction_source: 'user_to_organization',
    operation_kind: 'return_to_org',
    operation_source: 'transfers',
    created_by: 'user-2',
    comment: 'Остаток подотчётных денег',
  }),
  entry(29, {
    amount: 300000,
    transaction_type: 'списание',
    transaction_source: 'user_to_user',
    operation_kind: 'other',
    operation_source: 'transfers',
    created_by: 'user-1',
    recipient_kind: 'user',
    recipient_id: 'user-2',
    comment: 'За такси',
  }),
];

/** Small purchases that were paid back to whoever made them. */
function makeOwnExpenses(): Operation[] {
  // These rows bring their own readable ids because they skip the numbering in `makeOperations`.
  // Author and recipient are the same user, which is what makes an expense one paid to its author.
  const own = (id: string, age: number, user: string, fields: Partial<Entry> & Pick<Entry, 'amount'>) => ({
    ...expense(age, 'object-4', { category: 'Хозяйственные расходы', created_by: user, recipient_id: user, ...fields }),
    id: `operation-${id}`,
  });
  // The first is two days old and would be waiting by its age, so its status is set to match its
  // history. The second keeps the waiting status of day 1, and the third is old enough to be
  // accepted.
  return [
    own('receipt', 2, 'user-2', {
      amount: 240000,
      transaction_status: 'accepted',
      comment: 'Чек: ИП Зайцев Олег Ильич',
      receipt_id: 'fiscal-2',
      status_history: [
        { status: 'waiting', actor_name: 'Кравцов Илья', changed_at: `${day(-2)}T19:05:00` },
        { status: 'accepted', actor_name: 'Воронцов Андрей', changed_at: `${day(-1)}T09:20:00` },
      ],
    }),
    own('own', 1, 'user-1', { amount: 185000, comment: 'Замки на бытовки', approver_is_author: true }),
    own('self-approved', 9, 'user-1', { amount: 420000, comment: 'Аптечки', self_approved: true }),
  ];
}

/**
 * Compares timestamps as text, which gives time order only while each `created_at` is written from
 * year down to minute.
 */
export const newestFirst = (a: Entry, b: Entry) => String(b.created_at).localeCompare(String(a.created_at));

/** Three months of the ledger; two of its entries were reversed. */
function makeOperations(services: BoughtService[]): Operation[] {
  // Sorting comes before numbering, so the ids follow the order of the list.
  const operations = rows('operation', makeEntries(services).sort(newestFirst));
  // Takes the newest accepted entry of each kind, or nothing if there is none. The transfer of day
  // 1 still waits, so the one of day 16 is chosen. Self-paid expenses are added later and can't be
  // picked.
  const wrong = ['expense', 'transfer_to_report'].flatMap((kind) =>
    operations.filter((one) => one.operation_kind === kind && one.transaction_status === 'accepted').slice(0, 1),
  );
  // `reversalOf` copies the id of the original, so a distinct one has to replace it.
  const reversals = wrong.map((one) => ({ ...reversalOf(one, 'Проведено дважды'), id: `${one.id}-reversal` }));
  // A reversal shares `created_at` with its original. The sort is stable, so putting reversals
  // first keeps each above the entry it takes back.
  return [...reversals, ...operations, ...makeOwnExpenses()].sort(newestFirst);
}

/**
 * Entries refer to a category by its title, so the titles here must be the same strings that the
 * entries use.
 */
const makeFinanceCategories = () =>
  rows(
    'category',
    [...MATERIALS, ...EXPENSES.map(([title]) => title), WAGES, SERVICES, 'Реклама'].map((title) => ({
      title,
      organization_id: ORG,
      is_archived: title === 'Реклама',
    })),
  );

/**
 * The return type also shapes the `Db` interface, so renaming a key here changes what the routes
 * read. The threshold of 5000000 kopecks is 50,000 roubles.
 */
export function makeMoney() {
  const services = makeServices();
  return {
    services,
    offsets: makeOffsets(),
    operations: makeOperations(services),
    financeCategories: makeFinanceCategories(),
    financeSettings: {
      confirmation_mode: 'threshold',
      threshold_kopecks: 5000000,
      responsible_id: 'user-1',
      require_allocation: false,
      self_expense_policy: 'approval',
    },
  };
}
