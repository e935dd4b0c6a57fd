/*
 * Answers the requests about machines: their list and cards, movements, meter readings, work
 * reports, maintenance and documents, and mounts the routes for rentals, fuel, reports and
 * analytics. The handlers share the arrays in db and change them in place, so a movement shows up
 * in the machine's card at once. Names, pictures and document counts are worked out on reading and
 * not stored. Routes with fixed words are registered ahead of the ones with a parameter in the
 * same place. The exported subject ties these routes to the demo data and the search.
 */
import type { Hono } from 'hono';
import type { Auth } from '../account/auth';
import { bodyOf, collection, find, has, matches, newId } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { Refusal } from '../kit/errors';
import { addDocumentFiles, receiveFile } from '../kit/files';
import { placeName, recipientName } from '../stock/places';
import type { Subject } from '../subject';
import { makeFleet } from './demo/fleet';
import { addFleetAnalytics, STATUSES } from './fleetAnalytics';
import { addFuel, burntIn } from './fuel';
import { BASE, machineRecords } from './machineRecords';
import { addMachineReports } from './machineReports';
import { addRentals } from './rentals';

/** The state that a movement leaves a machine in; the others put it to work on an object, or in stock. */
const AFTER: Record<string, string> = {
  to_repair: 'in_repair',
  rental_out: 'rented_out',
  write_off: 'retired',
  sale: 'retired',
};

/** What the app calls the codes by which machines are searched too. */
const LABELS: Record<string, string> = {
  ...STATUSES,
  retired: 'Списан/продан',
  own: 'Собственная',
  rented: 'Наёмная',
};

/** A machine's first such document is its picture in the list. */
const PHOTO = /\.(jpe?g|png|webp)$/i;

/**
 * Expects a machine that has been through showMachine, which adds the names of the responsible
 * user and the owner. The labels let a search for the Russian word find a machine whose row holds
 * only the code.
 */
const searched = (machine: Row) => [
  machine.title,
  machine.inventory_number,
  machine.model,
  machine.registration_number,
  machine.serial_number,
  machine.category,
  machine.comment,
  machine.year_of_manufacture,
  LABELS[String(machine.ownership)],
  LABELS[String(machine.status)],
  machine.responsible_user_name,
  machine.owner_counterparty_name,
];

function addEquipment(api: Hono, db: Db, auth: Auth) {
  // These four are references to the arrays in db. Change them in place, because assigning a new
  // array here would cut these handlers off from the other modules that read db.
  const machines: Row[] = db.equipment;
  const movements: Row[] = db.equipmentMovements;
  const readings: Row[] = db.meterReadings;
  const documents: Row[] = db.equipmentDocuments;
  const { show, list, step } = machineRecords(api, db);

  // Their addresses come before those that take any word for a machine's id.
  addRentals(api, db, auth);
  addFuel(api, db, auth);
  addMachineReports(api, db);
  addFleetAnalytics(api, db);

  // Uploads are added at the end, so the earliest picture stays the photo until it is deleted. The
  // machine's own photo_url serves only when no document has a picture's extension.
  const photoOf = ({ id, photo_url }: Row) =>
    documents.find((row) => row.equipment_id === id && PHOTO.test(String(row.source_file_name)))?.source_file_url ??
    photo_url;

  // Returns a new object and leaves the stored row alone, so the derived fields can't go stale.
  // They stand after the spread and override stored fields of the same name.
  const showMachine = (machine: Row): Row => ({
    ...machine,
    photo_url: photoOf(machine),
    current_location_name: placeName(db, machine.current_location_type, machine.current_location_id),
    current_holder_name: recipientName(db, 'counterparty', machine.holder_id),
    responsible_user_name: recipientName(db, 'user', machine.responsible_user_id),
    owner_counterparty_name: recipientName(db, 'counterparty', machine.owner_counterparty_id),
    documents_count: documents.filter((row) => row.equipment_id === machine.id).length,
  });

  // The filter makes a new array, so sorting doesn't disturb the stored order. The sort is stable
  // and new readings are put in front, so of two added for the same date the later addition wins.
  // A meter without valid readings gives null.
  const latest = (equipment_id: unknown) => {
    const [hours, mileage] = ['hours', 'mileage'].map((meter) =>
      readings
        .filter((row) => row.equipment_id === equipment_id && row.meter_type === meter && !row.is_cancelled)
        .sort((a, b) => String(b.reading_date).localeCompare(String(a.reading_date)))
        .at(0),
    );
    return { latest_hours: hours ?? null, latest_distance: mileage ?? null };
  };

  api.post(`${BASE}/movements`, async (c) => {
    const body = await bodyOf(c);
    const { equipment_id, movement_type, to_location_type, to_location_id, counterparty_id } = body;
    // The kind of movement outranks the destination: to_repair gives in_repair even on an object,
    // while a kind missing from AFTER gives in_work on an object and in_stock anywhere else. Any
    // movement but rental_out clears the holder, so a returned machine no longer names its
    // customer.
    Object.assign(find(machines, equipment_id), {
      status: AFTER[String(movement_type)] ?? (to_location_type === 'object' ? 'in_work' : 'in_stock'),
      current_location_type: to_location_type,
      current_location_id: to_location_id,
      holder_id: movement_type === 'rental_out' ? counterparty_id : null,
    });
    movements.unshift({ ...body, id: newId('equipment-movement') });
    return c.json(null, 201);
  });
  // This also registers a POST on the same path, but the handler above was registered first and
  // answers without passing on. Moved above it, this one would store movements without moving the
  // machine.
  list('movements', movements);

  // Has to precede the list of readings below, whose route for one record would take "latest" for
  // an id.
  api.get(`${BASE}/meter-readings/latest`, (c) => c.json(latest(c.req.query('equipment_id'))));
  api.post(`${BASE}/meter-readings/:id/cancel`, (c) => {
    const reading = find(readings, c.req.param('id'));
    // A cancelled reading stays in the list with its mark; latest skips it, and a second cancel is
    // refused.
    if (reading.is_cancelled) throw new Refusal(409, 'Показание уже аннулировано');
    reading.is_cancelled = true;
    return c.json(null);
  });
  list('meter-readings', readings, () => ({ is_cancelled: false }));

  // The path is draft, confirmed, canceled, and a draft can't be cancelled directly. Only
  // confirmed reports enter the figures on costs and hours.
  step('work-reports', db.workReports, 'confirm', ['draft'], () => ({ status: 'confirmed' }));
  step('work-reports', db.workReports, 'cancel', ['confirmed'], () => ({ status: 'canceled' }));
  // The fuel figures are worked out once, when the report is added; a PATCH merges just the fields
  // it is sent.
  list('work-reports', db.workReports, (report) => ({ status: 'draft', ...burntIn(db, report) }), 'РТ');

  // Closing matters for money: maintenance costs count only orders that are done.
  step('maintenance-orders', db.maintenanceOrders, 'close', ['draft', 'in_progress'], () => ({ status: 'done' }));
  list('maintenance-orders', db.maintenanceOrders, () => ({ status: 'draft' }), 'ТО');
  api.get(`${BASE}/maintenance-plan`, (c) => {
    const rows: Row[] = db.maintenancePlan;
    return c.json({ rows: rows.filter((row) => matches(row, c.req.query(), ['equipment_id'])).map(show) });
  });

  api.get(`${BASE}/:machine/documents`, (c) =>
    c.json(documents.filter((row) => row.equipment_id === c.req.param('machine'))),
  );
  api.post(`${BASE}/:machine/documents`, async (c) => {
    // The id and the machine from the path come after the upload's fields, so they win over fields
    // of the same name.
    const made = { ...(await receiveFile(c)), id: newId('document'), equipment_id: c.req.param('machine') };
    documents.push(made);
    return c.json(made, 201);
  });
  api.patch(`${BASE}/:machine/documents/:id`, async (c) =>
    c.json(Object.assign(find(documents, c.req.param('id')), await c.req.parseBody())),
  );
  api.delete(`${BASE}/:machine/documents/:id`, (c) => {
    documents.splice(documents.indexOf(find(documents, c.req.param('id'))), 1);
    return c.body(null, 204);
  });

  api.get(`${BASE}/:id/card`, (c) => {
    const machine = find(machines, c.req.param('id'));
    return c.json({ ...showMachine(machine), ...latest(machine.id) });
  });
  collection(api, `${BASE}/`, machines, {
    required: { title: 'Укажите название' },
    defaults: { ownership: 'own', status: 'in_stock', is_archived: false, current_location_type: 'warehouse' },
    flags: { archive: 'is_archived' },
    // equipment_status is taken out of the query because the row calls this field status. The
    // search comes last, as it has to build the shown machine, and is skipped for rows that the
    // cheaper checks reject.
    listed: (machine, { equipment_status, search, ...query }) =>
      matches(machine, query, ['ownership']) &&
      (!equipment_status || machine.status === equipment_status) &&
      has(searched(showMachine(machine)), search),
    show: showMachine,
  });
}

declare module '../kit/db' {
  // Merges the collections that makeFleet returns into the type of db, so a collection added there
  // is typed here without a second declaration.
  interface Db extends ReturnType<typeof makeFleet> {}
}

export const equipmentSubject: Subject = {
  records: makeFleet,
  publicRoutes: (api, db) =>
    addDocumentFiles(api, '/organizations/:org/equipment/:machine/documents', db.equipmentDocuments),
  routes: addEquipment,
  search: (db) => [
    {
      type: 'equipment',
      rows: db.equipment,
      about: ({ inventory_number, registration_number }) => [inventory_number, registration_number],
      path: '/equipment/',
    },
  ],
};
