/*
 * Serves materials to the sandbox: the catalogue, warehouses, balances, reservations, lots and the
 * references a sale needs, and adds materials to the search. What lies where is worked out from
 * db.movements on each request, through balancesOf, freeAt and totalOf, so a newly posted entry
 * shows at once. The routes work directly on the arrays of db that stockSubject fills with its
 * demo records.
 */
import type { Hono } from 'hono';
import type { ReservationFields } from '@/api/stock/stock';
import { DAY_MS } from '@/core/text/days';
import { collection, find, has, matches, titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { receiveFile } from '../kit/files';
import { sendXlsx } from '../kit/xlsx';
import type { Subject } from '../subject';
import { consumptionOf } from './consumption';
import { makeMaterials, makeWarehouses } from './demo/materials';
import { makeLots } from './demo/stock';
import { balancesOf, freeAt, totalOf } from './movements';
import { placeName } from './places';

const BASE = '/organizations/:org/materials';
const SOON_DAYS = 30;

/** The catalogue, the warehouses, and what lies where. */
function addStock(api: Hono, db: Db) {
  const material = (id: unknown) => db.materials.find((row) => row.id === id);
  // The row is spread first, so the looked-up names win over those it carries. An unknown material
  // leaves title, unit and article undefined, and JSON drops such fields.
  const named = <T extends object>(
    row: T & { material_id?: unknown; location_type?: unknown; location_id?: unknown },
  ) => ({
    ...row,
    material_title: material(row.material_id)?.title,
    unit: material(row.material_id)?.unit,
    article: material(row.material_id)?.article,
    location_name: placeName(db, row.location_type, row.location_id),
  });

  api.get(`${BASE}/balances`, (c) => {
    const { q, location_type, warehouse_id, object_id } = c.req.query();
    // With neither id in the query the second filter lets every row through; with both,
    // warehouse_id wins. Places whose quantity came to zero are already gone from balancesOf.
    const shown = balancesOf(db.movements)
      .filter((row) => !location_type || row.location_type === location_type)
      .filter((row) => [row.location_id, undefined, ''].includes(warehouse_id || object_id))
      .map((row) => {
        // With 100 lying and 30 reserved, quantity stays 100 and available is 70.
        const { reserved, free, price } = freeAt(db, row);
        const is_transit = row.location_id === 'warehouse-transit';
        return { ...named(row), is_transit, quantity: row.quantity, reserved, available: free, avg_price: price };
      });
    return c.json(shown.filter((row) => has([row.material_title, row.article, row.location_name], q)));
  });
  // A minimum of zero or none keeps a material off the list, and so does a balance equal to it:
  // with a minimum of 10, 9.5 is listed and 10 is not. Reserved goods still count.
  api.get(`${BASE}/low-stock`, (c) =>
    c.json(
      db.materials
        .map(({ id, title, unit, min_quantity }) => ({
          material_id: id,
          material_title: title,
          balance: totalOf(db.movements, id),
          min_quantity,
          unit,
        }))
        .filter(({ balance, min_quantity }) => min_quantity && balance < min_quantity),
    ),
  );
  api.get(`${BASE}/consumption/`, (c) => c.json(consumptionOf(db, c.req.query())));
  api.get(`${BASE}/consumption/excel`, (c) => {
    const { groups } = consumptionOf(db, c.req.query());
    const lines = groups.map((row) => [row.title, row.issue_quantity, row.write_off_quantity, row.amount]);
    return sendXlsx(c, [['Материал', 'Выдано', 'Списано', 'Сумма, ₽'], ...lines]);
  });

  api.get(`${BASE}/transit-location`, (c) => c.json(find<Row>(db.warehouses, 'warehouse-transit')));
  collection(api, `${BASE}/warehouses`, db.warehouses, {
    required: { title: 'Укажите название склада' },
    defaults: { is_archived: false, is_transit: false, responsible_user_name: 'Воронцов Андрей' },
    flags: { archive: 'is_archived' },
    listed: (row, query) => matches(row, query, []) && (!row.is_transit || query.include_transit === 'true'),
  });

  api.post(`${BASE}/reservations/:id/close`, (c) => {
    // Taken out of the array itself, which freeAt and the collection below share, so the goods are
    // free again from the next request.
    db.reservations.splice(db.reservations.indexOf(find(db.reservations, c.req.param('id'))), 1);
    return c.json(null);
  });
  // Runs ahead of the collection's own handler, so it must be registered before it; next() passes
  // the request on. With 70 free, a reservation of 70 goes through and 71 is refused.
  api.post(`${BASE}/reservations/`, async (c, next) => {
    const body = await c.req.json<ReservationFields>();
    const { free } = freeAt(db, body);
    if (body.quantity > free) throw new Refusal(409, `Свободно только ${free}`);
    await next();
  });
  collection(api, `${BASE}/reservations/`, db.reservations, {
    required: { material_id: 'Выберите материал', location_id: 'Укажите место' },
    defaults: { created_by_name: 'Воронцов Андрей' },
    show: named,
  });
  collection(api, `${BASE}/lots/`, db.lots, {
    required: { material_id: 'Выберите материал', number: 'Укажите номер партии' },
    show: (row) => {
      // A date that cannot be parsed gives NaN, which fails both comparisons and ends as ok.
      // Exactly 30 days left is ok, 29.9 is soon, and a date gone by is expired.
      const days = (Date.parse(String(row.expiry_date)) - Date.now()) / DAY_MS;
      const expiry_status = days < 0 ? 'expired' : days < SOON_DAYS ? 'soon' : 'ok';
      const supplier_name = titleOf(db.counterparties, row.counterparty_id);
      // The balance is that of the whole material at all places, not of this lot.
      return { ...named(row), balance: totalOf(db.movements, row.material_id), expiry_status, supplier_name };
    },
  });

  for (const kind of ['photo', 'certificate']) {
    api.post(`${BASE}/uploads/${kind}`, async (c) => c.json({ url: (await receiveFile(c)).source_file_url }));
  }
}

/** What a sale can be delivered by. */
function addReferences(api: Hono, db: Db) {
  api.get(`${BASE}/references/equipment`, (c) => c.json(db.equipment));
  api.get(`${BASE}/references/rental-contracts`, (c) => {
    const { contract_status: status, counterparty_id = '' } = c.req.query();
    const found = db.rentalContracts.filter((row) =>
      matches(row, { status: status ?? '', customer_counterparty_id: counterparty_id }, [
        'status',
        'customer_counterparty_id',
      ]),
    );
    return c.json(found.map((row) => ({ ...row, equipment_title: titleOf(db.equipment, row.equipment_id) })));
  });
}

const addCatalogue = (api: Hono, db: Db) =>
  collection(api, `${BASE}/`, db.materials, {
    required: { title: 'Укажите название' },
    defaults: { is_archived: false },
    flags: { archive: 'is_archived' },
    listed: (row, query) => matches(row, query, []),
    show: (row) => ({ ...row, total_balance: totalOf(db.movements, row.id) }),
  });

/**
 * Merges these collections into the shared Db type. It adds types only: the arrays themselves come
 * from records below.
 */
declare module '../kit/db' {
  interface Db {
    materials: ReturnType<typeof makeMaterials>;
    warehouses: ReturnType<typeof makeWarehouses>;
    lots: Row[];
    reservations: Row[];
  }
}

export const stockSubject: Subject = {
  records: () => ({ materials: makeMaterials(), warehouses: makeWarehouses(), lots: makeLots(), reservations: [] }),
  routes: (api, db) => {
    // Hono tries routes in the order they were added, so the named paths go before the catalogue,
    // which sits at the root of the same base.
    addStock(api, db);
    addReferences(api, db);
    addCatalogue(api, db);
  },
  search: (db) => [
    {
      type: 'material',
      rows: db.materials,
      about: ({ article, unit }) => [article, unit],
      path: '/materials?tab=materials&material=',
    },
  ],
};
