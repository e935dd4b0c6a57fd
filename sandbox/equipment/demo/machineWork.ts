/*
 * Makes the demo history of the machines: work reports, meter readings, refills, fuel norms,
 * service orders and the service plan. Values come from arithmetic on the machine's index and the
 * days ago, so they vary between records yet repeat from run to run, while dates move along with
 * today. Reports, readings and refills take their days from daysOf, at steps of 4, 14 and 12 days.
 * Orders and the service plan come from tables, where machines are numbered from 1 and not from 0.
 */
import type { Row } from '../../kit/db';
import { day, moment } from '../../kit/random';
import { priceOf } from '../../stock/demo/materials';
import { DIESEL, MACHINES } from './equipment';

const DRIVERS = ['Лаптев В. С.', 'Морозов Д. А.', 'Орлов К. В.', 'Шестаков Ю. Г.', 'Рябов Е. Л.'];
/**
 * Days between the reports of a machine. It also bounds the drafts: days run 1, 5, 9 and so on, so
 * just the report of yesterday is younger than 4 days.
 */
const SHIFT_EVERY = 4;
const PRICE = priceOf(DIESEL);
const number = (prefix: string, index: number) => `${prefix}-${String(index + 1).padStart(4, '0')}`;
const id = (index: number) => `equipment-${index + 1}`;

/** The days (ago) on which a machine worked, newest first. */
const daysOf = (status: string, every: number) =>
  Array.from({ length: Math.floor(88 / every) }, (_, index) => index * every + 1).filter(
    (ago) => !['in_stock', 'retired'].includes(status) && (status !== 'in_repair' || ago > 6),
  );

export function makeWorkReports(contracts: Row[]) {
  // The contract in force on that day, if there is one; no date_to means that it is still open.
  // Dates are compared as text, which works because they are written year first.
  const contractOf = (equipment_id: string, date: string) =>
    contracts.find(
      (contract) =>
        contract.equipment_id === equipment_id &&
        ['active', 'closed'].includes(String(contract.status)) &&
        String(contract.date_from) <= date &&
        (!contract.date_to || String(contract.date_to) >= date),
    );
  return MACHINES.flatMap(([, , , , object, status, , litres, km], machine) =>
    daysOf(status, SHIFT_EVERY).map((ago) => {
      // Gives 6 to 10 hours: for the first machine one day ago, 3 % 5 is 3, so 9 hours.
      const worked_hours = 6 + ((ago * 3 + machine) % 5);
      const contract = contractOf(id(machine), day(-ago));
      // Fuel used is the norm plus 0 to 8 litres. With 16 litres an hour and 9 hours the norm is
      // 144, and one day ago adds 5, making 149. Machines at the warehouse, object 0, are reported
      // on object-10.
      return {
        equipment_id: id(machine),
        work_object_id: `object-${object || 10}`,
        rental_contract_id: contract?.id ?? null,
        customer_counterparty_id: contract?.customer_counterparty_id ?? null,
        doc_date: day(-ago),
        shift_type: 'day',
        driver_name: DRIVERS[machine % DRIVERS.length],
        worked_hours,
        distance_km: km ? km + ((ago * 7) % 30) : null,
        fuel_actual: litres ? litres * worked_hours + ((ago * 5) % 9) : null,
        fuel_norm: litres ? litres * worked_hours : null,
        status: ago < SHIFT_EVERY ? 'draft' : ago === 45 && machine === 3 ? 'canceled' : 'confirmed',
      };
    }),
  )
    .sort((a, b) => b.doc_date.localeCompare(a.doc_date))
    .map((report, index, all) => ({ ...report, number: number('РТ', all.length - 1 - index) }));
}

export const makeReadings = () =>
  MACHINES.flatMap(([, , , , , status, , , km], machine) =>
    daysOf(status, 14).flatMap((ago, index) => {
      const reading = { equipment_id: id(machine), reading_date: moment(-ago, 18), is_cancelled: false };
      // The meter grows towards today: the first machine shows 2435 fifteen days ago and 2460
      // yesterday.
      const hours = { ...reading, meter_type: 'hours', value: 2300 + machine * 410 + Math.round((90 - ago) * 1.8) };
      const mileage = { ...reading, meter_type: 'mileage', value: 61000 + machine * 8400 + (90 - ago) * 35 };
      // One mistyped reading for the demo: 23000 is cancelled and stands beside the right 2435 of
      // the same moment.
      if (machine === 0 && index === 1) return [{ ...hours, value: 23000, is_cancelled: true }, hours];
      return km ? [hours, mileage] : [hours];
    }),
  ).sort((a, b) => b.reading_date.localeCompare(a.reading_date));

const SOURCES = ['accountable', 'card', 'cash'];

/** Every third refill comes from the warehouse; the newest bought ones wait for approval or weren't sent to it. */
export const makeRefills = () =>
  MACHINES.flatMap(([, , , , object, status, , litres], machine) =>
    (litres ? daysOf(status, 12) : []).map((ago, index) => {
      // The index counts the refills left after daysOf has filtered them, so positions 0 and 1 are
      // bought, 2 is from the warehouse, and so on.
      const bought = index % 3 !== 2;
      const quantity = 60 + litres * 8;
      // Refills from the warehouse have no finance status. Of the bought ones, that of yesterday
      // is unsent, one 13 days old is waiting and one 25 days old is accepted.
      const sent = bought && ago > 2;
      const payment_source = bought ? SOURCES[(machine + index) % 3] : 'cash';
      return {
        equipment_id: id(machine),
        material_id: DIESEL,
        quantity,
        unit: 'л',
        refill_date: day(-ago),
        funding: bought ? 'direct' : 'warehouse',
        price: bought ? PRICE : null,
        amount: bought ? quantity * PRICE : null,
        work_object_id: `object-${object || 10}`,
        counterparty_id: bought ? 'counterparty-8' : null,
        supplier_doc_number: bought ? String(40210 + ago * 13 + machine) : null,
        document_type: bought ? 'чек' : null,
        payment_source,
        from_location_type: bought ? null : 'warehouse',
        from_location_id: bought ? null : 'warehouse-1',
        comment: null,
        finance_status: sent ? (ago < 14 ? 'waiting' : 'accepted') : null,
        finance_transaction_id: sent ? `refill-${machine}-${ago}` : null,
        reimbursed_at: payment_source === 'accountable' && ago > 50 ? moment(-ago + 5) : null,
        created_by_id: 'user-2',
      };
    }),
  ).sort((a, b) => b.refill_date.localeCompare(a.refill_date));

/**
 * The norm per 100 km belongs to no single machine. A machine without fuel use, such as the tower
 * crane, gets no hourly norm. All start 200 days ago, before the oldest report.
 */
export const makeNorms = () => [
  { equipment_id: null, norm_type: 'per_100km', value: 34, date_from: day(-200) },
  ...MACHINES.flatMap(([, , , , , , , litres], machine) =>
    litres ? [{ equipment_id: id(machine), norm_type: 'per_hour', value: litres, date_from: day(-200) }] : [],
  ),
];

/** The machine, the kind, the planned day (from today), roubles, the state, what is done. */
const ORDERS: [machine: number, kind: string, inDays: number, roubles: number | null, status: string, what: string][] =
  [
    [2, 'maintenance', 9, 38500, 'draft', 'ТО-500: масло, фильтры'],
    [6, 'maintenance', 4, 52000, 'draft', 'ТО-1000'],
    [5, 'repair', -6, 164000, 'in_progress', 'Гидравлика подъёма кузова'],
    [1, 'maintenance', -2, 61000, 'in_progress', 'ТО-1000: масло, фильтры, натяжение гусениц'],
    [4, 'maintenance', -20, 27400, 'done', 'ТО-15000'],
    [6, 'repair', -34, 118700, 'done', 'Замена гидроцилиндра отвала'],
    [8, 'maintenance', -41, 19900, 'done', 'ТО-250'],
    [3, 'maintenance', -55, 44300, 'done', 'ТО и освидетельствование крана'],
    [9, 'repair', -63, 12600, 'done', 'Замена аккумуляторов'],
    [7, 'maintenance', -70, null, 'canceled', 'ТО-250'],
  ];

/**
 * Numbers count down, so the first of the ten rows is ТО-0010 and the last ТО-0001. Amounts are
 * stored times 100, and a null amount stays null.
 */
export const makeOrders = () =>
  ORDERS.map(([machine, order_type, inDays, roubles, status, comment], index) => ({
    number: number('ТО', ORDERS.length - 1 - index),
    equipment_id: `equipment-${machine}`,
    order_type,
    work_object_id: null,
    planned_date: day(inDays),
    plan_amount: roubles && roubles * 100,
    status,
    comment,
  }));

/** What the next service is due by: the machine, the rule, the used share of the interval, the meter or the day. */
const PLAN: [machine: number, rule: string, progress: number | null, reading: number | null, inDays: number | null][] =
  [
    [1, 'ТО-1000', 1.08, 2400, null],
    [2, 'ТО-500', 0.94, 2900, 9],
    [3, 'Освидетельствование крана', 0.15, null, 310],
    [4, 'ТО-15000', 0.31, 98000, null],
    [5, 'ТО-15000', 0.88, 99500, 12],
    [6, 'ТО-1000', 0.97, 4600, 4],
    [7, 'ТО-250', null, null, null],
    [8, 'ТО-250', 0.52, 5400, null],
    [9, 'ТО-500', 1.2, 5600, -11],
  ];

/**
 * Null must be caught first, as it would compare like 0 and come out as ok. A share of 1.08 is
 * overdue, 0.94 is soon, and exactly 0.85 is still ok.
 */
const stateOf = (progress: number | null) => {
  if (progress === null) return 'no_data';
  if (progress >= 1) return 'overdue';
  return progress > 0.85 ? 'soon' : 'ok';
};

/**
 * The meter depends on the kilometres for a shift, field 8 of the machine: number 4 has 140 and
 * goes by odometer, number 1 has 0 and goes by hours.
 */
export const makePlan = () =>
  PLAN.map(([machine, rule_title, progress, next_at_reading, inDays], index) => ({
    equipment_id: `equipment-${machine}`,
    rule_id: `rule-${index + 1}`,
    rule_title,
    progress,
    next_at_reading,
    next_at_date: inDays === null ? null : day(inDays),
    meter_type: MACHINES[machine - 1]?.[8] ? 'odometer' : 'hours',
    status: stateOf(progress),
  }));
