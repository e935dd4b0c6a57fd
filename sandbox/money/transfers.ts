/*
 * Moves money between users' personal accounts and takes in their reports on funds spent. A
 * transfer starts as waiting and touches no balance; only the recipient's acceptance moves the
 * money, through credit. Money under report lives in db.operations but is listed and answered by
 * the same routes. Funds reports follow a similar path from new to accepted or rejected, but
 * answering one changes its status alone.
 */
import type { Hono } from 'hono';
import type { FundsReportAnswer, FundsReportBody, TransactionAnswer, TransactionBody } from '@/api/money/transfers';
import { kopecks, nowIsoLocal, todayIso } from '@/core/text/format';
import type { Auth } from '../account/auth';
import { find, matches, newId } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { recipientName } from '../stock/places';
import type { Subject } from '../subject';
import { makeFundsReports, makePersonalTransfers, type PersonalTransfer, type Report } from './demo/transfers';

const MINE = '/users/me/financial_transactions';

/**
 * Answers name the identifier _id, while the records are kept and searched by id.
 */
const shown = <T extends { id: string }>({ id, ...fields }: T) => ({ _id: id, ...fields });

function checkAmount(amount: number) {
  // Amounts are whole kopecks: 100.5 is refused, as are zero and negative sums.
  if (!(Number.isInteger(amount) && amount > 0)) throw invalid('Укажите сумму больше нуля');
}

/** Puts kopecks on a user's personal account, or takes them off. */
export function credit(db: Db, userId: unknown, amount: number) {
  const user = find(db.users, userId);
  // A missing balance counts as 0. Nothing here stops it from going below zero, so whoever takes
  // money off must call checkFunds first.
  user.account_balance = Number(user.account_balance ?? 0) + amount;
}

function addPersonalTransfers(api: Hono, db: Db, auth: Auth) {
  // The array is new but its items are the ledger's own records, so a status set on one of them
  // changes the ledger.
  const underReport = () =>
    db.operations.filter((one) => one.operation_kind === 'transfer_to_report' && one.recipient_kind === 'user');

  function checkFunds(senderId: unknown, amount: number) {
    // Spending the whole balance is allowed; only a larger amount is refused.
    const balance = Number(find(db.users, senderId).account_balance ?? 0);
    if (amount > balance) throw new Refusal(400, `Недостаточно средств: на счёте отправителя ${kopecks(balance)}`);
  }

  // Money under report reaches a staff user in the same list, and is accepted the same way.
  api.get('/financial_transactions_service/user/:id/financial_transactions', (c) => {
    const me = auth.signedIn(c).id;
    if (c.req.param('id') !== me) throw new Refusal(403, 'Чужие переводы недоступны');
    // Each operation is copied with the organization as its sender, which leaves the ledger's
    // record as it was.
    const all = [...db.personalTransfers, ...underReport().map((one) => ({ ...one, sender_id: db.organization.id }))];
    const mine = all.filter((one) => [one.sender_id, one.recipient_id].includes(me));
    return c.json(mine.filter((one) => matches(one, c.req.query(), ['sender_id', 'recipient_id'])).map(shown));
  });

  api.post(`${MINE}/transaction/create`, async (c) => {
    const body = await c.req.json<TransactionBody>();
    const sender_id = auth.signedIn(c).id;
    checkAmount(body.amount);
    if (find(db.users, body.recipient_id).id === sender_id) throw new Refusal(400, 'Нельзя перевести самому себе');
    // The amount is checked but not reserved, so the sender's balance stays whole while the
    // transfer waits.
    checkFunds(sender_id, body.amount);
    db.personalTransfers.unshift({
      ...body,
      id: newId('transfer'),
      sender_id,
      transaction_status: 'waiting',
      transaction_date: todayIso(),
      transaction_time: nowIsoLocal().slice(11, 16),
    });
    return c.json(null, 201);
  });

  api.post(`${MINE}/transaction/respond`, async (c) => {
    // Answers both kinds of transfer; personal ones are looked up first, then money under report.
    const { transaction_id, transaction_respond } = await c.req.json<TransactionAnswer>();
    const personal = db.personalTransfers.find(({ id }) => id === transaction_id);
    const transfer = personal ?? find(underReport(), transaction_id);
    if (transfer.recipient_id !== auth.signedIn(c).id) throw new Refusal(403, 'Ответить может только получатель');
    // Without this a repeated acceptance would credit the recipient again.
    if (transfer.transaction_status !== 'waiting') throw new Refusal(409, 'Перевод уже обработан');
    if (transaction_respond === 'accept') {
      if (personal) {
        // The balance may have changed since sending. With 1000 on the account two transfers of
        // 700 can both be created; accepting the first leaves 300, and accepting the second is
        // refused here, before any balance changes, so it stays waiting.
        checkFunds(personal.sender_id, personal.amount);
        credit(db, personal.sender_id, -personal.amount);
      }
      // Both kinds reach the recipient's account, but only a personal one is taken off another
      // user's.
      credit(db, transfer.recipient_id, transfer.amount);
    }
    // Any answer other than accept rejects the transfer.
    transfer.transaction_status = transaction_respond === 'accept' ? 'accepted' : 'rejected';
    return c.json(null);
  });

  // A personal transfer counts in none of the ledger's sums, but opens in the ledger's card.
  api.get('/organizations/:org/finance/operations/:id', (c, next) => {
    const transfer = db.personalTransfers.find(({ id }) => id === c.req.param('id'));
    // Other ids pass on to the next handler of this path, so this route has to be registered
    // before the ledger's.
    if (!transfer) return next();
    return c.json({
      ...shown(transfer),
      transaction_source: 'user_to_user',
      operation_kind: 'other',
      operation_source: 'transfers',
      available_actions: [],
      resolved: {
        sender_name: recipientName(db, 'user', transfer.sender_id),
        recipient_name: recipientName(db, 'user', transfer.recipient_id),
      },
    });
  });
}

function addFundsReports(api: Hono, db: Db, auth: Auth) {
  api.get('/funds_reports/reports/', (c) => {
    const me = auth.signedIn(c);
    const seesAll = auth.holds(me, 'finance.approve');
    // Holders of the approval right see every report, other users only their own.
    return c.json(db.fundsReports.filter(({ user_id }) => seesAll || user_id === me.id).map(shown));
  });

  api.post(`${MINE}/financial_report/create`, async (c) => {
    const { receipts = [], ...body } = await c.req.json<FundsReportBody>();
    if (!body.title?.trim()) throw invalid('Укажите название');
    checkAmount(body.funds_amount);
    const user_id = auth.signedIn(c).id;
    db.fundsReports.unshift({ ...body, receipts, id: newId('funds-report'), user_id, date: todayIso(), status: 'new' });
    return c.json(null, 201);
  });

  api.post(`${MINE}/financial_report/respond`, async (c) => {
    const { report_id, report_respond } = await c.req.json<FundsReportAnswer>();
    const report = find(db.fundsReports, report_id);
    const me = auth.signedIn(c);
    // Checked apart from the right to approve, so even an approver cannot answer their own report.
    if (report.user_id === me.id) throw new Refusal(403, 'Свой отчёт принять нельзя');
    if (!auth.holds(me, 'finance.approve')) throw new Refusal(403, 'Недостаточно прав');
    // A report is answered once; a second answer cannot overturn the first.
    if (report.status !== 'new') throw new Refusal(409, 'Отчёт уже обработан');
    report.status = report_respond === 'accept' ? 'accepted' : 'rejected';
    return c.json(null);
  });
}

declare module '../kit/db' {
  interface Db {
    personalTransfers: PersonalTransfer[];
    fundsReports: Report[];
  }
}

/** Stands before the ledger, which would answer 404 for the card of a personal transfer. */
export const transfersSubject: Subject = {
  records: () => ({ personalTransfers: makePersonalTransfers(), fundsReports: makeFundsReports() }),
  routes: (api, db, auth) => {
    addPersonalTransfers(api, db, auth);
    addFundsReports(api, db, auth);
  },
};
