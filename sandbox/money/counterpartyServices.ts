/*
 * Keeps the services bought from counterparties, the offsets that settle them, and the ledger
 * entries they lead to. What is left to pay is not stored: standOf works it out from the active
 * offsets and the paid amount, and show adds it to each answer. After a successful POST or PATCH
 * on a service, thenRebook calls rebook, which compares the service with its expense in the ledger
 * and corrects the ledger by reversal and new entry. Offsets have their own routes outside that
 * hook, so they change the standing of a service but not its expense.
 */
import type { Hono, MiddlewareHandler } from 'hono';
import { inKopecks, roundKopecks } from '@/core/text/numbers';
import { collection, find, has, matches, newId, titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { printed } from '../kit/files';
import { ORG } from '../kit/settings';
import type { Subject } from '../subject';
import { enter, isReversed, reversalOf } from './ledger';

/**
 * A service without a number is named after the last part of its id, so "service-12" becomes
 * УСЛ-12.
 */
const numberOf = ({ id, number }: Row) => number ?? `УСЛ-${id.split('-').at(-1)}`;

/** An offset, with the numbers of the services that it settles. */
export const showOffset = ({ services }: Pick<Db, 'services'>, row: Db['offsets'][number]) => ({
  ...row,
  items: row.items.map((item) => {
    const service = services.find(({ id }) => id === item.service_id);
    return { ...item, service_number: service ? numberOf(service) : null };
  }),
});

/** Makes the ledger say what a service says by now: its earlier expense is reversed, and a new one entered. */
function rebook({ operations }: Db, service: Db['services'][number]) {
  const { id, counterparty_id, work_object_id, is_canceled } = service;
  const amount = inKopecks(service.amount);
  // Reversed expenses are passed over, so this finds the one that still stands. After a correction
  // that is the newer entry.
  const booked = operations.find(
    (one) => one.document?.id === id && one.transaction_type === 'expense' && !isReversed(operations, one),
  );
  const isSame =
    booked?.amount === amount && booked.work_object_id === work_object_id && booked.counterparty_id === counterparty_id;
  // An unchanged service must not be booked twice, so at most its entry is marked as paid. If the
  // amount went from 1000 to 1200, the code goes on instead: the 1000 is reversed and 1200 is
  // entered.
  if (isSame && !is_canceled) {
    if (service.paid_amount) booked.settlement_status = 'paid';
    return;
  }
  if (booked) enter(operations, reversalOf(booked, is_canceled ? 'Услуга отменена' : 'Услуга изменена'));
  // A canceled service gets a reversal and no new expense. Running this again does nothing, since
  // no standing expense is found any more.
  if (is_canceled) return;
  enter(operations, {
    amount,
    transaction_type: 'expense',
    operation_source: 'services',
    settlement_status: 'unpaid',
    category: 'Услуги подрядчиков',
    comment: service.description,
    counterparty_id,
    work_object_id,
    target_level: work_object_id ? 'object' : 'organization',
    target_id: work_object_id ?? ORG,
    document: {
      kind: 'counterparty_service',
      id,
      counterparty_id,
      title: 'Акт услуг',
      number: String(numberOf(service)),
    },
  });
}

function addCounterpartyServices(api: Hono, db: Db) {
  const services: Row[] = db.services;
  const { offsets } = db;
  const service = '/organizations/:org/counterparty-services';
  const offset = '/organizations/:org/counterparty-offsets';

  /** What is offset of a service follows from the offsets, and its status from what is left. */
  function standOf({ id, amount, paid_amount, is_canceled }: Row) {
    const items = offsets.filter(({ status }) => status === 'active').flatMap((one) => one.items);
    const offset_amount = items.reduce((sum, item) => sum + (item.service_id === id ? item.amount : 0), 0);
    // For an amount of 1000 with 300 offset, 700 remain and the status is partially_offset. Paying
    // the 700 makes it paid, while an offset of the full 1000 with no payment makes it closed. A
    // canceled service has nothing remaining, whatever its amount.
    const remaining = is_canceled ? 0 : roundKopecks(Number(amount) - offset_amount - Number(paid_amount));
    const settled = paid_amount ? 'paid' : 'closed';
    const status = remaining > 0 ? (offset_amount ? 'partially_offset' : 'open') : settled;
    return { offset_amount, remaining, status: is_canceled ? 'canceled' : status };
  }

  const show = (row: Row) => ({
    ...row,
    ...standOf(row),
    number: numberOf(row),
    counterparty_name: titleOf(db.counterparties, row.counterparty_id),
    work_object_title: titleOf(db.objects, row.work_object_id),
  });

  // The work is done after next, when the handler has already changed the service. The response is
  // cloned because a body can be read only once, and the client still needs it. The service is
  // found by the id in that answer, so every successful POST or PATCH under this path has to
  // return one.
  const thenRebook: MiddlewareHandler = async (c, next) => {
    await next();
    if (c.res.ok) rebook(db, find(db.services, (await c.res.clone().json()).id));
  };
  // Hono runs handlers in the order of registration, so this has to stand above the service routes
  // to wrap them.
  api.on(['POST', 'PATCH'], `${service}/*`, thenRebook);

  const change = (command: string, changeOf: (row: Row) => object) =>
    api.post(`${service}/:id/${command}`, (c) => {
      const row = find(services, c.req.param('id'));
      return c.json(show(Object.assign(row, changeOf(row))));
    });
  change('retry-tryton', ({ id }) => ({
    tryton_invoice_state: 'posted',
    tryton_invoice_number: `СЧ-${id}`,
    tryton_invoice_error: null,
  }));
  change('cancel', (row) => {
    // Offsets have to be canceled first, as a canceled service would otherwise leave them settling
    // nothing.
    if (standOf(row).offset_amount || row.paid_amount) throw new Refusal(409, 'Услуга уже зачтена или оплачена');
    return { is_canceled: true };
  });
  change('mark-paid', (row) => {
    const { remaining } = standOf(row);
    if (!remaining) throw new Refusal(409, 'По услуге нечего оплачивать');
    // Only the rest is paid, on top of earlier payments: 1000 with 300 offset adds 700. The hook
    // then marks the expense in the ledger as paid.
    return { paid_amount: Number(row.paid_amount) + remaining };
  });
  collection(api, `${service}/`, services, {
    required: { counterparty_id: 'Выберите контрагента', amount: 'Укажите сумму' },
    defaults: { paid_amount: 0, is_canceled: false },
    show,
    // The filters look at the shown row because status, number and names are not all stored on the
    // service. The search text is split off, as it is matched against several fields.
    listed: (row, { q, ...query }) => {
      const shown = show(row);
      return (
        matches(shown, query, ['status', 'counterparty_id', 'work_object_id']) &&
        has([shown.number, shown.counterparty_name, shown.work_object_title, row.description], q)
      );
    },
  });

  api.get(`${offset}/`, (c) =>
    c.json(offsets.filter((row) => matches(row, c.req.query(), ['counterparty_id'])).map((row) => showOffset(db, row))),
  );
  api.post(`${offset}/`, async (c) => {
    const row = { ...(await c.req.json<(typeof offsets)[number]>()), id: newId('offset'), status: 'active' };
    offsets.unshift(row);
    return c.json(showOffset(db, row), 201);
  });
  api.get(`${offset}/:id/:act{act\\.(pdf|docx)}`, printed);
  api.post(`${offset}/:id/retry-tryton`, (c) => {
    const row = find(offsets, c.req.param('id'));
    return c.json(showOffset(db, Object.assign(row, { tryton_state: 'posted', tryton_error: null })));
  });
  api.post(`${offset}/:id/cancel`, (c) => {
    const row = find(offsets, c.req.param('id'));
    // Nothing else needs undoing: standOf counts active offsets only, so the services settled by
    // this one become open again by its amount.
    return c.json(showOffset(db, Object.assign(row, { status: 'canceled' })));
  });
}

export const counterpartyServicesSubject: Subject = {
  // An act that was entered twice: its canceled twin left nothing in the ledger.
  afterRecords({ services }) {
    const twin = { id: 'service-canceled', number: 'А-220', paid_amount: 0, is_canceled: true };
    // slice gives an empty list when there are no services, so no twin is made then. The twin's
    // fields are spread last to replace the copied id, number and state.
    services.push(...services.slice(-1).map((service) => ({ ...service, ...twin })));
  },
  routes: addCounterpartyServices,
};
