/*
 * Handles goods that go back to their supplier. A return in db.returns keeps no lines of its own:
 * they are entries of db.movements tied to it by return_id, and show works out lines and totals
 * from them. Creating a return checks each quantity against what is left and stores unposted
 * entries. Confirming posts them and refunds their share of the receipt's expense; taking back
 * reverses them and charges that share again if it had been refunded. While the expense is not in
 * the ledger, the refund is marked failed, and post-finance can try it again.
 */
import type { Hono } from 'hono';
import type { MaterialReturn, ReturnBody } from '@/api/materials/returns';
import { nowIsoLocal } from '@/core/text/format';
import { inKopecks, roundKopecks, sumRoubles } from '@/core/text/numbers';
import { find, matches, newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, Refusal, reasonOf } from '../kit/errors';
import { inPeriod, pageOf } from '../kit/lists';
import { roundThousandths } from '../kit/numbers';
import { enter } from '../money/ledger';
import { showMovement } from '../stock/journal';
import { type Movement, post, reversalOf, reverse } from '../stock/movements';
import type { Subject } from '../subject';
import { type ApprovedDocument, approval } from './approval';
import { receiptRules } from './receiptRules';

const BASE = '/organizations/:org/materials/returns';

/**
 * Lines and totals are absent because show derives them; storing them too would create a second
 * copy to keep in step.
 */
export type SupplierReturn = Pick<
  MaterialReturn,
  'number' | 'receipt_id' | 'reason' | 'comment' | 'return_date' | 'finance_status' | 'finance_error'
> &
  ApprovedDocument;

/** A line of a return, with its part of what the goods had cost. */
export function givenBack(original: Movement, return_id: string, line: ReturnBody['lines'][number]): Movement {
  // The share is proportional to quantity: if 10 pieces came in for 1000, returning 3 gives 1000 *
  // 3 / 10 = 300. A missing sum counts as zero.
  const share = (sum?: number | null) => roundKopecks(((sum ?? 0) * line.quantity) / original.quantity);
  // The spread carries over the material and the other details of the received entry, so whatever
  // must differ has to be overridden below it. The goods leave from the place named in the line,
  // which need not be where they were received, and the empty destination means that they leave
  // the organization's places.
  return {
    ...original,
    id: `${return_id}-${original.id}`,
    movement_type: 'return_to_supplier',
    posted: false,
    created_at: undefined,
    movement_date: nowIsoLocal(),
    return_id,
    original_movement_id: original.id,
    quantity: line.quantity,
    amount: share(original.amount),
    vat_amount: share(original.vat_amount),
    amount_with_vat: share(original.amount_with_vat),
    from_location_type: line.source_location_type,
    from_location_id: line.source_location_id,
    to_location_type: null,
    to_location_id: null,
  };
}

/** Goods that go back to their supplier. They leave the stock once the return is confirmed. */
function addReturns(api: Hono, db: Db) {
  const { materialsOf } = receiptRules(db);
  // A received line that has since been reversed is no longer there to give back, so it is neither
  // offered nor accepted.
  const receivedBy = (receipt: Db['receipts'][number]) => materialsOf(receipt).filter((line) => !reversalOf(db, line));
  // Entries that reverse another one are skipped. Without that, a return that was taken back could
  // count its goods twice in the totals and in returnedOf.
  const linesOf = ({ id }: SupplierReturn) => db.movements.filter((row) => row.return_id === id && !row.reversal_of_id);

  function show(row: SupplierReturn) {
    const receipt = find(db.receipts, row.receipt_id);
    const lines = linesOf(row).map((line) => ({
      ...showMovement(db, line),
      source_location_type: line.from_location_type,
      source_location_name: showMovement(db, line).from_location_name,
    }));
    const total = (field: 'amount' | 'vat_amount' | 'amount_with_vat') => sumRoubles(lines, (line) => line[field]);
    return {
      ...row,
      receipt_number: receipt.number,
      counterparty_id: receipt.counterparty_id,
      counterparty_name: titleOf(db.counterparties, receipt.counterparty_id),
      lines,
      lines_count: lines.length,
      total_net: total('amount'),
      total_vat: total('vat_amount'),
      total_gross: total('amount_with_vat'),
    };
  }

  /** A cancelled return gives back what it had taken of its receipt. */
  const returnedOf = (line: Movement) =>
    roundThousandths(
      db.returns
        .filter(({ status }) => status !== 'cancelled')
        .flatMap(linesOf)
        .reduce((sum, row) => sum + (row.original_movement_id === line.id ? row.quantity : 0), 0),
    );
  // Drafts count as well, since only cancelled returns are left out. Of 10 received, a draft of 3
  // and a confirmed return of 2 leave 5, so two open drafts cannot both claim the same goods.
  const leftOf = (line: Movement) => roundThousandths(line.quantity - returnedOf(line));

  /** The return's share of its receipt's expense, as an entry of the ledger; none while that expense isn't there. */
  function shareOfExpense(row: SupplierReturn) {
    const { finance_transaction_id } = find(db.receipts, row.receipt_id);
    const expense = db.operations.find(({ id }) => id === finance_transaction_id);
    // The expense is copied with its own type and details; only the amount is replaced, by the
    // gross total of the return in kopecks. Callers override what has to differ.
    return expense && { ...expense, amount: inKopecks(show(row).total_gross) };
  }

  // A missing expense does not stop the confirmation: the status becomes failed, which is the
  // state that post-finance looks for. The status is set before the early exit so that both
  // outcomes are recorded.
  function refund(row: SupplierReturn) {
    const share = shareOfExpense(row);
    row.finance_status = share ? 'posted' : 'failed';
    row.finance_error = share ? null : 'Расход по поступлению не проведён';
    if (!share) return;
    // It names no reversed entry: the rest of that expense stands.
    enter(db.operations, {
      ...share,
      transaction_type: 'reversal',
      operation_kind: 'reversal',
      reversed_operation_kind: 'expense',
      comment: `Возврат поставщику ${row.number}`,
    });
  }

  function chargeAgain(row: SupplierReturn) {
    // Only a refund that was posted is charged back; after a failed one nothing had reached the
    // ledger. The copied entry keeps the type of the expense, so it counts as spending again.
    const share = row.finance_status === 'posted' && shareOfExpense(row);
    if (share) enter(db.operations, { ...share, comment: `Отмена возврата ${row.number}` });
    Object.assign(row, { finance_status: null, finance_error: null });
  }

  api.get(`${BASE}/receipts/:id/returnable`, (c) => {
    const receipt = find(db.receipts, c.req.param('id'));
    if (receipt.status !== 'confirmed') throw new Refusal(409, 'Возврат оформляется по подтверждённой ПН');
    return c.json({
      number: receipt.number,
      counterparty_name: titleOf(db.counterparties, receipt.counterparty_id),
      lines: receivedBy(receipt).map((line) => ({
        ...showMovement(db, line),
        original_movement_id: line.id,
        received_quantity: line.quantity,
        returned_quantity: returnedOf(line),
        remaining_quantity: leftOf(line),
        source_location_type: line.to_location_type,
        source_location_id: line.to_location_id,
      })),
    });
  });

  api.get(`${BASE}/`, (c) => {
    const query = c.req.query();
    // Rows are shown before they are filtered because counterparty_id belongs to the receipt and
    // is added by show.
    const found = db.returns
      .map(show)
      .filter((row) => matches(row, query, ['status', 'counterparty_id']))
      .filter((row) => inPeriod(row.return_date, query.start_date, query.end_date))
      .sort((a, b) => String(b.return_date).localeCompare(String(a.return_date)));
    return c.json(pageOf(found, query));
  });
  api.get(`${BASE}/:id`, (c) => c.json(show(find(db.returns, c.req.param('id')))));
  api.post(`${BASE}/`, async (c) => {
    const { receipt_id, comment = null, lines, ...body } = await c.req.json<ReturnBody>();
    // Originals are looked up among the unreversed lines of this receipt, so a line of another
    // receipt is not found.
    const brought = receivedBy(find(db.receipts, receipt_id));
    const id = newId('return');
    // All entries are built and checked before anything is stored, so one excessive quantity
    // rejects the whole return and leaves the database as it was.
    const entries = lines.map((line): Movement => {
      const original = find(brought, line.original_movement_id);
      if (line.quantity > leftOf(original)) throw invalid('Столько вернуть уже нельзя');
      return givenBack(original, id, line);
    });
    const number = `ВП-${db.returns.length + 1}`;
    const row: SupplierReturn = {
      id,
      number,
      status: 'draft',
      receipt_id,
      reason: reasonOf(body),
      comment,
      return_date: nowIsoLocal(),
      history: [],
    };
    // The unposted entries are stored already with the draft, which is how returnedOf sees them
    // and holds the quantity back.
    db.movements.push(...entries);
    db.returns.push(row);
    return c.json(show(row), 201);
  });

  approval(api, BASE, db.returns, {
    confirm(row) {
      // The receipt may have been reversed after the draft was made, so its lines are checked
      // again here, before the stock or the ledger is touched.
      const isGone = linesOf(row).some(({ original_movement_id: id = '' }) => reversalOf(db, { id }));
      if (isGone) throw new Refusal(409, 'Поступление этого товара сторнировано');
      post(db, linesOf(row));
      refund(row);
    },
    takeBack(row, reason) {
      reverse(db, linesOf(row), reason);
      chargeAgain(row);
    },
    show,
  });
  api.post(`${BASE}/:id/post-finance`, (c) => {
    const row = find(db.returns, c.req.param('id'));
    // Any other status is left alone, so repeating the request after a successful refund does not
    // enter it twice.
    if (row.finance_status === 'failed') refund(row);
    return c.json(show(row));
  });
}

export const returnsSubject: Subject = { routes: addReturns };
