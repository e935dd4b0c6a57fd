/*
 * Serves work orders from db.workOrders: collection takes the basic routes, and the rest handle an
 * order's team, its sub-works and a card of totals. The card is computed on each request and
 * stores nothing. It finds marks and stock movements by the order's object and dates, and marks by
 * the team as well, so an edit to any of these changes the costs. Operations, estimates and
 * reports are found by the order's id instead.
 */
import type { Hono } from 'hono';
import type { WorkOrderCard } from '@/api/work/workOrders';
import { roundKopecks, sumOf, sumRoubles } from '@/core/text/numbers';
import { bodyOf, collection, find, matches, newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { totalsOf } from '../money/ledger';
import { dateOf, hoursOf, isStanding, type Mark } from '../people/marks';
import { costOf, type Movement } from '../stock/movements';
import type { Subject } from '../subject';
import { makeWorkOrders } from './demo/workOrders';

function addWorkOrders(api: Hono, db: Db) {
  const orders = db.workOrders;
  type Order = (typeof orders)[number];
  // The title is looked up on each read and put on a copy, so the stored order does not hold it.
  // It is null when no object matches.
  const withTitle = (order: Order) => ({
    ...order,
    object_title: db.objects.find(({ id }) => id === order.object_id)?.title ?? null,
  });

  collection(api, '/work_orders/', orders, {
    required: { title: 'Укажите название наряда' },
    defaults: {
      description: null,
      total_budget: null,
      start_date: null,
      end_date: null,
      status: 'OPEN',
      execution_status: null,
      team: [],
      sub_works: [],
    },
    listed: (order, query) => matches(order, query, ['organization_id', 'object_id']),
    show: ({ id }) => withTitle(find(orders, id)),
  });

  api.post('/work_orders/:id/team', async (c) => {
    const { team } = find(orders, c.req.param('id'));
    const { worker_id, is_foreman } = await bodyOf(c);
    if (!worker_id) throw invalid('Выберите работника');
    const { id, surname, name } = find(db.workers, worker_id);
    // Compares the worker's id, not the member id made below, so the same worker cannot join one
    // team twice through this route.
    if (team.some((member) => member.worker_id === id)) throw new Refusal(409, 'Работник уже в бригаде');
    // Surname and name are copied into the member, so a later change to the worker does not reach
    // the team or the foreman's name on the card.
    team.push({ id: newId('team'), worker_id: id, surname, name, is_foreman: Boolean(is_foreman) });
    return c.json(null, 201);
  });
  api.patch('/work_orders/:id/team/:member', async (c) => {
    const { team } = find(orders, c.req.param('id'));
    // Sets the flag of this member alone; a missing value counts as false. Several members may be
    // foremen, and the card then names the first in the team.
    find(team, c.req.param('member')).is_foreman = Boolean((await bodyOf(c)).is_foreman);
    return c.json(null);
  });
  api.delete('/work_orders/:id/team/:member', (c) => {
    const { team } = find(orders, c.req.param('id'));
    team.splice(team.indexOf(find(team, c.req.param('member'))), 1);
    return c.body(null, 204);
  });
  api.post('/work_orders/:id/sub_works', async (c) => {
    const title = String((await bodyOf(c)).title ?? '').trim();
    if (!title) throw invalid('Укажите название подработы');
    find(orders, c.req.param('id')).sub_works.push({ id: newId('work'), title, is_done: false });
    return c.json(null, 201);
  });

  // Dates are compared as text, which works while they are written year first, as in 2024-03-05.
  // Both end days count. A missing start lets in any earlier date, and a missing end becomes 9999,
  // which sorts after such a date. An order without an object matches nothing; otherwise records
  // without an object could match it.
  const lasted = ({ object_id, start_date, end_date }: Order, date: string) =>
    Boolean(object_id) && date >= (start_date ?? '') && date <= (end_date ?? '9999');

  /** What the order's object got while the order lasted: the days of the team, and the materials. */
  const daysOf = (order: Order) =>
    db.workDays.filter(
      (mark: Mark) =>
        isStanding(mark) &&
        mark.object_id === order.object_id &&
        order.team.some(({ worker_id }) => worker_id === mark.worker_id) &&
        lasted(order, dateOf(mark)),
    );
  // The date is cut to its first ten characters because a time would spoil the last day:
  // 2024-03-31T09:00 sorts after an end of 2024-03-31.
  const materialsOf = (order: Order) =>
    db.movements.filter(
      (movement: Movement) =>
        movement.posted &&
        !movement.reversal_of_id &&
        movement.to_location_id === order.object_id &&
        lasted(order, String(movement.movement_date).slice(0, 10)),
    );

  api.get('/work_orders/:id/card', (c) => {
    const order = withTitle(find(orders, c.req.param('id')));
    const [days, materials] = [daysOf(order), materialsOf(order)];
    const operations = db.operations.filter((one) => one.target_level === 'order' && one.target_id === order.id);
    // These totals are in hundredths, so the card divides them by 100: 125000 becomes 1250. The
    // two costs below are used undivided.
    const { income, expense, balance, waiting } = totalsOf(operations);
    const [materials_cost, payroll_cost] = [sumRoubles(materials, costOf), sumRoubles(days, ({ amount }) => amount)];
    const foreman = order.team.find(({ is_foreman }) => is_foreman);
    const estimates = db.estimates.filter(({ work_order_id }) => work_order_id === order.id);
    // The margin is the budget less both costs: 100000 with materials of 30000 and payroll of
    // 45000 leaves 25000. The test is for null, not for zero, so a budget of 0 still gives a
    // margin, here -75000, and no note.
    const card: WorkOrderCard = {
      order: { ...order, total_hours: roundKopecks(sumOf(days, hoursOf)) },
      object_title: order.object_title,
      responsible_name: foreman ? `${foreman.surname} ${foreman.name}` : null,
      materials_cost,
      payroll_cost,
      cost_total: materials_cost + payroll_cost,
      margin: order.total_budget === null ? null : order.total_budget - materials_cost - payroll_cost,
      money: {
        income: income / 100,
        expense: expense / 100,
        balance: balance / 100,
        waiting: waiting / 100,
        operations_count: operations.length,
      },
      team_count: order.team.length,
      sub_works_done: order.sub_works.filter(({ is_done }) => is_done).length,
      sub_works_total: order.sub_works.length,
      materials_count: materials.length,
      materials_positions: new Set(materials.map(({ material_id }) => material_id)).size,
      estimates_count: estimates.length,
      estimates_amount: estimates.length ? sumRoubles(estimates, ({ total_amount }) => total_amount) : null,
      reports_count: db.workerReports.filter(({ work_order_id }) => work_order_id === order.id).length,
      notes: order.total_budget === null ? ['Бюджет не задан: маржа не считается.'] : [],
    };
    return c.json(card);
  });
}

declare module '../kit/db' {
  interface Db {
    workOrders: ReturnType<typeof makeWorkOrders>;
  }
}

export const workOrdersSubject: Subject = {
  records: () => ({ workOrders: makeWorkOrders() }),
  routes: addWorkOrders,
  search: (db) => [
    {
      type: 'work_order',
      rows: db.workOrders,
      about: ({ object_id }) => [titleOf(db.objects, object_id)],
      path: '/work-orders/',
    },
  ],
};
