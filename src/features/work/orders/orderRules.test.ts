/*
 * Checks the pure rules of work orders by tables of cases: the line under a title, the filter of
 * the list, and the card's headline, badge and rows. Small builders fill in a plain order or card,
 * so that a case names only the fields it is about. Nothing is drawn and no server is involved.
 */
import type { WorkOrder, WorkOrderCard } from '@/api/work/workOrders';
import { buildWorkOrderCardModel, orderFigures } from './orderCard';
import { filterOrders, orderLine } from './orderRules';

const order = (fields: Partial<WorkOrder> = {}): WorkOrder => ({ id: 'a', title: 'Кладка', status: 'OPEN', ...fields });

// A budget of 0 leaves no trace in the line, an unknown payment mode is shown by its own code, and
// a dash holds the place when only the execution is known.
test.each<[Partial<WorkOrder>, string | undefined, string]>([
  [{ total_budget: 1500.5, payment_mode: 'by_scope' }, 'Школа', 'Школа · 1 500,50 ₽ · За объём'],
  [{ total_budget: 0, payment_mode: 'barter' }, undefined, 'barter'],
  [{ execution_status: 'rejected' }, undefined, '— · исполнение отклонено'],
])('the line of %j', (fields, objectTitle, line) => expect(orderLine(order(fields), objectTitle)).toBe(line));

// Each letter of the last column is the id of an order that must remain, so "abc" means all three
// and an empty string none. The words of a query may be found in different fields, "семенов" also
// finds "Семёнов", and "школа" finds nothing because the object's title is not searched.
test.each([
  ['all', '', 'abc'],
  ['OPEN', '', 'a'],
  ['CLOSED', '', 'b'],
  ['all', 'семенов кладка', 'a'],
  ['all', 'грунт 7000', 'b'],
  ['all', 'школа', ''],
] as const)('status %s and "%s" keep "%s"', (status, query, ids) => {
  // The third order has no status, so only "all" keeps it.
  const orders = [
    order({ team: [{ id: 'm', surname: 'Семёнов' }], object_title: 'Школа' }),
    order({ id: 'b', status: 'CLOSED', total_budget: 7000, sub_works: [{ id: 'w', title: 'Грунт' }] }),
    order({ id: 'c', status: undefined }),
  ];
  expect(filterOrders(orders, status, query).map(({ id }) => id)).toEqual([...ids]);
});

describe('the card', () => {
  // The given fields replace whole values: a case with its own order loses the null budget set
  // here.
  const card = (fields: Partial<WorkOrderCard>): WorkOrderCard => ({
    order: order({ total_budget: null }),
    materials_cost: 0,
    payroll_cost: 0,
    cost_total: 0,
    margin: null,
    team_count: 0,
    sub_works_done: 0,
    sub_works_total: 0,
    materials_count: 0,
    materials_positions: 0,
    estimates_count: 0,
    estimates_amount: null,
    reports_count: 0,
    ...fields,
  });
  const model = (fields: Partial<WorkOrderCard>) => buildWorkOrderCardModel(card(fields));
  // Rows of all sections are laid in one array, so a case finds its row by label without naming
  // the section.
  const rows = (fields: Partial<WorkOrderCard>) => model(fields).sections.flatMap((section) => section.rows);
  // Nothing waits for approval here, which is the case where that row must be missing; another
  // case sets waiting to 5 to bring it back.
  const money = { income: 0, expense: 10, balance: -10, waiting: 0, operations_count: 1 };

  // The margin of 0 beside a budget of 9 guards against a check for truth, which would put the
  // budget in the headline.
  test.each<[Partial<WorkOrderCard>, object | null, string]>([
    [{ margin: -5000 }, { value: 5000, sign: -1 }, '-5 000,00 ₽'],
    [{ margin: 0, order: order({ total_budget: 9 }) }, { value: 0, sign: 0 }, '0,00 ₽'],
    [{ order: order({ total_budget: 9 }) }, { value: 9, caption: 'бюджет наряда' }, '—'],
    [{}, null, '—'],
  ])('the headline and the margin of %j', (fields, amount, margin) => {
    expect(model(fields)).toMatchObject({ amount });
    expect(orderFigures(card(fields))[2]?.value).toBe(margin);
  });

  // The closed order has a confirmed execution on purpose: the status must win.
  test.each<[Partial<WorkOrder>, string]>([
    [{ status: 'CLOSED', execution_status: 'confirmed' }, 'Закрыт'],
    [{ execution_status: 'rejected' }, 'Исполнение отклонено'],
    [{}, 'Открыт'],
  ])('the badge of %j', (fields, label) => expect(model({ order: order(fields) }).badge?.label).toBe(label));

  // An expected undefined means that the row must not exist at all, which differs from a row whose
  // value is null.
  test.each<[string, Partial<WorkOrderCard>, object | undefined]>([
    ['Сроки', { order: order({ start_date: '2025-03-01' }) }, { value: '01.03.2025 — …' }],
    ['Маржа', {}, { value: null, emptyText: 'бюджет не задан' }],
    ['Маржа', { margin: -1 }, { tone: 'danger' }],
    ['Подтверждение исполнения', { order: order({ execution_status: 'rejected' }) }, undefined],
    ['Подтверждение исполнения', { order: order({ requires_execution_confirmation: true }) }, { value: 'ожидает' }],
    ['Баланс', {}, undefined],
    ['На согласовании', { money }, undefined],
    ['На согласовании', { money: { ...money, waiting: 5 } }, { value: '5,00 ₽' }],
    ['Часы по табелю', { order: { ...order(), total_hours: 7.5 } }, { value: '7.5 ч' }],
    ['Позиций', {}, undefined],
    ['Детали', { materials_count: 2, order: order({ object_id: 'a/b' }) }, { href: '/objects/a%2Fb' }],
    ['Сметы', { estimates_count: 2, estimates_amount: 0 }, { value: '2 · 0,00 ₽', tone: 'primary' }],
  ])('the row "%s" of %j', (label, fields, row) => {
    // For an absent row the expectation stays undefined, the same as find returns when no label
    // fits.
    expect(rows(fields).find((one) => one.label === label)).toEqual(row && expect.objectContaining(row));
  });

  // Materials are counted so that their section is drawn, and still only the two fixed links may
  // remain.
  test('without an object nothing links to one', () => {
    const links = rows({ materials_count: 2 }).flatMap(({ href }) => href ?? []);
    expect(links).toEqual(['/docs/estimates', '/worker-reports']);
  });
});
