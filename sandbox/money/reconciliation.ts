/*
 * Compares receipts, fuel refills, rental acts and hire acts with the ledger's operations and
 * answers with one item per document. The route picks the documents of each kind and narrows them
 * to the asked period; verdictOf then judges each by its operation or, failing that, by the
 * finance fields on the row itself. Verdicts are not stored, so each request works them out
 * afresh.
 */
import type { Hono } from 'hono';
import type { ReconciliationItem } from '@/api/money/reconciliation';
import { DAY_MS } from '@/core/text/days';
import type { Db, Row } from '../kit/db';
import { inPeriod } from '../kit/lists';
import { day } from '../kit/random';
import { receiptRules } from '../materials/receiptRules';
import type { Subject } from '../subject';

const PERIOD_DAYS = 30;
const WAITING_DAYS = 7;

/**
 * The document's time of day is cut off before the subtraction, so one dated 8 days ago gives 8 at
 * any hour. A future date gives 0, not a negative age.
 */
const ageOf = (date: unknown) =>
  Math.max(0, Math.round((Date.parse(day(0)) - Date.parse(String(date).slice(0, 10))) / DAY_MS));

/** Holds the documents that should have posted to the ledger against it. */
function addReconciliation(api: Hono, db: Db) {
  function verdictOf(row: Row, age: number) {
    const entry = db.operations.find(({ id }) => id === row.finance_transaction_id);
    // The operation's own status outranks the copy on the row; a row with nothing but a posting
    // date counts as accepted.
    const status = entry?.transaction_status ?? row.finance_status ?? (row.finance_posted_at && 'accepted');
    // A recorded error wins even when the operation was accepted.
    if (row.finance_error) return 'failed';
    if (!status) return 'missing';
    // Waiting is tolerated up to the limit: at 7 days the verdict is still ok, at 8 it becomes
    // waiting.
    return status === 'waiting' && age > WAITING_DAYS ? 'waiting' : 'ok';
  }

  api.get('/organizations/:org/finance/reconciliation', (c) => {
    const { date_from = day(-PERIOD_DAYS), date_to = day(0) } = c.req.query();
    const check = (kind: string, documents: Row[], date: string, amount: string) =>
      documents
        .filter((row) => inPeriod(row[date], date_from, date_to))
        .map((row): ReconciliationItem => {
          const age_days = ageOf(row[date]);
          const number = row.number ?? row.supplier_doc_number;
          const facts = { number: number ? String(number) : null, age_days, amount: Number(row[amount] ?? 0) };
          return { kind, document_id: row.id, verdict: verdictOf(row, age_days), ...facts };
        });
    const stands = ({ status }: Row) => status === 'confirmed' || status === 'posted';
    const purchases = db.receipts.filter((row) => stands(row) && row.work_object_id).map(receiptRules(db).show);
    const refills: Row[] = db.fuelRefills;
    const items = [
      ...check('material_purchase', purchases, 'receipt_date', 'document_total'),
      ...check(
        'fuel_refill',
        refills.filter((row) => row.finance_transaction_id),
        'refill_date',
        'amount',
      ),
      ...check('rental_act', db.rentalActs.filter(stands), 'period_to', 'amount'),
      ...check('hire_act', db.hireActs.filter(stands), 'period_to', 'total_amount'),
    ];
    const problems = items.filter(({ verdict }) => verdict !== 'ok').length;
    return c.json({ checked: items.length, problems, date_from, date_to, waiting_days_limit: WAITING_DAYS, items });
  });
}

export const reconciliationSubject: Subject = { routes: addReconciliation };
