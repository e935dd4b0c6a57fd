/*
 * Handles services sold to clients: the price list, the accruals made from it, their payment or
 * cancellation, and the debts that remain. An accrual is created first, and its id is then used to
 * pay or cancel it. New price list rows and accruals may wait for a network; payments and
 * cancellations have no `waits` label and so aren't queued. Amounts are in roubles, unlike the
 * kopecks of the finance operations.
 */
import type { Id, IsoDate, Roubles } from '@/api/common/types';
import { api } from '@/core/server/http';
import { remembered } from '@/core/server/lastLists';
import { path } from '@/core/server/path';
import { asArray, asCreated } from '@/core/server/reply';

export const INCOME_STATUS_LABELS = {
  accrued: 'Начислено',
  partially_paid: 'Частично оплачено',
  paid: 'Оплачено',
  canceled: 'Отменено',
};

/**
 * Null means that a value isn't set, which differs from 0: a price of 0 is still a price.
 */
export interface ServiceCatalogBody {
  title: string;
  unit: string;
  /** The purchase price. */
  price: Roubles | null;
  /**
   * What the client is charged, as opposed to the purchase price above.
   */
  sale_price: Roubles | null;
  vat_rate: number | null;
  /** The income article. */
  category: string | null;
}

/** A row of the price list. */
export interface ServiceCatalogItem extends ServiceCatalogBody {
  id: Id;
}

/** The server computes the amount. */
export interface ServiceIncomeBody {
  title: string;
  counterparty_id: Id | null;
  work_object_id: Id | null;
  /**
   * Null for a service that isn't taken from the price list; title and price are sent in either
   * case.
   */
  service_id: Id | null;
  quantity: number;
  price: Roubles;
  vat_rate: number | null;
  category: string;
  due_date: IsoDate | null;
  comment: string | null;
}

/** A service accrued to a client. */
export interface ServiceIncome {
  id: Id;
  number: string;
  title: string;
  /** A key of INCOME_STATUS_LABELS. */
  status: string;
  counterparty_name?: string | null;
  work_object_title?: string | null;
  due_date?: IsoDate | null;
  quantity: number;
  unit?: string | null;
  price: Roubles;
  amount: Roubles;
  /**
   * May be less than the amount, since a service can be paid in parts; the status is then
   * 'partially_paid'.
   */
  paid_amount: Roubles;
  remaining: Roubles;
}

/** Sums over the accruals that aren't canceled. */
export interface AccrualSums {
  accrued: Roubles;
  paid: Roubles;
  incomes_count: number;
  debt: Roubles;
}

/**
 * One row for each client. Both client fields may be missing, so neither can be relied on as a
 * key.
 */
export interface ServiceDebt extends AccrualSums {
  counterparty_id?: Id | null;
  counterparty_name?: string | null;
}

export interface ServiceAnalyticsRow extends AccrualSums {
  label: string;
}

/**
 * Decides what the label of a ServiceAnalyticsRow names: a service, a client or an object.
 */
export type ServiceGrouping = 'service' | 'client' | 'object';

/**
 * The base address for everything done with existing accruals. Creation goes to 'service-incomes/'
 * instead and names the organization in the body.
 */
const incomes = (org: Id) => path`service-incomes/organization/${org}`;

export const getServiceCatalog = remembered((org: Id, params: { q?: string } = {}) =>
  api.get(path`service-catalog/organization/${org}`, { params }).then(asArray<ServiceCatalogItem>),
);

/**
 * Spreads the whole item into the body, so any extra field the object carries at run time is sent
 * along.
 */
export const createServiceCatalogItem = (organization_id: Id, item: ServiceCatalogBody) =>
  api
    .post<ServiceCatalogItem>('service-catalog/', { organization_id, ...item }, { waits: 'Услуга в прайс' })
    .then(asCreated);

export const getServiceIncomes = (org: Id, params: { q?: string; limit?: number } = {}) =>
  api.get(incomes(org), { params }).then(asArray<ServiceIncome>);

/**
 * Resolves with the server's record, which holds the computed amount. Offline the accrual is
 * queued, and there is no record to use yet.
 */
export const createServiceIncome = (organization_id: Id, income: ServiceIncomeBody) =>
  api
    .post<ServiceIncome>('service-incomes/', { organization_id, ...income }, { waits: 'Начисление услуги' })
    .then(asCreated);

/** Books an income in the ledger. */
export const payServiceIncome = (org: Id, id: Id, amount: Roubles, payment_date: IsoDate | null = null) =>
  api.post<ServiceIncome>(incomes(org) + path`/${id}/payments`, { amount, payment_date }).then(asCreated);

/**
 * Needs a reason. The canceled accrual no longer counts in the sums of AccrualSums.
 */
export const cancelServiceIncome = (org: Id, id: Id, reason: string) =>
  api.post<ServiceIncome>(incomes(org) + path`/${id}/cancel`, { reason }).then(asCreated);

/**
 * The grouping is required here, while the lists above can be requested without parameters.
 */
export const getServiceAnalytics = (org: Id, params: { group_by: ServiceGrouping }) =>
  api.get(`${incomes(org)}/analytics`, { params }).then(asArray<ServiceAnalyticsRow>);

export const getServiceDebts = (org: Id) => api.get(`${incomes(org)}/debts`).then(asArray<ServiceDebt>);
