import type { Context, Hono } from 'hono';
import { bodyOf, find, matches, newId, titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { printed } from '../kit/files';
import { pageOf } from '../kit/lists';
import { placeName, recipientName } from '../stock/places';

export const BASE = '/organizations/:org/equipment';
const FILTERS = ['equipment_id', 'contract_id', 'status', 'meter_type'];

/** What the server adds to a new record. */
type Complete = (body: Record<string, unknown>, c: Context) => object;

/** What is written down about machines: every list is read and filtered alike, every document takes steps. */
export function machineRecords(api: Hono, db: Db) {
  /** Adds the names of all that a record points to; an act has its machine and its firm from its contract. */
  function show(row: Row): Row {
    const contract: Row | undefined = [...db.rentalContracts, ...db.hireContracts].find(
      ({ id }) => id === (row.contract_id ?? row.rental_contract_id),
    );
    const all: Row = { ...(row.contract_id ? contract : undefined), ...row };
    const machine = db.equipment.find(({ id }) => id === all.equipment_id);
    const expense = db.operations.find(({ id }) => id === row.finance_transaction_id);
    return {
      ...row,
      equipment_id: all.equipment_id,
      equipment_title: machine?.title ?? null,
      inventory_number: machine?.inventory_number ?? null,
      hire_equipment_title: all.hire_equipment_title,
      contract_number: contract?.number ?? null,
      material_title: titleOf(db.materials, row.material_id),
      work_object_title: titleOf(db.objects, all.work_object_id),
      counterparty_name: titleOf(db.counterparties, row.counterparty_id),
      customer_counterparty_name: titleOf(db.counterparties, all.customer_counterparty_id),
      supplier_counterparty_name: titleOf(db.counterparties, all.supplier_counterparty_id),
      from_location_name: placeName(db, row.from_location_type, row.from_location_id),
      to_location_name: placeName(db, row.to_location_type, row.to_location_id),
      created_by_name: recipientName(db, 'user', row.created_by_id),
      finance_status: expense?.transaction_status ?? row.finance_status,
    };
  }

  return {
    show,
    /** A list that keeps its newest record first, and numbers what is added where it has a prefix for it. */
    list(name: string, rows: Row[], complete: Complete = () => ({}), prefix?: string) {
      const path = `${BASE}/${name}`;
      api.get(path, (c) => {
        const found = rows.map(show).filter((row) => matches(row, c.req.query(), FILTERS));
        return c.json(pageOf(found, c.req.query()));
      });
      api.get(`${path}/:id`, (c) => c.json(show(find(rows, c.req.param('id')))));
      // As a colleague does it in the web edition.
      api.patch(`${path}/:id`, async (c) =>
        c.json(show(Object.assign(find(rows, c.req.param('id')), await bodyOf(c)))),
      );
      api.get(`${path}/:id/pdf`, printed);
      api.post(path, async (c) => {
        const number = prefix && `${prefix}-${String(rows.length + 1).padStart(4, '0')}`;
        const body = await bodyOf(c);
        rows.unshift({ ...body, ...complete(body, c), number, id: newId(name) });
        return c.json(rows.slice(0, 1).map(show)[0], 201);
      });
    },
    /** A command that brings a record from one of some states into the next one. */
    step(name: string, rows: Row[], command: string, from: string[], change: (row: Row, c: Context) => object) {
      api.post(`${BASE}/${name}/:id/${command}`, async (c: Context) => {
        const row = find(rows, c.req.param('id'));
        if (!from.includes(String(row.status))) throw new Refusal(409, 'Документ уже в другом статусе');
        const { reason } = await bodyOf(c);
        return c.json(show(Object.assign(row, change(row, c), reason ? { reason } : {})));
      });
    },
  };
}
