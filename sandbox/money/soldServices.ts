/*
 * Keeps the accruals for services sold to clients, together with the catalogue of services. An
 * accrual stores only quantity, price, payments and a cancel flag beside its descriptive fields;
 * show derives the amount, the remainder and the status each time, and the list, debts, analytics
 * and checks all rest on it. Each payment is kept in two places, on its accrual and as an income
 * in db.operations, and book writes the second for new and demo payments alike.
 */
import type { Hono } from 'hono';
import type { ServiceCatalogBody, ServiceIncomeBody } from '@/api/money/soldServices';
import { nowIsoLocal } from '@/core/text/format';
import { inKopecks, roundKopecks, sumRoubles } from '@/core/text/numbers';
import { bodyOf, find, has, newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, Refusal, reasonOf } from '../kit/errors';
import { pageOf } from '../kit/lists';
import { ORG } from '../kit/settings';
import type { Subject } from '../subject';
import { newestFirst } from './demo/money';
import { type Accrual, makeSoldServices } from './demo/soldServices';
import { enter, groupBy } from './ledger';

const BASE = '/service-incomes/organization/:org';

/** A payment of a client is an income of the ledger. */
function book(db: Db, accrual: Accrual, { amount, moment }: Accrual['payments'][number]) {
  const { number, title, category, counterparty_id, work_object_id } = accrual;
  // Accruals hold roubles while the ledger entry is given kopecks. Without a work object the
  // income goes to the organization as a whole.
  const income = {
    amount: inKopecks(amount),
    transaction_type: 'income',
    operation_source: 'services',
    category,
    comment: `Оплата услуги ${number}: ${title}`,
    counterparty_id,
    work_object_id,
    target_level: work_object_id ? 'object' : 'organization',
    target_id: work_object_id ?? ORG,
    created_by: 'user-1',
  } as const;
  enter(db.operations, income, moment);
  // A payment may be dated in the past, so the new entry has to be moved to its place among the
  // older ones.
  db.operations.sort(newestFirst);
}

function addSoldServices(api: Hono, db: Db) {
  const { serviceCatalog, serviceIncomes } = db;

  // Quantity 2 at 1500 gives 3000; with 1000 paid, 2000 remains and the status is partially_paid.
  // A canceled accrual has a remainder of 0. Payments and the cancel flag themselves are left out
  // of the answer.
  function show({ payments, is_canceled, ...row }: Accrual) {
    const amount = roundKopecks(row.quantity * row.price);
    const paid_amount = sumRoubles(payments, (payment) => payment.amount);
    const remaining = is_canceled ? 0 : roundKopecks(amount - paid_amount);
    const open = paid_amount ? 'partially_paid' : 'accrued';
    const standing = remaining > 0 ? open : 'paid';
    return {
      ...row,
      unit: serviceCatalog.find(({ id }) => id === row.service_id)?.unit ?? 'усл.',
      counterparty_name: titleOf(db.counterparties, row.counterparty_id),
      work_object_title: titleOf(db.objects, row.work_object_id),
      amount,
      paid_amount,
      remaining,
      status: is_canceled ? 'canceled' : standing,
    };
  }

  // Canceled accruals are dropped before summing, so they count neither as accrued nor as debt.
  // Rows without a key share one group.
  const sumsBy = (keyOf: (row: ReturnType<typeof show>) => unknown) =>
    groupBy(serviceIncomes.filter((row) => !row.is_canceled).map(show), (row) => String(keyOf(row) ?? '')).map(
      ([key, group]) => ({
        key,
        accrued: sumRoubles(group, (row) => row.amount),
        paid: sumRoubles(group, (row) => row.paid_amount),
        debt: sumRoubles(group, (row) => row.remaining),
        incomes_count: group.length,
      }),
    );

  api.get('/service-catalog/organization/:org', (c) => c.json(serviceCatalog));
  api.post('/service-catalog/', async (c) => {
    const item = { ...(await c.req.json<ServiceCatalogBody>()), id: newId('price') };
    if (!item.title?.trim()) throw invalid('Укажите название услуги');
    serviceCatalog.unshift(item);
    return c.json(item, 201);
  });

  api.get(BASE, (c) => {
    // Rows are shown before they are searched, because the client's and the object's names exist
    // only after show.
    const found = serviceIncomes
      .map(show)
      .filter((row) => has([row.number, row.title, row.counterparty_name, row.work_object_title], c.req.query('q')));
    return c.json(pageOf(found, c.req.query()));
  });
  api.get(`${BASE}/debts`, (c) =>
    c.json(
      sumsBy((row) => row.counterparty_id)
        .filter(({ debt }) => debt > 0)
        .sort((a, b) => b.debt - a.debt)
        .map(({ key, ...sums }) => ({
          counterparty_id: key || null,
          counterparty_name: titleOf(db.counterparties, key),
          ...sums,
        })),
    ),
  );
  api.get(`${BASE}/analytics`, (c) => {
    const by = c.req.query('group_by');
    // Any other group_by, or none, groups by the title of the service.
    const groups = sumsBy((row) => {
      if (by === 'client') return row.counterparty_name ?? 'Без клиента';
      return by === 'object' ? (row.work_object_title ?? 'Без объекта') : row.title;
    });
    return c.json(groups.map(({ key, ...sums }) => ({ label: key, ...sums })).sort((a, b) => b.accrued - a.accrued));
  });

  api.post('/service-incomes/', async (c) => {
    const body = await c.req.json<ServiceIncomeBody>();
    if (!body.title?.trim()) throw invalid('Укажите название услуги');
    if (!(roundKopecks(body.quantity * body.price) > 0)) throw invalid('Сумма начисления должна быть больше нуля');
    // Canceled accruals stay in the list and are counted too: after twelve rows the next number is
    // УС-13.
    const number = `УС-${serviceIncomes.length + 1}`;
    // The fields set here come after the body, so a request cannot supply its own id, number or
    // payments.
    const row = { ...body, id: newId('accrual'), number, is_canceled: false, payments: [] };
    serviceIncomes.unshift(row);
    return c.json(show(row), 201);
  });
  api.post(`${BASE}/:id/payments`, async (c) => {
    const row = find(serviceIncomes, c.req.param('id'));
    const body = await bodyOf(c);
    const amount = roundKopecks(Number(body.amount));
    if (!(amount > 0)) throw invalid('Укажите сумму больше нуля');
    // This also refuses any payment on a canceled accrual, whose remainder is 0.
    if (amount > show(row).remaining) throw new Refusal(409, 'Сумма оплаты больше остатка по начислению');
    const now = nowIsoLocal();
    // A chosen date borrows the current time of day, so the moment has the same form as one taken
    // from the clock.
    const payment = { amount, moment: body.payment_date ? `${body.payment_date}${now.slice(10)}` : now };
    // The accrual gets the payment before show runs, so the answer already has the new remainder.
    row.payments.push(payment);
    book(db, row, payment);
    return c.json(show(row), 201);
  });
  api.post(`${BASE}/:id/cancel`, async (c) => {
    const row = find(serviceIncomes, c.req.param('id'));
    reasonOf(await bodyOf(c));
    // The status is accrued only while nothing has been paid, so a cancellation leaves no income
    // behind in the ledger.
    if (show(row).status !== 'accrued') throw new Refusal(409, 'Отменить можно только неоплаченное начисление');
    row.is_canceled = true;
    return c.json(show(row));
  });
}

declare module '../kit/db' {
  interface Db extends ReturnType<typeof makeSoldServices> {}
}

export const soldServicesSubject: Subject = {
  records: makeSoldServices,
  // Demo payments arrive inside their accruals; this gives them the ledger entries that book makes
  // for new ones. It needs db.operations to be in place.
  afterRecords(db) {
    for (const accrual of db.serviceIncomes) for (const payment of accrual.payments) book(db, accrual, payment);
  },
  routes: addSoldServices,
};
