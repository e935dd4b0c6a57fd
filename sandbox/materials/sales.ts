/*
 * Creates and serves sale documents, tying together stock, ledger and offsets. A sale in db.sales
 * holds the head and the delivery sums; its goods are entries of db.movements found by
 * sale_document_id, and its offsets are found in db.offsets by sale_id. show joins these and
 * derives totals, margin and payment status at every read. Creation posts the goods, stores the
 * sale, enters the payment when it is paid at once, and then adds the offset. Later commands go
 * through change, which merges a partial sale into the stored one.
 */
import type { Hono } from 'hono';
import type { SaleDocument, SaleDocumentPayload } from '@/api/materials/saleDocuments';
import { nowIsoLocal } from '@/core/text/format';
import { inKopecks, roundKopecks, sumRoubles } from '@/core/text/numbers';
import { bodyOf, find, has, matches, newId, titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { printed, receiveFile } from '../kit/files';
import { pageOf } from '../kit/lists';
import { ORG } from '../kit/settings';
import { taxed } from '../kit/vat';
import { showOffset } from '../money/counterpartyServices';
import { enter } from '../money/ledger';
import { showDelivery, showMovement } from '../stock/journal';
import { type Movement, post } from '../stock/movements';
import { placeName } from '../stock/places';
import type { Subject } from '../subject';

const BASE = '/organizations/:org/materials/sale-documents';

/** A sale keeps what it charges for the delivery; its goods are entries of the stock journal. */
export type Sale = Omit<SaleDocument, 'lines' | 'offsets' | 'total_amount'> &
  Row & { delivery_net?: number; idempotency_key?: string };

/**
 * The keys are the fields looked up on both the organization and the buyer; the values are the
 * words put into the message.
 */
const FORM_NEEDS = { legal_address: 'адрес', bank_account: 'расчётный счёт' };

/** What the printed forms lack, by the requisites of today. */
function requisitesFor(db: Db, buyerId: unknown) {
  const buyer = find<Row>(db.counterparties, buyerId);
  // An empty field counts as lacking, just as an absent one does. A buyer without a bank account,
  // for example, adds "расчётный счёт покупателя", and a single entry is enough to make upd_ready
  // false.
  const lacking = (of: Row, who: string) =>
    Object.entries(FORM_NEEDS).flatMap(([field, name]) => (of[field] ? [] : [`${name} ${who}`]));
  const missing_requisites = [...lacking(db.organization, 'организации'), ...lacking(buyer, 'покупателя')];
  return { missing_requisites, upd_ready: !missing_requisites.length };
}

function deliverySums({ delivery, vat_mode }: SaleDocumentPayload) {
  // A delivery that is included in the price is charged as 0, since the goods already carry it; a
  // sale without delivery gets 0 too. Otherwise the price is taxed as a quantity of one, in the
  // VAT mode of the whole sale.
  const price = delivery?.include_in_price ? 0 : (delivery?.price_amount ?? 0);
  const { amount, amount_with_vat } = taxed(1, price, delivery?.vat_rate ?? null, vat_mode);
  return { delivery_net: amount, delivery_total: amount_with_vat };
}

/** The goods of a sale, as they leave the stock. */
export function soldGoods(
  sale: Sale,
  { vat_mode, lines }: Pick<SaleDocumentPayload, 'vat_mode' | 'lines'>,
): Movement[] {
  // The sale needs its id before this runs, because both the entry ids and the link back to the
  // sale are built from it. The second line of a sale gets an id ending in "-line-2".
  return lines.map(({ material_id, quantity, price, vat_rate }, index) => ({
    ...taxed(quantity, price, vat_rate, vat_mode),
    id: `${sale.id}-line-${index + 1}`,
    movement_type: 'sale',
    posted: false,
    material_id,
    quantity,
    price,
    movement_date: sale.sale_date,
    sale_document_id: sale.id,
    counterparty_id: sale.counterparty_id,
    from_location_type: sale.from_location_type,
    from_location_id: sale.from_location_id,
    work_object_id: sale.work_object_id,
    created_by_name: 'Воронцов Андрей',
  }));
}

function addSales(api: Hono, db: Db) {
  const offsets: Row[] = db.offsets;
  const one = (id: string) => find(db.sales, id);

  function show(sale: Sale) {
    const lines = db.movements
      .filter((row) => row.sale_document_id === sale.id)
      .map((row, index) => ({ ...showMovement(db, row), position: index + 1 }));
    const total = (field: 'amount' | 'amount_with_vat' | 'margin_amount') => sumRoubles(lines, (line) => line[field]);
    // Delivery is no stock entry, so its sums are added to those of the lines: goods for 1200 and
    // a delivery for 300 make 1500. VAT is then the gap between the two totals, which keeps net,
    // VAT and gross consistent after rounding.
    const total_amount = roundKopecks(total('amount_with_vat') + (sale.delivery_total ?? 0));
    const subtotal_ex_vat = roundKopecks(total('amount') + (sale.delivery_net ?? 0));
    const itsOffsets = db.offsets.filter(({ sale_id }) => sale_id === sale.id);
    // Canceled offsets stay in the list that is shown but no longer count towards the sum.
    const offset_amount = roundKopecks(
      itsOffsets.reduce((sum, { status, amount }) => sum + (status === 'active' ? amount : 0), 0),
    );
    // Offsets alone can settle a sale. With a total of 1500, offsets of 500 leave it unpaid with
    // 500 paid, while offsets of 1500 make it paid although the stored status says otherwise. A
    // total of zero counts as paid.
    const isPaid = sale.payment_status === 'paid' || offset_amount >= total_amount;
    return {
      ...sale,
      counterparty_name: titleOf(db.counterparties, sale.counterparty_id),
      work_object_title: titleOf(db.objects, sale.work_object_id),
      from_location_name: placeName(db, sale.from_location_type, sale.from_location_id),
      lines,
      delivery: showDelivery(db, sale),
      offsets: itsOffsets.map((row) => showOffset(db, row)),
      offset_amount,
      total_amount,
      subtotal_ex_vat,
      vat_amount: roundKopecks(total_amount - subtotal_ex_vat),
      margin_amount: total('margin_amount'),
      payment_status: isPaid ? 'paid' : 'unpaid',
      paid_amount: isPaid ? total_amount : offset_amount,
    };
  }

  /** The money of a sale reaches the ledger when it is paid; what offsets cover never does. */
  function receivePayment(sale: Sale) {
    // The figures come from show, so the goods must be in db.movements by the time this is called,
    // or the total would miss them.
    const { id, number, counterparty_id, work_object_id, payment_method, total_amount, offset_amount } = show(sale);
    enter(db.operations, {
      amount: inKopecks(total_amount - offset_amount),
      transaction_type: 'income',
      operation_source: 'materials',
      comment: `Оплата по ${number}`,
      payment_method,
      counterparty_id,
      work_object_id,
      target_level: work_object_id ? 'object' : 'organization',
      target_id: work_object_id ?? ORG,
      created_by: 'user-1',
      document: { kind: 'material_sale_doc', id, title: 'Продажа материалов', number },
    });
  }

  api.get(`${BASE}/`, (c) => {
    // tryton_state is taken out because it is not compared as a value: when it is given, sales
    // with a failed invoice or a failed payment are kept.
    const { tryton_state, ...query } = c.req.query();
    const found = db.sales
      .map(show)
      .filter((row) => matches(row, query, ['payment_status', 'payment_mode', 'counterparty_id']))
      .filter((row) => !tryton_state || [row.tryton_invoice_state, row.tryton_payment_state].includes('failed'))
      .filter((row) => has([row.number, row.counterparty_name, row.work_object_title, row.comment], query.q))
      .sort((a, b) => String(b.sale_date).localeCompare(String(a.sale_date)));
    return c.json(pageOf(found, query));
  });
  api.get(`${BASE}/:id`, (c) => c.json(show(one(c.req.param('id')))));
  api.post(`${BASE}/`, async (c) => {
    const body = await c.req.json<SaleDocumentPayload>();
    // A repeated request with the same key gets the first sale back, and nothing is posted again.
    // The key must be non-empty, or two sales that both lack one would be taken for the same.
    const made = db.sales.find(({ idempotency_key: key }) => key && key === body.idempotency_key);
    if (made) return c.json(show(made));
    if (!body.lines.length) throw invalid('Добавьте хотя бы одну строку');
    // What is taken out here is kept elsewhere or used just once; the rest, including the
    // idempotency key that later requests are compared with, is stored on the sale.
    const { lines, vat_mode, offset_items = [], offset_comment, ...head } = body;
    const sale: Sale = {
      ...head,
      ...deliverySums(body),
      ...requisitesFor(db, head.counterparty_id),
      id: newId('sale'),
      number: `РН-${db.sales.length + 1}`,
      payment_status: head.payment_mode === 'paid' ? 'paid' : 'unpaid',
      finance_status: 'posted',
      tryton_invoice_state: 'posted',
      tryton_invoice_number: `СЧ-${700 + db.sales.length}`,
      tryton_payment_state: head.payment_mode === 'paid' ? 'paid' : 'none',
      files: [],
    };
    // The goods are posted before the sale is stored, so if post throws, no sale is left behind.
    post(db, soldGoods(sale, { vat_mode, lines }));
    db.sales.push(sale);
    if (sale.payment_status === 'paid') receivePayment(sale);
    if (offset_items.length) {
      offsets.unshift({
        id: newId('offset'),
        number: `ЗЧ-${40 + db.offsets.length}`,
        offset_date: nowIsoLocal(),
        amount: sumRoubles(offset_items, ({ amount }) => amount),
        comment: offset_comment ?? null,
        status: 'active',
        sale_id: sale.id,
        counterparty_id: head.counterparty_id,
        items: offset_items,
        tryton_state: 'posted',
        tryton_error: null,
      });
    }
    return c.json(show(sale), 201);
  });

  // changeOf runs before the merge, so a refusal thrown in it leaves the stored sale unmerged.
  // What it returns overwrites the fields of the same name.
  const change = (name: string, changeOf: (sale: Sale, body: Record<string, unknown>) => Partial<Sale>) =>
    api.post(`${BASE}/:id/${name}`, async (c) => {
      const sale = one(c.req.param('id'));
      return c.json(show(Object.assign(sale, changeOf(sale, await bodyOf(c)))));
    });
  change('mark-paid', (sale, { payment_method }) => {
    // The shown status is asked, not the stored one, so a sale fully covered by offsets is refused
    // as well.
    if (show(sale).payment_status === 'paid') throw new Refusal(409, 'Продажа уже оплачена');
    // Set on the sale ahead of receivePayment, which reads the method from it for the ledger
    // entry. Anything other than "bank" becomes cash.
    sale.payment_method = payment_method === 'bank' ? 'bank' : 'cash';
    receivePayment(sale);
    return { payment_status: 'paid', tryton_payment_state: 'paid' };
  });
  // An existing invoice number is kept. Otherwise it follows from the position of the sale: the
  // third one has index 2 and gets СЧ-702, the number that creation gives at that position.
  change('retry', (sale) => ({
    finance_status: 'posted',
    finance_error: null,
    tryton_invoice_state: 'posted',
    tryton_invoice_number: sale.tryton_invoice_number ?? `СЧ-${700 + db.sales.indexOf(sale)}`,
    tryton_invoice_error: null,
  }));
  change('refresh-snapshots', (sale) => requisitesFor(db, sale.counterparty_id));

  api.post('/organizations/:org/materials/sales/:id/post-finance', (c) => {
    // The id in this path is that of a stock entry, not of a sale; the sale is reached through the
    // entry's sale_document_id.
    const sale = one(String(find(db.movements, c.req.param('id')).sale_document_id));
    Object.assign(sale, { finance_status: 'posted', finance_error: null });
    return c.json({ sale_finance_status: sale.finance_status, sale_finance_error: sale.finance_error });
  });

  api.post(`${BASE}/:id/files`, async (c) => {
    const { source_file_name, source_file_url } = await receiveFile(c);
    const kind = c.req.query('kind') ?? 'other';
    const file = { id: newId('file'), kind, file_name: source_file_name, file_path: source_file_url };
    one(c.req.param('id')).files.push(file);
    return c.json(file, 201);
  });
  api.delete(`${BASE}/:id/files/:file`, (c) => {
    const sale = one(c.req.param('id'));
    // A file id that is not on the sale removes nothing, and the answer is still 204, so a
    // deletion can be repeated.
    sale.files = sale.files.filter(({ id }) => id !== c.req.param('file'));
    return c.body(null, 204);
  });
  api.get(`${BASE}/:id/:form`, printed);
}

export const salesSubject: Subject = { routes: addSales };
