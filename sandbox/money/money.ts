/*
 * Serves the money routes over the records in `db`: listing and summing operations, posting new
 * ones, and approving, cancelling or reversing them. Reads share one filter and one function that
 * shapes an operation for the client. Routes that create an entry all end in `post`, which checks
 * the amount, records the signed-in user and writes to the ledger. The actions offered to the
 * client also guard the reversal route, so both follow one rule. Handlers change the shared
 * records in place, and later requests see the result.
 */
import type { Context, Hono } from 'hono';
import type { AllocationBody, ExpenseBody, IncomeBody, OrgTransfer } from '@/api/money/finance';
import type { OperationStatus } from '@/api/money/financeRecords';
import { OPERATION_KIND_FALLBACK } from '@/api/money/operationKinds';
import { dateRu } from '@/core/text/format';
import type { Auth } from '../account/auth';
import { bodyOf, collection, find, has, matches, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { recipientName } from '../stock/places';
import type { Subject } from '../subject';
import { makeMoney } from './demo/money';
import { analyticsOf, enter, isReversed, type Operation, reversalOf, summaryOf, totalsOf, transferOf } from './ledger';
import { credit } from './transfers';

/**
 * Fields that `matches` receives as filters. Source, dates and search text are handled in `found`
 * itself.
 */
const FILTERS = [
  'operation_kind',
  'transaction_type',
  'transaction_source',
  'transaction_status',
  'work_object_id',
  'counterparty_id',
  'counterparty_worker_id',
  'category',
];

/** Nobody approves an expense that is paid to them. */
const isPaidTo = (operation: Operation, userId: string) =>
  operation.operation_kind === 'expense' && operation.recipient_id === userId;

function addMoney(api: Hono, db: Db, auth: Auth) {
  // This is the live array, not a copy. Entries must be added to it in place; assigning a new
  // array to `db.operations` would leave these routes on the old one.
  const { operations } = db;
  const proxy = '/organizations/:org/finance';
  const service = '/financial_transactions_service/organization/:org';

  // Used both for display and by the text search, so a name added here also becomes searchable.
  const namesOf = (operation: Operation) => ({
    counterparty_name: titleOf(db.counterparties, operation.counterparty_id),
    recipient_name: recipientName(db, operation.recipient_kind ?? 'user', operation.recipient_id),
    counterparty_worker_name: recipientName(db, 'worker', operation.counterparty_worker_id) ?? undefined,
    work_object_title: titleOf(db.objects, operation.work_object_id),
    work_order_title: titleOf(db.workOrders, operation.target_id),
  });

  // An expense that waits can be answered by anyone but its recipient. Otherwise only an accepted
  // entry that is neither a reversal nor already reversed offers an action, so a waiting transfer
  // offers none.
  function actionsOn(operation: Operation, c: Context) {
    const { operation_kind, transaction_status } = operation;
    if (operation_kind === 'expense' && transaction_status === 'waiting') {
      return isPaidTo(operation, auth.signedIn(c).id) ? [] : ['accept_expense', 'reject_expense'];
    }
    const isOver = transaction_status !== 'accepted' || operation_kind === 'reversal';
    if (isOver || isReversed(operations, operation)) return [];
    return [operation_kind === 'transfer_to_report' ? 'reverse_transfer' : 'reverse_operation'];
  }

  function show(operation: Operation, c: Context) {
    const { id, document, status_history, ...fields } = operation;
    const names = namesOf(operation);
    // Only reversals carry this reference. For other operations nothing is found, and JSON leaves
    // the undefined `original_operation` out.
    const original = operations.find((one) => one.id === operation.reversed_transaction_id);
    return {
      _id: id,
      ...fields,
      counterparty_name: names.counterparty_name,
      recipient_name: names.recipient_name,
      available_actions: actionsOn(operation, c),
      resolved: {
        ...names,
        created_by_name: recipientName(db, 'user', operation.created_by),
        document,
        status_history,
        original_operation: original && { id: original.id, comment: original.comment, amount: original.amount },
      },
    };
  }

  function found(c: Context) {
    // Dates are compared as text with both ends included. The defaults `''` and `'9999'` stand for
    // no limit, and an operation without a date passes only when no start is given.
    const { source, start_date = '', end_date = '9999', q, ...query } = c.req.query();
    return operations.filter((operation) => {
      const { operation_source, transaction_date, amount, category, comment, from_who } = operation;
      const date = transaction_date ?? '';
      return (
        matches(operation, query, FILTERS) &&
        (!source || operation_source === source) &&
        date >= start_date &&
        date <= end_date &&
        has([category, comment, from_who, amount / 100, ...Object.values(namesOf(operation))], q)
      );
    });
  }

  // The limit is applied after filtering and before `show`, which scans the ledger for each row it
  // shapes.
  const list = (c: Context) =>
    c.json(
      found(c)
        .slice(0, Number(c.req.query('limit') ?? 1000))
        .map((operation) => show(operation, c)),
    );
  api.get(`${proxy}/operations`, list);
  api.get(`${service}/operations`, list);
  // Must be registered before the `:id` route, or `summary` would be taken for an operation's id.
  // It sums the filtered operations, unlike the service summary, which covers the whole ledger.
  api.get(`${proxy}/operations/summary`, (c) => c.json({ totals: totalsOf(found(c)) }));
  api.get(`${proxy}/operations/:id`, (c) => c.json(show(find(operations, c.req.param('id')), c)));
  api.get(`${service}/summary`, (c) => c.json(summaryOf(operations)));
  api.get(`${service}/analytics`, (c) => {
    // A category's reference is its title already, so a reference that isn't found is shown as it
    // stands.
    const nameOf = (ref: string) => titleOf([...db.objects, ...db.counterparties], ref) ?? ref;
    return c.json(analyticsOf(found(c), c.req.query('dimension') ?? 'object', nameOf));
  });
  api.get(`${service}/operation-kinds`, (c) => c.json(OPERATION_KIND_FALLBACK));
  // The client has a catalogue of its own for this case.
  api.get(`${service}/operation-sources`, (c) => c.json([]));

  function post(c: Context, fields: Omit<Operation, 'id'>) {
    // Written as a negation so that a missing amount or NaN is refused along with zero and
    // negative sums.
    if (!(fields.amount > 0)) throw invalid('Укажите сумму больше нуля');
    return c.json(show(enter(operations, { ...fields, created_by: auth.signedIn(c).id }), c), 201);
  }

  const siteOf = (level: string, id: string) => (level === 'object' ? id : null);

  /** What the organization's policy makes of an expense that its author is paid. */
  function selfExpense(c: Context): Partial<Operation> {
    const { id, is_convener } = auth.signedIn(c);
    const { self_expense_policy, responsible_id } = db.financeSettings;
    if (self_expense_policy === 'blocked') throw new Refusal(403, 'Расход на себя запрещён настройками организации');
    // Under `owner_auto` only the owner skips approval; anyone else falls through and waits. The
    // flag below marks the case where the author is also the responsible approver.
    if (self_expense_policy === 'owner_auto' && is_convener)
      return { transaction_status: 'accepted', self_approved: true };
    return { approver_is_author: responsible_id === id };
  }

  api.post(`${proxy}/expenses`, async (c) => {
    const body = await c.req.json<ExpenseBody>();
    const target_id = body.work_object_id;
    // The self-expense part is spread last because it may turn `waiting` into `accepted`. The type
    // and target follow the body, so a request can't replace them.
    return post(c, {
      ...body,
      transaction_type: 'expense',
      transaction_status: 'waiting',
      target_level: 'object',
      target_id,
      ...(body.recipient_id === auth.signedIn(c).id ? selfExpense(c) : {}),
    });
  });
  api.post(`${proxy}/allocations`, async (c) => {
    const body = await c.req.json<AllocationBody>();
    if (!auth.signedIn(c).is_convener) throw new Refusal(403, 'Выделять средства может только владелец организации');
    const work_object_id = siteOf(body.target_level, body.target_id);
    // No status is passed, so unless the body brings one the ledger's default accepts the
    // allocation at once.
    return post(c, { ...body, transaction_type: 'allocation', operation_source: 'transfers', work_object_id });
  });
  api.post(`${proxy}/incomes`, async (c) => {
    // `level` is taken out of the body because the ledger stores it as `target_level`.
    const { level, ...body } = await c.req.json<IncomeBody>();
    const work_object_id = siteOf(level, body.target_id);
    return post(c, { ...body, transaction_type: 'income', target_level: level, work_object_id });
  });
  api.post(`${proxy}/transfers`, async (c) => {
    const body = await c.req.json<OrgTransfer>();
    if (!auth.signedIn(c).is_convener) throw new Refusal(403, 'Выдавать под отчёт может только владелец организации');
    // The available sum already excludes transfers that still wait, so the same money can't be
    // promised twice. With 540 available, 540 passes and 600 is refused.
    if (body.amount > summaryOf(operations).available_total) throw new Refusal(400, 'Недостаточно свободных средств');
    return post(c, transferOf(body));
  });

  /** Ends the waiting of an operation. */
  async function settle(c: Context, status: OperationStatus) {
    const operation = find(operations, c.req.param('id'));
    const { comment } = await bodyOf(c);
    // A settled operation can't be settled again; undoing an accepted one takes a reversal.
    if (operation.transaction_status !== 'waiting') throw new Refusal(409, 'Операция уже обработана');
    // Rejecting and cancelling both need a reason, accepting doesn't.
    if (status !== 'accepted' && !comment) throw new Refusal(400, 'Укажите причину');
    const { id, surname, name } = auth.signedIn(c);
    // This bars the recipient from rejecting as well as accepting. It concerns expenses only, so
    // cancelling a transfer isn't affected.
    if (isPaidTo(operation, id)) throw new Refusal(403, 'Свою заявку согласовать нельзя');
    const change = { status, actor_name: `${surname} ${name}`, changed_at: new Date().toISOString() };
    operation.transaction_status = status;
    operation.status_history = [...(operation.status_history ?? []), change];
    return c.json(null);
  }

  async function reverse(c: Context) {
    const operation = find(operations, c.req.param('id'));
    const { comment } = await bodyOf(c);
    // Covers waiting, refused and already reversed operations. It must come before the credit
    // below, or a repeated request would take the money back twice. Nothing is awaited from here
    // to `post`, so two requests can't both get through.
    if (!actionsOn(operation, c).some((action) => action.startsWith('reverse'))) {
      throw new Refusal(409, 'Эту операцию нельзя сторнировать');
    }
    // Takes the sum back from the user who received it. Transfers to workers and counterparties
    // skip this step.
    if (operation.operation_kind === 'transfer_to_report' && operation.recipient_kind === 'user') {
      credit(db, operation.recipient_id, -operation.amount);
    }
    // The copied author, id and dates are replaced on the way into the ledger.
    return post(c, reversalOf(operation, String(comment ?? '')));
  }

  // Any answer other than `accept` counts as a rejection. The body is read here and again in
  // `settle`, so reading it must be repeatable.
  api.post(`${proxy}/expenses/:id/respond`, async (c) =>
    settle(c, (await bodyOf(c)).response === 'accept' ? 'accepted' : 'rejected'),
  );
  api.post(`${proxy}/transfers/:id/cancel`, (c) => settle(c, 'cancelled'));
  api.post(`${proxy}/transfers/:id/reverse`, reverse);
  api.post(`${proxy}/operations/:id/reverse`, reverse);
  api.post(`${proxy}/operations/:id/comment`, async (c) => {
    const { comment } = await bodyOf(c);
    find(operations, c.req.param('id')).comment = String(comment ?? '');
    return c.json(null);
  });

  api.get('/finance-categories/organization/:org', (c) =>
    c.json(db.financeCategories.filter((row) => matches(row, c.req.query(), []))),
  );
  collection(api, '/finance-categories/', db.financeCategories, {
    required: { title: 'Укажите название' },
    defaults: { is_archived: false },
    flags: { archive: 'is_archived' },
  });
  api.get('/organizations/:org/finance-settings', (c) => c.json(db.financeSettings));
  // Merges into the existing object, so settings left out of the request keep their values and
  // `selfExpense` sees the change on its next call.
  api.put('/organizations/:org/finance-settings', async (c) =>
    c.json(Object.assign(db.financeSettings, await bodyOf(c))),
  );
}

/**
 * Merges the keys returned by `makeMoney` into the shared `Db` type, so a record added there is
 * typed here without further work.
 */
declare module '../kit/db' {
  interface Db extends ReturnType<typeof makeMoney> {}
}

export const moneySubject: Subject = {
  records: makeMoney,
  routes: addMoney,
  search: (db) => [
    {
      type: 'money',
      rows: db.operations,
      // An empty comment falls back to the category too, which `??` wouldn't do.
      title: ({ comment, category }) => comment || category,
      about: ({ category, transaction_date }) => [category, dateRu(String(transaction_date))],
      path: '/money/',
    },
  ],
};
