/*
 * Serves the journal of stock movements: a filtered list, the details of one entry, new entries,
 * reversals and the history of one material. Stored movements hold ids, and showMovement adds the
 * names and document numbers on the way out, so renamed records show up at once. New entries are
 * checked by entryOf and handed to post, while reversals go through the same blocking rules that
 * the detail view reports. The list and the material history leave out entries that are not
 * posted.
 */
import type { Hono } from 'hono';
import type { MaterialMovementPayload } from '@/api/stock/movements';
import { roundKopecks } from '@/core/text/numbers';
import { bodyOf, find, has, matches, newId, titleOf } from '../kit/collection';
import type { Db } from '../kit/db';
import { invalid, reasonOf } from '../kit/errors';
import { inPeriod, pageOf } from '../kit/lists';
import { roundThousandths } from '../kit/numbers';
import { day } from '../kit/random';
import { taxed } from '../kit/vat';
import type { Subject } from '../subject';
import { type Movement, post, reversalOf, reverse } from './movements';
import { placeName, recipientName } from './places';

const BASE = '/organizations/:org/materials';

/** The delivery of a sale, with the names of those it points to. */
export const showDelivery = (db: Db, { delivery, finance_status }: Db['sales'][number]) =>
  delivery && {
    ...delivery,
    finance_status,
    carrier_counterparty_name: titleOf(db.counterparties, delivery.carrier_counterparty_id),
    rental_contract_number: db.rentalContracts.find(({ id }) => id === delivery.rental_contract_id)?.number ?? null,
  };

/**
 * Known just for sales with a cost: an amount of 1200 and a cost of 900 give 300. A missing or
 * zero cost gives null instead of passing the whole amount off as margin.
 */
const marginOf = ({ movement_type, amount, cost_amount }: Movement) =>
  movement_type === 'sale' && cost_amount ? roundKopecks((amount ?? 0) - cost_amount) : null;

/** What the app sees of an entry: the names of all that it points to, and the document that it belongs to. */
export function showMovement(db: Db, movement: Movement) {
  // An entry need not belong to a document: without a receipt or sale, the fields taken from it
  // become null.
  const material = db.materials.find(({ id }) => id === movement.material_id);
  const receipt = db.receipts.find(({ id }) => id === movement.receipt_document_id);
  const sale = db.sales.find(({ id }) => id === movement.sale_document_id);
  return {
    ...movement,
    material_title: material?.title,
    unit: material?.unit,
    margin_amount: marginOf(movement),
    from_location_name: placeName(db, movement.from_location_type, movement.from_location_id),
    to_location_name: placeName(db, movement.to_location_type, movement.to_location_id),
    counterparty_name: titleOf(db.counterparties, movement.counterparty_id),
    recipient_name: recipientName(db, movement.recipient_type, movement.recipient_id),
    work_object_title: titleOf(db.objects, movement.work_object_id),
    receipt_number: receipt?.number ?? null,
    supplier_doc_number: receipt?.supplier_doc_number ?? null,
    sale_number: sale?.number ?? null,
    sale_finance_status: sale?.finance_status ?? null,
    sale_finance_error: sale?.finance_error ?? null,
    delivery: sale ? showDelivery(db, sale) : null,
  };
}

/**
 * Compares dates as text, which follows time as long as they are written year first in one format.
 * Swapping the arguments gives oldest first, as the material history does.
 */
const newestFirst = (a: Movement, b: Movement) => String(b.movement_date).localeCompare(String(a.movement_date));
const searched = (row: ReturnType<typeof showMovement>) => [
  row.material_title,
  row.counterparty_name,
  row.recipient_name,
  row.from_location_name,
  row.to_location_name,
  row.receipt_number,
  row.supplier_doc_number,
  row.sale_number,
  row.comment,
];
const EQUAL = ['material_id', 'movement_type', 'counterparty_id', 'work_object_id'];

/**
 * Reversing before the stable sort puts the later added of two entries with equal dates first;
 * filter has made a new array by then, so db.movements keeps its order. A location matches at
 * either end of a movement. The receipt number and text filters come last because they need the
 * names that showMovement adds.
 */
const listed = (db: Db, query: Record<string, string>) =>
  db.movements
    .filter((row) => row.posted && matches(row, query, [...EQUAL, 'receipt_document_id', 'sale_document_id']))
    .filter((row) => inPeriod(row.movement_date, query.start_date, query.end_date))
    .filter((row) => !query.location_id || [row.from_location_id, row.to_location_id].includes(query.location_id))
    .reverse()
    .sort(newestFirst)
    .map((row) => showMovement(db, row))
    .filter((row) => has([row.receipt_number, row.supplier_doc_number], query.receipt_number))
    .filter((row) => has(searched(row), query.q));

function detail(db: Db, movement: Movement) {
  const sale = db.sales.find(({ id }) => id === movement.sale_document_id);
  const receipt = db.receipts.find(({ id }) => id === movement.receipt_document_id);
  const original = db.movements.find(({ id }) => id === movement.reversal_of_id);
  const opposite = reversalOf(db, movement);
  const days = db.recordControl.movement_reverse_window_days;
  // A window of 0 days switches the age limit off. With 30, the movement date must fall in the
  // period that starts at day(-30).
  const isOld = days > 0 && !inPeriod(movement.movement_date, day(-days));
  // The first reason that holds is the one shown. Both available_actions and
  // reverse_blocked_reason derive from it, so the offered action and the explanation can't
  // disagree.
  const blocked =
    (original && 'Сторно не сторнируется') ||
    (sale && 'Продажу сторнирует документ возврата') ||
    (opposite && 'Движение уже сторнировано') ||
    (isOld && `Сторнировать можно ${days} дн. после движения`);
  // The reason lives on the reversing entry, so both directions of the link pass it from there:
  // the movement's own for reversal_of, the opposite's for reversal.
  const link = ({ id, movement_type }: Movement, reason: unknown) => ({ movement_id: id, movement_type, reason });
  return {
    movement: showMovement(db, movement),
    document: sale ? { ...sale, kind: 'material_sale_doc' } : receipt && { ...receipt, kind: 'material_receipt' },
    reversal_of: original && link(original, movement.reversal_reason),
    reversal: opposite && link(opposite, opposite.reversal_reason),
    finance_transactions: db.operations.filter(
      (operation) => operation.document && operation.document.id === (sale ?? receipt)?.id,
    ),
    available_actions: blocked ? [] : ['reverse_movement'],
    reverse_blocked_reason: blocked || null,
  };
}

/** A movement as the app sends it. A receipt brings its price and tax along. */
function entryOf({ vat_mode, vat_rate, ...body }: MaterialMovementPayload): Movement {
  // Written as a negated comparison so that a missing quantity or NaN is refused along with zero
  // and negatives.
  if (!(body.quantity > 0)) throw invalid('Количество больше нуля');
  if (body.movement_type === 'write_off' && !body.comment) throw invalid('Укажите причину списания');
  // A receipt must say where it goes; every other type must say where it comes from.
  if (!(body.movement_type === 'receipt' ? body.to_location_id : body.from_location_id)) throw invalid('Укажите место');
  // The tax mode and rate were split off from the body and serve only this calculation. Without a
  // price no sums are added.
  const sums = body.price ? taxed(body.quantity, body.price, vat_rate ?? null, vat_mode) : {};
  // Sums computed here override those in the body, and the entry starts unposted with an id of its
  // own.
  return { ...body, ...sums, id: newId('movement'), posted: false, created_by_name: 'Воронцов Андрей' };
}

/** The stock journal: what came, went and moved. */
function addJournal(api: Hono, db: Db) {
  const one = (id: string) => find(db.movements, id);

  api.get(`${BASE}/movements`, (c) => c.json(pageOf(listed(db, c.req.query()), c.req.query())));
  api.get(`${BASE}/movements/:id`, (c) => c.json(detail(db, one(c.req.param('id')))));
  api.post(`${BASE}/movements`, async (c) => {
    const entry = entryOf(await c.req.json<MaterialMovementPayload>());
    // Looks the material up before anything is posted; the result itself is not needed.
    find(db.materials, entry.material_id);
    post(db, [entry]);
    // Shown after post, so the answer includes whatever posting has set on the entry.
    return c.json(showMovement(db, entry), 201);
  });
  api.post(`${BASE}/movements/:id/reverse`, async (c) => {
    const movement = one(c.req.param('id'));
    // Uses the reason given by the detail view, so a reversal not offered there is refused here as
    // well.
    const { reverse_blocked_reason } = detail(db, movement);
    if (reverse_blocked_reason) throw invalid(reverse_blocked_reason);
    reverse(db, [movement], reasonOf(await bodyOf(c)));
    return c.json({ finance_warning: null });
  });
  api.get(`${BASE}/:id/movements`, (c) => {
    const material = find<Db['materials'][number]>(db.materials, c.req.param('id'));
    // The balance builds up from the oldest entry, hence the ascending sort; the finished rows are
    // turned round at the end and keep the balance each had at its time.
    let running_balance = 0;
    const movements = db.movements
      .filter((row) => row.posted && row.material_id === material.id)
      .sort((a, b) => newestFirst(b, a))
      .map((row) => {
        // An entry with both ends adds and takes away the same, so a transfer changes nothing
        // overall: a receipt of 10, a transfer of 4 and a write-off of 3 show 10, 10 and 7. Only
        // the shown value is rounded, not the running sum.
        running_balance += (row.to_location_id ? row.quantity : 0) - (row.from_location_id ? row.quantity : 0);
        return { ...showMovement(db, row), running_balance: roundThousandths(running_balance) };
      });
    return c.json({ ...material, movements: movements.reverse() });
  });
}

declare module '../kit/db' {
  interface Db {
    movements: Movement[];
  }
}

/**
 * The journal starts empty.
 */
export const journalSubject: Subject = { records: () => ({ movements: [] }), routes: addJournal };
