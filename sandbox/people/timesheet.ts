/*
 * Serves the staff's timesheet: listing, writing, correcting, approving and deleting marks,
 * closing months and exporting to a spreadsheet. The routes change the mark objects of db.workDays
 * in place, so a mark keeps its id through edits and corrections, and nothing is removed from the
 * list. Earlier wording goes into history, and a correction also leaves a superseded copy among
 * the marks. Routes for a single mark look it up among the standing ones, so replaced and deleted
 * marks can't be changed again.
 */
import type { Context, Hono } from 'hono';
import type { NewWorkDay, WorkDayBody, WorkDayCorrection } from '@/api/people/timesheet';
import type { Auth } from '../account/auth';
import type { User } from '../account/user';
import { bodyOf, find, matches, newId, titleOf } from '../kit/collection';
import type { Db, Row } from '../kit/db';
import { invalid, Refusal } from '../kit/errors';
import { day } from '../kit/random';
import { sendXlsx } from '../kit/xlsx';
import { recipientName } from '../stock/places';
import type { Subject } from '../subject';
import { makeTimesheet } from './demo/timesheet';
import { amountOf, dateOf, hoursOf, isStanding, type Mark } from './marks';

type Entry = WorkDayBody | WorkDayCorrection;

function addTimesheet(api: Hono, db: Db, auth: Auth) {
  // Holds the array itself, so db.workDays must be added to and not replaced, or these routes
  // would go on serving the old list. closedMonths is replaced below and is therefore read through
  // db each time.
  const marks = db.workDays;
  const workers: Row[] = db.workers;
  // Copies of marks as they were, tied to the mark by mark_id. They live in this closure and not
  // in db.
  const history: (Partial<Mark> & { mark_id: string })[] = [];
  const root = '/timesheet_service/work_days';

  const standing = () => marks.filter(isStanding);
  const nameOf = ({ worker_id, user_id }: Partial<Mark>) =>
    recipientName(db, worker_id ? 'worker' : 'user', worker_id ?? user_id);

  /** Staff write their own marks of the last days, foremen those of their objects, timekeepers all of them. */
  function writer(c: Context, mark: Mark | NewWorkDay): User {
    const user = auth.signedIn(c);
    const isOwn = 'user_id' in mark && mark.user_id === user.id;
    const isTeam = !('id' in mark) || auth.objectsOf(user).includes(String(mark.object_id));
    if (auth.holds(user, 'timesheet.manage') || (isTeam && auth.holds(user, 'timesheet.manage_team'))) return user;
    if (!isOwn) throw new Refusal(403, 'Недостаточно прав на отметки этого человека');
    const days = db.recordControl.timesheet_edit_window_days;
    // Dates compare as text. With a window of 3 days on 2024-05-10, a mark of 05-07 may still be
    // changed and one of 05-06 may not.
    if (dateOf(mark) < day(-days)) throw new Refusal(403, `Свои отметки можно править за последние ${days} дн.`);
    return user;
  }

  // For rights with no exception for one's own marks or one's own objects.
  function holder(c: Context, key: string): User {
    const user = auth.signedIn(c);
    if (!auth.holds(user, key)) throw new Refusal(403, 'Недостаточно прав');
    return user;
  }

  // Goes by the list of months and not by is_locked, since a mark about to be created has no such
  // flag.
  function refuseClosed(mark: Mark | NewWorkDay) {
    if (db.closedMonths.includes(dateOf(mark).slice(0, 7))) throw new Refusal(409, 'Период закрыт');
  }

  /** Writes down what is said of a day; what the mark said before stays in its history. */
  function write(mark: Mark, entry: Entry, user: User): Mark {
    // Picks out the fields an entry may set, so it can't move a mark to another day or person or
    // approve it. A field missing from the entry overwrites the old value with undefined, so
    // callers send the entry whole.
    const { status, start_time, end_time, lunch_minutes, object_id, rate, payment_type } = entry;
    // Copied before the change below. A new mark isn't in the list yet, so its creation leaves no
    // history.
    if (marks.includes(mark)) history.push({ ...mark, mark_id: mark.id });
    Object.assign(mark, { status, start_time, end_time, lunch_minutes, object_id, rate, payment_type });
    // Comes after the fields are set, because amountOf reads them from the mark. For an hourly
    // worker at 500, 09:00 to 18:00 with 60 minutes of lunch is 8 hours and 4000. A mark of a user
    // finds no worker, and its amount is null.
    return Object.assign(mark, {
      amount: amountOf(
        mark,
        workers.find(({ id }) => id === mark.worker_id),
      ),
      updated_by_name: recipientName(db, 'user', user.id),
    });
  }

  /** Replaced and deleted marks are listed too. */
  const listed = (query: Record<string, string>) =>
    marks.filter((mark) => {
      const date = dateOf(mark);
      // A bound that isn't given leaves its side open: "9999" sorts after a date such as
      // 2024-12-31.
      const { start_date = '', end_date = '9999' } = query;
      return matches(mark, query, ['worker_id', 'object_id']) && date >= start_date && date <= end_date;
    });

  api.get(`${root}/`, (c) => c.json(listed(c.req.query())));

  api.post(`${root}/`, async (c) => {
    const body = await c.req.json<NewWorkDay>();
    const user = writer(c, body);
    refuseClosed(body);
    const { organization_id, day, month, year } = body;
    const person: Partial<Mark> = 'worker_id' in body ? { worker_id: body.worker_id } : { user_id: body.user_id };
    if (!nameOf(person)) throw invalid('Выберите человека');
    // Only standing marks count, so a day can be marked anew after its mark was deleted.
    const isMarked = standing().some(
      ({ worker_id, user_id, ...date }) =>
        dateOf(date) === dateOf(body) && (worker_id ?? user_id) === (person.worker_id ?? person.user_id),
    );
    if (isMarked) throw new Refusal(409, 'Отметка за этот день уже существует');
    const mark: Mark = { id: newId('mark'), organization_id, ...person, day, month, year, status: body.status };
    // write runs before push on purpose: it tells a new mark from an old one by whether the list
    // holds it.
    marks.push(write(mark, body, user));
    return c.json(mark, 201);
  });

  api.patch(`${root}/:id`, async (c) => {
    const mark = find(standing(), c.req.param('id'));
    const user = writer(c, mark);
    refuseClosed(mark);
    // An approved mark changes through the correction route, which demands a reason.
    if (mark.approval_status === 'approved') throw new Refusal(409, 'Отметка утверждена: нужна корректировка');
    write(mark, await c.req.json<WorkDayBody>(), user);
    return c.json(mark);
  });

  api.post(`${root}/:id/correction`, async (c) => {
    const mark = find(standing(), c.req.param('id'));
    const user = writer(c, mark);
    const body = await c.req.json<WorkDayCorrection>();
    // Spaces at the ends don't count: " ok " has length 2 and is refused.
    if ((body.reason ?? '').trim().length < 3) throw invalid('Укажите причину корректировки');
    // The copy with the old values takes a new id, and the corrected mark keeps its own, so
    // references to it stay good. It has to be made before write changes the mark.
    marks.push({ ...mark, id: newId('mark'), is_superseded: true });
    return c.json(Object.assign(write(mark, body, user), { correction_reason: body.reason }));
  });

  api.post(`${root}/:id/approve`, (c) => {
    const mark = find(standing(), c.req.param('id'));
    const user = holder(c, 'timesheet.approve');
    refuseClosed(mark);
    const approval = {
      approval_status: 'approved',
      approved_by_name: recipientName(db, 'user', user.id),
      approved_at: new Date().toISOString(),
    };
    return c.json(Object.assign(mark, approval));
  });

  api.delete(`${root}/:id`, (c) => {
    const mark = find(standing(), c.req.param('id'));
    holder(c, 'timesheet.manage');
    refuseClosed(mark);
    const reason = c.req.query('reason') ?? '';
    if (reason.trim().length < 3) throw invalid('Укажите причину удаления');
    // The reason is kept in history alone; the mark itself stays in the list and drops out of
    // standing() by its deleted_at.
    history.push({ ...mark, mark_id: mark.id, correction_reason: reason });
    mark.deleted_at = new Date().toISOString();
    return c.body(null, 204);
  });

  api.get(`${root}/:id/history`, (c) => c.json(history.filter(({ mark_id }) => mark_id === c.req.param('id'))));

  api.post(`${root}/periods/:action`, async (c) => {
    holder(c, 'timesheet.period_lock');
    const { year, month } = await bodyOf(c);
    const is_locked = c.req.param('action') === 'close';
    // dateOf pads the month: 2024 and 3 give 2024-03-01, cut to 2024-03, the form that
    // refuseClosed looks for.
    const period = dateOf({ year: Number(year), month: Number(month), day: 1 }).slice(0, 7);
    // Taking the month out before adding it keeps one entry however often it is closed.
    db.closedMonths = db.closedMonths.filter((closed) => closed !== period).concat(is_locked ? period : []);
    // Boolean() is needed because marks created here have no is_locked until a period is closed.
    // Marks already in the wanted state aren't counted as updated.
    const changed = standing().filter(
      (mark) => dateOf(mark).startsWith(period) && Boolean(mark.is_locked) !== is_locked,
    );
    for (const mark of changed) mark.is_locked = is_locked;
    return c.json({ updated: changed.length });
  });

  api.get('/organizations/:org/timesheet/export', (c) => {
    const { date_from = '', date_to = '', object_id = '' } = c.req.query();
    // Unlike the list, the export leaves out replaced and deleted marks, or a corrected day would
    // be counted twice.
    const counted = listed({ start_date: date_from, end_date: date_to, object_id }).filter(isStanding);
    const rows = counted.map((mark) => [
      dateOf(mark),
      String(nameOf(mark)),
      String(titleOf(db.objects, mark.object_id) ?? ''),
      hoursOf(mark),
      mark.amount ?? null,
    ]);
    return sendXlsx(c, [['Дата', 'ФИО', 'Объект', 'Часы', 'Сумма, ₽'], ...rows]);
  });
}

/**
 * The store's type follows from what makeTimesheet returns, so a field added there appears in Db
 * by itself.
 */
declare module '../kit/db' {
  interface Db extends ReturnType<typeof makeTimesheet> {}
}

export const timesheetSubject: Subject = { records: makeTimesheet, routes: addTimesheet };
