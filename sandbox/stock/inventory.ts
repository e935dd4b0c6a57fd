/*
 * Runs stock counts from draft to posted or cancelled. Creating a count copies the book quantities
 * of a place into its lines, the fact route fills in what was found, and posting turns the
 * differences into stock movements. Differences are taken against the copied quantities, not the
 * stock at posting time, so movements made in between keep their effect. The db itself serves as
 * the Stock that the movement functions work on.
 */
import type { Hono } from 'hono';
import type { InventoryCount, InventoryCountLine } from '@/api/stock/inventory';
import { roundKopecks } from '@/core/text/numbers';
import { find, newId, titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { roundThousandths } from '../kit/numbers';
import { day } from '../kit/random';
import type { Subject } from '../subject';
import { balancesOf, freeAt, type Movement, post, type Stock } from './movements';
import { placeName } from './places';

const BASE = '/organizations/:org/inventory';

type Line = Pick<InventoryCountLine, 'id' | 'book_quantity' | 'fact_quantity'> & { material_id: string };
export type Count = Omit<InventoryCount, 'lines'> & Row & { lines: Line[] };

/** What the books say of a place at this moment. */
export const bookLines = ({ movements }: Stock, place: Pick<Count, 'location_type' | 'location_id'>): Line[] =>
  balancesOf(movements)
    .filter((row) => row.location_type === place.location_type && row.location_id === place.location_id)
    .map(({ material_id, quantity }) => ({
      id: material_id,
      material_id,
      book_quantity: quantity,
      fact_quantity: null,
    }));

/**
 * Null means not counted yet, while 0 means counted and matching. Rounding removes floating-point
 * remainders that would otherwise look like a difference.
 */
const deltaOf = ({ book_quantity, fact_quantity }: Line) =>
  typeof fact_quantity === 'number' ? roundThousandths(fact_quantity - book_quantity) : null;

/**
 * Makes the stock follow a count: what is short is written off, whoever it was reserved for, and what is over comes in
 * at its usual cost.
 */
export function settle(stock: Stock, { id, number, count_date, location_type, location_id, lines }: Count) {
  const entries = lines.flatMap((line): Movement[] => {
    const delta = deltaOf(line) ?? 0;
    // Lines that were not counted or that match the books produce no movement.
    if (!delta) return [];
    const { material_id } = line;
    const { price } = freeAt(stock, { material_id, location_type, location_id });
    const entry = {
      id: `${id}-${material_id}`,
      posted: false,
      material_id,
      quantity: Math.abs(delta),
      movement_date: `${count_date}T18:00:00`,
      comment: `Инвентаризация ${number}`,
      created_by_name: 'Кравцов Илья',
    };
    // Quantities stay positive and the sign picks the movement: book 10 and fact 8 write off 2,
    // while fact 12 receives 2, costing 100 at a price of 50.
    return delta < 0
      ? [{ ...entry, movement_type: 'write_off', from_location_type: location_type, from_location_id: location_id }]
      : [
          {
            ...entry,
            movement_type: 'receipt',
            to_location_type: location_type,
            to_location_id: location_id,
            cost_amount: price && roundKopecks(price * delta),
          },
        ];
  });
  // The entries of a count are posted in one call, after the prices for all of them have been
  // read.
  post(stock, entries, 'all');
}

/** Counts of what really lies at a place. */
function addInventory(api: Hono, db: Db) {
  // Computes names, differences and totals for the answer on each call; none of them is stored in
  // the count.
  function show(count: Count) {
    const lines = count.lines.map((line) => ({
      ...line,
      material_title: titleOf(db.materials, line.material_id),
      delta: deltaOf(line),
    }));
    // The sign selects one side and makes it positive: differences of -2, 3 and null give 2 for
    // total(-1) and 3 for total(1).
    const total = (sign: number) =>
      roundKopecks(lines.reduce((sum, { delta }) => sum + Math.max(0, sign * (delta ?? 0)), 0));
    return {
      ...count,
      location_name: placeName(db, count.location_type, count.location_id),
      lines,
      lines_total: lines.length,
      with_fact: lines.filter(({ fact_quantity }) => fact_quantity !== null).length,
      shortage_total: total(-1),
      surplus_total: total(1),
    };
  }
  // Guards the fact, post and cancel routes: a posted or cancelled count is final and answers 409.
  const draft = (id: string) => {
    const count = find(db.inventories, id);
    if (count.status !== 'draft') throw new Refusal(409, 'Инвентаризация уже завершена');
    return count;
  };

  // Undefined lines vanish from the JSON, so the list carries totals without line details.
  api.get(`${BASE}/`, (c) => c.json(db.inventories.map((count) => ({ ...show(count), lines: undefined }))));
  api.get(`${BASE}/:id`, (c) => c.json(show(find(db.inventories, c.req.param('id')))));
  api.post(`${BASE}/`, async (c) => {
    const body = await c.req.json<Pick<Count, 'location_type' | 'location_id' | 'comment'>>();
    // The body is spread first, so the id, number, status and lines set here win over anything
    // sent under those names.
    const count: Count = {
      ...body,
      id: newId('inventory'),
      number: `ИНВ-${db.inventories.length + 1}`,
      count_date: day(0),
      status: 'draft',
      created_by_name: 'Воронцов Андрей',
      lines: bookLines(db, body),
    };
    db.inventories.unshift(count);
    return c.json(show(count), 201);
  });
  api.patch(`${BASE}/:id/fact`, async (c) => {
    const count = draft(c.req.param('id'));
    const { lines } = await c.req.json<{ lines: Pick<Line, 'id' | 'fact_quantity'>[] }>();
    // Sending null puts a line back to not counted.
    for (const { id, fact_quantity } of lines) find(count.lines, id).fact_quantity = fact_quantity;
    return c.json(show(count));
  });
  api.post(`${BASE}/:id/post`, (c) => {
    const count = draft(c.req.param('id'));
    // Settling comes before the status change: if it throws, the count is still a draft.
    settle(db, count);
    count.status = 'posted';
    return c.json(show(count));
  });
  api.post(`${BASE}/:id/cancel`, (c) => {
    // Cancelling changes the status alone; no movement is made, as a draft has not touched the
    // stock.
    draft(c.req.param('id')).status = 'cancelled';
    return c.json(null);
  });
}

declare module '../kit/db' {
  interface Db {
    inventories: Count[];
  }
}

/**
 * Starts with no counts.
 */
export const inventorySubject: Subject = { records: () => ({ inventories: [] }), routes: addInventory };
