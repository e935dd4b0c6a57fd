/*
 * Serves the receipts API over db.receipts: lists, draft edits, confirmation, reversal and a later
 * posting of the expense. Edits of the header and lines pass through draft, so they are refused
 * once a receipt has left that status. approval gets two callbacks: confirm posts materials to
 * stock, registers tools and then charges the money unless that is deferred, and takeBack undoes
 * the three in the same order. Editing handlers change the stored receipt in place, record the
 * step with note and answer with show. Demo receipts come from makeHistory and are charged by the
 * same rules.
 */
import type { Hono } from 'hono';
import type { ReceiptHeader, ReceiptLineBody } from '@/api/materials/receipts';
import { find, has, matches, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { Refusal } from '../kit/errors';
import { inPeriod, pageOf } from '../kit/lists';
import { newestFirst } from '../money/demo/money';
import { post, reverse } from '../stock/movements';
import type { Subject } from '../subject';
import { approval, note } from './approval';
import { makeHistory } from './demo/history';
import { type Receipt, receiptRules } from './receiptRules';
import { registerTools, retireTools } from './receiptTools';

const BASE = '/organizations/:org/materials/receipts';

/** Received goods. They lie in stock once their document is confirmed. */
function addReceipts(api: Hono, db: Db) {
  const { materialsOf, show, change, putLine, lineAt, charge, refund } = receiptRules(db);
  const one = (id: string) => find(db.receipts, id);
  const draft = (id: string) => {
    const receipt = one(id);
    if (receipt.status !== 'draft') throw new Refusal(409, 'Менять можно только черновик');
    return receipt;
  };

  // Whether charge succeeded is read from finance_transaction_id afterwards, so a receipt that
  // still has no transaction is noted as failed instead of stopping the confirmation.
  function postMoney(receipt: Receipt) {
    charge(receipt);
    note(receipt, receipt.finance_transaction_id ? 'finance_posted' : 'finance_failed');
  }
  // A deferred expense is not an error: the message appears only when there is no transaction and
  // nobody asked to wait.
  const moneyOf = ({ finance_transaction_id, finance_deferred }: Receipt) => ({
    transaction_id: finance_transaction_id ?? null,
    finance_error: finance_transaction_id || finance_deferred ? null : 'Укажите объект расхода',
  });

  api.get(BASE, (c) => {
    const query = c.req.query();
    // Dates are compared as text, newest first. A receipt without a date becomes the word "null"
    // or "undefined", which sorts ahead of the digits.
    const found = db.receipts
      .filter((row) => matches(row, query, ['counterparty_id', 'status']))
      .filter((row) => inPeriod(row.receipt_date, query.start_date, query.end_date))
      .filter((row) => has([row.number, row.supplier_doc_number], query.number))
      .sort((a, b) => String(b.receipt_date).localeCompare(String(a.receipt_date)));
    // Keys set to undefined are dropped by JSON, so list rows go out without their items and
    // history.
    return c.json(pageOf(found, query).map((row) => ({ ...show(row), items: undefined, history: undefined })));
  });
  api.get(`${BASE}/:id`, (c) => c.json(show(one(c.req.param('id')))));
  api.get(`${BASE}/:id/history`, (c) => c.json(one(c.req.param('id')).history));
  api.patch(`${BASE}/:id`, async (c) => {
    const receipt = draft(c.req.param('id'));
    note(receipt, 'header_updated', { changes: change(receipt, await c.req.json<ReceiptHeader>()) });
    return c.json(show(receipt));
  });

  api.post(`${BASE}/:id/lines`, async (c) => {
    const receipt = draft(c.req.param('id'));
    putLine(receipt, await c.req.json<ReceiptLineBody>());
    note(receipt, 'line_added');
    return c.json(show(receipt), 201);
  });
  api.patch(`${BASE}/:id/lines/:ref`, async (c) => {
    const receipt = draft(c.req.param('id'));
    const { kind, at, line, remove } = lineAt(receipt, c.req.param('ref'));
    const body = await c.req.json<ReceiptLineBody>();
    // A line that stays of the same kind is written back at its position. One that changes kind is
    // put in anew and the old one removed afterwards, so if putLine throws, the old line is still
    // there.
    const keepsKind = body.item_type === kind;
    putLine(receipt, body, keepsKind ? { at } : {});
    if (!keepsKind) remove();
    const pairs = { количество: [line.quantity, body.quantity], цена: [line.price, body.price] };
    // Only values that differ reach the history: a pair of [5, 8] stays, a pair of [100, 100] is
    // dropped.
    const changes = Object.fromEntries(Object.entries(pairs).filter(([, [before, after]]) => before !== after));
    note(receipt, keepsKind ? 'line_updated' : 'line_reclassified', { changes });
    return c.json(show(receipt));
  });
  api.delete(`${BASE}/:id/lines/:ref`, (c) => {
    const receipt = draft(c.req.param('id'));
    lineAt(receipt, c.req.param('ref')).remove();
    note(receipt, 'line_removed');
    return c.json(show(receipt));
  });

  approval(api, BASE, db.receipts, {
    confirm(receipt) {
      // Stock goes first: if post throws, no tools are registered and no money is charged.
      post(db, materialsOf(receipt));
      registerTools(db, receipt);
      if (!receipt.finance_deferred) postMoney(receipt);
    },
    takeBack(receipt, reason) {
      reverse(db, materialsOf(receipt), reason);
      retireTools(db, receipt, reason);
      // Taken before refund runs, so that the note can name the reversed expense whatever refund
      // does to the field.
      const expense = receipt.finance_transaction_id;
      refund(receipt, reason);
      if (expense) note(receipt, 'finance_reversed', { changes: { reversed_finance: [expense] } });
    },
    show: (receipt, step) => (step === 'confirm' ? { receipt: show(receipt), ...moneyOf(receipt) } : show(receipt)),
  });
  api.post(`${BASE}/:id/post-finance`, (c) => {
    const receipt = one(c.req.param('id'));
    if (receipt.status !== 'confirmed' || receipt.finance_transaction_id) {
      throw new Refusal(409, 'Расход уже проведён или документ не подтверждён');
    }
    // With the deferral lifted, moneyOf reports an error if this attempt still yields no
    // transaction.
    receipt.finance_deferred = false;
    postMoney(receipt);
    return c.json(moneyOf(receipt));
  });
}

/** What was received was paid for, by the rules that hold for new receipts. */
function chargeDemoReceipts(db: Db) {
  const { charge } = receiptRules(db);
  for (const receipt of db.receipts) {
    if (receipt.status === 'confirmed' && !receipt.finance_deferred) charge(receipt, receipt.receipt_date ?? undefined);
  }
  // The charges were made in the order of db.receipts, not by date, so the ledger is put in order
  // once at the end.
  db.operations.sort(newestFirst);
}

declare module '../kit/db' {
  // Declaration merging gives Db the collections that makeHistory returns, so their types follow
  // from the demo data and need no second list here.
  interface Db extends ReturnType<typeof makeHistory> {}
}

export const receiptsSubject: Subject = {
  records: makeHistory,
  afterRecords: chargeDemoReceipts,
  routes: addReceipts,
  search: (db) => [
    {
      type: 'receipt',
      rows: db.receipts,
      title: ({ number }) => number,
      about: ({ supplier_doc_number, counterparty_id }) => [
        supplier_doc_number,
        titleOf(db.counterparties, counterparty_id),
      ],
      path: '/materials?tab=receipts&receipt=',
    },
  ],
};
