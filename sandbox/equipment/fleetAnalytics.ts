/*
 * Sums up the machines that aren't archived, for an overview, a comparison of own machines with
 * hired ones, and a spreadsheet of hours by object. The sums come from figuresOf in roubles and
 * are turned into kopecks just before they are returned. The overview asks for the figures of the
 * whole fleet at once, the comparison once for each half, and the spreadsheet reuses the
 * overview's objects. Nothing is kept between requests.
 */
import type { Hono } from 'hono';
import type { EquipmentAnalyticsOverview } from '@/api/equipment/equipmentAnalytics';
import { inKopecks } from '@/core/text/numbers';
import type { Db, Row } from '../kit/db';
import { sendXlsx } from '../kit/xlsx';
import { figuresOf, percent } from './machineFigures';
import { BASE } from './machineRecords';

/** One shift on every working day of a month. */
const PLANNED_HOURS = 22 * 8;
/**
 * Serves both the search labels and the overview's counts, in this order. Retired machines have no
 * entry, so the counts by status can add up to less than the total.
 */
export const STATUSES = {
  in_stock: 'На складе',
  in_work: 'В работе',
  in_repair: 'В ремонте',
  rented_out: 'В аренде',
};
/**
 * Null means that no hours were worked, so it must not turn into a price of zero.
 */
const hourly = (roubles: number | null) => (roubles === null ? null : inKopecks(roubles));

/** The whole fleet, in kopecks, unlike all other reports on machines. */
export function addFleetAnalytics(api: Hono, db: Db) {
  // A function and not a value, so that each request sees machines added or archived since the
  // routes were set up.
  const fleet = () => db.equipment.filter(({ is_archived }) => !is_archived);
  const idsOf = (rows: Row[]) => rows.map(({ id }) => id);

  function share(kind: 'own' | 'hired', period: Record<string, string>) {
    // Any ownership other than "own" counts as hired, so each machine falls into exactly one of
    // the two shares.
    const some = fleet().filter(({ ownership }) => (ownership === 'own') === (kind === 'own'));
    // The expenses include the driver's pay, which the breakdown below leaves out, so its parts
    // add up to less when hours were worked. For the load, two machines plan 2 * 176 = 352 hours,
    // and 88 worked hours make 25 percent, whatever period is asked for.
    const { worked_hours, expenses, cost_per_hour, maintenance, fuel, hire } = figuresOf(db, idsOf(some), period);
    return {
      kind,
      title: kind === 'own' ? 'Своя техника' : 'Наёмная техника',
      machines_count: some.length,
      worked_hours,
      utilization_percent: percent(worked_hours, some.length * PLANNED_HOURS),
      expenses: inKopecks(expenses),
      cost_per_hour: hourly(cost_per_hour),
      expenses_breakdown: { 'ТО и ремонты': inKopecks(maintenance), ГСМ: inKopecks(fuel), Наём: inKopecks(hire) },
    };
  }

  function overview(period: Record<string, string>): Required<EquipmentAnalyticsOverview> {
    const all = figuresOf(db, idsOf(fleet()), period);
    // Counts a machine with a confirmed report in the period, even if that report has zero hours.
    const withHours = fleet().filter(({ id }) => all.reports.some((report) => report.equipment_id === id));
    const planned_hours = fleet().length * PLANNED_HOURS;
    // Takes the machines in repair right now at 8 hours each, regardless of the period: two of
    // them give 16.
    const inRepair = fleet().filter(({ status }) => status === 'in_repair').length * 8;
    return {
      fleet: {
        total: fleet().length,
        own: fleet().filter(({ ownership }) => ownership === 'own').length,
        hired: fleet().filter(({ ownership }) => ownership !== 'own').length,
        by_status: Object.entries(STATUSES).map(([code, title]) => {
          return { title, count: fleet().filter(({ status }) => status === code).length };
        }),
      },
      workload: {
        worked_hours: all.worked_hours,
        planned_hours,
        machines_with_hours: withHours.length,
        utilization_percent: percent(all.worked_hours, planned_hours),
      },
      expenses: {
        maintenance: inKopecks(all.maintenance),
        fuel: inKopecks(all.fuel),
        hire: inKopecks(all.hire),
        driver: inKopecks(all.driver),
        total: inKopecks(all.expenses),
      },
      income: { rental: inKopecks(all.income), total: inKopecks(all.income) },
      cost: { cost_per_hour_fact: hourly(all.cost_per_hour), total_fact: inKopecks(all.expenses) },
      downtime: {
        total_hours: inRepair,
        payable_hours: 0,
        by_fault_party: [{ title: 'Поломка', hours: inRepair, payable_hours: 0 }],
      },
      objects: db.objects
        .map(({ id: work_object_id, title }) => {
          const reports = all.reports.filter((report) => report.work_object_id === work_object_id);
          const worked_hours = reports.reduce((hours, report) => hours + Number(report.worked_hours), 0);
          // An object bears its hours at the average price of an hour for the whole fleet, not
          // that of the machines that worked there: 40 hours at 1500 roubles are 60000 roubles, or
          // 6000000 kopecks. Objects without hours are dropped next.
          return { work_object_id, title, worked_hours, expenses: inKopecks(worked_hours * (all.cost_per_hour ?? 0)) };
        })
        .filter(({ worked_hours }) => worked_hours),
      notes: [],
    };
  }

  api.get(`${BASE}/analytics/overview`, (c) => c.json(overview(c.req.query())));
  api.get(`${BASE}/analytics/own-vs-hired`, (c) => {
    const [own, hired] = [share('own', c.req.query()), share('hired', c.req.query())];
    // Machines that didn't work have no price of an hour.
    const delta =
      own.cost_per_hour === null || hired.cost_per_hour === null ? null : hired.cost_per_hour - own.cost_per_hour;
    // A positive difference means that hired hours cost more: 180000 against 150000 gives 30000
    // and "own". Equal or unknown prices name no winner. The counts of logs and acts cover
    // everything stored, not just the period.
    return c.json({
      own,
      hired,
      cheaper: delta ? (delta > 0 ? 'own' : 'hired') : null,
      delta_expenses: hired.expenses - own.expenses,
      delta_cost_per_hour: delta,
      hire_logs: db.hireLogs.length,
      hire_acts: db.hireActs.length,
      notes: [],
    });
  });
  api.get(`${BASE}/analytics/export`, (c) => {
    const { objects } = overview(c.req.query());
    return sendXlsx(c, [['Объект', 'Отработано, ч'], ...objects.map((row) => [row.title, row.worked_hours])]);
  });
}
