/*
 * Keeps one-off paid errands given to a single person, either a worker or a user of the staff. A
 * check placed before the general collection routes refuses a bad new errand, then passes control
 * on to them. Names of the person and the object are added at reading, so they follow later
 * renames.
 */
import type { Hono } from 'hono';
import { bodyOf, collection, find, matches, titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { recipientName } from '../stock/places';
import type { Subject } from '../subject';
import { makeAssignments } from './demo/assignments';

/**
 * The worker goes first; the user is looked up only when there is no worker_id.
 */
const doerOf = (db: Db, { worker_id, user_id }: Row) =>
  worker_id ? recipientName(db, 'worker', worker_id) : recipientName(db, 'user', user_id);

function addAssignments(api: Hono, db: Db) {
  // Must be registered before the collection, since Hono runs matching handlers in that order and
  // next() leads to the one that creates the row.
  api.post('/work_assignments/', async (c, next) => {
    const { amount, worker_id, user_id, object_id } = await bodyOf(c);
    // No conversion is made: 4500 passes, while 4500.5 and the text "4500" are refused.
    if (!Number.isInteger(amount) || Number(amount) <= 0) throw invalid('Сумма должна быть целым числом больше нуля');
    // Equal flags mean that both people are given or neither, so exactly one gets through.
    if (Boolean(worker_id) === Boolean(user_id)) throw invalid('Укажите одного исполнителя');
    if (user_id && !db.users.some(({ id }) => id === user_id)) throw new Refusal(404, 'Сотрудник не найден');
    // The result is not used; the lookup serves as a check that the id exists.
    if (worker_id) find(db.workers, worker_id);
    if (object_id) find(db.objects, object_id);
    await next();
  });
  collection(api, '/work_assignments/', db.assignments, {
    required: { title: 'Укажите, что поручено' },
    defaults: { status: 'ASSIGNED' },
    listed: (assignment, query) => matches(assignment, query, ['organization_id']),
    show: (assignment) => ({
      ...assignment,
      object_title: titleOf(db.objects, assignment.object_id),
      person_name: doerOf(db, assignment),
    }),
  });
}

declare module '../kit/db' {
  interface Db {
    assignments: Row[];
  }
}

export const assignmentsSubject: Subject = {
  records: () => ({ assignments: makeAssignments() }),
  routes: addAssignments,
  search: (db) => [
    {
      type: 'assignment',
      rows: db.assignments,
      about: (assignment) => [doerOf(db, assignment), titleOf(db.objects, assignment.object_id)],
      // An assignment has no card: the list opens, whatever the id.
      path: '/assignments?id=',
    },
  ],
};
