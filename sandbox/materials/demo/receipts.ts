/*
 * Builds the demo receipts together with the stock movements that belong to them. The delivery
 * table is walked twice, and each row gives a receipt head through `makeReceipt`, then one
 * movement per material in its range. What sets single receipts apart is laid over the common head
 * by receipt number, and the movements copy their date, supplier and place from the finished head,
 * so such a difference reaches them too. A row's position decides its receipt number, so
 * reordering the delivery table would move those differences to other deliveries.
 */
import type { DocumentStatus } from '@/api/materials/receipts';
import { roundKopecks } from '@/core/text/numbers';
import { sheetUrl } from '../../kit/files';
import { day, moment } from '../../kit/random';
import { taxed } from '../../kit/vat';
import { priceOf } from '../../stock/demo/materials';
import type { Movement } from '../../stock/movements';
import type { Receipt } from '../receiptRules';

/** Who supplies which materials of the catalogue, from the first to the last, and what part of the usual load. */
const DELIVERIES: [supplier: number, first: number, last: number, load?: number][] = [
  [3, 1, 5],
  [2, 11, 13],
  [10, 14, 15],
  [1, 16, 20],
  [3, 6, 10],
  [1, 21, 24],
  [1, 25, 29],
  [4, 30, 31],
  [5, 32, 36],
  [5, 37, 41],
  [5, 42, 44],
  [6, 45, 49],
  [7, 50, 54],
  [4, 55, 56],
  [5, 57, 59, 0.1],
  [8, 60, 60],
];
/** What a line costs, more or less. */
const USUAL_LOAD = 250_000;
const VAT = 22;
/**
 * Picked by the receipt number modulo the length of this list: receipt 1 gets object-3 and receipt
 * 6 gets object-2.
 */
const SITES = [2, 3, 4, 7, 8, 9];
/**
 * Keyed by supplier number; a supplier that is not listed here falls back to 'Стройматериалы'.
 */
const CATEGORIES: Record<number, string> = {
  2: 'Бетон и раствор',
  3: 'Металлопрокат',
  6: 'Электрика',
  7: 'Сантехника',
};

const DRILL = { line_index: 0, title: 'Перфоратор SDS-plus 800 Вт', article: 'ПФ-800', quantity: 1 };
/**
 * Spread into a new line at each use, with the sums of `taxed` added, so one ride can cost 9500 in
 * receipt 10 and 11000 in receipt 22.
 */
const RIDE = { line_index: 0, title: 'Доставка до объекта', quantity: 1, unit: 'усл.' };

/** What sets single receipts apart, by their number. */
const APART: Record<number, Partial<Receipt>> = {
  4: {
    tool_items: [{ ...DRILL, inventory_numbers: ['ИН-101'], tool_ids: ['tool-1'], ...taxed(1, 12400, VAT) }],
    files: [{ id: 'scan-4', url: sheetUrl('Накладная на перфоратор'), file_name: 'накладная.jpg', file_type: 'jpg' }],
  },
  7: { files: [{ id: 'scan-7', url: sheetUrl('Накладная УТ-1082'), file_name: 'УТ-1082.jpg', file_type: 'jpg' }] },
  10: { service_lines: [{ ...RIDE, ...taxed(1, 9500, VAT) }] },
  21: { status: 'cancelled', finance_transaction_id: null },
  22: { service_lines: [{ ...RIDE, ...taxed(1, 11000, VAT) }] },
  27: { work_object_id: null, finance_transaction_id: null },
  28: { finance_deferred: true, finance_transaction_id: null },
  30: { to_location_id: 'warehouse-transit', comment: 'Двери и окна под продажу' },
  31: { status: 'waiting', finance_transaction_id: null },
  32: { status: 'draft', finance_transaction_id: null },
  33: {
    status: 'draft',
    finance_transaction_id: null,
    source_receipt_id: 'fiscal-3',
    supplier_doc_number: '1207',
    document_type: 'Чек',
    vat_rate: null,
    tool_items: [{ line_index: 0, title: 'Болгарка 125 мм', quantity: 1, ...taxed(1, 5400, null) }],
    service_lines: [{ ...RIDE, ...taxed(1, 600, null) }],
  },
};

/** How a document came to its state. */
const ROAD: Record<DocumentStatus, string[]> = {
  draft: ['created'],
  waiting: ['created', 'submitted'],
  confirmed: ['created', 'submitted', 'confirmed'],
  cancelled: ['created', 'submitted', 'confirmed', 'cancelled'],
};

/**
 * The steps lie an hour apart from 9:20 on, all on the day `age` days ago, and the third one, the
 * confirmation, has an actor of its own. Ids are given in order of time before the list is
 * reversed, so a confirmed document reads event-3, event-2, event-1, newest first. Returns use it
 * as well.
 */
export const historyOf = (id: string, status: DocumentStatus, age: number) =>
  ROAD[status]
    .map((action, step) => ({
      id: `${id}-event-${step + 1}`,
      action,
      actor_name: step === 2 ? 'Воронцов Андрей' : 'Кравцов Илья',
      created_at: moment(-age, 9 + step, 20),
    }))
    .reverse();

/**
 * Most fields follow from the number by remainders, so the same number gives the same mix each
 * time: every fourth receipt is paid in cash and every fifth is on credit. The supplier's document
 * number is derived too; receipt 7 gets 1033 + 49 = 1082, which the scan listed for it in `APART`
 * repeats.
 */
function makeReceipt(number: number, supplier: number, age: number): Receipt {
  const id = `receipt-${number}`;
  const apart = APART[number];
  // `apart` is spread last so that it wins over the common values. The history is built before
  // that, which is why it has to look up the differing status itself.
  return {
    id,
    number: `ПН-${number}`,
    status: 'confirmed',
    receipt_date: moment(-age, 9),
    supplier_doc_number: `УТ-${1033 + number * 7}`,
    document_type: ['Накладная', 'УПД', 'ТТН'][number % 3],
    comment: null,
    counterparty_id: `counterparty-${supplier}`,
    // Concrete goes straight to the site, the rest comes into the three warehouses in turn.
    to_location_type: supplier === 2 ? 'object' : 'warehouse',
    to_location_id: supplier === 2 ? 'object-2' : `warehouse-${1 + ((number - 1) % 3)}`,
    work_object_id: `object-${SITES[number % SITES.length]}`,
    expense_category: CATEGORIES[supplier] ?? 'Стройматериалы',
    payment_method: number % 4 ? 'card' : 'cash',
    settlement_mode: number % 5 ? 'paid' : 'credit',
    vat_mode: 'exclusive',
    vat_rate: VAT,
    finance_deferred: false,
    finance_transaction_id: `operation-${id}`,
    source_receipt_id: null,
    tool_items: [],
    service_lines: [],
    files: [],
    history: historyOf(id, apart?.status ?? 'confirmed', age),
    ...apart,
  };
}

/** A purchase at the till, with no materials in it. */
export const makeTillDraft = () => makeReceipt(33, 1, 1);

/** Two rounds of deliveries over three months, the second one smaller. The last still wait for their approval. */
export const makeReceipts = () =>
  [...DELIVERIES, ...DELIVERIES].map(([supplier, first, last, load = 1], index) => {
    // The first receipt is 90 days old and the 32nd is 90 - 31 * 2.8 = 3.2, rounded to 3 days.
    const age = Math.round(90 - index * 2.8);
    const receipt = makeReceipt(index + 1, supplier, age);
    const round = index < DELIVERIES.length ? 1 : 0.5;
    const goods = Array.from({ length: last - first + 1 }, (_, line): Movement => {
      const material_id = `material-${first + line}`;
      // The factor is 1 in the first round and 1.08 - 0.04 = 1.04 in the second, so later
      // deliveries cost 4% more.
      const price = roundKopecks(priceOf(material_id) * (1.08 - round * 0.08));
      // Keeps one significant digit, so that quantities look ordered rather than computed: at a
      // price of 465 a full first-round line is 250000 / 465 = 537.6, which becomes 500. The lower
      // bound gives one piece of a material that costs more than the whole load.
      const quantity = Math.max(1, Number(((USUAL_LOAD * load * round) / price).toPrecision(1)));
      return {
        id: `${receipt.id}-line-${line + 1}`,
        movement_type: 'receipt',
        posted: false,
        material_id,
        quantity,
        ...taxed(quantity, price, VAT),
        movement_date: receipt.receipt_date,
        created_at: `${day(-age)}T09:40:00`,
        created_by_name: 'Кравцов Илья',
        receipt_document_id: receipt.id,
        counterparty_id: receipt.counterparty_id,
        to_location_type: receipt.to_location_type,
        to_location_id: receipt.to_location_id,
        work_object_id: receipt.work_object_id,
      };
    });
    return { age, receipt, goods };
  });
