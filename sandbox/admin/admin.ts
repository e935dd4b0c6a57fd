/*
 * Serves the administration of the organization: users and their blocks, roles, departments,
 * employees, client appeals, ratings, news and an export of operations. A check registered first
 * asks for an administrator on writes to the listed areas, so the routes of those areas carry none
 * of their own. Plain resources go through `collection`, and separate routes cover the commands
 * and formats that need more. The subject exported at the end also supplies the demo records these
 * routes work on.
 */
import type { Hono } from 'hono';
import type { Auth } from '../account/auth';
import { bodyOf, collection, find, has, newId } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { sendXlsx } from '../kit/xlsx';
import { recipientName } from '../stock/places';
import type { Subject } from '../subject';
import { makeAdmin } from './demo/admin';

/**
 * First path segments of the areas where writing needs an administrator. A resource registered
 * below but left out here could be changed by anyone who is signed in.
 */
const AREAS = ['roles', 'departaments', 'directions', 'employees', 'appeals', 'estimates', 'events', 'analytic'];
/**
 * Each key becomes a PATCH command and its value the fields it writes. Closing changes only
 * `status`, so a closed appeal keeps the stage it had reached.
 */
const APPEAL_ACTIONS = {
  process: { stage: 'processing' },
  work: { stage: 'at_working' },
  finish: { stage: 'finished' },
  close: { status: 'closed' },
};
/**
 * Shared by the collections whose records can be blocked: the starting value, and the field behind
 * the `block` command.
 */
const blocked = { defaults: { is_blocked: false }, flags: { block: 'is_blocked' } };

function addAdmin(api: Hono, db: Db, auth: Auth) {
  for (const area of AREAS) {
    api.use(`/${area}/*`, async (c, next) => {
      // Hono runs handlers in the order of registration, so this has to come before the routes it
      // guards. The export under `analytic` only reads, but it is a POST and therefore needs an
      // administrator too.
      if (c.req.method !== 'GET') auth.admin(c);
      await next();
    });
  }

  api.get('/users/organization/:org', (c) => {
    const found = db.users.filter(({ surname, name, username, phone_number, email }) =>
      has([surname, name, username, phone_number, email], c.req.query('search')),
    );
    return c.json(found.map(auth.shown));
  });
  // Registers two commands from one body: the loop value picks the path and is also the flag that
  // gets stored.
  for (const is_blocked of [true, false]) {
    api.patch(`/users/:id/${is_blocked ? 'block' : 'unblock'}`, (c) => {
      const user = find(db.users, c.req.param('id'));
      // One call does two jobs: `auth.admin` refuses other callers, and its result shows whether
      // administrators are aiming at themselves.
      if (user === auth.admin(c)) throw new Refusal(400, 'Нельзя заблокировать собственную учётную запись');
      user.is_blocked = is_blocked;
      return c.json(null);
    });
  }

  api.get('/permissions/', (c) => c.json({ permissions: db.permissions }));
  api.patch('/roles/:id/permissions', async (c) => {
    const { permissions } = await bodyOf(c);
    // The sent list replaces the old one as a whole, so a permission left out of the body is taken
    // away.
    return c.json(Object.assign(find(db.roles, c.req.param('id')), { permissions }));
  });
  collection(api, '/roles/', db.roles, { required: { title: 'Укажите название роли' }, ...blocked });
  collection(api, '/departaments/', db.departments, { required: { title: 'Укажите название' }, ...blocked });
  collection(api, '/directions/', db.directions, { required: { title: 'Укажите название' }, ...blocked });

  collection(api, '/employees/', db.employees, {
    required: { user_id: 'Выберите сотрудника', departament_id: 'Выберите отдел' },
    ...blocked,
    show: (employee) => {
      // Names and the department title are looked up when the employee is shown, not stored in the
      // record, so a renamed user or department needs no second edit.
      const { surname, name, patronymic, phone_number } = find(db.users, employee.user_id);
      return {
        ...employee,
        user_surname: surname,
        user_name: name,
        user_patronymic: patronymic,
        user_phone_number: phone_number,
        departament_title: find(db.departments, employee.departament_id).title,
      };
    },
  });

  collection(api, '/appeals/', db.appeals, {
    required: { client_id: 'Выберите клиента', object: 'Укажите объект', info: 'Опишите обращение' },
    defaults: { status: 'opened', stage: 'created' },
  });
  for (const [action, change] of Object.entries(APPEAL_ACTIONS)) {
    api.patch(`/appeals/:id/${action}`, (c) => c.json(Object.assign(find(db.appeals, c.req.param('id')), change)));
  }

  collection(api, '/estimates/', db.ratings, { required: { client_id: 'Выберите клиента' }, ...blocked });

  api.post('/events/', async (c) => {
    const { title, text } = c.req.query();
    const { image } = await c.req.parseBody();
    // The title and text come in the query and the picture in the form, which is why creating news
    // has its own route.
    if (!title || !text || !(image instanceof File)) throw invalid('Нужны заголовок, текст и картинка');
    const item: Row = { id: newId('event'), title, text, is_accepted: false, is_blocked: false };
    db.news.unshift(item);
    return c.json(item, 201);
  });
  api.patch('/events/:id/accept', (c) =>
    c.json(Object.assign(find(db.news, c.req.param('id')), { is_accepted: true })),
  );
  // Registered after the POST above, which has the same path and answers first.
  collection(api, '/events/', db.news, blocked);

  /** The operations of the period that a user made or received. */
  api.post('/analytic/accounts/excel/download', async (c) => {
    const { from_date, to_date, user_id } = await bodyOf(c);
    // Keeps an operation if the user is on either side of it and its date lies between the bounds,
    // both included. Dates are compared as text, which gives the right order only when year, month
    // and day stand in that order with leading zeros. Amounts go from kopecks to rubles: 125050 is
    // exported as 1250.5.
    const rows = db.operations
      .filter(({ created_by, recipient_id }) => [created_by, recipient_id].includes(String(user_id)))
      .filter(({ transaction_date }) => String(transaction_date) >= String(from_date))
      .filter(({ transaction_date }) => String(transaction_date) <= String(to_date))
      .map(({ transaction_date = null, comment = null, amount }) => [transaction_date, comment, amount / 100]);
    return sendXlsx(c, [[String(recipientName(db, 'user', user_id))], ['Дата', 'Назначение', 'Сумма, ₽'], ...rows]);
  });
}

declare module '../kit/db' {
  // Merging the interface adds everything `makeAdmin` returns to `Db`, so a new list of records
  // there is typed wherever `db` is used.
  interface Db extends ReturnType<typeof makeAdmin> {}
}

export const adminSubject: Subject = { records: makeAdmin, routes: addAdmin };
