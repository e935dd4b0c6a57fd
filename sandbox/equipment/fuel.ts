/*
 * Handles refills and fuel norms, and works out what a shift burnt. A new refill may first write
 * its litres off the stock; later requests send its cost to the money ledger as an expense and
 * record a payment back to the driver. Each of these two leaves a mark on the refill,
 * finance_transaction_id or reimbursed_at, which stops it from being done twice. burntIn stands
 * apart and fills in work reports as they are added.
 */
import type { Hono } from 'hono';
import type { OrgTransfer } from '@/api/money/finance';
import { nowIsoLocal } from '@/core/text/format';
import { inKopecks, roundKopecks } from '@/core/text/numbers';
import type { Auth } from '../account/auth';
import { find, newId } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { roundThousandths } from '../kit/numbers';
import { day } from '../kit/random';
import { enter, type Operation, transferOf } from '../money/ledger';
import { post } from '../stock/movements';
import { BASE, machineRecords } from './machineRecords';

/** What a machine burnt in a shift, by its tank, and what its own norm allows, or else that of the whole fleet. */
export function burntIn(db: Db, report: Record<string, unknown>) {
  const { equipment_id, doc_date, fuel_start, fuel_refueled, fuel_end, worked_hours, distance_km } = report;
  // Keeps the norms already in force on the report's day, newest first, so that find below stops
  // at the latest one. A report without a date counts as today's.
  const norms = db.fuelNorms
    .filter(({ date_from }) => date_from <= String(doc_date ?? day(0)))
    .sort((a, b) => b.date_from.localeCompare(a.date_from));
  // A machine's own norm wins even over a newer one for the fleet.
  const norm = norms.find((row) => row.equipment_id === equipment_id) ?? norms.find((row) => !row.equipment_id);
  // Norms not set per hour are per 100 km: 250 km are 2.5 units of work, and a norm of 30 allows
  // 75 litres. Without a norm, or with no work done, the allowance is null.
  const work = norm?.norm_type === 'per_hour' ? Number(worked_hours) : Number(distance_km) / 100;
  // Checks the type and not the truth of the value, because an empty tank is a valid reading of 0.
  // A start of 100, a refill of 50 and an end of 30 give 120 litres burnt.
  const isMeasured = typeof fuel_start === 'number' && typeof fuel_end === 'number';
  return {
    fuel_actual: isMeasured ? roundThousandths(fuel_start + Number(fuel_refueled) - fuel_end) : null,
    fuel_norm: norm && work ? roundThousandths(norm.value * work) : null,
  };
}

/** Writes a refill's litres off its place; refused when fewer are free there. */
function takeFromStock(db: Db, refill: Record<string, unknown>) {
  const machine = find(db.equipment, refill.equipment_id);
  // The refill has only a date, so the current local time is joined to it. Any place other than an
  // object is treated as a warehouse.
  post(db, [
    {
      id: newId('movement'),
      movement_type: 'write_off',
      material_id: String(refill.material_id),
      quantity: Number(refill.quantity),
      movement_date: `${refill.refill_date}${nowIsoLocal().slice(10)}`,
      from_location_type: refill.from_location_type === 'object' ? 'object' : 'warehouse',
      from_location_id: String(refill.from_location_id),
      work_object_id: refill.work_object_id ? String(refill.work_object_id) : null,
      comment: `Заправка: ${machine.title}`,
      posted: false,
    },
  ]);
}

/** Fuel that machines took in, and the money for it: the expense waits for approval, then the driver is paid back. */
export function addFuel(api: Hono, db: Db, auth: Auth) {
  const refills: Row[] = db.fuelRefills;
  const { show, list } = machineRecords(api, db);

  api.post(`${BASE}/fuel-refills/:id/post-to-finance`, async (c) => {
    const refill = find(refills, c.req.param('id'));
    if (refill.finance_transaction_id) throw new Refusal(409, 'Заправка уже отправлена на согласование');
    const site = String(refill.work_object_id);
    // The request's fields come first, so the fixed ones below override them. The refill's amount
    // is in roubles and the ledger's in kopecks: 4500.5 becomes 450050.
    const expense = enter(db.operations, {
      ...(await c.req.json<Pick<Operation, 'payment_method' | 'comment'>>()),
      amount: inKopecks(Number(refill.amount)),
      transaction_type: 'expense',
      transaction_status: 'waiting',
      operation_source: 'equipment',
      category: 'ГСМ',
      counterparty_id: refill.counterparty_id ? String(refill.counterparty_id) : null,
      work_object_id: site,
      target_level: 'object',
      target_id: site,
      created_by: auth.signedIn(c).id,
    });
    // The id is stored before show runs, which looks the operation up by it and returns its
    // current status.
    return c.json(show(Object.assign(refill, { finance_transaction_id: expense.id })));
  });
  api.post('/organizations/:org/withdraw_funds', async (c) => {
    // The refill's id is split off here, so that it doesn't travel into the transfer.
    const { fuel_refill_id, ...body } = await c.req.json<
      Omit<OrgTransfer, 'recipient_kind'> & { fuel_refill_id: string }
    >();
    const refill = find(refills, fuel_refill_id);
    if (refill.reimbursed_at) throw new Refusal(409, 'Водителю уже возместили эту заправку');
    enter(db.operations, { ...transferOf({ ...body, recipient_kind: 'user' }), created_by: auth.signedIn(c).id });
    // Marked only after the transfer is entered, so if entering it throws, the refill can still be
    // reimbursed.
    refill.reimbursed_at = new Date().toISOString();
    return c.json(null);
  });
  list('fuel-refills', refills, (refill, c) => {
    // Runs before the list stores the refill, so when the stock refuses the litres no refill is
    // added.
    if (refill.funding === 'warehouse') takeFromStock(db, refill);
    // A given amount takes precedence over price times quantity: without one, 40 litres at 58.35
    // make 2334. With neither amount nor price it stays null.
    const byPrice = typeof refill.price === 'number' ? roundKopecks(refill.price * Number(refill.quantity)) : null;
    return { unit: 'л', amount: refill.amount ?? byPrice, created_by_id: auth.signedIn(c).id };
  });
  list('fuel-norms', db.fuelNorms);
}
