/*
 * Serves worker records to the sandbox API and journals what changes in them. Demo rows enter the
 * shared db through records, the routes read and alter those same arrays, and search offers the
 * workers by name and phone. A PATCH passes through a wrapper that compares the worker before and
 * after the real handler and writes the differences to the history. For that, the wrapper must be
 * registered before the collection routes it surrounds.
 */
import type { Context, Hono } from 'hono';
import type { Auth } from '../account/auth';
import { bodyOf, collection, find, has, matches, newId } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { sendDocx } from '../kit/docx';
import { invalid, Refusal } from '../kit/errors';
import type { Subject } from '../subject';
import { makeWorkerDocuments, makeWorkerHistory, makeWorkers } from './demo/people';

// What the journal of a worker's changes calls each field.
const JOURNAL: Record<string, string> = {
  surname: 'Фамилия',
  name: 'Имя',
  patronymic: 'Отчество',
  phone_number: 'Телефон',
  email: 'E-mail',
  payment_type: 'Режим оплаты',
  hourly_rate: 'Ставка',
  is_blocked: 'Заблокирован',
  is_archived: 'В архиве',
};

/**
 * Gives the form in which journal values are compared and shown: true is "да", false is "нет",
 * null and undefined are an empty string. A field going from null to an empty string therefore
 * counts as unchanged.
 */
const text = (value: unknown) => (typeof value === 'boolean' ? (value ? 'да' : 'нет') : String(value ?? ''));
const nameOf = ({ surname, name, patronymic }: Row) => [surname, name, patronymic].filter(Boolean).join(' ');

/**
 * The id, flags and link token come after the spread, so values sent under those names are
 * overridden. The returned object is the stored one, not a copy.
 */
export function addWorker(db: Db, fields: object) {
  const workers: Row[] = db.workers;
  const id = newId('worker');
  const worker = { ...fields, id, is_archived: false, is_blocked: false, view_token: `link-${id}` };
  workers.unshift(worker);
  return worker;
}

function addWorkers(api: Hono, db: Db, auth: Auth) {
  // The handlers close over this array, so rows must be added in place, as addWorker does with
  // unshift; assigning a new array to db.workers would leave them reading the old one.
  const workers: Row[] = db.workers;

  const history: Row[] = db.workerHistory;

  // Puts an entry at the front of the history, under the name of the signed-in account.
  function note(c: Context, worker: Row, entry: object) {
    const { surname, name } = auth.signedIn(c);
    const change = { id: newId('change'), worker_id: worker.id, actor_name: `${surname} ${name}` };
    history.unshift({ ...change, created_at: new Date().toISOString(), ...entry });
  }

  api.get('/timesheet_workers/organization/:org', (c) => {
    const searched = (row: Row) => [nameOf(row), row.phone_number, row.email, row.payment_type, row.hourly_rate];
    return c.json(
      workers.filter((row) => matches(row, c.req.query(), []) && has(searched(row), c.req.query('search'))),
    );
  });
  api.get('/timesheet_workers/:id/history', (c) =>
    c.json(history.filter((entry) => entry.worker_id === c.req.param('id'))),
  );
  api.post('/timesheet_workers/:id/send_sms_link', (c) => {
    const worker = find(workers, c.req.param('id'));
    if (!worker.phone_number) throw new Refusal(400, 'У работника не указан телефон');
    if (worker.is_blocked) throw new Refusal(409, 'Работник заблокирован: ссылка ему недоступна');
    note(c, worker, { action: 'Отправлена ссылка на личную страницу', new_value: worker.phone_number });
    return c.json(null);
  });
  api.post('/timesheet_workers/pass_list', async (c) => {
    const { worker_ids } = await bodyOf(c);
    // A body without an array ends as an empty list and gets the same 400 as an empty choice.
    const listed = Array.isArray(worker_ids) ? worker_ids.map((id) => find(workers, id)) : [];
    if (!listed.length) throw new Refusal(400, 'Выберите работников');
    // One archived or blocked worker refuses the whole list; nobody is left out silently.
    if (listed.some((worker) => worker.is_archived || worker.is_blocked)) {
      throw new Refusal(409, 'В списке есть работники из архива или заблокированные');
    }
    return sendDocx(c, ['Список на пропуск', ...listed.map((worker, index) => `${index + 1}. ${nameOf(worker)}`)]);
  });

  // Every change of a worker, blocking and archiving included, goes into the journal.
  api.patch('/timesheet_workers/:id/*', async (c, next) => {
    const worker = find(workers, c.req.param('id'));
    // The copy must be taken before next(), because the same worker object is read again
    // afterwards and holds the new values by then.
    const before = { ...worker };
    await next();
    for (const [field, field_name] of Object.entries(JOURNAL)) {
      const [old_value, new_value] = [text(before[field]), text(worker[field])];
      // Blocking a worker turns is_blocked from "нет" to "да" and adds one entry; a request that
      // alters three journalled fields adds three. Fields without a JOURNAL name leave no trace.
      if (old_value !== new_value) note(c, worker, { field_name, old_value, new_value });
    }
  });
  // Registered ahead of the collection, so it answers a POST to this address first and can ask for
  // a phone as well as a name.
  api.post('/timesheet_workers/', async (c) => {
    const body = await bodyOf(c);
    if (!body.name) throw invalid('Укажите имя');
    if (!body.phone_number) throw invalid('Укажите телефон');
    return c.json(addWorker(db, body), 201);
  });
  collection(api, '/timesheet_workers/', workers, {
    required: { name: 'Укажите имя' },
    flags: { block: 'is_blocked', archive: 'is_archived' },
  });
  api.get('/worker_documents/', (c) =>
    c.json(db.workerDocuments.filter((row) => matches(row, c.req.query(), ['worker_id']))),
  );
}

declare module '../kit/db' {
  interface Db {
    workers: ReturnType<typeof makeWorkers>;
    workerHistory: ReturnType<typeof makeWorkerHistory>;
    workerDocuments: ReturnType<typeof makeWorkerDocuments>;
  }
}

export const workersSubject: Subject = {
  records: () => ({
    workers: makeWorkers(),
    workerHistory: makeWorkerHistory(),
    workerDocuments: makeWorkerDocuments(),
  }),
  routes: addWorkers,
  search: (db) => [
    {
      type: 'person',
      rows: db.workers,
      title: ({ surname, name, patronymic }) => [surname, name, patronymic].filter(Boolean).join(' '),
      about: ({ phone_number }) => [phone_number],
      path: '/people/',
    },
  ],
};
