/*
 * Makes demo rows for machines let to customers and machines hired from a supplier, with acts for
 * fixed periods and logs for the hired ones. Contracts come first, and need an id that the
 * contract makers here don't set, because acts and logs copy it. Rental acts get their sums by
 * passing the given reports to accrue, hire acts by passing logs to tally, so the logs have to
 * exist before the hire acts. Dates are offsets from the current day.
 */
import type { Row } from '../../kit/db';
import { day, moment } from '../../kit/random';
import { accrue, type Period, tally } from '../accrual';
import { MACHINES } from './equipment';

// Contracts: the machine, who rents it or lets it, from and to (days ago), the terms.
const RENTALS: [machine: number, customer: number, from: number, to: number | null, status: string, rate: number][] = [
  [3, 11, 86, null, 'active', 3200],
  [8, 12, 58, null, 'active', 2100],
  [2, 16, 88, 52, 'closed', 2600],
  [7, 13, -5, -40, 'draft', 1900],
  [1, 15, -3, null, 'draft', 3800],
  [3, 14, 95, 90, 'canceled', 3000],
];
/**
 * There is no end date here: makeHireContracts derives it from the status. The machine is a
 * one-based place in MACHINES.
 */
const HIRES: [machine: number, title: string, from: number, status: string, basis: string, rate: number][] = [
  [10, 'Кран башенный КБ-8 с машинистом', 89, 'active', 'hour', 2400],
  [11, 'Автобетононасос 36 м', 62, 'active', 'shift', 29000],
  [2, 'Экскаватор-погрузчик на подмену', 40, 'closed', 'shift', 17500],
];

/**
 * A negative offset lies ahead: -5 becomes day(5), so that draft starts in the future. A null end
 * stays null and means that the contract is still open.
 */
export const makeRentalContracts = () =>
  RENTALS.map(([machine, customer, from, to, status, rate_value], index) => ({
    number: `АР-${String(index + 1).padStart(3, '0')}`,
    status,
    equipment_id: `equipment-${machine}`,
    customer_counterparty_id: `counterparty-${customer}`,
    work_object_id: null,
    date_from: day(-from),
    date_to: to === null ? null : day(-to),
    billing_basis: 'hour',
    rate_value,
    min_shift_hours: 7,
    vat_mode: index % 2 ? 'none' : 'on_top',
    is_with_operator: true,
    comment: null,
  }));

/**
 * A closed hire ends 12 days after its start: from 40 days ago gives an end 28 days ago.
 */
export const makeHireContracts = () =>
  HIRES.map(([machine, hire_equipment_title, from, status, billing_basis, rate_value], index) => ({
    number: `НТ-${String(index + 1).padStart(3, '0')}`,
    status,
    equipment_id: `equipment-${machine}`,
    hire_equipment_title,
    supplier_counterparty_id: 'counterparty-9',
    work_object_id: `object-${MACHINES[machine - 1]?.[4]}`,
    date_from: day(-from),
    date_to: status === 'closed' ? day(-from + 12) : null,
    billing_basis,
    rate_value,
  }));

/** The periods that acts are made for: from and to (days ago), and how far their acts are. */
const PERIODS: [from: number, to: number, status: string][] = [
  [95, 61, 'posted'],
  [60, 31, 'posted'],
  [30, 1, 'confirmed'],
];

/** An act for every period that a contract ran in; the newest of every second contract is still a draft. */
const makeActs = <T extends object>(prefix: string, contracts: Row[], totalsOf: (act: Period, contract: Row) => T) =>
  contracts
    .filter(({ status }) => status === 'active' || status === 'closed')
    .flatMap((contract, index) =>
      PERIODS.filter(([from, to]) => {
        // A period counts when it overlaps the contract by even a day. The rental from 88 to 52
        // days ago gets the first two periods and misses the third, which starts 30 days ago.
        const { date_from, date_to } = contract;
        return String(date_from) <= day(-to) && (!date_to || String(date_to) >= day(-from));
      }).map(([from, to, status]) => {
        // The act spans the whole period, even if the contract began or ended inside it.
        const act = { contract_id: contract.id, period_from: day(-from), period_to: day(-to) };
        return {
          ...act,
          status: status === 'confirmed' && index % 2 ? 'draft' : status,
          finance_posted_at: status === 'posted' ? moment(2 - to, 15) : null,
          ...totalsOf(act, contract),
        };
      }),
    )
    .sort((a, b) => a.period_from.localeCompare(b.period_from))
    .map((act, index) => ({ ...act, number: `${prefix}-${String(index + 1).padStart(3, '0')}` }))
    .reverse();

/** The oldest act was made twice, and its first making cancelled. */
export function makeRentalActs(contracts: Row[], reports: Row[]) {
  const acts = makeActs('АНР', contracts, (act, contract) => accrue(act, contract, reports));
  // makeActs numbers acts from the oldest and then reverses them, so the last one is the oldest.
  // With no acts there is nothing to copy.
  const spoilt = acts
    .slice(-1)
    .map((act) => ({ ...act, number: 'АНР-000', status: 'canceled', finance_posted_at: null }));
  return [...acts, ...spoilt];
}

export const makeHireActs = (contracts: Row[], logs: Row[]) =>
  makeActs('АНТ', contracts, (act, contract) => tally(act, contract, logs));

/** A log for every third day; the newest ones aren't accepted yet. */
export const makeHireLogs = (contracts: Row[]) =>
  contracts.flatMap(({ id: contract_id, date_from, date_to, billing_basis, rate_value }) =>
    Array.from({ length: 30 }, (_, index) => index * 3 + 1)
      .filter((ago) => day(-ago) >= String(date_from) && (!date_to || day(-ago) <= String(date_to)))
      .map((ago) => {
        // Hours run from 7 to 10: 7 days ago gives 7 + 3 = 10, at 2400 an amount of 24000. Of the
        // days used, 1, 4, 7 and so on, only the first is below 4 and stays a draft.
        const quantity = billing_basis === 'hour' ? 7 + (ago % 4) : 1;
        return {
          contract_id,
          work_date: day(-ago),
          quantity,
          unit: billing_basis === 'hour' ? 'ч' : 'смена',
          amount: quantity * Number(rate_value),
          status: ago < 4 ? 'draft' : 'accepted',
        };
      }),
  );
