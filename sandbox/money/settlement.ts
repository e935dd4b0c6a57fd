/*
 * Works out what an organization and one supplier owe each other. linesOf turns confirmed
 * receipts, confirmed returns and recorded payments into signed lines, and statementOf derives
 * balances, totals and groupings from them for the asked period. No balance is stored: the JSON
 * answer, the spreadsheet and the limit on refunds all come from the same calculation. Posting a
 * payment or refund only adds a row to db.supplierPayments, which the next statement picks up.
 */
import type { Context, Hono } from 'hono';
import type { SettlementEntry, SupplierPayment, SupplierSettlement } from '@/api/money/settlement';
import { dayRu, nowIsoLocal } from '@/core/text/format';
import { roundKopecks, sumRoubles } from '@/core/text/numbers';
import { find, newId } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { inPeriod } from '../kit/lists';
import { roundThousandths } from '../kit/numbers';
import { moment, rows } from '../kit/random';
import { sendXlsx } from '../kit/xlsx';
import { receiptRules } from '../materials/receiptRules';
import type { Subject } from '../subject';
import { groupBy } from './ledger';

const BASE = '/organizations/:org/counterparties/:id/settlement';

const LABELS = {
  accrual: 'Приёмка',
  payment: 'Оплата поставщику',
  return: 'Возврат товара',
  refund: 'Возврат денег',
};

/** An entry before the balance is known. Its amount is what it adds to the organization's debt. */
type Line = Omit<SettlementEntry, 'type_label' | 'balance'> & {
  /**
   * Limited to the keys of LABELS, so each line finds its label when the statement is built.
   */
  kind: keyof typeof LABELS;
  document_id?: string;
  material_id?: string;
};

const total = (lines: Line[]) => sumRoubles(lines, ({ amount }) => amount);

/** All that passed between the organization and a supplier, oldest first. */
function linesOf(db: Db, supplier: string): Line[] {
  const { show } = receiptRules(db);
  const receipts = db.receipts.filter((row) => row.counterparty_id === supplier && row.status === 'confirmed');

  // Goods, tools and services of a receipt each raise the debt by their amount with VAT; a line
  // without an amount counts as 0.
  const bought = receipts.map(show).flatMap((receipt): Line[] => {
    const head = { date: receipt.receipt_date, document_id: receipt.id, document_number: receipt.number };
    const materials = receipt.items.map(({ id, material_id, material_title, quantity, unit, amount_with_vat }) => ({
      id,
      material_id,
      material_title,
      quantity,
      unit,
      amount: amount_with_vat ?? 0,
    }));
    // These lines carry no material_id, so they count in the balances and by document but stay out
    // of the grouping by material.
    const others = [...receipt.tool_items, ...receipt.service_lines].map((line, index) => ({
      id: `${receipt.id}-other-${index}`,
      comment: line.title,
      amount: line.amount_with_vat ?? 0,
    }));
    const accruals = [...materials, ...others].map((line): Line => ({ ...head, ...line, kind: 'accrual' }));
    // A receipt not on credit is settled at once by an opposite line: accruals of 1000 and 500
    // bring a payment of -1500, and the debt does not change. On credit this line is left out and
    // the 1500 stays owed.
    const payment: Line = { ...head, id: `${receipt.id}-paid`, kind: 'payment', amount: -total(accruals) };
    return receipt.settlement_mode === 'credit' ? accruals : [...accruals, payment];
  });

  // A return has no supplier of its own here; it belongs to this one when its receipt is among the
  // confirmed receipts above. Movements that reverse another are skipped, and amounts turn
  // negative because returned goods lower the debt.
  const returned = db.returns
    .filter(({ status, receipt_id }) => status === 'confirmed' && receipts.some(({ id }) => id === receipt_id))
    .flatMap(({ id: document_id, number: document_number, return_date: date }) =>
      db.movements
        .filter((row) => row.return_id === document_id && !row.reversal_of_id)
        .map(({ id, material_id, quantity, amount_with_vat }): Line => {
          const { title: material_title, unit } = find(db.materials, material_id);
          const goods = { material_id, material_title, quantity, unit, amount: -(amount_with_vat ?? 0) };
          return { id, kind: 'return', date, document_id, document_number, ...goods };
        }),
    );

  const paid = db.supplierPayments.filter(({ counterparty_id }) => counterparty_id === supplier);
  // The running balance depends on this order. Sorting is stable, so lines with equal dates stay
  // as receipts, returns, payments.
  return [...bought, ...returned, ...paid].sort((a, b) => String(a.date).localeCompare(String(b.date)));
}

function statementOf(db: Db, supplier: string, from = '', to?: string) {
  const all = linesOf(db, find(db.counterparties, supplier).id);
  // Everything before the first day of the period is folded into one figure, from which the
  // running balance starts.
  const opening_balance = total(all.filter(({ date }) => String(date).slice(0, 10) < from));
  const lines = all.filter(({ date }) => inPeriod(date, from, to));
  // Payments and returns are negative lines, so the sign is dropped to show plain turnover.
  const sumOf = (kind: Line['kind']) => Math.abs(total(lines.filter((line) => line.kind === kind)));
  const goods = lines.filter(({ kind }) => kind === 'accrual' || kind === 'return');
  // The balance after the first count lines: an opening 100 followed by 50 and -30 gives 150, then
  // 120.
  const balanceAfter = (count: number) => roundKopecks(opening_balance + total(lines.slice(0, count)));
  // The balances and totals follow the period, but payable and receivable take in the whole
  // history, and at most one of them is above zero. By material, amounts already carry their sign
  // while quantities do not, so 10 received and 3 returned are combined by kind into 7.
  return {
    opening_balance,
    closing_balance: balanceAfter(lines.length),
    payable: Math.max(total(all), 0),
    receivable: Math.max(-total(all), 0),
    totals: { accrued: sumOf('accrual'), paid: sumOf('payment'), returned: sumOf('return') },
    entries: lines.map((line, index) => ({ ...line, type_label: LABELS[line.kind], balance: balanceAfter(index + 1) })),
    by_document: groupBy(goods, (line) => line.document_id ?? '').map(([document_id, group]) => ({
      document_type: group[0]?.kind === 'return' ? 'Возврат' : 'Поступление',
      document_id,
      document_number: group[0]?.document_number,
      amount: total(group),
    })),
    by_material: groupBy(goods, (line) => line.material_id ?? '')
      .filter(([material_id]) => material_id)
      .map(([material_id, group]) => ({
        material_id,
        material_title: group[0]?.material_title,
        quantity: roundThousandths(
          group.reduce((sum, { kind, quantity }) => sum + (kind === 'return' ? -1 : 1) * (quantity ?? 0), 0),
        ),
        amount: total(group),
      })),
  } satisfies SupplierSettlement;
}

function addSettlement(api: Hono, db: Db) {
  const asked = (c: Context) =>
    statementOf(db, c.req.param('id') ?? '', c.req.query('date_from'), c.req.query('date_to'));

  api.get(BASE, (c) => c.json(asked(c)));
  api.get(`${BASE}/excel`, (c) => {
    const { opening_balance, entries } = asked(c);
    return sendXlsx(c, [
      ['Дата', 'Операция', 'Документ', 'Материал', 'Сумма', 'Сальдо'],
      [null, 'Входящее сальдо', null, null, null, opening_balance],
      ...entries.map(({ date, type_label, document_number, material_title, amount, balance }) => [
        dayRu(date),
        type_label,
        document_number ?? null,
        material_title ?? null,
        amount,
        balance,
      ]),
    ]);
  });

  // Neither is an entry of the ledger: the expense was booked when the goods came.
  for (const kind of ['payment', 'refund'] as const) {
    api.post(`${BASE}/${kind}s`, async (c) => {
      // Receivable ignores the dates in the query, so the limit on a refund is the supplier's full
      // debt.
      const { receivable } = asked(c);
      const body = await c.req.json<SupplierPayment>();
      const amount = roundKopecks(body.amount);
      // Written as a negation so that NaN is refused along with zero and negative sums.
      if (!(amount > 0)) throw invalid('Укажите сумму больше нуля');
      // Only a refund is capped. A payment may exceed the debt, and the excess becomes receivable
      // as an advance.
      if (kind === 'refund' && amount > receivable) throw new Refusal(409, 'Сумма возврата больше долга поставщика');
      // The caller sends a positive sum and the sign is set here: a payment lowers the
      // organization's debt, a refund raises it back.
      const row = {
        id: newId('supplier-payment'),
        kind,
        counterparty_id: c.req.param('id') ?? '',
        date: nowIsoLocal(),
        amount: kind === 'payment' ? -amount : amount,
        comment: body.comment,
      };
      db.supplierPayments.push(row);
      return c.json(row, 201);
    });
  }
}

declare module '../kit/db' {
  interface Db {
    supplierPayments: (Line & { counterparty_id: string })[];
  }
}

export const settlementSubject: Subject = {
  // The rows follow the same sign rule. For counterparty-9 these two alone give -60000 + 15000 =
  // -45000, which is 45000 receivable.
  records: () => ({
    supplierPayments: rows('supplier-payment', [
      {
        kind: 'payment',
        counterparty_id: 'counterparty-3',
        date: moment(-30),
        amount: -500000,
        comment: 'Часть долга',
      },
      { kind: 'payment', counterparty_id: 'counterparty-9', date: moment(-14), amount: -60000, comment: 'Аванс' },
      { kind: 'refund', counterparty_id: 'counterparty-9', date: moment(-4), amount: 15000, comment: 'Часть аванса' },
    ] as const),
  }),
  routes: addSettlement,
};
