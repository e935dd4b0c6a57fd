/*
 * Answers requests for reports on fuel, costs, depreciation, rental profit, customers' debts and
 * hire. Most of them pick the machines asked for and pass their ids to figuresOf, either all
 * together or one machine at a time. Debts and the hire report read acts and logs directly.
 * Depreciation is the only one with a state of its own: a run stores a month's charges, which the
 * GET then returns.
 */
import type { Context, Hono } from 'hono';
import { roundKopecks } from '@/core/text/numbers';
import type { Db, Row } from '../kit/db';
import { day } from '../kit/random';
import { priceOf } from '../stock/demo/materials';
import { sum } from './accrual';
import { DIESEL } from './demo/equipment';
import { during, figuresOf, ratio, total } from './machineFigures';
import { BASE, machineRecords } from './machineRecords';

/** Reports on machines, in roubles. */
export function addMachineReports(api: Hono, db: Db) {
  const { show } = machineRecords(api, db);
  const machines: Row[] = db.equipment;

  // Without equipment_id in the query every machine passes, archived ones too; an unknown id gives
  // an empty list.
  const asked = (c: Context) => machines.filter(({ id }) => [undefined, id].includes(c.req.query('equipment_id')));
  const titles = ({ id, title, inventory_number }: Row) => ({
    equipment_id: id,
    equipment_title: title,
    inventory_number,
  });
  // Calls figuresOf once for each machine, so that every row has its own margin and price of an
  // hour.
  const each = (c: Context) =>
    asked(c).map((machine) => ({ machine: titles(machine), ...figuresOf(db, [machine.id], c.req.query()) }));

  function fuelReport(c: Context) {
    const chosen = asked(c);
    const { reports, refills, worked_hours, fuel } = figuresOf(
      db,
      chosen.map(({ id }) => id),
      c.req.query(),
    );
    const [fuel_actual, fuel_norm] = [total(reports, 'fuel_actual'), total(reports, 'fuel_norm')];
    // A positive variance means more was burnt than allowed: 420 litres against 400 give 20,
    // valued at the material price of DIESEL and not at what the refills cost. The title is given
    // only when a single machine was chosen.
    return {
      equipment_title: chosen.length === 1 ? chosen[0]?.title : null,
      reports_count: reports.length,
      refills_count: refills.length,
      worked_hours,
      distance_km: total(reports, 'distance_km'),
      refilled_litres: total(refills, 'quantity'),
      refilled_amount: fuel,
      fuel_actual,
      fuel_norm,
      fuel_variance_litres: fuel_actual - fuel_norm,
      fuel_variance_amount: roundKopecks((fuel_actual - fuel_norm) * priceOf(DIESEL)),
      litres_per_hour: ratio(fuel_actual, worked_hours),
    };
  }
  api.get(`${BASE}/fuel-report`, (c) => c.json(fuelReport(c)));
  api.get(`${BASE}/fuel-report/export`, (c) => {
    // One line for each figure, its key and value, such as worked_hours;120. A null becomes an
    // empty cell.
    const lines = Object.entries(fuelReport(c)).map((cells) => cells.join(';'));
    return c.body(lines.join('\n'), 200, { 'Content-Type': 'text/csv; charset=utf-8' });
  });

  api.get(`${BASE}/cost-summary`, (c) =>
    c.json(
      each(c).map(({ machine, worked_hours, expenses, cost_per_hour }) => ({
        ...machine,
        worked_hours,
        total_fact: expenses,
        cost_per_hour_fact: cost_per_hour,
      })),
    ),
  );

  // Ten years in equal parts.
  const charges = (period: string) =>
    machines
      .filter(({ purchase_price, is_archived }) => purchase_price && !is_archived)
      .map((machine) => ({ ...titles(machine), period, amount: roundKopecks(Number(machine.purchase_price) / 120) }));
  // Charges by month, held in memory for as long as these routes live. A month that was never run
  // reads as an empty list.
  const charged = new Map<string, ReturnType<typeof charges>>();
  // The default is the current month, the first seven characters of today's date.
  const periodOf = (c: Context) => c.req.query('period') ?? day(0).slice(0, 7);
  api.get(`${BASE}/depreciation`, (c) => c.json(charged.get(periodOf(c)) ?? []));
  api.post(`${BASE}/depreciation/run`, (c) => {
    const period = periodOf(c);
    // Has to be read before the new charges replace the old, or every machine would count as
    // updated. With 12 machines, 10 of them chargeable, the first run reports 10 created and 2
    // skipped; a repeat reports 10 updated and none created. A price of 6000000 charges 50000 a
    // month.
    const before = (charged.get(period) ?? []).map(({ equipment_id }) => equipment_id);
    const made = charges(period);
    charged.set(period, made);
    const updated = made.filter(({ equipment_id }) => before.includes(equipment_id)).length;
    const skipped = machines.length - made.length;
    const total_amount = sum(made.map(({ amount }) => amount));
    return c.json({ period, created: made.length - updated, updated, skipped, total_amount });
  });

  api.get(`${BASE}/rental-profitability`, (c) => {
    // Only machines with a confirmed or posted rental act in the period stay. Their costs also
    // include drivers and hire, so the margin takes off more than the fuel and maintenance shown
    // in the row.
    const rows = each(c).filter(({ rentals }) => rentals.length);
    const [total_income, total_costs] = [sum(rows.map((row) => row.income)), sum(rows.map((row) => row.expenses))];
    return c.json({
      total_income,
      total_costs,
      total_margin: roundKopecks(total_income - total_costs),
      rows: rows.map(({ machine, rentals, fuel, maintenance, margin, margin_percent }) => ({
        ...machine,
        contract_numbers: [...new Set(rentals.map((act) => show(act).contract_number))],
        fuel_amount: fuel,
        maintenance_amount: maintenance,
        margin,
        margin_percent,
      })),
    });
  });
  api.get(`${BASE}/rental-receivables`, (c) => {
    const ids = asked(c).map(({ id }) => id);
    const rows = db.rentalContracts
      .filter(({ equipment_id }) => ids.includes(equipment_id))
      .map(({ id: contract_id }) => {
        const owed = (...statuses: string[]) => {
          const acts = db.rentalActs.filter((act) => act.contract_id === contract_id && statuses.includes(act.status));
          return sum([total(acts, 'amount'), total(acts, 'vat_amount')]);
        };
        // Posted acts are part of both sums, so the debt is what is confirmed but not yet posted,
        // with VAT. Posted acts of 300000 and a confirmed one of 120000 give 420000 accrued and a
        // debt of 120000. No period applies, and a fully posted contract stays in the list with a
        // debt of 0.
        const [accrued, posted] = [owed('confirmed', 'posted'), owed('posted')];
        return { contract_id, accrued, posted, debt: roundKopecks(accrued - posted) };
      })
      .filter(({ accrued }) => accrued);
    return c.json({ total_debt: sum(rows.map(({ debt }) => debt)), rows });
  });

  api.get(`${BASE}/hire-report`, (c) => {
    const logs = during(db.hireLogs, 'work_date', c.req.query()).filter(({ status }) => status === 'accepted');
    // Groups the accepted logs by one field. Hours and shifts can't be added together, hence the
    // separate totals by unit.
    const totalsBy = (field: string) =>
      [...new Set(logs.map((log) => log[field]))].map((value) => {
        const some = logs.filter((log) => log[field] === value);
        // The first log of a group lends its contract, machine and names, and the sums replace its
        // quantity and amount. Other fields, such as work_date, describe that first log only.
        return { ...show({ id: '', ...some[0] }), quantity: total(some, 'quantity'), amount: total(some, 'amount') };
      });
    const total_amount = total(logs, 'amount');
    return c.json({ total_amount, total_logs: logs.length, totals: totalsBy('unit'), rows: totalsBy('contract_id') });
  });

  api.get(`${BASE}/analytics/equipment-pnl`, (c) => {
    // Takes one machine: without equipment_id in the query, the first in the list.
    const [machine] = each(c);
    if (!machine) return c.json(null);
    const { worked_hours, income, expenses, cost_per_hour, margin, margin_percent } = machine;
    const article = (title: string, amount: number) => ({ title, amount, per_hour: ratio(amount, worked_hours) });
    const { equipment_id, equipment_title } = machine.machine;
    // The default dates repeat those in during and must change together with them. Hire has its
    // own field, so the three articles plus hire_amount make up total_expenses.
    return c.json({
      equipment_id,
      equipment_title,
      date_from: c.req.query('date_from') ?? day(-30),
      date_to: c.req.query('date_to') ?? day(0),
      income,
      income_acts: machine.rentals.length,
      total_expenses: expenses,
      hire_amount: machine.hire,
      margin,
      margin_percent,
      worked_hours,
      cost_per_hour,
      expenses: [
        article('ТО и ремонты', machine.maintenance),
        article('ГСМ', machine.fuel),
        article('Машинисты', machine.driver),
      ],
      plan_source: 'none',
      notes: [],
    });
  });
}
