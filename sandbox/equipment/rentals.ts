import type { Context, Hono } from 'hono';
import { inKopecks } from '@/core/text/numbers';
import type { Auth } from '../account/auth';
import { bodyOf, find, newId } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { enter } from '../money/ledger';
import { accrue, type Period, sum, tally } from './accrual';
import { BASE, machineRecords } from './machineRecords';

const periodOf = (act: Row): Period => ({ period_from: String(act.period_from), period_to: String(act.period_to) });

/** Own machines rented out, and hired ones. */
export function addRentals(api: Hono, db: Db, auth: Auth) {
  const contracts: Row[] = db.rentalContracts;
  const acts: Row[] = db.rentalActs;
  const hires: Row[] = db.hireContracts;
  const hireActs: Row[] = db.hireActs;
  const { show, list, step } = machineRecords(api, db);

  /** Enters a confirmed act into the ledger, with its VAT: on its contract's object, or else on the organization. */
  const posting = (transaction_type: 'income' | 'expense', category: string, of: Row[]) => (act: Row, c: Context) => {
    const contract = find(of, act.contract_id);
    const firm = contract.customer_counterparty_id ?? contract.supplier_counterparty_id;
    const site = contract.work_object_id ? String(contract.work_object_id) : null;
    const entry = enter(db.operations, {
      amount: inKopecks(sum([act.amount ?? act.total_amount, act.vat_amount])),
      transaction_type,
      operation_source: 'equipment',
      category,
      comment: `Акт ${act.number} по договору ${contract.number}: ${show(act).equipment_title}`,
      counterparty_id: firm ? String(firm) : null,
      work_object_id: site,
      target_level: site ? 'object' : 'organization',
      target_id: site ?? c.req.param('org'),
      created_by: auth.signedIn(c).id,
    });
    return { status: 'posted', finance_posted_at: new Date().toISOString(), finance_transaction_id: entry.id };
  };

  step('rental-contracts', contracts, 'activate', ['draft'], ({ equipment_id }) => {
    if (!find<Row>(db.equipment, equipment_id).rental_available) {
      throw new Refusal(409, 'Машина не отмечена как доступная для сдачи в аренду');
    }
    return { status: 'active' };
  });
  step('rental-contracts', contracts, 'close', ['active'], () => ({ status: 'closed' }));
  step('rental-contracts', contracts, 'cancel', ['draft', 'active'], () => ({ status: 'canceled' }));
  list('rental-contracts', contracts, () => ({ status: 'draft' }), 'АР');

  api.post(`${BASE}/rental-acts/:id/build`, (c) => {
    const act = find(acts, c.req.param('id'));
    if (act.status !== 'draft') throw new Refusal(409, 'Пересобрать можно только черновик');
    Object.assign(act, accrue(periodOf(act), find(contracts, act.contract_id), db.workReports));
    return c.json({ act: show(act), created: Array.isArray(act.lines) ? act.lines.length : 0 });
  });
  step('rental-acts', acts, 'confirm', ['draft'], () => ({ status: 'confirmed' }));
  step('rental-acts', acts, 'post-to-finance', ['confirmed'], posting('income', 'Сдача техники в аренду', contracts));
  step('rental-acts', acts, 'cancel', ['draft', 'confirmed'], () => ({ status: 'canceled' }));
  list('rental-acts', acts, () => ({ status: 'draft', lines: [] }), 'АНР');

  list('hire-contracts', hires, () => ({ status: 'active' }), 'НТ');
  api.post(`${BASE}/hire-acts`, async (c) => {
    const act: Row = {
      ...(await bodyOf(c)),
      id: newId('hire-act'),
      status: 'draft',
      number: `АНТ-${hireActs.length + 1}`,
    };
    hireActs.unshift(Object.assign(act, tally(periodOf(act), find(hires, act.contract_id), db.hireLogs)));
    return c.json(show(act), 201);
  });
  step('hire-acts', hireActs, 'confirm', ['draft'], () => ({ status: 'confirmed' }));
  step('hire-acts', hireActs, 'post-to-finance', ['confirmed'], posting('expense', 'Аренда техники', hires));
  list('hire-acts', hireActs);

  step('hire-work-logs', db.hireLogs, 'accept', ['draft'], () => ({ status: 'accepted' }));
  list('hire-work-logs', db.hireLogs, () => ({ status: 'draft' }));
}
